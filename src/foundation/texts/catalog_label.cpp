#include "foundation/texts/catalog_label.h"

#include "engine/core/text/text.h"
#include "engine/ui/controls/label.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

void CatalogLabelBehaviour::OnWake() {
    Translate();
    CatalogManager::LanguageChanged().Add(this, [this] { Translate(); });
}

void CatalogLabelBehaviour::Translate() {
    auto* label = Get<engine::Label>();
    if (CatalogString.empty() || !label) return;
    std::string text = isOnlineCatalog ? CatalogManager::GetValueByKeyONLINE(CatalogString)
                                       : CatalogManager::GetValueByKey(CatalogString);
    if (isUpperText) text = engine::Trim(engine::ToUpper(text));
    label->SetText(std::move(text));
}

}  // namespace ostrel
