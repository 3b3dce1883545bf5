#include "savedata/preview_save_data.h"

#include "savedata/ostrel_savedata.h"
#include "savedata/services.h"

namespace ostrel {

PreviewSaveData::PreviewSaveData(const SaveFileInfo& saveDataInfo)
    : SaveID(saveDataInfo.SaveID),
      FormattedCode(saveDataInfo.CodeFormatted),
      SaveDataName(saveDataInfo.Name),
      RevisionData(saveDataInfo.RevisionData),
      MessageHistory(saveDataInfo.MessageHistory),
      SaveType(static_cast<Enums::CloudSaveType>(saveDataInfo.SaveType)),
      OwnerID(saveDataInfo.CreationUser),
      WfStatus(static_cast<WorkflowStatus>(saveDataInfo.WFStatus)),
      CsPatchWf(static_cast<Enums::CSPatchWorkflow>(saveDataInfo.CSPatchWorkflow)),
      CreationDate(saveDataInfo.CreationDate),
      TeamID(saveDataInfo.TeamID),
      DuplicationCode(saveDataInfo.DuplicationCode),
      ShopID(saveDataInfo.ShopID) {}

std::string PreviewSaveData::GetTeamName() const {
    auto* folders = ISaveFolders::Find();
    const auto team = folders ? folders->CurrentSavedata().GetTeamBySaveID(TeamID) : nullptr;
    return team ? team->GetName(true) : std::string();
}

engine::Instant PreviewSaveData::GetLatestWFStatusChangeDate() const {
    return GetLatestWorkflowChange(CreationDate, MessageHistory.get());
}

std::string PreviewSaveData::GetSaveCodeToShow() const {
    if (!RevisionData || RevisionData->RevisionNumber < 1) return FormattedCode;
    return RevisionData->RootParentCodeFormatted + "-" + std::to_string(RevisionData->RevisionNumber);
}

}  // namespace ostrel
