#include "clubshop/screen/publishing/final_price_rows.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/kit_rules.h"
#include "foundation/text_catalog.h"
#include "prices/price_manager.h"
#include "refdata/products2d/area_title.h"
#include "savedata/kit/forbidden_areas.h"
#include "savedata/optional_text.h"

namespace ostrel {

namespace {

constexpr float kRemovedOpacity = 0.7f;

std::string CurrencyMark() {
    return engine::Trim(engine::Replace(PriceManager::Self()->GetPriceString(0), "--.--", ""));
}

void ShowChange(engine::Component& dimmed, engine::Badge& mark, const RevisedEntry& entry) {
    mark.GetObject().SetActive(entry.change != RevisedEntry::Change::None);
    mark.SetKind(entry.IsRemoved() ? "bad" : "good");
    mark.SetText(entry.IsRemoved() ? TextOf("CS_PRODUCT_REMOVED") : TextOf("CS_PRODUCT_ADDED"));
    if (entry.IsRemoved()) dimmed.GetObject().GetOrAdd<engine::Group>()->SetOpacity(kRemovedOpacity);
}

std::string ListPatchCodes(const SavedataKit& kit, const SavedataUniform& uniform) {
    std::deque<std::string> lines;
    for (const auto& area : StandingPatches(kit, uniform)) {
        const PatchInfoSavedata& patch = *area->patchProcessingData;
        const std::string junior = OrEmpty(patch.personalizationCodeJRTU);
        const std::string senior = OrEmpty(patch.personalizationCodeSR);
        if (!OrEmpty(patch.SKU).empty()) {
            lines.push_front("Patch " + *patch.SKU);
        } else if (!junior.empty() || !senior.empty()) {
            const std::string label =
                TextOf("PUBLISHING_PERS_CODE") + " | " + TitleOfArea(area->areaName, area->areaType) + " ";
            if (patch.size == Enums::PatchSize::JuniorAndSenior) lines.push_front(label + senior);
            lines.push_front(label + junior);
        }
    }
    return engine::Join({lines.begin(), lines.end()}, " · ");
}

std::string ListSubkitsHolding(const std::string& productID, const SavedataKit& kit) {
    std::string names;
    for (const auto& subkit : kit.GetAllSubkits()) {
        if (subkit->GetTotalEntriesForUniformID(productID) == 0) continue;
        if (engine::TextLength(names) > 40) return names + " ...";
        names += (names.empty() ? "" : " / ") + NameOfSubkit(subkit->subkitName);
    }
    return names;
}

}  // namespace

void FinalPriceInput::OnWake() {
    priceField->onEndEdit.Add(this, [this](const std::string& text) {
        if (!m_field) return;
        using enum FinalPriceField::Correction;
        const auto correction = m_field->Type(text);
        priceField->SetTextWithoutNotify(m_field->Text());
        if (correction == None) return;
        correctionText->SetText(correction == Unreadable ? TextOf("CS_PRICE_UNREADABLE", m_field->Text())
                                                         : TextOf("CS_RAISED_TO_MINIMUM"));
        m_alert.Stop();
        m_alert = Start(Alert());
    });
}

void FinalPriceInput::Show(const char* captionKey, float originalPrice, std::optional<float> previousPrice,
                           bool takesInput) {
    PriceManager& prices = *PriceManager::Self();
    caption->SetText(TextOf(captionKey));
    originalPriceRow->SetActive(originalPrice > 0);
    originalPriceText->SetText(prices.GetPriceString(originalPrice));
    previousPriceValue->SetText(previousPrice ? TextOf("CS_PREVIOUS_PRICE", prices.GetPriceString(*previousPrice))
                                              : "");
    priceField->SetUnit(CurrencyMark());
    priceField->SetInteractable(takesInput);
    if (!priceField->IsEditing()) priceField->SetTextWithoutNotify(m_field->Text());
}

engine::Routine FinalPriceInput::Alert() {
    alertText->FadeTo(1, 0.1f);
    co_await engine::Seconds(2);
    alertText->FadeTo(0, 1);
}

void FinalPriceControls::Bind(PricedRow& row, std::function<void(bool)> onJunior, std::function<void(bool)> onVisible) {
    adultPrice->Bind(row.price);
    juniorPrice->Bind(row.juniorPrice);
    jRPriceToggle->onChanged.Add(this, std::move(onJunior));
    visibilityToggle->onChanged.Add(this, std::move(onVisible));
}

void FinalPriceControls::Show(const PricedRow& row, const State& state) {
    const bool isPriced = row.suggestion.has_value();
    const SuggestedPriceResponseData suggestion = row.suggestion.value_or(SuggestedPriceResponseData());
    adultPrice->Show("CS_FINAL_PRICE", suggestion.original_price, row.previousPrice, isPriced && state.isEditable);
    juniorPrice->GetObject().SetActive(row.CanHaveJunior() && state.hasJunior);
    juniorPrice->Show("CS_FINAL_PRICE_JUNIOR", suggestion.original_price_jr, row.previousJuniorPrice, state.isEditable);

    jRToggleSizeContainer->SetActive(state.offersJunior && OstrelUserManager::Self()->IsUKStore());
    jRPriceToggle->SetOnWithoutNotify(state.hasJunior && row.CanHaveJunior());
    jRPriceToggle->SetInteractable(isPriced && !state.isJuniorLocked);
    visibilityToggle->SetOnWithoutNotify(state.isVisible);
    visibilityToggle->SetInteractable(isPriced && !state.isVisibilityLocked);
}

void CSKitBundleProduct::Compile(const RevisedEntry& item) {
    pictures->Show(*item.uniform);
    productNameText->SetText(GetCatalogueName(*item.uniform));
    ShowChange(*pictures, *revisionMark, item);
}

void CSFinalSummaryBundle::Compile(FinalPrices& prices, BundleRow& bundle) {
    m_bundle = &bundle;
    kitBundleNameText->SetText(NameOfSubkit(bundle.subkit->subkitName));
    itemCountText->SetText(GetProductCountText(bundle.subkit->GetTotalUniformCount()));
    for (const RevisedEntry& item : bundle.items)
        engine::Instantiate(*bundleItem, productsContainer->GetObject())->Get<CSKitBundleProduct>()->Compile(item);
    productsContainer->GetObject().SetActive(false);
    expanseToggle->onClick.Add(this, [this] { Expansion(!productsContainer->IsOpen()); });
    controls->Bind(
        bundle, [this, &prices, &bundle](bool isOn) { prices.SetHasJunior(bundle, isOn), onSwitched.Raise(); },
        [this, &prices, &bundle](bool isOn) { prices.SetVisible(bundle, isOn), onSwitched.Raise(); });
}

void CSFinalSummaryBundle::Expansion(bool expanse) {
    productsContainer->SetOpen(expanse);
    expanseToggle->SetIcon(expanse ? "chevron-up" : "chevron-down");
}

void CSFinalSummaryBundle::Refresh() {
    controls->Show(*m_bundle, {.offersJunior = m_bundle->CanHaveJunior(),
                               .hasJunior = m_bundle->subkit->GetHasJunior(),
                               .isVisible = m_bundle->IsVisible});
}

void CSFinalSummaryProduct::Compile(FinalPrices& prices, ProductRow& product, const SavedataKit& holder) {
    m_product = &product;
    const RevisedEntry& entry = product.entry;
    const SavedataUniform& uniform = *entry.uniform;
    pictures->Show(uniform);
    productNameText->SetText(uniform.UserDefinedName.empty() ? GetCatalogueName(uniform) : uniform.UserDefinedName);
    categoryText->SetText(GetSubkitCategoryText(entry.subkit->GetCSSubkitCategory()));
    subkitText->SetText(ListSubkitsHolding(entry.ID(), holder));
    patchCodesText->SetText(ListPatchCodes(holder, uniform));
    patchCodesText->GetObject().SetActive(!patchCodesText->Text().empty());
    ShowChange(*this, *revisionMark, entry);
    removedPriceText->GetObject().SetActive(entry.IsRemoved());
    removedPriceText->SetText(PriceManager::Self()->GetPriceString(uniform.FinalPublishPrice));
    controls->GetObject().SetActive(!entry.IsRemoved());
    controls->Bind(
        product, [this, &prices, &product](bool isOn) { prices.SetHasJunior(product, isOn), onSwitched.Raise(); },
        [this, &prices, &product](bool isOn) { prices.SetVisible(product, isOn), onSwitched.Raise(); });
}

void CSFinalSummaryProduct::Refresh() {
    const auto& suggestion = m_product->suggestion;
    controls->Show(*m_product, {.isEditable = suggestion && suggestion->is_editable == 1,
                                .offersJunior = suggestion && suggestion->original_price_jr > 0,
                                .hasJunior = m_product->entry.HasJunior(),
                                .isJuniorLocked = m_product->hasReferenceInBundle || !m_product->CanHaveJunior(),
                                .isVisible = m_product->entry.VisibleInCS(),
                                .isVisibilityLocked = m_product->IsVisibilityLocked()});
}

}  // namespace ostrel
