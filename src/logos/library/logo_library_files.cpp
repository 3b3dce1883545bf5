// Previews and vector files, and the cache in which they lie.
#include <filesystem>
#include <map>
#include <mutex>

#include "accounts/users/ostrel_user_manager.h"
#include "central/storage/save_data_adapter.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "logos/library/logo_files.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/logo_requests.h"

namespace ostrel {
namespace {

using logo_requests::IsPlain;
using logo_requests::LogForBrowser;

engine::Picture DecodeSmall(std::string_view png, int greatestEdge) {
    engine::Picture picture = DecodeLogo(png);
    int width = picture.Width(), height = picture.Height();
    if (std::max(width, height) <= greatestEdge) return picture;
    engine::FitInto(width, height, greatestEdge, greatestEdge);
    return engine::Resized(picture, width, height);
}

// A hotel's sign-in page comes with status 200, too.
bool IsVectorWithHash(std::string_view bytes, const std::string& hash) {
    if (!bytes.empty() && (hash.empty() || engine::EqualIgnoringCase(hash, engine::Sha256Lower(bytes)))) return true;
    engine::LogWarning("The downloaded vector file is not the one with hash " + hash);
    return false;
}

std::string PathInCache(const std::string& folder, const std::string& name) {
    return folder.empty() ? std::string() : engine::SafeJoin(folder, name).value_or("");
}

}  // namespace

// --- the cache

std::string LogoLibraryManager::GetCacheDirectory() const {
    return PathInCache(BaseFolderOfSaves(), cacheDirectoryName);
}

std::string LogoLibraryManager::GetPreviewPathByLogoID(const std::string& id) const {
    return IsPlain(id) ? PathInCache(GetCacheDirectory(), id + previewSuffix + ".png") : std::string();
}

std::string LogoLibraryManager::GetVectorPathByLogoID(const std::string& id, const std::string& extension) const {
    if (!IsPlain(id) || !IsPlain(extension)) return {};
    return PathInCache(GetCacheDirectory(), id + vectorSuffix + "." + extension);
}

float LogoLibraryManager::CacheSizeLimitInMB() const {
    return overrideCacheSizeLimitInMB.value_or(OstrelUserManager::Self()->LogoLibraryCacheSizeInMB());
}

std::shared_ptr<LogoCache> LogoLibraryManager::Cache() {
    const std::string folder = GetCacheDirectory();
    if (!m_cache || m_cache->Folder() != folder) m_cache = std::make_shared<LogoCache>(folder);
    return m_cache;
}

void LogoLibraryManager::ClearAll() {
    ClearLogoBrowserDictionaries();
    const std::string owner = engine::Application::Current().DataFolder();
    const std::string aside = engine::JoinPath(owner, "cache/old logos");
    Cache()->Delete(owner, engine::JoinPath(aside, engine::NewGuid()));  // beside what a quick quit has left there
    m_cache.reset();
    if (!engine::FolderExists(aside)) return;
    const auto discard = [owner, aside] { return engine::DeleteFolder(owner, aside); };
    m_decoder.Run(discard, [](const engine::FileResult& deleted) {
        if (!deleted) engine::LogWarning(deleted.message);
    });
}

// --- previews

std::string LogoLibraryManager::DefaultPreviewQuality() const {
    return OstrelUserManager::Self()->LogoLibraryPreviewQuality();
}

void LogoLibraryManager::GetLogoPreview(const std::string& id, const std::string& quality, TextureAction onComplete) {
    const LogoDataPtr logo = SearchLogoDataById(id);
    if (logo && logo->preview) {
        LogForBrowser("<color=green> Logo Preview " + id + " already available in memory</color>");
        return onComplete(logo->preview);
    }
    if (!logo) engine::LogWarning("Key " + id + " not found in ID_LogoData_Dictionary.");

    const std::string path = GetPreviewPathByLogoID(id);
    const int edge = greatestPreviewEdge;
    if (path.empty()) return DecodePreview(id, [] { return engine::Picture(); }, onComplete);
    if (engine::FileExists(path)) {
        LogForBrowser("<color=green> Logo Preview " + id + " already available on disk</color>");
        return DecodePreview(id, [path, edge] { return DecodeSmall(engine::ReadFileOrEmpty(path), edge); }, onComplete);
    }

    LogForBrowser("<color=orange> Logo Library " + id + " Preview WEB Request </color>");
    const std::string address = OstrelUserManager::Self()->URI_LogoLibraryPreviewServicePath() + id + "/" +
                                logo_requests::Encoded(quality.empty() ? defaultPreviewQuality : quality);
    const LogoCache::Limit limit{CacheSizeLimitInMB(), cacheFilesToPreserve};
    Send(address, [=, this, cache = Cache()](const engine::HttpReply& reply) {
        if (!logo_requests::IsAnswered(reply)) return DecodePreview(id, [] { return engine::Picture(); }, onComplete);
        LogForBrowser("New file downloaded at:\n" + path);
        const auto decodeAndStore = [path, edge, limit, cache, png = reply.body] {
            engine::Picture picture = DecodeSmall(png, edge);
            if (!picture.IsEmpty() && cache->Store(path, png)) cache->Prune(limit);
            return picture;
        };
        DecodePreview(id, decodeAndStore, onComplete);
    });
}

void LogoLibraryManager::DecodePreview(const std::string& id, std::function<engine::Picture()> decode,
                                       TextureAction onComplete) {
    m_decoder.Run(std::move(decode),
                  [this, id, session = OstrelUserManager::Self()->Session(), onComplete](engine::Picture picture) {
                      const bool isBlank = picture.IsEmpty() || !session;
                      const TexturePtr preview = ToLogoTexture(isBlank ? engine::Picture(1, 1) : std::move(picture));
                      if (const LogoDataPtr logo = SearchLogoDataById(id); logo && session) logo->preview = preview;
                      onComplete(preview);
                  });
}

void LogoLibraryManager::DestroyLogoPreviewByID(const std::string& id) {
    const LogoDataPtr logo = SearchLogoDataById(id);
    if (!logo) return engine::LogError("Logo Preview by ID " + id + " not found");
    LogForBrowser("<color=red> Destroy Logo Preview " + id + "</color>");
    logo->preview = {};
}

void LogoLibraryManager::GetLogoPreviewEncoded(const std::string& id,
                                               std::function<void(const LogoPreviewEncoded&)> onSuccess,
                                               TextAction onFailure) {
    if (!IsPlain(id)) return onFailure("Error Unknown");
    engine::Log("<color=orange> Logo Library Preview Encoded Request </color>");
    const std::string address = OstrelUserManager::Self()->URI_LogoLibraryPreviewEncodedServicePath() + id + "/" +
                                logo_requests::Encoded(defaultPreviewQuality);
    Send(address, [onSuccess, onFailure](const engine::HttpReply& reply) {
        std::optional<LogoPreviewEncoded> preview;
        if (logo_requests::IsAnswered(reply)) preview = engine::json::Read<LogoPreviewEncoded>(reply.body);
        if (preview)
            onSuccess(*preview);
        else
            onFailure(reply.Succeeded() ? "Error Unknown" : "Network Error");
        engine::Log("<color=orange> Logo Library Logo Preview  Encoded Request Complete </color>");
    });
}

// --- vector files

void LogoLibraryManager::GetLogoVector(const LogoData& logo, TextAction onComplete) {
    const std::string path = GetVectorPathByLogoID(logo.id, logo.LogoExtension);
    if (engine::FileExists(path)) {
        const std::string hash = GetHashOfFile(path);
        if (!hash.empty() && hash == engine::ToLower(logo.hash)) return onComplete(path);
        if (const auto deleted = engine::DeleteFile(path); !deleted) engine::LogWarning(deleted.message);
    }
    DownloadLogoVector(logo, std::move(onComplete));
}

void LogoLibraryManager::DownloadLogoVector(const LogoData& logo, TextAction onComplete,
                                            std::function<void()> onOther) {
    const std::string path = GetVectorPathByLogoID(logo.id, logo.LogoExtension);
    if (path.empty()) return onComplete({});
    engine::Log("<color=orange> Download Logo Vector Request </color>");
    const std::string address = OstrelUserManager::Self()->URI_LogoLibraryVectorServicePath() + logo.id;
    Send(address, [this, path, hash = logo.hash, onComplete, onOther](const engine::HttpReply& reply) {
        bool isStored = false;
        const bool isAnswered = logo_requests::IsAnswered(reply);
        if (!isAnswered || !IsVectorWithHash(reply.body, hash)) {
            constexpr int kNotFound = 404;
            if (onOther && (isAnswered || reply.status == kNotFound)) onOther();
        } else {
            const engine::FileResult stored = Cache()->Store(path, reply.body);
            isStored = static_cast<bool>(stored);
            stored ? engine::Log("New file downloaded at:\n" + path) : engine::LogWarning(stored.message);
        }
        onComplete(isStored ? path : std::string());
        engine::Log("<color=orange> Download Logo Vector Request Complete.</color>");
        Cache()->Prune({CacheSizeLimitInMB(), cacheFilesToPreserve});
    });
}

std::string LogoLibraryManager::GetHash_LogoLibraryAlgorithm(std::string_view bytes) {
    if (bytes.empty()) engine::LogError("Error in computing SHA256 - File is null or empty");
    return engine::Sha256Lower(bytes);
}

// Reviews ask for the files of all patches, which can be large, at every choice.
std::string LogoLibraryManager::GetHashOfFile(const std::string& path) {
    static std::map<std::tuple<std::string, std::filesystem::file_time_type, int64_t>, std::string> hashes;
    static std::mutex lock;
    std::error_code isMissing;
    const std::tuple file{path, std::filesystem::last_write_time(path, isMissing), engine::FileSize(path)};
    if (isMissing) return {};
    {
        const std::scoped_lock access(lock);
        if (const auto known = hashes.find(file); known != hashes.end()) return known->second;
    }
    std::string hash = GetHash_LogoLibraryAlgorithm(engine::ReadFileOrEmpty(path));
    const std::scoped_lock access(lock);
    return hashes[file] = std::move(hash);
}

}  // namespace ostrel
