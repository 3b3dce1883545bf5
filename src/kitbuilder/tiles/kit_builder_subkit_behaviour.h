#pragma once
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "foundation/widgets/ui_text.h"
#include "kitbuilder/tiles/kitbuilder_drag_behaviour.h"
#include "savedata/kit/savedata_subkit.h"

namespace ostrel {

class KitbuilderKitProductBehaviour;

// A subkit with the tiles of its products. While it is dragged it shrinks to its name.
class KitBuilderSubkitBehaviour : public KitbuilderDragBehaviour {
public:
    engine::Event<> onPressed, onEditNamePressed;

    // The tile of the default subkit can be neither pressed nor dragged.
    void Compile(std::shared_ptr<SavedataSubKit> subkit, bool isDefault);
    void CompileCategory();  // its name and category have changed
    const std::shared_ptr<SavedataSubKit>& Subkit() const { return currentSubKitSaveData; }

    std::vector<KitbuilderKitProductBehaviour*> KitProducts() const;  // as they are shown
    engine::Object& ProductsContainer() const { return subkitKitProductsContainer->GetObject(); }
    void SetKitProductsDimension(glm::vec2 size);
    // Two tiles always stand side by side: at the largest size the paddings around them are narrow.
    static glm::vec4 WithSides(glm::vec4 padding, float tileWidth, float usual, float narrow) {
        padding.x = padding.z = tileWidth > kWidestWithRoom ? narrow : usual;
        return padding;
    }
    // An empty place behind the last product, for one that is about to be dropped.
    void ShowDropPlace(bool isShown);
    void ShowEmptyHint();  // when it has no products

    void OnWake() override;

private:
    static constexpr float kWidestWithRoom = 274;
    void ShowStatus() override;

    UI_PARTS(UI_Text, subkitNameText, compressedKitName, emptyHint);
    UI_PARTS(UI_ButtonBase, editName);
    UI_PARTS(engine::GridLayout, subkitKitProductsContainer);
    UI_PARTS(engine::Group, compressedKit);
    UI_PARTS(engine::Template, dropPlace);

    std::shared_ptr<SavedataSubKit> currentSubKitSaveData;
    bool isDefaultSubkit = false;
    engine::Ref<engine::Object> m_dropPlace;
};

}  // namespace ostrel
