#include "configurator2d/editor/logo_tab_2d.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "engine/core/text/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/motion.h"
#include "foundation/text_catalog.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/products2d/area_title.h"

namespace ostrel {
namespace {

constexpr int kOfferedFonts[] = {3, 4};

LogoManager2D& Editor() {
    return *LogoManager2D::Self();
}

}  // namespace

void LogoTab2D::OnWake() {
    if (!LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    mainBackButton->onClick.Add(this, [this] { onBack.Raise(); });
    uploadButton->onClick.Add(this, [] { Editor().UploadClicked(); });
    fontButton->onClick.Add(this, [] { Editor().FontSelectionClicked(); });
    moveButton->onClick.Add(this, [] { Editor().MoveClicked(); });
    rotateButton->onClick.Add(this, [] { Editor().RotateClicked(); });
    notesButton->onClick.Add(this, [] { Editor().AddNotesClicked(); });
    colorEraserButton->onClick.Add(this, [] { Editor().ColorEraserClicked(); });
    magicEraserButton->onClick.Add(this, [] { Editor().MagicEraserClicked(); });
    deleteButton->onClick.Add(this, [] { Editor().DeleteClicked(); });
    textZoomPlus->onClick.Add(this, [this] { Editor().ApplyZoomStep(zoomStep); });
    textZoomMinus->onClick.Add(this, [this] { Editor().ApplyZoomStep(-zoomStep); });
    textToolsMainColorButton->onClick.Add(this, [this] { onColorWanted.Raise(TextColorMode::Text); });
    textToolsOutlineColorButton->onClick.Add(this, [this] { onColorWanted.Raise(TextColorMode::Outline); });
    resetRotationButton->onClick.Add(this, &LogoTab2D::OnResetRotationClicked);
    for (const auto& slider : rotationSlider) {
        slider->onChanged.Add(this, [this](float) { UpdateRotation(); });
        slider->onReleased.Add(this, [](float) { Editor().EndGesture(); });
    }
    layerTypes->onChanged.Add(this, [](int index) { Editor().LayerTypeClick(AreaClass::Kind(index)); });
    fonts->onChanged.Add(this, [](int index) { Editor().FontClick(kOfferedFonts[index]); });
    std::vector<std::string> names;
    for (const int id : kOfferedFonts) names.push_back(FontManager::Self()->GetFontDisplayName(OstrelFontType(id)));
    fonts->SetTexts(names);
    for (const auto& segments : {layerTypes, fonts})
        for (int i = 0; i < segments->Count(); ++i)
            segments->Tab(i)->GetObject().GetOrAdd<engine::LayoutItem>()->Set({.flexible = 1}, {});
    Editor().onChanged.Add(this, &LogoTab2D::Refresh);
}

void LogoTab2D::OnEnable() {
    m_layerTypesArea = -1;
    Refresh();
}

void LogoTab2D::Refresh() {
    if (!IsActive()) return;
    const AreaClass* area = Editor().Selected();
    mainTitle->SetText(area ? TitleOfArea(area->tag, area->areaType) : TextOf("CUSTOMIZE"));
    mainSelectAreaLabel->SetActive(!area);
    areaTools->SetActive(area != nullptr);
    ShowAreaLayers();
    ShowLayerTypes();
    if (!area) return;
    ShowTools(*area);
    ShowTextTools(*area);
    SetSliderValues(*area);
}

// The areas that lie on one another where the user last pressed.
void LogoTab2D::ShowAreaLayers() {
    const std::vector<int>& ids = Editor().LastAreasDetected();
    if (std::exchange(m_listedAreas, ids) != ids) {
        areaLayers->DestroyChildren();
        for (const int id : ids)
            engine::Instantiate(*areaLayerToggle, *areaLayers)->Get<engine::Toggle>()->onChanged.Add(this, [id](bool) {
                Editor().AreaClick(id, true);
            });
    }
    areaLayers->SetActive(ids.size() > 1);
    for (int i = 0; i < int(ids.size()); ++i) {
        auto& toggle = *areaLayers->Child(i)->Get<engine::Toggle>();
        const AreaClass& area = Editor().Areas()[ids[i]];
        toggle.SetText(TitleOfArea(area.tag, area.areaType));
        toggle.SetOnWithoutNotify(ids[i] == Editor().SelectedAreaId());
    }
}

// For another area the kinds slide away, and come back as that one's.
void LogoTab2D::ShowLayerTypes() {
    const int area = Editor().SelectedAreaId(), before = std::exchange(m_layerTypesArea, area);
    if (area == before) {
        if (!m_layerTypesSlide.IsRunning()) CompileLayerTypeUI();
        return;
    }
    m_layerTypesSlide.Stop();
    engine::Object& chooser = layerTypes->GetObject();
    const glm::vec2 hidden(0, 64);
    m_layerTypesSlide = engine::Play(engine::MoveTo(chooser, hidden, before < 0 ? 0 : 0.15f).OnDone([this, &chooser] {
        CompileLayerTypeUI();
        engine::Play(engine::MoveTo(chooser, {0, 0}, 0.25f).SetEase(engine::Ease::CubicOut));
    }));
}

void LogoTab2D::CompileLayerTypeUI() {
    const AreaClass* area = Editor().Selected();
    if (!area) return;
    int choices = 0;
    for (int kind = 0; kind < layerTypes->Count(); ++kind) {
        const bool isAllowed = area->Allows(AreaClass::Kind(kind));
        layerTypes->Tab(kind)->GetObject().SetActive(isAllowed);
        choices += isAllowed;
    }
    layerTypes->GetObject().Parent()->SetActive(choices > 1);
    layerTypes->SetIndexWithoutNotify(int(area->lastEditedLogoType));
}

void LogoTab2D::ShowTools(const AreaClass& area) {
    using State = LogoManager2D::State;
    const State state = Editor().GetState();
    const auto show = [&](UI_Button& button, State tool, bool isShown, bool isUsable) {
        button.GetObject().SetActive(isShown);
        button.SetInteractable(isUsable);
        button.SetStyle(state == tool ? "tool chosen" : "tool");
    };
    const bool isOpen = !area.isLocked, isFree = isOpen && area.IsFree();
    const bool isLogo = isOpen && area.lastEditedLogoType == AreaClass::Kind::logo;
    show(*uploadButton, State::upload, isLogo, true);
    show(*fontButton, State::text, !isLogo && isFree, true);
    show(*moveButton, State::move, isLogo || isFree, area.HasContent());
    show(*rotateButton, State::rotate, isFree, area.HasContent());
    show(*notesButton, State::add_notes, isOpen, area.HasContent());
    show(*colorEraserButton, State::color_eraser, isLogo, Editor().CanErase());
    show(*magicEraserButton, State::magic_eraser, isLogo, Editor().CanErase());
    deleteButton->SetInteractable(Editor().CanDelete());
    notesIcon->SetName(area.notes.empty() ? "comment-outline" : "comment-text");
    moveHint->SetActive(state == State::move);
    rotatePanel->SetActive(state == State::rotate);
    logoLibraryInfo->SetActive(area.origin.isGeneratedFromLogoLibrary);
    vecInfo->SetActive(area.origin.isGeneratedFromVector && !area.origin.isGeneratedFromLogoLibrary);
}

void LogoTab2D::ShowTextTools(const AreaClass& area) {
    const LogoManager2D::State state = Editor().GetState();
    const bool isPlacing = state == LogoManager2D::State::move || state == LogoManager2D::State::rotate;
    const bool isOpen = !area.isLocked;
    textZoom->SetActive(isOpen && area.HasText() && area.IsFree());
    fontPanel->SetActive(isOpen && IsTextKind(area.lastEditedLogoType) && !isPlacing);
    const auto font = std::ranges::find(kOfferedFonts, area.currentFontId);
    fonts->SetIndexWithoutNotify(font == std::end(kOfferedFonts) ? -1 : int(font - kOfferedFonts));
    textColorPanel->SetActive(isOpen && area.HasText() && !isPlacing);
    ShowTextColor(*textToolsMainColorButton, area, TextColorMode::Text);
    ShowTextColor(*textToolsOutlineColorButton, area, TextColorMode::Outline);
}

void LogoTab2D::SetSliderValues(const AreaClass& area) {
    const glm::vec3 most(rotationSlider[0]->Most(), rotationSlider[1]->Most(), rotationSlider[2]->Most());
    const glm::vec3 angles = SliderAngles(area.planeLocalRot, most);
    for (int axis = 0; axis < 3; ++axis) {
        // Read back, -180° would make the knob jump to the other end.
        if (!m_isRotating) rotationSlider[axis]->SetValueWithoutNotify(angles[axis]);
        rotationValue[axis]->SetText(std::to_string(int(rotationSlider[axis]->Value())) + "°");
    }
}

void LogoTab2D::UpdateRotation() {
    m_isRotating = true;
    Editor().UpdateRotation({rotationSlider[0]->Value(), rotationSlider[1]->Value(), rotationSlider[2]->Value()});
    m_isRotating = false;
}

void LogoTab2D::OnResetRotationClicked() {
    Editor().UpdateRotation({0, 0, 0});
    Editor().EndGesture();
}

}  // namespace ostrel
