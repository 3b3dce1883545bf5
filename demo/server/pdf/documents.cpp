#include "demo/server/pdf/documents.h"

#include "demo/server/pdf/brochure.h"
#include "engine/core/files/archive.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/records/json.h"
#include "engine/core/text/numbers.h"

namespace ostrel::server {

namespace {

struct Theme {
    int id = 0;
    std::string name;
    bool printable = false;
    std::string previewUrl, tags;
    JSON_FIELDS(id, name, printable, previewUrl, tags)
};
struct ThemeList {
    std::vector<Theme> Themes;
    JSON_FIELDS(Themes)
};
struct ThemeResults {
    int ResultCode = 200;
    std::string ErrorCode, ErrorString;
    JSON_FIELDS(ResultCode, ErrorCode, ErrorString)
};
struct ThemeReply {
    ThemeResults Results;
    ThemeList Payload;
    JSON_FIELDS(Results, Payload)
};

struct ExportedPicture {
    std::string imageName, context, imageData;
    JSON_FIELDS(imageName, context, imageData)
};
struct ExportRequest {
    std::vector<ExportedPicture> logos;
    JSON_FIELDS(logos)
};

HttpReply ListThemes(const Call&) {
    ThemeReply reply;
    for (const BrochureTheme& theme : BrochureThemes())
        reply.Payload.Themes.push_back({theme.id, theme.name, theme.printable, "", theme.tags});
    return Json(engine::json::Write(reply));
}

HttpReply CreatePdf(const Call& call, const DocumentSources& sources) {
    const auto document = engine::json::Read<BrochureDocument>(call.Field("body"));
    if (!document) return Refused(400);
    const PictureSource pictures = [&](const std::string& saveId, const std::string& field) {
        return document->getFilesFromServer ? sources.storedFile(call, saveId, field)
                                            : engine::FromBase64(field).value_or("");
    };
    return Bytes(MakeBrochure(*document, sources.today(), pictures), "application/pdf");
}

HttpReply PackPictures(const Call& call) {
    const auto request = engine::json::Read<ExportRequest>(call.Field("body"));
    if (!request) return Refused(400);
    std::vector<engine::ArchiveEntry> entries;
    std::map<std::string, int> uses;
    const auto plain = [](const std::string& name, const char* otherwise) {
        const std::string cleaned = engine::ToPlainName(name);
        return cleaned.empty() ? std::string(otherwise) : cleaned;
    };
    for (const ExportedPicture& picture : request->logos) {
        auto bytes = engine::FromBase64(picture.imageData);
        if (!bytes || bytes->empty()) continue;
        std::string name = plain(picture.context, "pictures") + '/' + plain(picture.imageName, "picture");
        if (const int use = ++uses[name]; use > 1) name += '_' + engine::ToText(use);
        entries.push_back({name + ".png", std::move(*bytes)});
    }
    return Bytes(engine::WriteZip(entries, engine::Packing::Store), "application/zip");
}

}  // namespace

void AddDocuments(Router& router, DocumentSources sources) {
    router.On("GET", "pdf/themes", ListThemes);
    router.On("POST", "export/zip", PackPictures);
    router.On("POST", "pdf/create",
              [sources = std::move(sources)](const Call& call) { return CreatePdf(call, sources); });
}

}  // namespace ostrel::server
