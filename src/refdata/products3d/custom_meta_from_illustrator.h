#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// What the drawing program exports about the paper pattern of one product. Only the authoring tool reads it.
namespace ostrel {

struct AreaColoreMetaFromIllustrator {
    std::string areaColoreName;
    JSON_FIELDS(areaColoreName)
};

struct TemplateMetaFromIllustrator {
    std::string templateID;
    int numberOfColors = 0;
    int categoryValue = 0;  // of Enums::TemplateCategory
    glm::vec2 position{0}, size{0};
    JSON_FIELDS(templateID, numberOfColors, categoryValue, position, size)
};

struct HeroMetaFromIllustrator {
    std::string heroName;  // holds "DEFAULT", or the id of its template
    glm::vec2 position{0}, size{0};
    JSON_FIELDS(heroName, position, size)
};

struct AreaPatchMetaFromIllustrator {
    std::string areaPatchName;       // the area, "_", a code: "FrontHeart_L2", "BackName_C_NOME"
    glm::vec2 position{0}, size{0};  // normalised to the paper pattern
    std::string GetAreaName() const { return areaPatchName.substr(0, areaPatchName.find('_')); }
    JSON_FIELDS(areaPatchName, position, size)
};

struct CustomMetaFromIllustrator {
    std::string productID;
    std::string illustratorMD5;  // of the drawing
    glm::vec2 cartamodelloSizeMM{0};
    std::vector<AreaColoreMetaFromIllustrator> areeColore;
    std::vector<TemplateMetaFromIllustrator> templates;
    std::vector<HeroMetaFromIllustrator> heroes;
    std::vector<AreaPatchMetaFromIllustrator> areePatch;

    const AreaPatchMetaFromIllustrator* GetAreaPatch(const std::string& areaName) const {
        for (const AreaPatchMetaFromIllustrator& entry : areePatch)
            if (entry.GetAreaName() == areaName) return &entry;
        return nullptr;
    }
    JSON_FIELDS(productID, illustratorMD5, cartamodelloSizeMM, areeColore, templates, heroes, areePatch)
};

}  // namespace ostrel
