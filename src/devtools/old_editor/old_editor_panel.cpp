#include "devtools/old_editor/old_editor_panel.h"

#include "central/manager/gameplay_manager.h"
#include "devtools/old_editor/item_area_editor.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "foundation/text_catalog.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {

void OldEditorPanel::Init(LogoManagerOLD& editor) {
    m_editor = &editor;
    editor.onItemChanged.Add(this, &OldEditorPanel::SpawnRectangles);
    editor.onSelectionChanged.Add(this, &OldEditorPanel::ShowLayerTypes);
    editor.onChanged.Add(this, &OldEditorPanel::Refresh);
    editor.onGesture.Add(this, &OldEditorPanel::DetectAreas);
    editor.isInsideEditingSquare = [square = sizeableAreaContainer](glm::vec2 pixel) {
        return square &&
               square->GetRect().ContainsCanvasPoint(engine::Interface::Of(square->GetWorld()).ToCanvas(pixel));
    };
    projectors->onChanged.Add(this, [this](bool) { Project(); });
    for (size_t i = 0; i < layerButton.size(); ++i)
        layerButton[i]->onChanged.Add(this, [&editor, i](bool) { editor.AreaClick(editor.AreasUnderPointer().at(i)); });
    ConnectTools();
    ConnectTexts();
    Refresh();
}

void OldEditorPanel::ConnectTools() {
    constexpr float kZoomStep = 10;
    LogoManagerOLD& editor = *m_editor;
    ConnectButtons(*this, {{"FrontbackLabel", [&editor] { editor.SwitchItemFrontBack(); }},
                           {"btnUpload", [&editor] { editor.UploadClicked(); }},
                           {"btnMove", [&editor] { editor.MoveClicked(); }},
                           {"btnMagicEraser", [&editor] { editor.MagicEraserClicked(); }},
                           {"btnColorEraser", [&editor] { editor.ColorEraserClicked(); }},
                           {"btnDelete", [&editor] { editor.DeleteClicked(); }},
                           {"btnZoomMinus", [&editor] { editor.ApplyZoomStep(-kZoomStep); }},
                           {"btnZoomPlus", [&editor] { editor.ApplyZoomStep(kZoomStep); }},
                           {"clearText", [&editor] { editor.ClearAllScene(); }}});
}

void OldEditorPanel::ConnectTexts() {
    layerTypeContainer->onChosen.Add(this, [this](Enums::PatchTypeEnum kind) {
        m_editor->LayerTypeClick(kind);
        Refresh();  // it may only have asked
    });
    for (const OstrelFontType font : engine::AllMembers<OstrelFontType>()) {
        auto& toggle = *engine::Instantiate(*fontButton, *fontToggleGroup)->Get<engine::Toggle>();
        toggle.SetText(DatabaseDictionariesHelper::FontName(std::to_string(int(font))));
        toggle.onChanged.Add(this, [this, font](bool) { m_editor->FontClick(int(font)); });
        fontButtons.emplace_back(&toggle);
    }
    m_colors = DatabaseDictionariesHelper::ColorsDictionary().Rows();
    for (const auto& list : {textColor, outlineColor})
        for (const OstrelColorDescriptor& color : m_colors)
            list->AddOption(color.ColorNumber + " " + color.ColorName());
    textColor->onChanged.Add(this, [this](int index) { m_editor->FontColorClick(m_colors.at(index)); });
    outlineColor->onChanged.Add(this, [this](int index) { m_editor->FontOutlineColorClick(m_colors.at(index)); });
}

void OldEditorPanel::SpawnRectangles() {
    squareContainer->DestroyChildren();
    spawnedAreaRects.clear();
    if (!m_editor->Item()) return;
    for (const ProjectedArea& area : m_editor->Item()->areas) {
        auto& window = *engine::Instantiate(*areaRect, *squareContainer)->Get<AreaWindow>();
        window.GetObject().SetName(area.tag);
        window.areaID = int(spawnedAreaRects.size());
        spawnedAreaRects.emplace_back(&window);
    }
    Project();
}

void OldEditorPanel::Project() {
    if (projectors->IsOn()) m_editor->InstantiateProjectors();
    m_editor->TurnProjectorsOnOff(projectors->IsOn());
    m_editor->SetLogosDirty();
}

void OldEditorPanel::DetectAreas(const Gesture& gesture) {
    if (!gesture.firstTouch) return;
    auto& interface = engine::Interface::Of(GetWorld());
    std::vector<AreaHit> hits;
    for (const engine::Object* object : interface.GetPointer().HitAll(interface.ToCanvas(gesture.position))) {
        const auto* window = object->Get<AreaWindow>();
        if (!window || window->areaID < 0) break;  // not through a dialog or the eraser
        const glm::vec2 size = object->GetRect().Size();
        hits.push_back({window->areaID, size.x * size.y});
    }
    m_editor->DetectClickedAreas(hits);
}

