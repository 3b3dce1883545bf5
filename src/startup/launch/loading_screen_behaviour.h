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

    engine::Ref<UI_Text> loadingText;
    UI_FIELDS(loadingText)
};

}  // namespace ostrel
