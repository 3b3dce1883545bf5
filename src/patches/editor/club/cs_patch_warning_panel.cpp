#include "patches/editor/club/cs_patch_warning_panel.h"

#include "engine/gfx/text/tags.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"
#include "refdata/products2d/area_title.h"

namespace ostrel {

void CSPatchWarningPanel::Show(const char* titleKey, const char* messageKey) {
    Get<engine::Group>()->Open();
    header->SetTextFromCatalog(titleKey);
    message->SetTextFromCatalog(messageKey);
    mainContainer->Content().DestroyChildren();
    mainContainer->SetOffset({0, 0});
}

void CSPatchWarningPanel::AddRow(const std::string& product, const std::vector<std::string>& lines) {
    if (lines.empty()) return;
    engine::Object& row = *engine::Instantiate(*productRow, mainContainer->Content());
    row.Find("productName")->Get<UI_Text>()->SetText(product);
    row.Find("lines")->Get<UI_Text>()->SetText(engine::Join(lines, "\n"));
    row.SetChildIndex(0);
}

// As high as its rows; only beyond the greatest height do they scroll.
void CSPatchWarningPanel::Fit() {
    constexpr float kLeast = 320, kMost = 800;
    engine::Rect& rect = dialog->GetRect();
    rect.SetHeight(kLeast);
    engine::RebuildLayoutNow(*dialog);
    rect.SetHeight(std::clamp(kLeast + mainContainer->Room().y, kLeast, kMost));
}

void CSPatchWarningPanel::ShowModalNoRecommended(const std::vector<NotRecommendedProduct>& products) {
    Show("CS_INCOMPATIBILITY_PATCH_PROCESS_TITLE", "CS_INCOMPATIBILITY_PATCH_PROCESS_MESSAGE");
    for (const auto& [product, processes] : products) {
        std::vector<std::string> lines;
        const auto add = [&](const char* key, const std::vector<std::string>& words) {
            if (!words.empty()) lines.push_back(TextOf(key) + engine::Join(words, ", "));
        };
        add("PATCH_ALERT_NOTREC_APPTYPE", processes.Applications);
        add("PATCH_ALERT_NOTREC_PROTYPE", processes.Processings);
        add("PATCH_ALERT_NOTREC_DIMTYPE", processes.Dimensions);
        AddRow(product, lines);
    }
    Fit();
}

void CSPatchWarningPanel::ShowModalSize(const std::vector<SizeInfoIncompatibility>& problems) {
    Show("CS_INCOMPATIBILITY_AREA_TITLE", "CS_INCOMPATIBILITY_AREA_MESSAGE");
    for (const SizeInfoIncompatibility& problem : problems)
        AddRow(problem.product, {TextOf("CS_AREA_SIDE") + ": " +
                                     engine::EscapeTags(TitleOfArea(problem.AreaPosition, AreaType::Variant)),
                                 TextOf("WIDTH") + ": " + problem.CompileSizesErrors(true),
                                 TextOf("HEIGHT") + ": " + problem.CompileSizesErrors(false)});
    Fit();
}

}  // namespace ostrel
