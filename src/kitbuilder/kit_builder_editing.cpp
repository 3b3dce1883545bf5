// The buttons that change the kit, with their questions.
#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/ui/controls/scroll_view.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "kitbuilder/kit_builder_behaviour.h"
#include "refdata/lookups.h"

namespace ostrel {
namespace {

void LogRuleResult(const RuleResult& rules) {
    engine::Log(engine::Format("{0} {1}\n{2}", rules.Name, rules.Result, engine::Join(rules.Info, "\n")));
}

}  // namespace

void KitBuilderBehaviour::OnAddSubKitButtonPressed() {
    AskForSubkitName(m_opening.Current(), nullptr,
                     [this](const SubkitName& name) { kitScrollRect->ShowChild(CreateNewSubkit(name).GetObject()); });
}

void KitBuilderBehaviour::OnEditNameButtonPressed(SubkitTile& subkit) {
    AskForSubkitName(&subkit, subkit.Subkit().get(), [this, &subkit](const SubkitName& name) {
        SavedataSubKit& record = *subkit.Subkit();
        if (!OstrelUserManager::Self()->IsGuest()) {
            const auto rules = CheckCategory(*m_kit, record.ID, name.category);
            if (!rules) {
                engine::LogError("The kit has no subkit " + record.ID);
                return Tell("ERROR_GENERIC", "ERROR_INTERNAL_GENERIC");
            }
            if (!rules->Result) return TellBrokenRules(*rules);
        }
        record.subkitName = name.name;
        record.SetCSSubkitCategory(name.category);
        subkit.CompileCategory();
        StoreKit();
    });
}

void KitBuilderBehaviour::Test_RuleCheck_SameSubkit() const {
    LogRuleResult(RuleCheck_SameSubkitDuplicates(m_kit.get()));
}

void KitBuilderBehaviour::Test_RuleCheck_DifferentSubkit() const {
    LogRuleResult(RuleCheck_DifferentSubkitDuplicates(m_kit.get()));
}

// --- removing

void KitBuilderBehaviour::OnRemoveFromKitButtonPressed() {
    if (ProductTile* product = SelectedProduct()) return AskToDeleteProduct(*product, {});
    if (auto* subkit = dynamic_cast<SubkitTile*>(currentSelectedItem.Get())) AskToDeleteSubkit(*subkit, "CONFIRM");
}

void KitBuilderBehaviour::AskToDeleteProduct(ProductTile& product, Action onCancel) {
    if (!m_kit->KitContainsReferencesToThisUniform(*product.item.uniform))
        return AskBeforeDeleting(
            &product, {"KITBUILDER", "DELETE_KITITEM_REQUEST", "CONTINUE", "CANCEL"},
            [this, &product] { DeleteProductFromKit(product, false); }, std::move(onCancel));
    const auto remove = [this, &product] { DeleteProductFromKit(product, ModalManager::Self()->IsToggleOn()); };
    ModalManager::Self()->ShowModalToggle(TextOf("KITBUILDER"), TextOf("DELETE_KITITEM_REQUEST"), TextOf("CONTINUE"),
                                          TextOf("CANCEL"), TextOf("DELETE_ALL_PRODUCT_COPIES_TOGGLE"), false,
                                          engine::Guard(&product, remove),
                                          engine::Guard(&product, std::move(onCancel)));
}

void KitBuilderBehaviour::AskToDeleteSubkit(SubkitTile& subkit, const char* confirmKey) {
    AskBeforeDeleting(&subkit, {"KITBUILDER", "DELETE_FROM_KIT_REQUEST", confirmKey, "CANCEL"},
                      [this, &subkit] { DeleteSubkitFromKit(subkit); });
}

// --- a copy follows its product; a duplicate is a product of its own

void KitBuilderBehaviour::OnDuplicateButtonPressed() {
    engine::Log("Duplicate Button Pressed");
    ProductTile* product = SelectedProduct();
    if (!product) return engine::Log("No element is selected");
    if (m_kit->isTempKit) return Tell("KITBUILDER", "NEED_TO_SAVE_KIT_DUPLICATE");
    const auto duplicate = [this, product] { Duplicate(product->item.uniform, ModalManager::Self()->IsToggleOn()); };
    ModalManager::Self()->ShowModalToggle(
        TextOf("OSTREL_CUSTOM"), TextOf("COPY_DUPLICATE_ITEM_CHOICE"), TextOf("CONTINUE"), TextOf("CANCEL"),
        TextOf("CREATE_ONLY_A_REFERENCE_TO_THE_SELECTED_ITEM "), true, engine::Guard(product, duplicate), {});
}

void KitBuilderBehaviour::Duplicate(const std::shared_ptr<SavedataUniform>& source, bool isOnlyACopy) {
    const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(source->SKU);
    if (!variant) return;
    SavedataSubKit& subkit = *m_kit->defaultSubkit;
    if (isOnlyACopy) {
        const auto copy = subkit.uniformReferences.emplace_back(std::make_shared<SavedataUniformRef>(source->ID));
        return AppendNewTile(CreateProductTile({source, copy}, *variant));
    }
    // Both name the same logo files. Nobody has ordered patches for this one yet.
    const auto duplicate = subkit.uniforms.emplace_back(DuplicateUniform(*source, engine::NewGuid()));
    for (const auto& area : duplicate->areas) {
        area->patchProcessingData->quantity = 0;
        area->patchProcessingData->patchID = "";
    }
    ProductTile& product = CreateProductTile({duplicate}, *variant);
    AppendNewTile(product);
    OnProductOrSubkitSelected(&product);
    OnCustomizeButtonPressed();
}

}  // namespace ostrel
