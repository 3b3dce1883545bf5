#pragma once
#include "configurator2d/artwork/area_choice.h"
#include "configurator2d/artwork/erasers.h"
#include "configurator2d/artwork/touches.h"
#include "configurator2d/editor/logo_manager_state.h"
#include "configurator2d/kit_product.h"
#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/core/findable.h"
#include "engine/core/guard.h"
#include "patches/rules/patch_grouping.h"

namespace ostrel {

struct ChosenLogo;

// The areas of the open product, which of them is selected, and the tools that change it. Every finished change is
// written into the product's records and stored. It shows nothing: the view and the tabs follow its events.
class LogoManager2D : public engine::Component, public engine::Findable<LogoManager2D> {
public:
    using State = LogoManagerStateEnum;
    using Kind = AreaClass::Kind;

    engine::Event<> onAreasChanged;  // other areas than before; onChanged follows
    engine::Event<> onChanged;       // side, selection, tool or a layer
    engine::Event<const Gesture&> onGesture;

    // --- the product
    void InitializeItem2D(KitProduct product, KitProduct::Logos logos);
    void ResetItemFromScratch();  // questions that are still open lose their effect
    bool IsItemInitialized() const { return m_product.uniform != nullptr; }
    const KitProduct& Product() const { return m_product; }
    const std::vector<AreaClass>& Areas() const { return m_areas; }  // the id of an area is its place here
    FaceEnum Face() const { return m_face; }
    void SetFrontBack(bool isFront);
    void SwitchItemFrontBack() { SetFrontBack(m_face != FaceEnum::front); }
    void OnAddMaxiAreaButtonPressed();
    void AddMaxiArea(Kind kind);

    // --- selecting
    const AreaClass* Selected() const { return m_selectedAreaId < 0 ? nullptr : &m_areas[m_selectedAreaId]; }
    int SelectedAreaId() const { return m_selectedAreaId; }
    const std::vector<int>& LastAreasDetected() const { return m_lastAreasDetected; }
    void DetectClickedAreas(const std::vector<AreaHit>& hits);
    // A negative id selects none. With `preApplyText` an empty area of a text kind gets its sample.
    void AreaClick(int id, bool preApplyText);
    State GetState() const { return m_state; }
    void ResetManagerState() { AreaClick(-1, false); }

    // --- placing; a change in progress is stored by EndGesture
    void MoveClicked() { ToggleTool(State::move); }
    void RotateClicked() { ToggleTool(State::rotate); }
    void DragAndZoomLogoUpdate(glm::vec2 partsOfArea, float zoom);
    void UpdateRotation(glm::vec3 degrees);
    bool IsInGesture() const { return m_wasEdited; }
    void EndGesture();
    void ApplyZoomStep(float percent);

    // --- logos
    void UploadClicked();
    void OnLogoPickerUploaded(const ChosenLogo& logo);
    void OnLogoPickerCanceled();
    bool CanErase() const;
    void ColorEraserClicked() { TakeEraser(State::color_eraser, Eraser::Kind::Color); }
    void MagicEraserClicked() { TakeEraser(State::magic_eraser, Eraser::Kind::Magic); }
    Eraser* GetEraser() const { return m_eraser.get(); }  // while one is the tool; only OK keeps what it did
    void ColorPickerOkClicked();
    void ColorPickerCancelClicked() { SetState(State::none); }
    void ColorPickerResetClicked();

    // --- texts
    void FontSelectionClicked() { ToggleTool(State::text); }
    void FontClick(int id);
    void FontColorClick(const std::string& number) { SetTextColor(&AreaClass::currentFontTextColorId, number); }
    void FontOutlineColorClick(const std::string& number) {
        SetTextColor(&AreaClass::currentFontOutlineColorId, number);
    }

    // --- any layer
    void LayerTypeClick(Kind kind);
    bool CanDelete() const;
    void DeleteClicked();
    void AddNotesClicked();

    void OnFrame() override;

private:
    // To change it: none when it is locked.
    AreaClass* SelectedArea() { return Selected() && !Selected()->isLocked ? &m_areas[m_selectedAreaId] : nullptr; }
    bool NeedsSelection();  // true, and a line in the log, without one
    void SetState(State state);
    void ToggleTool(State tool);
    void TakeEraser(State tool, Eraser::Kind kind);
    void SetTextColor(std::string AreaClass::* color, const std::string& number);
    void ReloadAreas();
    void DeleteSelected();
    bool SaveLogo(AreaClass changed, const std::string& png);
    void UpdateCurrentEditingUniformFromLogoManager2D();

    KitProduct m_product;
    PatchSteps m_steps;
    std::vector<AreaClass> m_areas;
    FaceEnum m_face = FaceEnum::front;
    int m_selectedAreaId = -1;
    std::vector<int> m_lastAreasDetected;
    State m_state = State::none;
    std::unique_ptr<Eraser> m_eraser;
    bool m_wasEdited = false;
    bool m_warningAboutHeroColors = false;
    engine::LatestRequest m_question{this};  // about the selected area
    TouchCreator m_touches;
    GestureReader m_gestures;

    float mouseWheelSpeed = 3;  // two fingers that part by a tenth of the screen enlarge by 30 %
    float fakeFingerSeparationScaleStart = 50, editorScrollMul = 1;
    UI_FIELDS(mouseWheelSpeed, fakeFingerSeparationScaleStart, editorScrollMul)
};

}  // namespace ostrel
