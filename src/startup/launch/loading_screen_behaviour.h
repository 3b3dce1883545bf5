#pragma once
#include "engine/core/background.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/group.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// What is seen while the application starts.
class LoadingScreenBehaviour : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    engine::Routine CountDots();
    void ShowProduct(engine::Picture picture);

    engine::Background m_background{1};
    engine::Ref<UI_Text> loadingText;
    engine::Ref<engine::Image> product;
    engine::Ref<engine::Group> productGroup;
    UI_FIELDS(loadingText, product, productGroup)
};

}  // namespace ostrel
