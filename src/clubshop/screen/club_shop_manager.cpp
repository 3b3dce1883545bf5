// The open kit, and what is known about it.
#include "clubshop/screen/club_shop_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/kit_screenshots.h"
#include "clubshop/rules/compatibility.h"
#include "clubshop/rules/kit_patches.h"
#include "clubshop/rules/kit_validity.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "clubshop/screen/club_shop_ui.h"
#include "clubshop/screen/inbox/inbox_club_shop_behaviour.h"
#include "clubshop/screen/stored_kits.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/log_manager.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/submitted_patches.h"
#include "prices/price_manager.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {

void ClubShopManager::Init() {
    m_prices = GetObject().Add<ClubShopPriceManager>();
    m_prices->onPricesChanged.Add(this, [] { ClubShopUI::Self()->RefreshPrices(); });
    PriceManager::Self()->onPriceListChanged.Add(this, [this] {
        if (m_kit && ClubShopRights::UsesCurrentPrices(User(), *m_kit)) LoadPrices();
    });
}

const OstrelUserData& ClubShopManager::User() {
    return *OstrelUserManager::Self()->GetCurrentUserData();
}

bool ClubShopManager::AreRightsKnown() {
    const OstrelUserManager& accounts = *OstrelUserManager::Self();
    return accounts.AreStoresOfToday() && accounts.GetShopByShopID(User().StoreID);
}

engine::Owner ClubShopManager::WhileOpen() const {
    return ClubShopUI::Self()->WhileOpen();
}

bool ClubShopManager::IsEditingSave(const ICloudSave& save) {
    return m_kit && m_kit->ID == save.GetID();
}

bool ClubShopManager::SaveCurrentKit() {
    return m_kit && StoreKit(m_kit);
}

bool ClubShopManager::CanEditPatchDetails() {
    return m_kit && ClubShopRights::CanEditPatchDetails(User(), *m_kit);
}

bool ClubShopManager::CanEditPersonalizationCode() {
    if (!m_kit) engine::LogError("Selected Kit is NULL - return false");
    return m_kit && ClubShopRights::CanEditPersonalizationCode(User(), *m_kit);
}

bool ClubShopManager::CSPatchEditedByLab(const CSPatchData& patch) {
    return m_kit && ostrel::CSPatchEditedByLab(*m_kit, patch);
}

bool ClubShopManager::SelectedKitEditedByLab() {
    if (!m_kit || !HasSubmitSnapshot(*m_kit)) return false;
    const CSPatchList& patches = ClubShopPatchManager::Self()->AllCSPatchesData;
    return patches.size() != m_kit->SerializedPatchDataOnSubmit->allSerializedCSPatchData.size() ||  // one is gone
           !HasSubmittedSKUs(*m_kit) ||
           std::ranges::any_of(patches, [this](const auto& patch) { return CSPatchEditedByLab(*patch); });
}

void ClubShopManager::CheckEditedByLabVerbose() {
    bool& isVerbose = LogManager::Self().EditedByLabVerboseLog;
    const bool wasVerbose = std::exchange(isVerbose, true);
    engine::Log(engine::Format("Edited By Lab : {0}", SelectedKitEditedByLab()));
    isVerbose = wasVerbose;
}

bool ClubShopManager::CheckKitValidityAndShowModal() {
    const KitValidity validity = CheckKitValidity(*m_kit, m_serverDate);
    if (validity.Passes()) return true;
    if (m_kit->CSPatchWorkflow != Enums::CSPatchWorkflow::NONE)
        Tell("CS_RULE_CHECK_ERROR", Wording::WithTags(validity.Describe()));
    return false;
}

