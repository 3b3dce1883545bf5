#pragma once
#include "engine/core/fields.h"
#include "engine/core/records/named_enum.h"

namespace ostrel {

// Says what a tile that is dropped on its object, and on no other tile, falls into.
class DropAreaHandler : public engine::Component {
public:
    NAMED_MEMBER_ENUM(KitBuilderDropZone, Kit = 0, Products = 1, Outside = 2)

    KitBuilderDropZone dropZone = KitBuilderDropZone::Outside;
    UI_FIELDS(dropZone)
};

}  // namespace ostrel
