// What the patch tabs do to the logos and texts of the shown product.
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "patches/rules/patch_size_utils.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lettering/text_texture_manager.h"
#include "refdata/products3d/custom_metadata.h"
#include "savedata/patch/patch_values.h"

namespace ostrel {

PatchRoom LogoManager::RoomOf(const LogManArea& area) {
    return {GetPaperSize(CustomConfiguratorManager::Self()->GetCurrentVisualizedProductType()), area.scale};
}

// --- logos

void LogoManager::MovePatchLogo(const std::string& areaName, int index, glm::vec2 offsetCM) {
    const LogManArea* area = GetAreaByName(areaName);
    const Patch patch = GetLogoPatchByAreaNameAndIndex(areaName, index);
    if (!area || !patch) return;
    patch->SetPosition(RoomOf(*area).ToNormalized(offsetCM));
    CustomConfiguratorManager::Self()->UpdatePatch(patch);
    OnPatchLogoMove.Raise();
}

void LogoManager::ResizeLogo(const std::string& areaName, int index, const SizeRule& rule) {
    const LogManArea* area = GetAreaByName(areaName);
    const Patch patch = GetLogoPatchByAreaNameAndIndex(areaName, index);
    if (!area || !patch) return;
    const float ratio = patch->GetOriginalAspectRatio();
    if (const auto size = ratio > 0 ? rule(RoomOf(*area), ratio, patch->GetLogoWidthCM()) : std::nullopt) {
        patch->SetLogoWidthCM(size->x);
        patch->SetLogoHeightCM(size->y);
        CustomConfiguratorManager::Self()->UpdatePatch(patch);
    }
    OnPatchLogoResized.Raise();
}

void LogoManager::IncreasePatchLogoSize(const std::string& areaName, int index) {
    ResizeLogo(areaName, index, IncreasedSize);
}

void LogoManager::DecreasePatchLogoSize(const std::string& areaName, int index) {
    ResizeLogo(areaName, index, DecreasedSize);
}

void LogoManager::OnEditPatchLogoWidthSize(const std::string& areaName, int index, const std::string& typed) {
    ResizeLogo(areaName, index, [&](const PatchRoom& room, float ratio, float) {
        return SizeWithWidth(room, ratio, PatchSizeUtils::OrZero(typed));
    });
}

void LogoManager::OnEditPatchLogoHeightSize(const std::string& areaName, int index, const std::string& typed) {
    ResizeLogo(areaName, index, [&](const PatchRoom& room, float ratio, float) {
        return SizeWithHeight(room, ratio, PatchSizeUtils::OrZero(typed));
    });
}

void LogoManager::OnEditPatchLogoSizeFromLLProfile(const std::string& areaName, int index,
                                                   const LogoLibraryResponse::LLResponsePatch& profile) {
    ResizeLogo(areaName, index, [&](const PatchRoom& room, float ratio, float) -> std::optional<glm::vec2> {
        const glm::vec2 wanted{PatchSizeUtils::OrZero(profile.width), PatchSizeUtils::OrZero(profile.height)};
        if (!(wanted.x > 0 && wanted.y > 0)) {
            engine::LogError("Parsed width or height is less than or equal to zero. Cannot set patch logo size.");
            engine::LogError(engine::Format("Width: {0}cm -> {1}cm . Height: {2}cm -> {3}cm", profile.width, wanted.x,
                                            profile.height, wanted.y));
            return std::nullopt;
        }
        const auto fitting = SizeFromProfile(room, ratio, wanted);
        if (!fitting) return std::nullopt;
        if (fitting->hasOtherProportions) Tell("OSTREL_CUSTOM", "PATCH_PROFILE_ASPECTRATIO_ERROR");
        return fitting->size;
    });
}

void LogoManager::DeletePatchLogo(const std::string& areaName, int index) {
    if (const Patch patch = GetLogoPatchByAreaNameAndIndex(areaName, index))
        CustomConfiguratorManager::Self()->RemovePatch(patch);
}

// The logos of its area trade places among themselves: those of other areas keep theirs.
void LogoManager::SetPatchLogosOrder(const Patch& patch, int slot) {
    Patches order = GetAllPatchLogosbyAreaName(patch->AreaName);
    if (std::erase(order, patch) == 0) return;
    order.insert(order.begin() + std::clamp(slot, 0, static_cast<int>(order.size())), patch);

    const auto& custom = CustomConfiguratorManager::Self()->CurrentEditingCustom();
    Patches& record = custom->GetCustomFlowInfo()->GetProductInfo(patch->ProductType)->GetAllPatchInfo();
    auto next = order.begin();
    for (Patch& stored : record)
        if (std::ranges::count(order, stored) > 0) stored = *next++;
    std::ranges::stable_sort(Shown()->loghi, {},
                             [&](const auto& logo) { return std::ranges::find(record, logo->patchInfo); });
}

// --- texts

namespace {

float OutlineThicknessMM(const CustomMetadata& product, const CustomMetadata_AreaPatch& area, bool hasOutline) {
    const bool hasThickness =
        area.PatchType == Enums::PatchTypeEnum::text || area.PatchType == Enums::PatchTypeEnum::numbers;
    return hasOutline && hasThickness ? LogoManager::GetFontOutlineThicknessMM(product, area) : 0;
}

}  // namespace

bool LogoManager::GenerateTextPatch(const CustomMetadata& product, const CustomMetadata_AreaPatch& areaMeta,
                                    const std::string& patchID, Enums::PatchTextTypeEnum textType,
                                    const std::string& content, const TextLook& look) {
    const LogManArea* area = GetAreaByName(areaMeta.Name);
    if (!area) return false;
    const ColorManager& colors = *ColorManager::Self();
    const bool hasOutline = look.hasOutline && FontManager::Self()->GetFont(look.font).OutlineAvailable();
    const float thickness = OutlineThicknessMM(product, areaMeta, hasOutline);
    const engine::Colour outline =
        hasOutline ? colors.GetCustomColorByID(look.outlineColorID).color : engine::kTransparent;
    const TexturePtr picture =
        TextTextureManager::Self()
            ->GenerateTextTexture(content, look.font, colors.GetCustomColorByID(look.colorID).color, outline, thickness,
                                  areaMeta.Size.y)
            .texture;
    if (!picture) return false;

    const glm::vec2 pixels(picture->Width(), picture->Height()), size = SizeOfText(RoomOf(*area), pixels);
    const float x = GetAlignedPositionCM(areaMeta.PatchAlignment, area->sizeMM.x / 10, size.x);
    CustomConfiguratorManager::Self()->CreateAndAddNewPatchText(
        TextPatchInfo(areaMeta.Name, Enums::PatchTypeEnum::text, {}, size.x, size.y, pixels, {x, 0, 0}, look.font,
                      look.colorID, hasOutline, look.outlineColorID, thickness, textType, patchID));
    return true;
}

void LogoManager::SetFontColor(const Patch& patch, const ColorData& color) {
    patch->SetFontColorID(color.pantoneId);
    CustomConfiguratorManager::Self()->UpdatePatch(patch);
}

void LogoManager::SetFontOutlineColor(const Patch& patch, const ColorData& color) {
    patch->SetOutlineColorID(color.pantoneId);
    CustomConfiguratorManager::Self()->UpdatePatch(patch);
}

void LogoManager::EnableOutline(const Patch& patch, bool hasOutline) {
    const auto product = CustomConfiguratorManager::Self()->GetCurrentCustomMetadata();
    const auto area = product ? product->GetAreaPatchMeta(patch->AreaName) : nullptr;
    patch->SetHasOutline(hasOutline);
    patch->OutlineThicknessMM = area ? OutlineThicknessMM(*product, *area, hasOutline) : 0;
    CustomConfiguratorManager::Self()->UpdatePatch(patch);
}

void LogoManager::DeletePatchText(const std::string& areaName, int index) {
    if (const Patch patch = GetTextPatchByAreaNameAndIndex(areaName, index))
        CustomConfiguratorManager::Self()->RemovePatch(patch);
}

}  // namespace ostrel
