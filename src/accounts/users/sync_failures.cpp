#include "accounts/users/sync_failures.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/text/tags.h"
#include "foundation/text_catalog.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel {
namespace {

std::string Quoted(const std::string& name) {
    constexpr size_t kMostLetters = 100;  // it may be a stranger's
    return "\"" + engine::TextHead(name, kMostLetters) + "\"";
}

std::string EndOfLine(const ICloudSave& save) {
    const bool isDeleted = save.GetWorkflowStatus() == WorkflowStatus::DELETED;
    return " " + (isDeleted ? "- " + TextOf("WFSTATUS_DELETED") : std::string()) + "\n";
}

}  // namespace

std::string DescribeFailures(const std::vector<IUserSync::FailedOperation>& operations, const OstrelSavedata& store) {
    struct KitLine {
        std::string teamID, text;
    };
    std::string teams, customs, kitsWithoutTeam, downloads;
    std::vector<KitLine> kits;
    for (const auto& [saveID, save, name, lacksFile] : operations) {
        if (!save) {
            engine::Log("Download failed: " + saveID);
            downloads += engine::EscapeTags(Quoted(name)) + "\n";
            continue;
        }
        const std::string line = engine::EscapeTags(Quoted(save->GetName(false)) + EndOfLine(*save));
        switch (save->GetCloudSaveType()) {
            case Enums::CloudSaveType::TEAM:
                teams += line;
                break;
            case Enums::CloudSaveType::CUSTOMBUNDLE:
                customs += line;
                break;
            case Enums::CloudSaveType::KIT:
                if (const auto team = store.GetTeamByKitID(saveID))
                    kits.push_back({team->GetID(), engine::EscapeTags(Quoted(team->GetName(false))) + " - " + line});
                else
                    kitsWithoutTeam += "<i>" + TextOf("SYNC_ERROR_MODAL_MISSING_TEAM") + "</i> - " + line;
        }
    }
    std::stable_sort(kits.begin(), kits.end(), [](const KitLine& a, const KitLine& b) { return a.teamID < b.teamID; });

    std::string text, allKits;
    for (const KitLine& kit : kits) allKits += kit.text;
    const auto add = [&text](const std::string& title, const std::string& lines) {
        if (!lines.empty()) text += (text.empty() ? "<b>" : "\n<b>") + title + "\n" + lines;
    };
    add("Teams</b>:", teams);
    add("Brochures</b>:", allKits + kitsWithoutTeam);
    add("Customs</b>:", customs);
    add(TextOf("DOWNLOAD_ERRORS_MESSAGE") + "</b>", downloads);
    return text;
}

}  // namespace ostrel
