/*
 * Picks the model file for a sport and gender from a JSON list and reads it as a GLB model when
 * asked. GetMannequinModel gets the file name from FindMannequin, which falls back to the default
 * entry, and keeps the model in m_models under that name.
 */
#include "refdata/products3d/mannequin_catalog.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace ostrel {

MannequinCatalog& MannequinCatalog::Shipped() {
    // Read once, at the first call. A failure is logged and the catalog is returned all the same.
    static MannequinCatalog catalog = [] {
        MannequinCatalog read;
        std::string error;
        if (!engine::json::Overwrite(read, engine::ReadFileOrEmpty(read.folder + "/mannequins.json"), &error))
            engine::LogError("mannequins.json: " + error);
        return read;
    }();
    return catalog;
}

std::string MannequinCatalogEntry::GetMannequin(OstrelGender gender) const {
    if (gender == OstrelGender::F) return mannequinFemaleModel;
    return gender == OstrelGender::M ? mannequinMaleModel : std::string();
}

std::string MannequinCatalog::FindMannequin(OstrelSport sport, OstrelGender gender) const {
    for (const MannequinCatalogEntry& entry : mannequins) {
        if (entry.sport != sport) continue;
        const std::string file = entry.GetMannequin(gender);
        if (!file.empty()) return file;
        // The first entry of the sport decides: if it has no file for this gender, later entries
        // are not tried.
        break;
    }
    return defaultMannequins.GetMannequin(gender);
}

engine::Shared<engine::Model> MannequinCatalog::GetMannequinModel(OstrelSport sport, OstrelGender gender) {
    const std::string file = FindMannequin(sport, gender);
    if (file.empty()) return {};
    // A reference into the map, so the assignment below fills the cache. A failed read leaves it
    // empty, and the next call tries again.
    engine::Shared<engine::Model>& model = m_models[file];
    if (model) return model;
    std::string error;
    model = engine::ReadGlb(engine::ReadFileOrEmpty(engine::JoinPath(folder, file)), &error);
    if (!model) engine::LogError(file + ": " + error);
    return model;
}

}  // namespace ostrel
