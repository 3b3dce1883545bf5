#include "refdata/products2d/full_variant.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel::Ostrel2D::Model {

namespace {

const std::string& Localized(const std::string& english, const std::string& italian) {
    return CatalogManager::currentLanguage() == CatalogManager::LANGUAGE::en ? english : italian;
}

template <class Vector>
Vector ToVector(const std::string& text, const char* complaint) {
    Vector vector(0);
    if (engine::IsBlank(text)) return vector;
    const auto parts = engine::Split(text, "|");
    if (int(parts.size()) != Vector::length()) {
        engine::LogError(engine::Format(complaint, text));
        return vector;
    }
    for (int i = 0; i < Vector::length(); ++i) {
        const auto number = engine::ParseFloat(parts[size_t(i)]);
        if (!number) return Vector(0);
        vector[i] = *number;
    }
    return vector;
}

}  // namespace

const std::string& FullVariant::GetLocalizedName() const {
    return Localized(variantNameEN, variantNameIT);
}
const std::string& FullVariant::GetLocalizedDescription() const {
    return Localized(variantDescriptionEN, variantDescriptionIT);
}
const std::string& FullVariant::GetLocalizedAvailableSizes() const {
    return Localized(variantAvailableSizesEN, variantAvailableSizesIT);
}

glm::vec2 VariantArea::AreaCenterVector() const {
    return ToVector<glm::vec2>(
        AreaCenter,
        "There was an error while parsing Area Center from DB. Cannot split the string {0} into two "
        "coordinates");
}
glm::vec2 VariantArea::AreaSizeVector() const {
    return ToVector<glm::vec2>(
        AreaSize,
        "There was an error while parsing Area Size from DB. Cannot split the string {0} into two coordinates");
}
glm::vec3 VariantArea::AreaRotVector() const {
    return ToVector<glm::vec3>(
        AreaRot,
        "There was an error while parsing Area Rotation from DB. Cannot split the string {0} into three coordinates");
}

}  // namespace ostrel::Ostrel2D::Model
