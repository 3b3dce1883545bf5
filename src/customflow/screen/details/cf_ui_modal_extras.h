#pragma once
#include <functional>
#include <memory>

#include "central/manager/open_work.h"
#include "customflow/rules/product_extras.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/toggle.h"
#include "review/frame/review_overlay.h"

namespace ostrel {

// How many of a product are ordered, and the extras on offer at that quantity. Nothing is written before "continue".
class CFUIModalExtras : public ReviewOverlay, public IOpenWork {
public:
    void Compile(const std::string& productID, std::shared_ptr<CustomProductInfo> product,
                 const std::string& productName, std::function<void()> onWritten);

    void StoreAndClose() override { OnCloseButtonPressed(); }
    bool WouldLoseWork() override;

    void OnWake() override;

private:
    void HandleQtyChanged(int option);
    void AddAllRulesByQty();
    void OnToggleValueChanged(size_t index, bool isOn);
    void OnContinuePressed();

    UI_PARTS(engine::Label, header, compiledQty);
    UI_PARTS(engine::DropDown, qtyDropdown);
    UI_PARTS(engine::ScrollView, scroller);
    UI_PARTS(engine::Button, continueButton);
    UI_PARTS(engine::Object, extraInfoMessagePanel);
    UI_PARTS(engine::Template, extraRow);

    std::shared_ptr<CustomProductInfo> customProductInfo;
    std::optional<OstrelCustomExtraInfoDescriptor> m_offered;  // nothing: this device does not know the product
    CustomProductOrderQuantity selectedQuantity = CustomProductOrderQuantity::NONE;
    std::vector<ExtraChoice> m_choices, m_choicesAsOpened;
    std::vector<engine::Ref<engine::Toggle>> m_toggles;
    bool m_canEdit = false;
    std::function<void()> m_onWritten;
};

}  // namespace ostrel