void OldEditorPanel::ShowLayerTypes() {
    layerTypeContainer->ShowHideLayerTypes(m_editor->Selected(), [this] {
        if (m_editor->Selected()) layerTypeContainer->CompileLayerTypeUI(*m_editor->Selected());
    });
}

void OldEditorPanel::Refresh() {
    ShowAreas();
    ShowTools();
    ShowTexts();
}

void OldEditorPanel::ShowAreas() {
    const ItemClass* item = m_editor->Item();
    const std::vector<int>& offer = m_editor->AreasUnderPointer();
    const bool isFront = m_editor->Face() == FaceEnum::front;
    itemPicture->SetTexture(!item ? nullptr : isFront ? item->frontImage : item->backImage);
    FrontbackLabel->SetText(isFront ? TextOf("SHIRT_FRONT") : TextOf("SHIRT_BACK"));
    for (size_t i = 0; i < layerButton.size(); ++i) {
        layerButton[i]->GetObject().SetActive(i < offer.size());
        if (i >= offer.size()) continue;
        layerButton[i]->SetText(item->areas[offer[i]].tag);
        layerButton[i]->SetOnWithoutNotify(offer[i] == m_editor->SelectedAreaId());
    }
    if (!item) return;
    for (const auto& window : spawnedAreaRects) {
        const ProjectedArea& area = item->areas[window->areaID];
        window->GetObject().SetActive(area.face == m_editor->Face());
        window->GetRect().SetPosition({area.rect.x, area.rect.y});
        window->GetRect().SetSize(area.place.areaSize);
        window->Show(area.snapshot, std::ranges::count(offer, window->areaID) > 0);
    }
}

void OldEditorPanel::ShowTools() {
    using State = LogoManagerOLD::State;
    const ProjectedArea* area = m_editor->Selected();
    SelectAreaLabel->SetActive(!area);
    sizeableAreaPicture->GetObject().SetActive(area);
    if (area) {
        const glm::vec2 room = sizeableAreaContainer->GetRect().Size();
        const float width = std::min(room.x, room.y * area->Aspect());
        sizeableAreaPicture->GetRect().SetSize({width, width / area->Aspect()});
        sizeableAreaPicture->Show(m_editor->PlaneView(), false);
    }
    logoAreaRT->SetActive(m_editor->ShownPanel() == LogoManagerOLD::Panel::Logo);
    panelColorPickerContainerAll->SetActive(m_editor->GetEraser());
    const auto show = [this](engine::Button& button, State tool, bool isEnabled) {
        button.SetStyle(m_editor->GetState() == tool ? "primary" : "secondary");
        button.SetInteractable(isEnabled);
    };
    show(*btnMove, State::move, m_editor->CanEdit());
    show(*btnMagicEraser, State::magic_eraser, m_editor->CanErase());
    show(*btnColorEraser, State::color_eraser, m_editor->CanErase());
    btnDelete->SetInteractable(m_editor->CanEdit());
}

void OldEditorPanel::ShowTexts() {
    layerTypeContainer->ShowCurrent(m_editor->CurrentLayerType());
    const ProjectedArea* area = m_editor->Selected();
    textAreaRT->SetActive(m_editor->ShownPanel() == LogoManagerOLD::Panel::Text);
    if (!area) return;
    for (int id = 0; id < std::ssize(fontButtons); ++id) {
        fontButtons[id]->GetObject().SetActive(m_editor->OfferedFonts().contains(id));
        fontButtons[id]->SetOnWithoutNotify(id == area->currentFontId);
    }
    TextColorsPanel->SetActive(area->currentFontId >= 0);
    outlineColor->GetObject().SetActive(m_editor->CheckFontOutlineSupported());
    const auto show = [this](engine::DropDown& list, const std::string& number, const char* otherwise) {
        const auto found =
            std::ranges::find(m_colors, number.empty() ? otherwise : number, &OstrelColorDescriptor::ColorNumber);
        list.SetIndexWithoutNotify(found == m_colors.end() ? -1 : int(found - m_colors.begin()));
    };
    show(*textColor, area->currentFontTextColorId, kDefaultTextColor);
    show(*outlineColor, area->currentFontOutlineColorId, kDefaultOutlineColor);
}

void RegisterOldEditorPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<OldEditorPanel>("OldEditorPanel");
    panels.AddComponent<ItemAreaEditor>("ItemAreaEditor");
    panels.AddComponent<AreaWindow>("AreaWindow");
    panels.AddComponent<LayerTypeBar>("LayerTypeBar");
}

void AddOldEditorScene(engine::Object& scene) {
    GameplayManager::Self()->CurrentAppmode = Enums::AppMode::CUSTOM;  // the eraser's panel then serves this editor
    auto& editor = *scene.AddChild("Editor")->Add<LogoManagerOLD>();
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Canvas");
    engine::Panels::Self().Load<ItemAreaEditor>("ToolsAreaEditor", canvas)->Init(editor, *scene.AddChild("Stage"));
    canvas.GetInChildren<OldEditorPanel>()->Init(editor);
}

}  // namespace ostrel
