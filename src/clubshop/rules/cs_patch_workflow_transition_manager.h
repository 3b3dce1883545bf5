#pragma once
#include <map>
#include <string>

#include "accounts/users/ostrel_user_data.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

// What the codes of kits begin with, as the synchronisation service tells it.
using CodePrefixes = std::map<Enums::CSPatchWorkflow, std::string>;
// Empty while the service has issued no code.
std::string GenerateFormattedCodeFromApp(Enums::CSPatchWorkflow workflow, const SavedataKit& kit,
                                         const CodePrefixes& prefixes);

// Which patch workflows a shop may use, and moving a kit from one to another. The caller stores the kit.
namespace CSPatchWorkflowTransitionManager {

// True when it is still available.
bool CheckIfWorkflowIsNoLongerAvailable(const OstrelUserData& shop, Enums::CSPatchWorkflow workflow);
Enums::CSPatchWorkflow GetAlternativeSupportedWorkflow(const OstrelUserData& shop, Enums::CSPatchWorkflow workflow);
bool PersonalizationCodesSupportedInWorkflow(const OstrelUserData& shop, Enums::CSPatchWorkflow workflow);

void ChangePatchWorkflow(const OstrelUserData& shop, const std::shared_ptr<SavedataKit>& kit,
                         Enums::CSPatchWorkflow target, bool cleanIncompatibleData, const CodePrefixes& prefixes);

// Without the laboratory nobody makes what stands on its free areas. Its permission for them goes as soon as none is in
// use; true when it went.
bool WithdrawUnusedLaboratoryAreas(SavedataKit& kit);

}  // namespace CSPatchWorkflowTransitionManager

}  // namespace ostrel
