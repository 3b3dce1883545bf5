#pragma once
#include <functional>
#include <string>

#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/custom_metadata.h"

namespace ostrel {

// A design template: its picture and its name.
class TemplateTemplateBehaviour : public engine::Component {
public:
    NAMED_MEMBER_ENUM(ButtonState, UNSELECTED = 0, SELECTED = 1)
    using TemplateAction = std::function<void(const std::string& templateID)>;

    // To choose from a list; and alone, as what is chosen now.
    void Compile(const CustomMetadata_Template& meta, bool isSelected, TemplateAction onClick);
    void CompilePreview(const std::string& id, std::function<void()> onClickPreview);
    void CleanTexture();

    const std::string& GetTemplateID() const { return templateID; }
    ButtonState CurrentButtonState() const { return m_state; }
    void ChangeButtonState(ButtonState state);

    void OnDestroy() override { ReleaseIcons(); }

private:
    void SetTemplateIcon();
    void SetFallbackImage();
    void ReleaseIcons();

    engine::Ref<UI_Button> button;
    engine::Ref<engine::Image> TemplateImage;
    engine::Ref<engine::Object> FallbackImage;
    engine::Ref<UI_Text> TemplateNameText;
    UI_FIELDS(button, TemplateImage, FallbackImage, TemplateNameText)

    std::string templateID;
    TemplateAction OnTemplateSelected;
    ButtonState m_state = ButtonState::UNSELECTED;
    engine::TweenHandle SelectionSequence;
    int m_heldIcons = 0;  // uses of the bundle of icons
};

}  // namespace ostrel
