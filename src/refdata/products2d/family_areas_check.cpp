#include <algorithm>
#include <cmath>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "refdata/products2d/sqlite_database_manager.h"

namespace ostrel {

namespace {

// The first difference between the areas of a product's colours; empty when they agree.
std::string FindDifference(const std::vector<std::vector<Ostrel2D::Model::VariantArea>>& variants, float position,
                           float dimension) {
    if (variants.empty()) return {};
    for (const auto& areas : variants)
        if (areas.size() != variants[0].size()) return "area count";
    const auto differ = [](glm::vec2 a, glm::vec2 b, float most) {
        return std::abs(a.x - b.x) >= most || std::abs(a.y - b.y) >= most;
    };
    for (const auto& area : variants[0])
        for (const auto& areas : variants) {
            const auto same =
                std::find_if(areas.begin(), areas.end(), [&](const auto& a) { return a.AreaName == area.AreaName; });
            if (same == areas.end()) return "area name not present";
            if (same->AreaType != area.AreaType) return "area type different";
            if (differ(same->AreaCenterVector(), area.AreaCenterVector(), position)) return "area position";
            if (differ(same->AreaSizeVector(), area.AreaSizeVector(), dimension)) return "area size";
        }
    return {};
}

}  // namespace

std::string SQLiteDatabaseManager::TestFamilyIDsAreas() {
    std::string result;
    for (const auto& family : controller->getAllFamilyIDs()) {
        std::vector<std::vector<Ostrel2D::Model::VariantArea>> variants;
        for (const auto& variant : controller->getAllSKUInFamilyID(family.variantFamilyName))
            variants.push_back(controller->getAreasFromSKU(variant.variantSKU));
        const std::string difference = FindDifference(variants, positionEpsilon, dimensionEpsilon);
        if (difference.empty()) continue;
        const std::string message =
            "AREAS TEST -> No consistency in FamilyID " + family.variantFamilyName + " " + difference;
        engine::Log("<color=yellow>" + message + "</color>");
        result += message + "\n";
    }
    if (createTestResultFile) {
        const std::string path = engine::JoinPath(engine::Application::Current().FilesFolder(), testResultFileName);
        const auto written = engine::WriteFileAtomically(path, result);
        written ? engine::Log("Results saved in " + path) : engine::LogError(written.message);
    }
    return result;
}

}  // namespace ostrel
