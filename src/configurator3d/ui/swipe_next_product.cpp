#include "configurator3d/ui/swipe_next_product.h"

#include "configurator3d/core/configurator_camera_manager.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/services.h"
#include "refdata/lookups.h"

namespace ostrel {

void SwipeNextProduct::OnWake() {
    for (const auto& button : previousButton) button->onClick.Add(this, [this] { OnLeftButtonPressed(); });
    for (const auto& button : nextButton) button->onClick.Add(this, [this] { OnRightButtonPressed(); });
}

void SwipeNextProduct::CompileSwipeButtons(const std::string& nextProductName, const std::string& previousProductName) {
    const bool show = !nextProductName.empty() && !previousProductName.empty();
    GetObject().SetActive(show);
    for (const auto& label : leftButtonProductText) label->SetText(show ? previousProductName : std::string());
    for (const auto& label : rightButtonProductText) label->SetText(show ? nextProductName : std::string());
}

void SwipeNextProduct::SwipeLeftUpdate(const PanGesture& gesture) {
    if (gesture.state == PanGesture::State::Ended) Move(false);
}

void SwipeNextProduct::SwipeRightUpdate(const PanGesture& gesture) {
    if (gesture.state == PanGesture::State::Ended) Move(true);
}

bool SwipeNextProduct::WantsDrag(const engine::PointerEvent& event) const {
    const glm::vec2 way = glm::abs(event.position - event.pressPosition);
    return way.x > way.y;
}

void SwipeNextProduct::OnDragEnd(engine::PointerEvent& event) {
    const float movement = event.position.x - event.pressPosition.x;
    if (std::abs(movement) < swipeDistance || !WantsDrag(event)) return;
    const PanGesture gesture{PanGesture::State::Ended, movement};
    movement < 0 ? SwipeLeftUpdate(gesture) : SwipeRightUpdate(gesture);
}

void SwipeNextProduct::Move(bool next) {
    auto* mode = IAppMode::Find();
    switch (mode ? mode->GetAppMode() : Enums::AppMode::NONE) {
        case Enums::AppMode::CUSTOM:
            if (auto* panel = CustomConfiguratorUIManager::Self(); panel && !panel->IsLoading())
                panel->OnNextPreviousProductButtonPressed.Raise(next);
            break;
        case Enums::AppMode::UNIFORMS:
            if (auto* products = IProductSwiper2D::Find(); products && !products->IsLoading())
                next ? products->ShowNextProduct() : products->ShowPreviousProduct();
            break;
        default:
            break;
    }
}

}  // namespace ostrel
