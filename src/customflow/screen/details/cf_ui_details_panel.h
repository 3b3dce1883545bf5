#pragma once
#include <vector>

#include "customflow/rules/cf_patch_data.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "review/frame/cs_ui_panel_base.h"

namespace ostrel {

class CFFullCustomInfoUI;
class CFPatchInfoUI;
class CFProductInfoUI;

// The products of the open bundle on the left, its patches on the right. A chosen product leaves only its patches
// listed, a chosen patch only the products that carry it; never both at once.
class CFUIDetailsPanel : public CSUIPanelBase {
public:
    CFUIDetailsPanel() : CSUIPanelBase(ReviewPanels::DETAILS) {}

    void OpenPanel(Action onComplete) override;
    void Compile() override;  // with nothing chosen
    void RefreshPatchStatusIcons();
    void OnCloseCF();

    bool HasSelection() const { return selectedProductUI || selectedPatchUI; }
    void SetLatestPatchEndEditTime();

    void OnWake() override;

private:
    void CompileProductsColumn();
    void CompilePatchColumn();
    void SelectProduct(CFProductInfoUI* row);  // null: none
    void SelectPatch(CFPatchInfoUI* row);
    void FilterProducts();
    bool CanSelectPatchUI() const;

    UI_PARTS(engine::ScrollView, productColumn, patchColumn);
    UI_PARTS(engine::Button, filteredByLogo, filteredByProduct);
    UI_PARTS(engine::Object, noCustoms, noPatches);
    UI_PARTS(engine::Template, customBlock, patchRow);

    std::vector<engine::Ref<CFFullCustomInfoUI>> cfFullCustomInfoList;
    std::vector<engine::Ref<CFPatchInfoUI>> cfPatchInfoList;
    engine::Ref<CFProductInfoUI> selectedProductUI;
    engine::Ref<CFPatchInfoUI> selectedPatchUI;
    uint64_t m_frameOfLatestEdit = 0;
};

}  // namespace ostrel