KitFacts ClubShopManager::GetFacts() {
    TryUsingTeamSupplyLabRecipient();
    const SavedataKit& kit = *m_kit;
    const OstrelUserData& user = User();
    const OstrelUserManager& accounts = *OstrelUserManager::Self();
    const bool isShop = user.Type == OstrelUserData::UserType::Store;
    const bool isLaboratory = user.Type == OstrelUserData::UserType::Lab;
    const auto owner = accounts.GetShopByShopID(kit.OwnerID);
    using namespace ClubShopRights;
    return {
        .role = user.Type,
        .status = kit.WFStatus,
        .workflow = kit.CSPatchWorkflow,
        .hasLabRight = isShop ? user.LabOstrelAvailable : accounts.IsLabFlowAvailableForStore(kit.OwnerID),
        .hasSupplyRight = isShop ? user.LabOstrelSupplyAvailable : accounts.IsSupplyFlowAvailableForStore(kit.OwnerID),
        .mayPublish = user.CanPublish,
        .areRightsKnown = AreRightsKnown(),
        .hasAllPrices = !AddsMissingPrices(user, kit) || !m_prices->HasServiceAnswered() ||
                        CheckUniformAndPatchPricesInSavedata(kit),
        .hasName = kit.HasName(),
        .isOutdated = MustBeUpdated(kit),
        .passesRules = CheckKitValidity(kit, m_serverDate).Passes(),
        .mayTakeBack = WorkflowManager::Self()->CanModifyCSWFStatus(kit, WorkflowStatus::DEFAULT),
        .isCompatible = FindIncompatibleProducts(kit).empty(),
        .isReadyToSubmit = isShop && HasAllMandatoryInfoForStoreSubmit(m_kit),
        .isReadyToApprove = isLaboratory && HasAllMandatoryInfoForLabApprove(m_kit),
        .isEditedByLab = SelectedKitEditedByLab(),
        .hasResetFailed = m_hasResetFailed,
        .hasFreeCustomization = kit.FreeCustomizationLabEnabled(),
        .isPreviousRevision = IsPreviousRevision(),
        .isRevision = kit.IsRevision(),
        .hasParent = FindRevisionParent(kit) != nullptr,
        .canCreateRevision = CanCreateNewRevision(user, kit),
        .approvalArchivesParent = ReplacesParent(kit) && ArchiveParentCheck(kit, WorkflowStatus::LAB_APPROVED),
        .completionArchivesParent = ReplacesParent(kit) && ArchiveParentCheck(kit, WorkflowStatus::COMPLETED),
        .hasRecipient = !kit.RecipientBPID.empty(),
        .userChoosesRecipient = CanShowSupplyLabRecipientPanel(user, kit),
        .ownerNeedsRecipient = HasOwnerToSelectSupplyLabRecipient(kit, owner.get())};
}

std::shared_ptr<const ProductScreenshotHolder> ClubShopManager::GetScreenshots(const SavedataUniform& uniform) {
    constexpr int kGreatestEdge = 320;
    if (!m_kit) return std::make_shared<ProductScreenshotHolder>();
    std::shared_ptr<ProductScreenshotHolder>& screenshots = m_screenshots[uniform.ID];
    if (screenshots) return screenshots;
    screenshots = std::make_shared<ProductScreenshotHolder>();
    const Kit holder = m_kit->ContainsUniformByID(uniform.ID) ? m_kit : FindRevisionParent(*m_kit);
    const auto read = [&](const std::string& fileName,
                          engine::Shared<engine::Texture> ProductScreenshotHolder::* side) {
        if (!holder || fileName.empty()) return;
        ++screenshots->onTheirWay;
        const auto take = [this, screenshots, side](engine::Shared<engine::Texture> picture) {
            --screenshots->onTheirWay;
            (*screenshots).*side = std::move(picture);
            onPicturesRead.Raise();
        };
        m_pictureReader.Read(*holder, fileName, kGreatestEdge, take);
    };
    read(uniform.ScreenshotFrontFileName, &ProductScreenshotHolder::FrontScreenshot);
    read(uniform.ScreenshotBackFileName, &ProductScreenshotHolder::BackScreenshot);
    return screenshots;
}

void ClubShopManager::ReadLogos() {
    constexpr int kGreatestEdge = 1024;
    std::set<std::string> names;
    for (const auto& uniform : m_kit->GetAllUniforms())
        for (const auto& area : uniform->areas)
            if (!area->IsEmpty() && area->logoType == Enums::PatchTypeEnum::logo) names.insert(area->logoFileName);
    for (const std::string& name : names)
        m_pictureReader.Read(*m_kit, name, kGreatestEdge, [this, name](engine::Shared<engine::Texture> logo) {
            ClubShopPatchManager::Self()->AddPatchLogo(name, std::move(logo));
            onPicturesRead.Raise();
        });
}

std::optional<int> ClubShopManager::GetDuplicateNumber(const std::string& uniformID) const {
    const auto found = m_duplicateNumbers.find(uniformID);
    if (found == m_duplicateNumbers.end()) return std::nullopt;
    return found->second;
}

engine::Colour ClubShopManager::GetDuplicateProductUIColor(int number) {
    const std::vector<engine::Colour>& colours = ColorManager::Self()->duplicatedColorList.Colors;
    return colours.empty() ? engine::kTransparent : colours[static_cast<size_t>(number) % colours.size()];
}

bool ClubShopManager::IsNotYetAvailable(const std::string& variantSKU) const {
    return m_notYetAvailable.contains(variantSKU);
}

void ClubShopManager::OnPatchesChanged(bool isReset) {
    if (!m_kit) return;
    if (isReset)
        return ShowWithNewPictures(GetUniformsPendingOrMissingScreenshots(*m_kit),
                                   [] { ClubShopUI::Self()->ShowChangedPatches(); });
    m_prices->SavePricesInfoInSavedata();
    m_prices->RefreshAllPrices();
    ClubShopUI::Self()->ShowChangedPatches();
}

void ClubShopManager::RefreshClubshopPanel() {
    if (m_kit) ClubShopUI::Self()->RefreshClubshopPanel();
}

void ClubShopManager::RefreshOpenInbox() {
    InboxClubShopBehaviour::Self()->RefreshIfOpen();
}

}  // namespace ostrel
