#pragma once
#include "configurator2d/artwork/area_class.h"
#include "engine/core/object.h"
#include "engine/gfx/texture.h"
#include "refdata/tables/products.h"

namespace ostrel {

// What an area shows: a picture, and where it lies in parts of the area, from -0.5 to 0.5.
struct AreaSnapshot {
    engine::Shared<engine::Texture> texture;
    engine::Box box{-0.5f, -0.5f, 1, 1};
};

// An area as the old editor keeps it. Its `pose` is the place and size of the logo plane.
struct ProjectedArea : AreaClass {
    engine::Box rect;  // on the flat picture: its middle, from the picture's, and its size
    glm::vec3 projPos{0};
    glm::quat projRot{1, 0, 0, 0};
    float projScale = 1, projWrapping = 0;
    glm::vec3 fontsCoords{0};  // x, y, size factor
    int baseFontId = -1;
    std::vector<int> availableFonts;

    bool hasLogoGenerated = false, hasTextGenerated = false;
    bool isLogoPositioned = false, isLogoModified = false;
    bool textOutlineEnabled = false;
    std::string originalAttachmentFileName;
    AreaSnapshot snapshot;

    void SetRect(const engine::Box& box);
    const LayerPicturePtr& EditedPicture() const { return isLogoModified ? logoTexModified : logoTexOriginal; }
    void DropContent();
};

// The product in the old editor.
struct ItemClass {
    using Names = std::vector<std::string>;

    OstrelType ostrelType = OstrelType::NONE;
    std::optional<OstrelProductDescriptor> productDescriptor;
    engine::Ref<engine::Object> itemObject;
    engine::Shared<engine::Texture> frontImage, backImage;
    std::vector<ProjectedArea> areas;

    std::string ProductID() const;  // without a descriptor, the name of the model
    void SetAreas(std::vector<ProjectedArea> newAreas);
    ProjectedArea* FindAreaByName(const std::string& name);

    // --- what a save keeps: an entry for each area
    Names GetAreaNames() const { return Collect(&AreaClass::tag); }
    Names GetFontIds() const;
    Names GetFontTextColorIds() const { return Collect(&AreaClass::currentFontTextColorId); }
    Names GetFontOutlineColorIds() const { return Collect(&AreaClass::currentFontOutlineColorId); }
    std::vector<bool> GetHasTexts() const { return Collect(&ProjectedArea::hasTextGenerated); }
    std::vector<bool> GetTextOutlineEnabled() const { return Collect(&ProjectedArea::textOutlineEnabled); }
    std::vector<AreaClass::Kind> GetLastEditedType() const { return Collect(&AreaClass::lastEditedLogoType); }
    std::vector<glm::vec3> GetLogoPositions() const;
    std::vector<glm::vec3> GetLogoScales() const;

    // --- and back; names without an area, or without a value, are passed over
    void SetLogoPositions(const Names& names, const std::vector<glm::vec3>& values);
    void SetLogoScales(const Names& names, const std::vector<glm::vec3>& values);
    void SetHasTexts(const Names& names, const std::vector<bool>& values);
    void SetTextOutlineEnabled(const Names& names, const std::vector<bool>& values);
    void SetFontsIds(const Names& names, const Names& values);
    void SetFontsTextColorsIds(const Names& names, const Names& values);
    void SetFontsOutlineColorsIds(const Names& names, const Names& values);
    void SetLastEditedTypes(const Names& names, const std::vector<AreaClass::Kind>& values);

private:
    template <class Get>
    std::vector<std::decay_t<std::invoke_result_t<Get, const ProjectedArea&>>> Collect(Get get) const {
        decltype(Collect(get)) values;
        for (const ProjectedArea& area : areas) values.push_back(std::invoke(get, area));
        return values;
    }
    template <class Value, class Set>
    void Restore(const Names& names, const std::vector<Value>& values, Set set);
};

}  // namespace ostrel
