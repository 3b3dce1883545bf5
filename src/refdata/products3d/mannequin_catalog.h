#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/files/shipped.h"
#include "engine/core/records/record.h"
#include "engine/gfx/stage/model.h"
#include "foundation/product_enums.h"

namespace ostrel {

struct MannequinCatalogEntry {
    OstrelSport sport = OstrelSport::NONE;
    std::string mannequinMaleModel;  // files beside the catalog, or empty
    std::string mannequinFemaleModel;
    std::string GetMannequin(OstrelGender gender) const;  // none for ANY
    JSON_FIELDS(sport, mannequinMaleModel, mannequinFemaleModel)
};

// Who wears the products of a sport.
class MannequinCatalog {
public:
    static MannequinCatalog& Shipped();  // data/builtin/mannequins.json

    // The default one where the sport has none; never any for ANY.
    engine::Shared<engine::Model> GetMannequinModel(OstrelSport sport, OstrelGender gender);
    std::string FindMannequin(OstrelSport sport, OstrelGender gender) const;

    std::vector<MannequinCatalogEntry> mannequins;
    MannequinCatalogEntry defaultMannequins;
    std::string folder = engine::ShippedPath("builtin");
    JSON_FIELDS(mannequins, defaultMannequins)

private:
    std::map<std::string, engine::Shared<engine::Model>> m_models;  // read when first asked for
};

}  // namespace ostrel
