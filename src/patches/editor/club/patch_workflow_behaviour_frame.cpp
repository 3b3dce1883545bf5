// What the editor's frame shows around a patch of a kit.
#include "central/manager/gameplay_manager.h"
#include "central/manager/save_file_path.h"
#include "foundation/text_catalog.h"
#include "patches/editor/club/patch_workflow_behaviour.h"
#include "patches/form/draft_profiles.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/services.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/text_texture_manager.h"
#include "refdata/products2d/filler_picture.h"

namespace ostrel {
namespace {

// As it stands on the product.
engine::Shared<engine::Texture> DrawSample(Enums::PatchTypeEnum type, const PatchInfoSavedata& patch,
                                           const UniformAreaSaveData& area) {
    constexpr float kOutlineMillimetres = 0.25f;
    auto* letterer = TextTextureManager::Self();
    const auto* colours = ColorManager::Self();
    if (!letterer || !colours) return nullptr;
    const auto font = static_cast<OstrelFontType>(patch.fontID);
    // Two fonts stand on catalogue products without an outline, whatever colour is noted for it.
    const bool hasOutline =
        !area.fontOutlineId.empty() && font != OstrelFontType::LIBEL && font != OstrelFontType::BARCA;
    const auto colourOf = [&](const std::string& id) { return colours->GetCustomColorByID(id).color; };
    return letterer
        ->GenerateTextTexture(PatchPicture::SampleOfLettering(type), font, colourOf(OrEmpty(patch.fontColorID)),
                              hasOutline ? colourOf(area.fontOutlineId) : engine::kTransparent,
                              hasOutline ? kOutlineMillimetres : 0, 0)
        .texture;
}

}  // namespace

std::string PatchWorkflowBehaviour::Title() const {
    if (m_draft->IsEditingSinglePatch()) return TextOf("PWB_INFO_PATCH_SINGLE");
    return TextOf("PWB_INFO_PATCH_MULTIPLE", m_draft->Places().size());
}

PatchPicture::Content PatchWorkflowBehaviour::Picture() const {
    const CSPatchData& patch = m_draft->Patch();
    const PatchPlace place = m_draft->Places().front();
    const ColorData* product = ColorManager::Self()->GetOstrelCSColorByID(place.uniform->C1);
    const std::optional<engine::Colour> cloth = product ? std::optional(product->color) : std::nullopt;
    if (!m_draft->IsLogo())
        return {.type = patch.LogoType(),
                .texture = DrawSample(patch.LogoType(), m_draft->Record(), *place.area),
                .cloth = cloth};
    return {patch.LogoType(),
            ClubShopPatchManager::Self()->LoadLogo(m_draft->Kit(), OrEmpty(patch.PatchInfo()->logoFilename)),
            patch.CheckLogoVectorOrigin(), patch.CheckLogoLibraryOrigin(), cloth};
}

std::vector<ProductPreviewData> PatchWorkflowBehaviour::Products() const {
    std::vector<ProductPreviewData> products;
    for (const auto& uniform : m_draft->Products()) {
        std::vector<PatchPlace> places = m_draft->Places();
        std::erase_if(places, [&](const PatchPlace& place) { return place.uniform != uniform; });
        const bool isFront = places.front().area->areaName.starts_with('F');

        ProductPreviewData& product = products.emplace_back();
        product.productName = GetProductName(*uniform);
        product.fillerPicture = FillerPictureOf(uniform->SKU);
        for (const PatchPlace& place : places) {
            const std::string side = m_draft->Kit().GetSideFromAreaID(place.area->areaName);
            product.areas.push_back(side == "UNKNOWN" ? "" : side);
        }
        product.loadScreenshot = [kit = m_draft->Patch().OwnerKit(), uniform, isFront] {
            return GameplayManager::Self()->LoadImage(
                *kit, isFront ? uniform->ScreenshotFrontFileName : uniform->ScreenshotBackFileName);
        };
        product.countCompatibleAreas = [this, places] {
            return PatchCompatibilityManager::CountCompatible(m_draft->Record(), places,
                                                              m_draft->Kit().CSPatchWorkflow);
        };
        product.isNotRecommended = [this, uniform] {
            return CheckNotRecommendedPatchProcessForProduct(m_draft->GetTempSKU(), uniform->SKU);
        };
    }
    return products;
}

PatchStatusIcon::PatchStatus PatchWorkflowBehaviour::Status(const LibraryAnswer& logo) const {
    using enum PatchStatusIcon::PatchStatus;
    const PatchRights& rights = m_draft->Rights();
    const PatchInfoSavedata& record = m_draft->Record();
    if (rights.user != OstrelUserData::UserType::Store && !rights.IsLab()) return NONE;
    if (!HasAllMandatoryInfoOn(m_draft->Places(), record, m_draft->Kit(), true) ||
        (rights.IsLab() && !PersonalizationCode_MandatoryInfoFilled(record)))
        return MISSING_DATA;
    if (!logo || !*logo) return NONE;
    return FindMatchingProfile(record, (*logo)->Patches, !rights.canEditCodes) < 0 ? LOGO_LIBRARY_NEW
                                                                                   : LOGO_LIBRARY_MATCH;
}

std::string PatchWorkflowBehaviour::VectorFilePath() const {
    return PathOfSaveFile(m_draft->Kit(), OrEmpty(m_draft->Record().vectorFileName));
}

PatchProfiles PatchWorkflowBehaviour::OfferedProfiles(const LogoData& logo) const {
    PatchProfiles profiles = GetProfilesOfType(&logo, PatchProfile::kOfKit);
    std::erase_if(profiles, [this](const PatchProfile& profile) { return !IsProfileOffered(*m_draft, profile); });
    return profiles;
}

int PatchWorkflowBehaviour::FindMatchingPatchProfile(const PatchProfiles& profiles) const {
    return ChooseMatchingProfile(*m_draft, profiles);
}

PatchProfileApplicationResult PatchWorkflowBehaviour::GetQuantityProductsPatchProfileCanBeApplied(
    const PatchProfile& profile) const {
    return PatchCompatibilityManager::CountCompatible(profile, m_draft->Patch().GetPlaces(),
                                                      m_draft->Kit().CSPatchWorkflow);
}

bool PatchWorkflowBehaviour::IsNotRecommended(const PatchProfile& profile) const {
    return IsSKUNotRecommended(*m_draft, profile.sku);
}

bool PatchWorkflowBehaviour::Accepts(const PatchProfile& profile) const {
    return PatchCompatibilityManager::IsPatchCompatibleWithCurrentWorkflow(profile, m_draft->Kit().CSPatchWorkflow);
}

PatchDataInfo PatchWorkflowBehaviour::ColorAdapter() {
    return {m_draft->PatchInfoTemp(), m_draft->Palettes(), m_draft->CheckMaxColorsAvailable()};
}

void PatchWorkflowBehaviour::RefreshOwner() {
    if (auto* clubShop = IClubShopPatches::Find()) clubShop->RefreshClubshopPanel();
}

}  // namespace ostrel
