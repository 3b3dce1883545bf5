#pragma once
#include "accounts/users/ostrel_user_data.h"
#include "savedata/kit/savedata_kit.h"

// Who may do what with a kit. The user is the acting one: an agent who works for a shop is that shop.
namespace ostrel::ClubShopRights {

bool CheckUserAndStatusForLogolibraryOperations(const OstrelUserData& user, const SavedataKit& kit);
bool CanEditPatchDetails(const OstrelUserData& user, const SavedataKit& kit);
bool CanEditPersonalizationCode(const OstrelUserData& user, const SavedataKit& kit);
bool CanSendMessage(const OstrelUserData& user, const SavedataKit& kit);
// Tells the writer that a message leaves only with the next step of the workflow.
bool CanShowMessageDeliveryDisclaimer(const OstrelUserData& user, const SavedataKit& kit);
bool CanChangePatchWorkflow(const OstrelUserData& user, const SavedataKit& kit);
bool IsOfferedKitBuilder(const OstrelUserData& user, const SavedataKit& kit);
bool CanLoadInKitBuilder(const OstrelUserData& user, const SavedataKit& kit);
// A shop sees patches on free areas only where it is allowed such areas.
bool CanSeePatch(const OstrelUserData& user, const SavedataKit& kit, AreaType areaType);
// The shop's own prices are asked for while it works on the kit; afterwards those stored in the kit count.
bool UsesCurrentPrices(const OstrelUserData& user, const SavedataKit& kit);
// The laboratory has no price list, so what it changes loses its price. The shop that publishes the kit, or
// is supplied, adds it.
bool AddsMissingPrices(const OstrelUserData& user, const SavedataKit& kit);
// The status that the kit takes because this user opens it.
std::optional<WorkflowStatus> GetStatusOnOpening(const OstrelUserData& user, const SavedataKit& kit);

bool CanCreateNewRevision(const OstrelUserData& user, const SavedataKit& kit);
// What is sold, or made, and so can only be replaced as a whole.
bool CanBeRevised(const SavedataKit& kit);
// Since the revision was made of it; or it was deleted. Then the revision does not take its place.
bool WasTakenBack(const SavedataKit& original, const SavedataKit& revision);
// Whether a revision takes the place of its parent when it reaches that status.
bool ArchiveParentCheck(const SavedataKit& kit, WorkflowStatus nextStatus);

// --- the business partner who receives a supply. `owner` is the shop of the kit; null when the store list lacks it.
bool CanShowSupplyLabRecipientPanel(const OstrelUserData& user, const SavedataKit& kit);
bool IsSupplyLabRecipientRequiredForThisBrochureOwner(const OstrelUserData& user, const SavedataKit& kit,
                                                      const StoreInfo* owner);
bool HasOwnerToSelectSupplyLabRecipient(const SavedataKit& kit, const StoreInfo* owner);

}  // namespace ostrel::ClubShopRights
