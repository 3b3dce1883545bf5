#pragma once
#include "engine/core/fields.h"
#include "foundation/widgets/ui_button.h"
#include "kitbuilder/tiles/long_press.h"

namespace ostrel {

// A tile of the kit, product or subkit: it lies in its container, or floats above the screen.
class KitbuilderDragBehaviour : public engine::Component {
public:
    enum class Status {
        NORMAL,
        SELECTED,
        DRAGGING,
        CREATESUBKIT,  // what is dragged would form a new subkit with this product
        DROPTARGET,    // what is dragged would land here
        REFUSING,      // it must not
    };

    engine::Event<> onLifted;

    Status CurrentStatus() const { return m_status; }
    void SetStatus(Status status);

    // Out of its container, at the place and in the size that it has.
    void FloatIn(engine::Object& layer);
    void FollowPointer(glm::vec2 canvasPoint);
    // A tile that floated glides there. Position -1 is the last.
    void PlaceIn(engine::Object& container, int position = -1);
    // Leaves its container at once, shrinks, and is destroyed.
    void Vanish(engine::Object& layer);

protected:
    void EnableDragging();
    virtual void ShowStatus() = 0;
    glm::vec2 CentreOnCanvas() const;

    UI_PARTS(UI_ButtonBase, card);
    float longPressTime = 0.5f, changeStatusAnimTime = 0.25f;  // seconds
    UI_FIELDS(longPressTime, changeStatusAnimTime)

private:
    Status m_status = Status::NORMAL;
    bool m_isFloating = false;
};

}  // namespace ostrel
