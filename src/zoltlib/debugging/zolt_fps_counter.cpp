#include "zoltlib/debugging/zolt_fps_counter.h"

#include "engine/core/text/text.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/shapes.h"
#include "engine/ui/interface.h"

namespace ostrel {

void FpsCounterBase::OnWake() {
    if (!worksInBuild) GetObject().DestroyComponent(*this);
}

void FpsCounterBase::SetCounterStatus(bool isShown) {
    isCounterActive = isShown;
    m_untilLabel = 0;
    if (!isShown) m_sum = m_count = 0;
    Show(isShown);
}

void FpsCounterBase::OnFrame() {
    if (engine::Interface::Of(GetWorld()).GetInput().WasPressed(toggleKey)) SetCounterStatus(!isCounterActive);
    if (!isCounterActive) return;
    CalcFPS();
    if (m_untilLabel <= 0) {
        UpdateFPSlabel();
        m_untilLabel += labelUpdateRate;
    }
    m_untilLabel -= GetWorld().GetClock().Delta();
}

void FpsCounterBase::CalcFPS() {
    ++m_frames;
    m_seconds += GetWorld().GetClock().Delta();
    if (m_seconds <= 1 / calcRate) return;
    fps = std::exchange(m_frames, 0.0f) / m_seconds;
    m_seconds -= 1 / calcRate;
}

void FpsCounterBase::UpdateFPSlabel() {
    if (fps == 0) return;
    m_sum += fps;
    const float average = m_sum / ++m_count;
    const auto colourOf = [this](float rate) {
        return rate > yellowRange.y ? Green() : rate < yellowRange.x ? "red" : "yellow";
    };
    SetText(engine::Format("FPS: <color={0}>{1}</color> (avg: <color={2}>{3}</color>)", colourOf(fps),
                           static_cast<int>(fps), colourOf(average), static_cast<int>(average)));
}

void ZoltFpsCounter::OnStart() {
    const auto* camera = engine::SceneCamera::Main();
    if (playerCamera || !camera) return GetObject().DestroyComponent(*this);
    playerCamera = &camera->GetObject();
    m_root = playerCamera->AddChild("FPSCOUNTER");
    m_root->GetTransform().scale = glm::vec3(labelScale);
    engine::Object& ground = *m_root->AddChild("background");  // unlit ones show from both sides
    ground.GetTransform().scale = {0.25f, 0.04f, 1};
    ground.Add<engine::MeshRenderer>(engine::Mesh::Quad())->SetMaterials({engine::UnlitMaterial(engine::kBlack)});
    m_text = m_root->AddChild("label")->Add<engine::TextMesh>();
    m_text->style.bold = true;
    m_text->style.size = 128;
    m_text->characterSize = 0.002f;
    m_text->SetText("FPS");
    SetCounterStatus(false);
}

void ZoltFpsCounter::OnDestroy() {
    if (m_root) m_root->Destroy();
}

void ZoltFpsCounter::Show(bool isShown) {
    if (!m_root) return;
    if (const auto* camera = engine::SceneCamera::Main()) m_root->SetParent(camera->GetObject());
    m_root->GetTransform().position = posOffset;
    m_root->GetTransform().SetEulerDegrees(rotOffset);
    m_root->SetActive(isShown);
}

void ZoltFpsCounter::SetText(const std::string& text) {
    if (m_text) m_text->SetText(text);
}

void ZoltFpsCounter_canvas::OnWake() {
    FpsCounterBase::OnWake();
    if (IsAlive()) GetObject().SetChildIndex(GetObject().Parent()->ChildCount());
}

void ZoltFpsCounter_canvas::OnStart() {
    m_overlay = OverlayLabel::Build(GetObject(), 999, {0.5f, 1}, {480, 54}, 0.7f);
    SetCounterStatus(alwaysEnabled);
}

void ZoltFpsCounter_canvas::Show(bool isShown) {
    if (m_overlay.canvas) m_overlay.canvas->SetActive(isShown);
}

void ZoltFpsCounter_canvas::SetText(const std::string& text) {
    if (m_overlay.label) m_overlay.label->SetText(text);
}

}  // namespace ostrel
