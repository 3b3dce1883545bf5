#pragma once
#include "engine/core/fields.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// What is seen while the application starts: "Loading", with one to three dots.
class LoadingScreenBehaviour : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Routine CountDots();

    UI_PARTS(UI_Text, loadingText);
};

}  // namespace ostrel
