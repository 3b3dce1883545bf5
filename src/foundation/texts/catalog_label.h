#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace ostrel {

// Shows a text of the catalog on the label beside it, and follows the language.
class CatalogLabelBehaviour : public engine::Component {
public:
    bool isOnlineCatalog = false;  // from the product texts
    bool isUpperText = false;
    std::string CatalogString;
    void OnWake() override;
    void OnStart() override { Translate(); }
    void Translate();
    UI_FIELDS(isOnlineCatalog, isUpperText, CatalogString)
};

}  // namespace ostrel
