#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// A kit as a club's online shop takes it.
namespace ostrel {

class SavedataKit;
struct UniformAreaSaveData;

struct PublishImagePayload {
    std::string image;
    std::string type;  // "front" or "back"
    JSON_FIELDS(image, type)
};
struct PublishPatchPayload {
    std::string patch_id, sku;
    std::string personalization_code_tu_sr, personalization_code_jr;
    bool optional = false;
    JSON_FIELDS(patch_id, sku, personalization_code_tu_sr, personalization_code_jr, optional)
};
struct PublishUniformPayload {
    std::string id, sku, name;
    float price = 0, price_jr = 0;
    bool has_jr = false;
    std::vector<PublishImagePayload> images;
    std::vector<PublishPatchPayload> patches;
    JSON_FIELDS(id, sku, name, price, price_jr, has_jr, images, patches)
};
struct PublishSubkitPayload {
    std::string section_id, category, kit_name;
    float kit_price = 0, kit_price_jr = 0;
    bool kit_has_jr = false;
    std::vector<PublishUniformPayload> products;
    JSON_FIELDS(section_id, category, kit_name, kit_price, kit_price_jr, kit_has_jr, products)
};
struct PublishKitPayload {
    std::string brochure_id, club_id, parent_id, brochure_code, brochure_name;
    int version = 0;
    std::vector<PublishSubkitPayload> data;
    JSON_FIELDS(brochure_id, club_id, parent_id, brochure_code, brochure_name, version, data)
};
struct PublishPayload {
    std::vector<PublishKitPayload> payload;  // always one
    JSON_FIELDS(payload)
};

struct PublicationSources {
    std::string syncEndpoint;  // the online shop fetches the pictures from there
    // The place of an area's patch in the kit's list of patches.
    std::function<std::optional<int>(const UniformAreaSaveData&)> findPatch;
    const SavedataKit* original = nullptr;  // of a revision, where this device has it
};

// What is sold only inside bundles is also offered on its own, as a top-up.
PublishKitPayload KitToPublishKitPayload(const SavedataKit& kit, const std::string& clubID,
                                         const PublicationSources& sources);

// The IDs of the products that have an entry outside of all bundles.
std::set<std::string> GetProductsSoldAlone(const SavedataKit& kit);

}  // namespace ostrel
