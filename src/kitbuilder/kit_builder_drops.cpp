// What a drop does. Before a question the tile returns to where it was: the question may never be answered.
#include "engine/ui/controls/scroll_view.h"
#include "kitbuilder/kit_builder_behaviour.h"

namespace ostrel {

void KitBuilderBehaviour::DropSubkit(SubkitTile& subkit, const Drag& drag) {
    if (const auto& target = drag.target.subkit) {
        const auto& subkits = m_kit->SubKits;
        const auto place = std::ranges::find(subkits, target->Subkit());
        return MoveSubkit(subkit, target == outsideSubkit ? 0 : int(place - subkits.begin()));
    }
    PutBack(drag);
    ResetMyKitElementsStatus();
    if (drag.target.zone == DropAreaHandler::KitBuilderDropZone::Products) AskToDeleteSubkit(subkit, "CONTINUE");
}

void KitBuilderBehaviour::DropProduct(ProductTile& product, const Drag& drag, bool formsSubkit) {
    const DropTarget& target = drag.target;
    const bool removes = product.IsAddedToKit() && target.zone == DropAreaHandler::KitBuilderDropZone::Products;
    if (formsSubkit || removes) {
        product.IsAddedToKit() ? PutBack(drag) : product.GetObject().SetActive(false);
        ResetMyKitElementsStatus();
        if (formsSubkit) return AskForSubkitOf(product, *target.product);
        return AskToDeleteProduct(product, [this, &product] { SendBack(product); });
    }
    if (!target.subkit) return SendBack(product);
    if (!target.product) return MoveIfAllowed(product, *target.subkit, -1);

    // It takes the place that its target had when the drag began.
    const int position = target.product->GetObject().ChildIndex();
    const bool hasMovedUp = product.currentSubkitBehaviour == target.subkit && position >= drag.originalPosition;
    MoveIfAllowed(product, *target.subkit, hasMovedUp ? position + 1 : position);
}

void KitBuilderBehaviour::MoveIfAllowed(ProductTile& product, SubkitTile& destination, int position) {
    const RuleResult rules = CheckMoveOf({&product}, destination);
    if (rules.Result) return MoveProductToKit(destination, product, position);
    SendBack(product);
    TellBrokenRules(rules);
}

void KitBuilderBehaviour::SendBack(ProductTile& product) {
    if (!product.IsAddedToKit()) return product.Vanish(*floatingTiles);
    MoveProductToKit(*product.currentSubkitBehaviour, product);
}

void KitBuilderBehaviour::AskForSubkitOf(ProductTile& product, ProductTile& target) {
    const auto create = [this, &product, &target](const SubkitName& name) {
        SubkitTile& subkit = CreateNewSubkit(name);
        if (const RuleResult rules = CheckMoveOf({&product, &target}, subkit); rules.Result) {
            MoveProductToKit(subkit, product);
            MoveProductToKit(subkit, target);
        } else {
            SendBack(product);
            TellBrokenRules(rules);
        }
        kitScrollRect->ShowChild(subkit.GetObject());
    };
    const auto placeBeside = [this, &product, &target] {
        const bool standsBefore = product.currentSubkitBehaviour == target.currentSubkitBehaviour &&
                                  product.GetObject().ChildIndex() < target.GetObject().ChildIndex();
        MoveProductToKit(*outsideSubkit, product, target.GetObject().ChildIndex() - (standsBefore ? 1 : 0));
    };
    AskForSubkitName(m_opening.Current(), nullptr, create, placeBeside);
}

RuleResult KitBuilderBehaviour::CheckMoveOf(const std::vector<const ProductTile*>& products,
                                            const SubkitTile& destination) const {
    std::vector<PlacedItem> items;
    for (const ProductTile* product : products)
        if (product->IsAddedToKit()) items.push_back({product->item, product->currentSubkitBehaviour->Subkit()->ID});
    return CheckMove(*m_kit, items, destination.Subkit()->ID);
}

}  // namespace ostrel
