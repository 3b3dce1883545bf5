#include "logos/records/logo_records.h"

#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

JSON_INSTANTIATE(ostrel::LogoLibraryResponse::LogoData)
JSON_INSTANTIATE(ostrel::LogoCheck)
JSON_INSTANTIATE(ostrel::LogoPreviewEncoded)

namespace ostrel {

std::optional<LogoLibraryList> LogoLibraryList::FromReply(std::string_view body) {
    const std::string array = engine::Trim(body);
    // Anything else would be read as a library without logos.
    if (!array.starts_with('[')) return std::nullopt;
    auto sent = engine::json::Read<LogoLibraryListResponse>("{\"logoList\":" + array + "}");
    if (!sent) return std::nullopt;
    LogoLibraryList list;
    for (auto& logo : sent->logoList) list.logoList.push_back(std::make_shared<LogoData>(std::move(logo)));
    return list;
}

LogoData::LogoData(LogoLibraryResponse::LogoData sent)
    : id(std::to_string(sent.Code)),
      hash(std::move(sent.Hash)),
      ClubIDs(std::move(sent.ClubIDs)),
      CreationDate(std::move(sent.CreationDate)),
      Images(std::move(sent.Images)),
      LogoName(std::move(sent.LogoName)),
      Patches(std::move(sent.Patches)),
      PatchesTracking(std::move(sent.PatchesTracking)),
      TeamIDs(std::move(sent.TeamIDs)),
      Workflows(std::move(sent.Workflows)),
      ModificationDate(std::move(sent.ModificationDate)),
      LogoExtension(std::move(sent.LogoExtension)) {
    for (const auto& tracking : PatchesTracking)
        if (tracking.brochureCode && std::ranges::count(BrochureCodes, *tracking.brochureCode) == 0)
            BrochureCodes.push_back(*tracking.brochureCode);
}

LogoCheck LogoCheck::OfHashes(const std::vector<std::string>& hashes) {
    LogoCheck check;
    for (const std::string& hash : hashes) check.data.push_back({0, hash});
    return check;
}

}  // namespace ostrel
