#pragma once
#include "devtools/parts/tool_parts.h"
#include "devtools/prototype/shader_tools.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/toggle.h"

namespace ostrel {

// Controls for the shader tools. No shader of today reads the prototype's values, so it shows what they put into the
// material; the look of the cloth shows on a shirt.
class ShaderToolsPanel : public engine::Component {
public:
    void Init(engine::Object& scene);
    void OnFrame() override;

private:
    void AddSlider(const char* name, float& value, float least, float most);

    UI_PARTS(ModelView, view);
    UI_PARTS(engine::DropDown, templates, slot, legacyName);
    UI_PARTS(engine::Numbered<engine::Image>, mask);
    UI_PARTS(engine::RawImage, gradient);
    UI_PARTS(engine::Toggle, keyword);
    UI_PARTS(engine::Label, materialState);
    UI_PARTS(engine::Object, sliders);
    UI_PARTS(engine::Template, slider);
    engine::Shared<engine::Material> m_material;
};

}  // namespace ostrel
