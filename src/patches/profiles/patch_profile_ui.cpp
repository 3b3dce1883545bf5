#include "patches/profiles/patch_profile_ui.h"

#include "foundation/text_catalog.h"
#include "patches/rules/patch_size_utils.h"
#include "patches/rules/patch_texts.h"

namespace ostrel {

void PatchProfileUI::CompileUI(engine::Shared<engine::Texture> preview, const PatchProfile& profile,
                               Apply onApplyPatch) {
    confirmButton->onClick.Add(this, [profile, onApplyPatch] { onApplyPatch(profile); });
    imagePreview->SetTexture(std::move(preview));
    colorGroup->Show(profile.colors);
    if (profile.type == PatchProfile::kOfKit) return ShowClubShopDetails(profile);
    AddSize("WIDTH", profile.width);
    AddSize("HEIGHT", profile.height);
}

void PatchProfileUI::ShowClubShopDetails(const PatchProfile& profile) {
    using Dimension = Enums::PatchDimension;
    if (profile.applicationType != Enums::PatchApplicationTypeEnum::None)
        AddDetail(TextOf("TYPE_APPLICATION"), NameOfChoice(profile.applicationType));
    if (profile.processingType != Enums::PatchProcessingTypeEnum::None)
        AddDetail(TextOf("TYPE_PROCESSING"), NameOfChoice(profile.processingType));
    const bool isQuantity = profile.dimension == Dimension::N20_100 || profile.dimension == Dimension::N100OrMore;
    if (profile.dimension != Dimension::None)
        AddDetail(TextOf(isQuantity ? "QUANTITY" : "DIMENSION"), NameOfChoice(profile.dimension));
    if (profile.size != Enums::PatchSize::None) AddDetail(TextOf("SIZE"), NameOfChoice(profile.size));
    if (profile.size == Enums::PatchSize::JuniorAndSenior) {
        AddSize("PWB_SUMMARY_JUNIORWIDTH", profile.widthJunior);
        AddSize("PWB_SUMMARY_JUNIORHEIGHT", profile.heightJunior);
        AddSize("PWB_SUMMARY_SENIORWIDTH", profile.widthSenior);
        AddSize("PWB_SUMMARY_SENIORHEIGHT", profile.heightSenior);
        AddDetail(TextOf("PERSONALIZATION_CODE_JR"), profile.codeJR);
        AddDetail(TextOf("PERSONALIZATION_CODE_SR"), profile.codeSR);
    } else {
        AddSize("WIDTH", profile.width);
        AddSize("HEIGHT", profile.height);
        AddDetail(TextOf("PATCHPROFILE_CODE"), profile.code);
    }
}

void PatchProfileUI::AddDetail(const std::string& title, const std::string& value) {
    if (value.empty()) return;
    engine::Object& row = *engine::Instantiate(*detail, *details);
    row.Find("title")->Get<UI_Text>()->SetText(title);
    row.Find("value")->Get<UI_Text>()->SetText(value);
}

void PatchProfileUI::AddSize(const char* titleKey, const std::string& size) {
    if (PatchSizeUtils::OrZero(size) > 0) AddDetail(TextOf(titleKey), PatchSizeUtils::ToShown(size) + " cm");
}

void PatchProfileUI::ShowApplicability(const PatchProfileApplicationResult& areas) {
    counterApplicability->GetObject().SetActive(true);
    counterApplicability->SetText(areas.ToText());
    counterApplicability->SetKind(areas.FitsAll() ? "quiet" : areas.AreaCompatibleNumber > 0 ? "warn" : "bad");
}

void PatchProfileUI::SetMatchStatus(bool status, bool canApplyPatchProfile) {
    frame->SetStyle(status ? "card chosen" : "card");
    confirmButton->SetStyle(status ? "primary" : "secondary");
    confirmButton->SetInteractable(canApplyPatchProfile);
}

void PatchProfileUI::SetNotInteractable() {
    confirmButton->GetObject().SetActive(false);
    for (int row = 0; row < details->ChildCount(); ++row)
        details->Child(row)->Find("value")->Get<UI_Text>()->SetColour(engine::Theme::Self().GetColour("bad"));
}

}  // namespace ostrel
