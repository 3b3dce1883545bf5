#include "devtools/authoring/custom_metadata_editor_manager.h"

#include "devtools/authoring/custom_metadata_editor_ui.h"
#include "devtools/authoring/drawing_import.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

void SetHeroGroups(const CustomMetadata& description) {
    for (const auto& hero : description.GetAllHeroesMeta()) {
        const std::string name = engine::ToLower(hero->Name);
        if (engine::Contains(name, "fronte"))
            hero->Group = CustomMetadata_Hero::HeroGroup::FRONT;
        else if (engine::Contains(name, "manica"))
            hero->Group = CustomMetadata_Hero::HeroGroup::SLEEVE;
    }
}

}  // namespace

void CustomMetadataEditorManager::OnStart() {
    auto* products = CustomMetadataManager::Self();
    if (!products) return;
    products->OnCustomMetaCatalogLoadedCallback.Add(this, [this](bool) { TakeCatalog(); });
    if (products->CustomCatalogLoaded()) TakeCatalog();
}

void CustomMetadataEditorManager::OnDestroy() {
    auto* products = CustomMetadataManager::Self();
    if (products && m_realCatalog) products->CompileDictionaries(m_realCatalog);
}

void CustomMetadataEditorManager::TakeCatalog() {
    CustomMetadataManager& products = *CustomMetadataManager::Self();
    m_realCatalog = products.CustomCatalog();
    if (!m_realCatalog) return;
    const auto copy = engine::json::CopyShared(*m_realCatalog);
    products.CompileDictionaries(copy);
    metadataBuildPairing.clear();
    for (const auto& entry : copy->customProducts) {
        if (!entry->metadata) continue;
        const auto path =
            engine::SafeJoin(engine::ShippedPath("builtin/drawings"), entry->metadata->productID + ".json");
        if (path && engine::FileExists(*path))
            metadataBuildPairing.push_back({entry->metadata, engine::ReadFileOrEmpty(*path)});
    }
    if (auto* panel = GetObject().GetInChildren<CustomMetadataEditorUI>()) panel->Init(dbg_colors);
}

void CustomMetadataEditorManager::UpdateCustomMetadataFromIllustrator() {
    for (const auto& [description, text] : metadataBuildPairing) {
        std::string error;
        const auto drawing = engine::json::Read<CustomMetaFromIllustrator>(text, &error);
        if (!drawing) return engine::LogError("The export of " + description->productID + " cannot be read: " + error);
        CompileFromIllustratorMeta(*description, *drawing);
        SetCategories(*description);
        SetHeroGroups(*description);
        SetDefaultAvailableFonts(*description);
    }
}

void CustomMetadataEditorManager::SetCategories(CustomMetadata& description) const {
    for (const auto& area : description.AreeColore) {
        const auto begins = [name = engine::ToLower(area->Name)](const std::string& target) {
            return name.starts_with(engine::ToLower(target));
        };
        const auto& rules = areaColoreAutoCategoryByNameEntries;
        const auto rule = std::ranges::find_if(
            rules, [&](const auto& each) { return std::ranges::any_of(each.targetNames, begins); });
        area->SetCategory(rule == rules.end() ? Enums::AreaColoreCategory::NONE : rule->category);
        if (area->Category == Enums::AreaColoreCategory::NONE)
            engine::LogError("Please notify QVD Dev Team: AreaColore category is NONE for area " +
                             description.productID + " - " + area->Name);
    }
}

void CustomMetadataEditorManager::SetAreaColoreAutomaticCategoryByName() {
    for (const auto& pair : metadataBuildPairing) SetCategories(*pair.metadataSO);
}

void CustomMetadataEditorManager::DBG_SetHeroGroupAutomaticByName() {
    for (const auto& pair : metadataBuildPairing) SetHeroGroups(*pair.metadataSO);
}

void CustomMetadataEditorManager::SetDefaultAvailableFonts(CustomMetadata& description) const {
    for (const auto& area : description.AreePatch) {
        area->AvailableFonts.clear();
        if (area->PatchType == Enums::PatchTypeEnum::NONE || area->PatchType == Enums::PatchTypeEnum::logo) continue;
        area->AvailableFonts = defaultAvailableFonts;
        area->DefaultFont = defaultAvailableFonts.empty() ? OstrelFontType{} : defaultAvailableFonts.front();
    }
}

void CustomMetadataEditorManager::ChangeAllAreas(const std::string& logLine,
                                                 const std::function<void(CustomMetadata_AreaColore&)>& change) {
    for (const auto& pair : metadataBuildPairing) {
        for (const auto& area : pair.metadataSO->AreeColore) change(*area);
        engine::Log(logLine + pair.metadataSO->productID);
    }
}

void CustomMetadataEditorManager::ChangeAllHeroes(const std::string& logLine,
                                                  const std::function<void(CustomMetadata_Hero&)>& change) {
    for (const auto& pair : metadataBuildPairing) {
        for (const auto& hero : pair.metadataSO->GetAllHeroesMeta()) change(*hero);
        engine::Log(logLine + pair.metadataSO->productID);
    }
}

void CustomMetadataEditorManager::SetDefaultColor_01_ToAllAreeColore() {
    ChangeAllAreas("Default Color set to 01 to all AreaColore in ", [](auto& area) { area.DefaultColorID = "01"; });
}

void CustomMetadataEditorManager::SetColorPalette05ToAllAreeColore() {
    ChangeAllAreas("Color Palette 05 set to all AreaColore in ", [](auto& area) { area.ColorPaletteID = "05"; });
}

void CustomMetadataEditorManager::SetDefaultColor_09_ToAllHeroes() {
    ChangeAllHeroes("Set default color 09 to all Heroes in ", [](auto& hero) { hero.DefaultColorID = "09"; });
}

void CustomMetadataEditorManager::SetColorPalette05ToAllHeroes() {
    ChangeAllHeroes("Color Palette 05 set to all Heroes in ", [](auto& hero) { hero.ColorPaletteID = "05"; });
}

void CustomMetadataEditorManager::SetDefaultTextileToAllAreeColore() {
    static constexpr TextileType kTextile = TextileType::FABRIC_1;
    ChangeAllAreas(engine::Format("Textile {0} set to all AreaColore in ", engine::MemberName(kTextile)),
                   [](auto& area) { area.TextileType = kTextile; });
}

std::shared_ptr<CustomMetadata> CustomMetadataEditorManager::GetMetadataSO(const std::string& productID) const {
    for (const auto& pair : metadataBuildPairing)
        if (pair.metadataSO->productID == productID) return pair.metadataSO;
    return metadataBuildPairing.empty() ? nullptr : metadataBuildPairing.front().metadataSO;
}

}  // namespace ostrel
