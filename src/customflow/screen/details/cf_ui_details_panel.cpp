/*
 * Runs the two columns of the details panel, products on one side and patches on the other, and
 * lets a choice in one narrow the other. Choosing a product rebuilds the patch column from that
 * product's patches. Choosing a patch rebuilds nothing and hides the product rows that don't carry
 * it. Row presses are ignored while the other column holds the choice, and pressing the chosen row
 * or its banner clears it. Both paths end in FilterProducts, which reads the selection and so must
 * run after it has been set.
 */
#include "customflow/screen/details/cf_ui_details_panel.h"

#include "customflow/rules/patch_looks.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "customflow/screen/details/cf_full_custom_info_ui.h"
#include "customflow/screen/details/cf_patch_info_ui.h"
#include "engine/gfx/text/tags.h"
#include "foundation/text_catalog.h"

namespace ostrel {
namespace {

// It says what its column is narrowed to.
void ShowBanner(engine::Button& banner, const engine::Shared<engine::Texture>& picture, const std::string& name) {
    engine::Object& object = banner.GetObject();
    object.GetInChildren<engine::Image>()->SetTexture(picture);
    // The name may come from user data, so it is escaped before it goes between the bold tags.
    object.GetInChildren<engine::Label>()->SetText(TextOf("CF_FILTERED_BY") + " <b>" + engine::EscapeTags(name) +
                                                   "</b>");
    object.SetActive(true);
}

std::string NameOfKind(Enums::PatchTypeEnum kind) {
    switch (kind) {
        case Enums::PatchTypeEnum::logo:
            return "Logo";
        case Enums::PatchTypeEnum::text:
            return TextOf("NAME");
        case Enums::PatchTypeEnum::numbers:
            return TextOf("NUMBERS");
        case Enums::PatchTypeEnum::initials:
            return TextOf("INITIALS");
        default:
            // Kinds without a text of their own show the name of the enum member.
            return engine::MemberName(kind);
    }
}

}  // namespace

void CFUIDetailsPanel::OnWake() {
    filteredByProduct->onClick.Add(this, [this] { SelectProduct(nullptr); });
    filteredByLogo->onClick.Add(this, [this] { SelectPatch(nullptr); });
}

void CFUIDetailsPanel::OpenPanel(Action onComplete) {
    // Compiled before the base class opens the panel, so it opens on fresh columns and with no
    // selection.
    Compile();
    CSUIPanelBase::OpenPanel(std::move(onComplete));
}

void CFUIDetailsPanel::Compile() {
    // The selection is cleared first, because the rows it points to are about to be destroyed and
    // CompilePatchColumn would otherwise narrow its list to the old product.
    selectedProductUI = nullptr;
    selectedPatchUI = nullptr;
    filteredByProduct->GetObject().SetActive(false);
    filteredByLogo->GetObject().SetActive(false);
    CompileProductsColumn();
    CompilePatchColumn();
}

void CFUIDetailsPanel::OnCloseCF() {
    for (const auto& column : {productColumn, patchColumn}) {
        column->Content().DestroyChildren();
        column->SetOffset({0, 0});
    }
    cfFullCustomInfoList.clear();
    cfPatchInfoList.clear();
}

void CFUIDetailsPanel::CompileProductsColumn() {
    productColumn->Content().DestroyChildren();
    cfFullCustomInfoList.clear();
    for (const auto& custom : CustomFlowBehaviour::Self()->SelectedCustomBundle()->Customs) {
        auto* block = engine::Instantiate(*customBlock, productColumn->Content())->Get<CFFullCustomInfoUI>();
        cfFullCustomInfoList.emplace_back(block);
        block->Compile(custom);
        // Handlers are set after the block is compiled, since that is when its product rows come
        // into being.
        for (const auto& row : block->ProductInfoUIs())
            row->onPressed = [this, pressed = row.Get()] {
                // Pressing the chosen row again clears the choice. While a patch is chosen the
                // press does nothing, as SelectProduct would destroy that patch's row by
                // rebuilding its column.
                if (!selectedPatchUI) SelectProduct(selectedProductUI == pressed ? nullptr : pressed);
            };
    }
    noCustoms->SetActive(cfFullCustomInfoList.empty());
}

void CFUIDetailsPanel::CompilePatchColumn() {
    const auto bundle = CustomFlowBehaviour::Self()->SelectedCustomBundle();
    // With a product chosen, patches are gathered for that custom and product type alone,
    // otherwise for the whole bundle.
    auto patchDataHolder = selectedProductUI ? CFPatchDataHolder::ForProduct(bundle, selectedProductUI->Custom(),
                                                                             selectedProductUI->Type())
                                             : CFPatchDataHolder::ForAllProducts(bundle);
    patchDataHolder.SortPatches();
    patchColumn->Content().DestroyChildren();
    cfPatchInfoList.clear();
    for (const auto& patch : patchDataHolder.AllPatches()) {
        auto* row = engine::Instantiate(*patchRow, patchColumn->Content())->Get<CFPatchInfoUI>();
        cfPatchInfoList.emplace_back(row);
        row->Compile(patch);
        row->onPressed = [this, row] {
            if (CanSelectPatchUI()) SelectPatch(selectedPatchUI == row ? nullptr : row);
        };
    }
    noPatches->SetActive(cfPatchInfoList.empty());
}

void CFUIDetailsPanel::RefreshPatchStatusIcons() {
    for (const auto& row : cfPatchInfoList) row->CompilePatchStatusIcon();
}

// --- one column narrows the other

void CFUIDetailsPanel::SetLatestPatchEndEditTime() {
    m_frameOfLatestEdit = GetWorld().GetClock().Frame();
}

// A patch can't be chosen while a product is, nor in the first frames after a reported edit, so
// that a press landing right after the edit doesn't also select a row. With an edit in frame 100,
// frames 101 to 103 refuse and 104 is the first to accept.
bool CFUIDetailsPanel::CanSelectPatchUI() const {
    constexpr uint64_t kFramesAfterEdit = 3;
    return !selectedProductUI && GetWorld().GetClock().Frame() - m_frameOfLatestEdit > kFramesAfterEdit;
}

void CFUIDetailsPanel::SelectProduct(CFProductInfoUI* row) {
    // The old row loses its highlight before the pointer is replaced, as nothing refers to it
    // afterwards.
    if (selectedProductUI) selectedProductUI->ShowSelected(false);
    selectedProductUI = row;
    filteredByProduct->GetObject().SetActive(false);
    if (row) {
        row->ShowSelected(true);
        ShowBanner(*filteredByProduct, row->FrontPicture(), row->ProductName());
    }
    FilterProducts();
    CompilePatchColumn();
    // The rebuilt list can be shorter than the old one, so it starts again from the top.
    patchColumn->SetOffset({0, 0});
}

// The patch column is left as it is: the chosen row lives there and must outlast the selection.
void CFUIDetailsPanel::SelectPatch(CFPatchInfoUI* row) {
    if (selectedPatchUI) selectedPatchUI->ShowSelected(false);
    selectedPatchUI = row;
    filteredByLogo->GetObject().SetActive(false);
    if (row) {
        row->ShowSelected(true);
        ShowBanner(*filteredByLogo, row->UsedLogoTexture(), NameOfKind(KindOfPatch(*row->PatchData().LogoInfo())));
    }
    FilterProducts();
}

void CFUIDetailsPanel::FilterProducts() {
    const auto isListed = [this](const CFProductInfoUI& row) {
        // Without a chosen patch, the rows listed are all of them or just the chosen product.
        if (!selectedPatchUI) return !selectedProductUI || selectedProductUI == &row;
        return std::ranges::any_of(selectedPatchUI->PatchData().Pairings(), [&](const auto& place) {
            // Custom and type must both agree. A patch on the shirt of one custom lists neither
            // the socks of that custom nor the shirt of another.
            return place->Custom() == row.Custom() && place->Type() == row.Type();
        });
    };
    for (const auto& block : cfFullCustomInfoList) block->RefreshFromSelection(HasSelection(), isListed);
    productColumn->SetOffset({0, 0});
}

}  // namespace ostrel
