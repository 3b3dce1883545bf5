#include "kitbuilder/tiles/kit_builder_subkit_behaviour.h"

#include "central/manager/kit_rules.h"
#include "engine/gfx/text/tags.h"
#include "engine/ui/motion.h"
#include "foundation/text_catalog.h"
#include "kitbuilder/tiles/kitbuilder_kit_product_behaviour.h"

namespace ostrel {

void KitBuilderSubkitBehaviour::OnWake() {
    card->hasRipple = false;
    card->onClick.Add(this, [this] { onPressed.Raise(); });
    editName->onClick.Add(this, [this] { onEditNamePressed.Raise(); });
}

void KitBuilderSubkitBehaviour::Compile(std::shared_ptr<SavedataSubKit> subkit, bool isDefault) {
    currentSubKitSaveData = std::move(subkit);
    isDefaultSubkit = isDefault;
    GetObject().SetName(isDefault ? "outsideSubkit" : "subkit");
    card->Interactable(!isDefault);
    if (!isDefault) EnableDragging();
    editName->GetObject().SetActive(!isDefault);
    // What is pressed in the catalogue goes into the default one.
    emptyHint->SetTextFromCatalog(isDefault ? "KITBUILDER_EMPTY_KIT" : "KITBUILDER_EMPTY_SUBKIT");
    CompileCategory();
}

void KitBuilderSubkitBehaviour::CompileCategory() {
    if (isDefaultSubkit) return subkitNameText->SetTextFromCatalog("KITBUILDER_PRODUCTS");
    const Enums::SubkitCategory category = currentSubKitSaveData->GetCSSubkitCategory();
    const std::string categoryText = GetSubkitCategoryText(category);
    const std::string name = GetSubkitName(*currentSubKitSaveData);
    compressedKitName->SetText(name);
    const bool isNameEnough =
        category == Enums::SubkitCategory::NONE || (category != Enums::SubkitCategory::KIT && name == categoryText);
    subkitNameText->SetText(engine::EscapeTags(name) +
                            (isNameEnough ? "" : "<size=75%><color=slate> | " + categoryText + "</color></size>"));
}

std::vector<KitbuilderKitProductBehaviour*> KitBuilderSubkitBehaviour::KitProducts() const {
    std::vector<KitbuilderKitProductBehaviour*> products;
    for (int i = 0; i < ProductsContainer().ChildCount(); ++i)
        if (auto* product = ProductsContainer().Child(i)->Get<KitbuilderKitProductBehaviour>())
            products.push_back(product);
    return products;
}

void KitBuilderSubkitBehaviour::SetKitProductsDimension(glm::vec2 size) {
    subkitKitProductsContainer->SetCell(size);
    auto& card = *ProductsContainer().Parent()->Get<engine::VerticalLayout>();
    card.SetPadding(WithSides(card.Padding(), size.x, 16, 8));
    // An empty subkit is as high as one with a product: nothing jumps when the first one comes near.
    ProductsContainer().GetOrAdd<engine::LayoutItem>()->Set({}, {.minimum = size.y});
}

void KitBuilderSubkitBehaviour::ShowDropPlace(bool isShown) {
    if (isShown && !m_dropPlace) m_dropPlace = engine::Instantiate(*dropPlace, ProductsContainer());
    if (!isShown && m_dropPlace) m_dropPlace->Destroy();
    ShowEmptyHint();
}

void KitBuilderSubkitBehaviour::ShowEmptyHint() {
    emptyHint->GetObject().SetActive(ProductsContainer().ChildCount() == 0);
}

void KitBuilderSubkitBehaviour::ShowStatus() {
    const Status status = CurrentStatus();
    card->SetStyle(status == Status::SELECTED     ? "subkit chosen"
                   : status == Status::DROPTARGET ? "subkit target"
                   : status == Status::REFUSING   ? "subkit refusing"
                                                  : "subkit");
    const float compressed = status == Status::DRAGGING ? 1 : 0;
    card->Get<engine::Group>()->FadeTo(1 - compressed, 0.7f * changeStatusAnimTime);
    const bool isHovered = status == Status::DROPTARGET || status == Status::REFUSING;
    engine::Play(engine::ScaleTo(card->GetObject(), isHovered ? 1.02f : 1 - compressed, changeStatusAnimTime)
                     .SetEase(isHovered ? engine::Ease::BackOut : engine::Ease::QuadraticOut));
    compressedKit->FadeTo(compressed, changeStatusAnimTime);
}

}  // namespace ostrel
