#include "demo/server/logos/logo_library.h"

#include "demo/server/logos/colours.h"
#include "demo/server/logos/vector_picture.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel::server {

namespace {

constexpr int resolution = 300;
constexpr int largestPreview = 600;

struct Approval {
    std::string hash;
    bool approvedByCustom = true, approvedByLab = true;
    std::string approvedOn = "2026-02-01T09:00:00Z", approvedBy = "lara.lab", hashSR;
    JSON_FIELDS(hash, approvedByCustom, approvedByLab, approvedOn, approvedBy, hashSR)
};
struct Tracking {
    std::string hash, ownerBU, brochureCode, hashSR;
    JSON_FIELDS(hash, ownerBU, brochureCode, hashSR)
};
struct LogoRecord {
    std::string id, Hash;
    std::vector<std::string> ClubIDs;
    int Code = 0;
    std::string CreationDate = "2026-01-10T09:00:00Z";
    std::string LogoName;
    std::vector<std::string> OwnerBUs;
    std::vector<PatchProfile> Patches;
    std::vector<Approval> PatchesCustom, PatchesLab;
    std::vector<Tracking> PatchesTracking;
    std::vector<std::string> TeamIDs, Workflows;
    int version = 0;
    std::string ModificationDate = "2026-02-01T09:00:00Z";
    std::string LogoExtension, CodeFormatted;
    JSON_FIELDS((id, "_id"), Hash, ClubIDs, Code, CreationDate, LogoName, OwnerBUs, Patches, PatchesCustom, PatchesLab,
                PatchesTracking, TeamIDs, Workflows, (version, "__v"), ModificationDate, LogoExtension, CodeFormatted)
};

struct EncodedPicture {
    std::string hash, name;
    int resolution = 0;
    float colorsAreaPercMin = 0.001f;
    int width = 0, height = 0;
    std::vector<FoundColour> colors;
    std::vector<MatchedColour> colorsOstrel, colorsPantone, colorsPantoneMadeira;
    std::string png;
    JSON_FIELDS(hash, name, resolution, colorsAreaPercMin, width, height, colors, colorsOstrel, colorsPantone,
                colorsPantoneMadeira, png)
};

struct CheckedLogo {
    int code = 0;
    std::string hash;
    JSON_FIELDS(code, hash)
};
struct CheckList {
    std::vector<CheckedLogo> data;
    JSON_FIELDS(data)
};

// The application downloads a vector file again until its digest is this one.
std::string HashOf(const SeedLogo& logo) {
    return engine::Sha256Lower(logo.file);
}

std::string RecordText(const SeedLogo& logo) {
    LogoRecord record;
    record.id = "logo-" + engine::ToText(logo.code);
    record.Hash = HashOf(logo);
    record.ClubIDs = logo.clubs;
    record.Code = logo.code;
    record.LogoName = logo.name;
    record.Patches = logo.profiles;
    for (const PatchProfile& profile : logo.profiles) {
        (profile.type == 1 ? record.PatchesCustom : record.PatchesLab).push_back({profile.hash});
        record.PatchesTracking.push_back({profile.hash, "", logo.brochure, ""});
    }
    if (logo.profiles.empty() && !logo.brochure.empty()) record.PatchesTracking.push_back({"", "", logo.brochure, ""});
    record.TeamIDs = logo.teams;
    record.Workflows = logo.workflows;
    record.LogoExtension = logo.extension;
    record.CodeFormatted = engine::ToPadded(logo.code, 4);
    return engine::json::Write(record);
}

bool Has(const std::vector<std::string>& list, std::string_view text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

}  // namespace

void LogoLibrary::OnLogo(Router& router, const char* pattern, Handler handler) {
    router.On("GET", pattern, [this, handler](const Call& call) {
        if (!m_accounts.Identify(call)) return Refused(401);
        for (const SeedLogo& logo : SeedLogos())
            if (engine::IntOrZero(call.places[0]) == logo.code) return (this->*handler)(logo);
        return Refused(404);
    });
}

void LogoLibrary::AddRoutes(Router& router) {
    router.On("GET", "api/ll/list/*", [this](const Call& call) { return List(call); });
    router.On("GET", "api/ll/hash/*", [this](const Call& call) { return ByHash(call); });
    router.On("POST", "api/ll/check", [this](const Call& call) { return Check(call); });
    OnLogo(router, "api/ll/id/*", &LogoLibrary::Record);
    OnLogo(router, "api/ll/vector/*", &LogoLibrary::Vector);
    OnLogo(router, "api/ll/preview/*/*", &LogoLibrary::PreviewPicture);
    OnLogo(router, "api/ll/previewenc/*/*", &LogoLibrary::EncodedPreview);
}

HttpReply LogoLibrary::List(const Call& call) const {
    const Caller caller = m_accounts.Identify(call);
    if (!caller) return Refused(401);
    if (caller.IsShop() && caller.shop != call.places[0]) return Refused(403);
    std::string list;
    for (const SeedLogo& logo : SeedLogos())
        if (!caller.IsShop() || Has(logo.shops, caller.shop)) list += (list.empty() ? "" : ",") + RecordText(logo);
    return Json('[' + list + ']');
}

HttpReply LogoLibrary::ByHash(const Call& call) const {
    if (!m_accounts.Identify(call)) return Refused(401);
    for (const SeedLogo& logo : SeedLogos())
        if (HashOf(logo) == engine::ToLower(call.places[0])) return Json(RecordText(logo));
    return Refused(404);
}

HttpReply LogoLibrary::Check(const Call& call) const {
    if (!m_accounts.Identify(call)) return Refused(401);
    const auto asked = engine::json::Read<CheckList>(call.body);
    if (!asked) return Refused(400);
    CheckList known;
    for (const CheckedLogo& entry : asked->data)
        for (const SeedLogo& logo : SeedLogos())
            if (HashOf(logo) == entry.hash) known.data.push_back({logo.code, entry.hash});
    return Json(engine::json::Write(known));
}

HttpReply LogoLibrary::Record(const SeedLogo& logo) {
    return Json(RecordText(logo));
}

HttpReply LogoLibrary::Vector(const SeedLogo& logo) {
    return Bytes(logo.file, "application/" + logo.extension);
}

const LogoLibrary::Preview& LogoLibrary::PreviewOf(const SeedLogo& logo) {
    Preview& preview = m_previews[logo.code];
    if (!preview.png.empty()) return preview;
    const auto drawn = DrawVector(logo.file, logo.extension);
    if (!drawn) throw std::runtime_error("the logo " + logo.name + " cannot be drawn");
    int width = drawn->picture.Width(), height = drawn->picture.Height();
    engine::FitInto(width, height, largestPreview, largestPreview);

    EncodedPicture encoded;
    preview.png = engine::EncodePng(engine::Resized(drawn->picture, width, height));
    encoded.hash = HashOf(logo);
    encoded.name = logo.name;
    encoded.resolution = resolution;
    encoded.width = width;
    encoded.height = height;
    encoded.colors = FindColours(drawn->picture);
    encoded.colorsOstrel = Match(encoded.colors, Palette::Brand);
    encoded.colorsPantone = Match(encoded.colors, Palette::Pantone);
    encoded.colorsPantoneMadeira = Match(encoded.colors, Palette::Threads);
    encoded.png = engine::ToBase64(preview.png);
    preview.encoded = engine::json::Write(encoded);
    return preview;
}

HttpReply LogoLibrary::PreviewPicture(const SeedLogo& logo) {
    return Bytes(PreviewOf(logo).png, "image/png");
}

HttpReply LogoLibrary::EncodedPreview(const SeedLogo& logo) {
    return Json(PreviewOf(logo).encoded);
}

}  // namespace ostrel::server
