#include "devtools/parts/tool_parts.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/draw_list.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void ConnectButtons(engine::Component& owner, ButtonActions actions) {
    for (const auto& [name, action] : actions) {
        const engine::Object* object = owner.GetObject().FindDeep(name);
        if (auto* button = object ? object->Get<engine::Button>() : nullptr)
            button->onClick.Add(&owner, action);
        else
            engine::LogError(engine::Format("{0} has no button {1}", owner.GetObject().Name(), name));
    }
}

void ToolLog::OnWake() {
    m_listener = engine::LogBook::Shared().AddListener([this](const engine::LogLine& line) {
        static const engine::Pattern colours("</?color[^>]*>");
        m_lines.push_front(engine::Replace(colours.Replace(line.text, ""), "\n", " "));
        if (std::ssize(m_lines) > mostLines) m_lines.pop_back();
        if (logLines) logLines->SetText(engine::Join({m_lines.begin(), m_lines.end()}, "\n"));
    });
}

void ToolLog::OnDestroy() {
    engine::LogBook::Shared().RemoveListener(m_listener);
}

void ModelView::Show(engine::Object& root) {
    m_view = std::make_unique<engine::SceneView>(root);
    m_view->ground = engine::StageGround::None;
}

float ModelView::Aspect() const {
    const glm::vec2 size = GetRect().Size();
    return size.y > 0 ? size.x / size.y : 1;
}

void ModelView::OnLateFrame() {
    const glm::ivec2 pixels = GetRect().Size() * engine::Interface::Of(GetWorld()).Scale();
    if (!m_view || pixels.x <= 0 || pixels.y <= 0) return;
    m_view->camera = camera;
    if (m_view->Update(pixels.x, pixels.y)) MarkDrawing();
}

void ModelView::Draw(engine::DrawList& list, const engine::Box& box) {
    if (m_view && m_view->Colours()) list.DrawPicture(m_view->Colours(), box);
}

std::map<std::string, engine::Shared<engine::Material>> DressModel(engine::Object& model) {
    std::map<std::string, engine::Shared<engine::Material>> cloths;
    const auto inside = engine::MakeShared<engine::Material>(engine::Shader::ClothInside);
    for (int i = 0; i < model.ChildCount(); ++i)
        if (auto* renderer = model.Child(i)->Get<engine::MeshRenderer>()) {
            auto& cloth = cloths[model.Child(i)->Name()];
            if (!cloth) cloth = engine::MakeShared<engine::Material>(engine::Shader::Cloth);
            renderer->SetMaterials({cloth, inside});
        }
    return cloths;
}

engine::Shared<engine::Texture> ShippedTexture(const std::string& name) {
    auto picture = engine::DecodePicture(engine::ReadFileOrEmpty(engine::ShippedPath(name)));
    if (!picture) return nullptr;
    return engine::MakeShared<engine::Texture>(std::move(*picture), engine::TextureOptions{.mipmaps = true});
}

void RegisterToolParts() {
    engine::Panels::Self().AddComponent<ToolLog>("ToolLog");
    engine::Panels::Self().AddComponent<ModelView>("ModelView");
}

}  // namespace ostrel
