// What is asked of bundles: models, pictures, catalogs.
#include <algorithm>

#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"
#include "startup/content/log_time.h"
#include "startup/content/requests.h"

namespace ostrel {

using engine::LogError;
using engine::ToUpper;
using namespace BundleNames;

namespace {

using AssetRequestEntry = AssetBundleManager::AssetRequestEntry;

template <class Function, class... Values>
void Call(const Function& function, const Values&... values) {
    if (function) function(values...);
}

std::function<void()> Fail(std::string report, std::function<void()> then) {
    return [report = std::move(report), then = std::move(then)] {
        LogError(report);
        Call(then);
    };
}

std::function<void()> WithNone(AssetBundleManager::TextureAction answer) {
    return [answer = std::move(answer)] { Call(answer, TexturePtr()); };
}

bool IsHash(const std::string& text) {
    const auto isAllowed = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
    };
    return !text.empty() && std::all_of(text.begin(), text.end(), isAllowed);
}

// Together; answered once all are there.
void LoadTextures(const AssetBundlePtr& bundle, const std::vector<AssetRequestEntry>& entries,
                  const AssetBundleManager::EntriesAction& onReady, const AssetBundleManager::Action& onFail) {
    auto loaded = std::make_shared<std::vector<AssetRequestEntry>>();
    const auto onTexture = [loaded, count = entries.size(), onReady, onFail](AssetRequestEntry entry,
                                                                             TexturePtr texture) {
        entry.textureIsNull = !texture;
        entry.texture = std::move(texture);
        if (entry.textureIsNull && !entry.textureCanBeNull)
            LogError("Loaded Template texture is null for " + entry.assetName);
        loaded->push_back(std::move(entry));
        if (loaded->size() < count) return;
        const bool hasFailed = std::any_of(loaded->begin(), loaded->end(), [](const AssetRequestEntry& one) {
            return one.failRequestIfTextureIsNull && one.textureIsNull;
        });
        hasFailed ? Call(onFail) : Call(onReady, *loaded);
    };
    for (const AssetRequestEntry& entry : entries)
        bundle->LoadTexture(entry.assetName, [onTexture, entry](TexturePtr texture) { onTexture(entry, texture); });
}

}  // namespace

void AssetBundleManager::GetTexture(const std::string& url, const std::string& assetName, TextureAction onReady,
                                    Action onBundleFailure, Action onMissing) {
    const auto onBundle = [assetName, onReady, onMissing](const AssetBundlePtr& bundle) {
        bundle->LoadTexture(
            assetName, [onReady, onMissing](TexturePtr texture) { texture ? Call(onReady, texture) : onMissing(); });
    };
    GetAssetBundle(url, onBundle, std::move(onBundleFailure));
}

void AssetBundleManager::GetModel(const std::string& url, const std::string& assetName, ModelAction onReady,
                                  Action onBundleFailure, Action onMissing) {
    const auto onBundle = [assetName, onReady, onMissing](const AssetBundlePtr& bundle) {
        bundle->LoadModel(assetName,
                          [onReady, onMissing](ModelPtr model) { model ? Call(onReady, model) : onMissing(); });
    };
    GetAssetBundle(url, onBundle, std::move(onBundleFailure));
}

void AssetBundleManager::GetText(const std::string& url, const std::string& assetName, TextAction onReady,
                                 Action onBundleFailure, Action onMissing) {
    const auto onBundle = [assetName, onReady, onMissing](const AssetBundlePtr& bundle) {
        bundle->LoadBytes(assetName, [onReady, onMissing](const std::optional<std::string>& bytes) {
            bytes ? Call(onReady, *bytes) : onMissing();
        });
    };
    GetAssetBundle(url, onBundle, std::move(onBundleFailure));
}

// --- products

void AssetBundleManager::GetCustomPrefab(const CatalogProduct& product, ModelAction onSuccess, Action onFail) {
    const std::string url = Get3DProductAssetBundleURL(product), name = GetCustomPrefabAssetName(product);
    GetModel(url, name, std::move(onSuccess),
             Fail("Failed retrieving AB for PRODUCT " + product.productName + " at " + url, onFail),
             Fail("Prefab " + name + " in asset bundle is null", onFail));
}

void AssetBundleManager::GetCustomPrefab(const TableProduct& product, ModelAction onSuccess, Action onFail) {
    const std::string url = Get3DProductAssetBundleURLByDescriptor(product), name = GetCustomPrefabAssetName(product);
    GetModel(url, name, std::move(onSuccess),
             Fail("Failed retrieving AB for PRODUCT " + product.Name + " at " + url, onFail),
             Fail("Prefab " + name + " in asset bundle is null", onFail));
}

void AssetBundleManager::Get3DProductIconTexture(const CatalogProduct& product, TextureAction onIconReady) {
    const std::string url = Get3DProductIconsAssetBundleURLBySport(product.sportID);
    const Action none = WithNone(onIconReady);
    GetTexture(url, GetCustomIconAssetName(product), std::move(onIconReady),
               Fail("Failed retrieving AB for " + product.productID + " at " + url, none),
               Fail(product.productID + " - Loaded ICON texture is null", none));
}

