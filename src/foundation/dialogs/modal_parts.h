#pragma once
// Inside of this folder: what the overlay is made of, as data/ui/Dialogs.xml names it.
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "foundation/dialogs/loading_panel.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_text.h"
#include "foundation/widgets/zolt_dropdown_wrapper.h"

namespace ostrel {

using engine::Object;
using engine::Ref;

struct ModalManager::Parts {
    Ref<engine::Group> overlay;
    Ref<Object> mainPanel, newsPanel, minVersionPanel, minVersionScrim, minVersionCard;
    Ref<LoadingPanelBehaviour> loadingPanel;

    Ref<UI_Text> title, message;
    Ref<Object> noMessage;  // a gap
    Ref<engine::ScrollView> content, newsContent, minVersionContent;
    Ref<UI_ButtonBase> cancel, confirm, next, firstAction, secondAction;
    // Rows that only some kinds show.
    Ref<UI_InputField> inputField;
    Ref<UI_Text> counter;  // below several lines
    Ref<Object> dropdownRow, dropdownAddedRow;
    Ref<engine::DropDown> dropdown, dropdownAdded;
    Ref<ZoltDropdownWrapper> categories;
    Ref<engine::Toggle> toggle;
    Ref<Object> productInfo, neckRow;
    Ref<UI_Text> fitting, material, fabric, size, neck;
    Ref<Object> previews, logoWell, fileWell;
    Ref<engine::Image> logoPreview, filePreview;
    std::shared_ptr<const engine::Template> changeRow, productBlock;
    std::vector<Ref<Object>> rows;  // made for the dialog that is open

    Ref<UI_Text> newsTitle, newsMessage, minVersionTitle, minVersionMessage;
    Ref<UI_ButtonBase> newsContinue, minVersionContinue;

    std::vector<Object*> Tools() const {
        return {&inputField->GetObject(), &counter->GetObject(), dropdownRow.Get(), dropdownAddedRow.Get(),
                &categories->GetObject(), &toggle->GetObject(),  productInfo.Get(), previews.Get()};
    }
};

}  // namespace ostrel