void AssetBundleManager::Get3DProductIconTexture(const TableProduct& product, TextureAction onIconReady) {
    const std::string url = Get3DProductIconsAssetBundleURLBySport(product.SportID);
    const Action none = WithNone(onIconReady);
    const std::string name = ToUpper(product.Name + "_" + OstrelSportToString(product.SportID)) + "_ICON";
    GetTexture(url, name, std::move(onIconReady),
               Fail("Failed retrieving AB for SPORT3D " + engine::MemberName(product.SportID) + " at " + url, none),
               Fail(product.ProductID + " - Loaded ICON texture is null", none));
}

void AssetBundleManager::GetTextureOfProduct(const CatalogProduct& product, const std::string& assetName,
                                             const std::string& kind, TextureAction onTextureReady, bool logError) {
    const std::string url = Get3DProductAssetBundleURL(product);
    const Action none = WithNone(onTextureReady);
    const Action missing = Fail(product.productID + " - Loaded " + kind + " texture is null", none);
    GetTexture(url, assetName, std::move(onTextureReady),
               Fail("Failed retrieving AB for " + product.productID + " at " + url, none), logError ? missing : none);
}
void AssetBundleManager::Get3DProductAreaMapTexture(const CatalogProduct& product, TextureAction onTextureReady) {
    GetTextureOfProduct(product, GetCustomAreaMapAssetName(product), "AreaMap", std::move(onTextureReady), true);
}
void AssetBundleManager::GetCustomSeamsNormalTexture(const CatalogProduct& product, TextureAction onTextureReady) {
    GetTextureOfProduct(product, GetCustomSeamsAssetName(product), "SEAMS", std::move(onTextureReady), true);
}
void AssetBundleManager::GetCustomStitchingTexture(const CatalogProduct& product, TextureAction onTextureReady,
                                                   bool logError) {
    GetTextureOfProduct(product, GetCustomStitchingAssetName(product), "STITCHING", std::move(onTextureReady),
                        logError);
}

void AssetBundleManager::GetCustomTemplateTextures(const CatalogProduct& product, const std::string& templateID,
                                                   EntriesAction onTemplateReady, Action onFail) {
    const std::string url = Get3DProductAssetBundleURL(product);
    AssetRequestEntry entry(GetCustomTemplateTextureAssetName(product, templateID), Enums::ABTextureType::TEMPLATE);
    entry.failRequestIfTextureIsNull = true;
    GetAssetBundle(
        url, [=](const AssetBundlePtr& bundle) { LoadTextures(bundle, {entry}, onTemplateReady, onFail); },
        Fail("Failed retrieving AB for Template " + templateID + " at " + url, onFail));
}

void AssetBundleManager::GetCustomAdditionalTextures(const CatalogProduct& product, EntriesAction onTexturesReady,
                                                     Action onFail) {
    const std::string url = Get3DProductAssetBundleURL(product);
    AssetRequestEntry seams(GetCustomSeamsAssetName(product), Enums::ABTextureType::SEAMS);
    seams.textureCanBeNull = product.productType == CustomProductType::SOCKS;
    AssetRequestEntry stitching(GetCustomStitchingAssetName(product), Enums::ABTextureType::STITCHING);
    stitching.textureCanBeNull = product.sportID != OstrelSport::RUGBY;
    GetAssetBundle(
        url, [=](const AssetBundlePtr& bundle) { LoadTextures(bundle, {seams, stitching}, onTexturesReady, onFail); },
        Fail("Failed retrieving AB for " + product.productID + " at " + url, onFail));
}

void AssetBundleManager::Get3DProductTemplateIcon(const std::string& templateID, TextureAction onIconReady,
                                                  Action onFail) {
    const std::string url = Get3DProductTemplateIconsAssetBundleURL();
    const std::string name = ToUpper(templateID) + "_TEMPLATE_ICON";
    GetTexture(url, name, std::move(onIconReady), Fail("Failed retrieving AB for Template Icons  at " + url, onFail),
               Fail(name + " loaded texture is null", onFail));
}

void AssetBundleManager::Get3DProductFillerPrefabFromSport(OstrelSport sport, FillerType filler, OstrelGender gender,
                                                           ModelAction onSuccess, Action onFail) {
    const std::string url = Get3DProductIconAndFillersAssetBundleURLBySport(sport);
    const std::string name = ToUpper(OstrelSportToString(sport)) +
                             (filler == FillerType::SHORTS ? "_SHORTS_" : "_SHIRT_") +
                             (gender == OstrelGender::F ? "F" : "M") + "_FILLER.prefab";
    const Action onMissing = [name, onFail] {
        LogError(LogTime() + " - Loaded Game Object as Filler is null - " + name);
        Call(onFail);
    };
    GetModel(url, name, std::move(onSuccess),
             Fail("Failed retrieving AB Icons & Fillers for sport " + engine::MemberName(sport) + " at " + url, onFail),
             onMissing);
}

void AssetBundleManager::GetCustomIllustrator(const CatalogProduct& product, TextAction onComplete, Action onFail) {
    const std::string url =
        GetCustomIllustratorArchiveBaseFolderUrl() + "/" + WithExtension(GetCustomIllustratorBundleName(product));
    const std::string name = GetCustomIllustratorAssetName(product, "bytes");
    GetText(url, name, std::move(onComplete),
            Fail("Failed retrieving AB for PRODUCT " + product.productName + " at " + url, onFail),
            Fail("File " + name + " in asset bundle is null", onFail));
}

// --- catalogs

void AssetBundleManager::GetCustomMetadataCatalog(TextAction onSuccess, Action onFail) {
    const std::string url = GetCustomProductsCatalogBundleURL();
    GetText(url, CustomProductsCatalogFileName, std::move(onSuccess),
            Fail("Error retrieving CustomProductsCatalog at " + url, onFail),
            Fail(std::string("CustomProductsCatalog ") + CustomProductsCatalogFileName +
                     " in asset bundle is null. url: " + url,
                 onFail));
}

void AssetBundleManager::GetCustomMetaCatalogFromArchive(const std::string& catalogHash, TextAction onSuccess,
                                                         Action onFail) {
    // The hash comes out of saves that others made.
    if (!IsHash(catalogHash)) return Fail("\"" + catalogHash + "\" is no hash of a catalog", onFail)();
    const std::string url = GetCustomCatalogArchiveBaseFolderUrl(catalogHash, kPlatform);
    const auto release = [this, url] { UnloadBundle(url, false); };
    const Action missing = Fail(
        std::string("CustomProductsCatalog ") + CustomProductsCatalogFileName + " in asset bundle is null. url: " + url,
        onFail);
    GetText(
        url, CustomProductsCatalogFileName,
        [release, onSuccess](const std::string& catalog) {
            release();
            Call(onSuccess, catalog);
        },
        Fail("Error retrieving Archived CustomProductsCatalog " + catalogHash + " at " + url, onFail),
        [release, missing] {
            release();
            missing();
        });
}

// --- whole bundles

void AssetBundleManager::Get3DProductAssetBundleByBundleName(const std::string& bundleName, BundleAction onSuccess,
                                                             Action onFail) {
    GetAssetBundle(Get3DProductAssetBundleURLByBundleName(bundleName), std::move(onSuccess), std::move(onFail));
}

void AssetBundleManager::Get2DProductsDatabaseAB(BundleAction onSuccess, Action onFailed) {
    GetAssetBundle(Get2DProductDatabaseURL(), std::move(onSuccess), std::move(onFailed));
}

void AssetBundleManager::Get2DProductAssetBundleFromFamilyID(const std::string& familyID, BundleAction onComplete,
                                                             Action onFail) {
    const std::string url = Get2DProductAssetBundleURLByFamilyID(familyID);
    GetAssetBundle(url, std::move(onComplete),
                   Fail("Failed retrieving AB for family ID " + familyID + " at " + url, std::move(onFail)));
}

void AssetBundleManager::Get2DProductTexturesFromSameFamilyID(const std::string& familyID,
                                                              std::vector<std::string> names,
                                                              std::function<void(const Textures&)> onDictReady) {
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    const auto onBundle = [names, familyID, onDictReady](const AssetBundlePtr& bundle) {
        if (names.empty()) return Call(onDictReady, Textures());
        auto textures = std::make_shared<Textures>();
        auto missing = std::make_shared<size_t>(names.size());
        for (const std::string& name : names) {
            bundle->LoadTexture(name, [=](TexturePtr texture) {
                if (texture) {
                    (*textures)[name] = std::move(texture);
                } else {
                    LogError("Texture is null for product: " + name + " FID: " + familyID);
                }
                if (--*missing == 0) Call(onDictReady, *textures);
            });
        }
    };
    Get2DProductAssetBundleFromFamilyID(familyID, onBundle, [onDictReady] { Call(onDictReady, Textures()); });
}

// --- sizes on the server

void AssetBundleManager::GetBundleSizeInMBByUrl(const std::string& url, SizeAction onSize) {
    engine::HttpRequest request = GetRequest(url);
    request.method = "HEAD";
    const auto onReply = [onSize](const engine::HttpReply& reply) {
        constexpr int64_t kMiB = 1 << 20;
        if (IsContent(reply)) return onSize(engine::ParseLong(reply.Header("Content-Length")).value_or(0) / kMiB);
        LogError("Error While Getting Length: " + ErrorOf(reply));
        onSize(-1);
    };
    engine::Application::Current().Http().Send(std::move(request), engine::Guard(this, onReply));
}

void AssetBundleManager::GetBundlesSizeInMBByUrls(const std::vector<std::string>& urls, SizeAction onSize) {
    if (urls.empty()) return onSize(0);
    struct Sum {
        int64_t size = 0;
        size_t missing = 0;
    };
    const auto sum = std::make_shared<Sum>();
    sum->missing = urls.size();
    for (const std::string& url : urls) {
        GetBundleSizeInMBByUrl(url, [sum, onSize](int64_t size) {
            sum->size += std::max<int64_t>(size, 0);
            if (--sum->missing == 0) onSize(sum->size);
        });
    }
}

}  // namespace ostrel
