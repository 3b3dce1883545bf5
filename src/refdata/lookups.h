#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/service.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"
#include "refdata/products2d/full_variant.h"

// What saves ask of the reference data. They can be read, changed and tested without any of it.
namespace ostrel {

// The catalogue of 2D products.
class IVariantDatabase : public engine::Service<IVariantDatabase> {
public:
    virtual ~IVariantDatabase() = default;
    virtual std::optional<Ostrel2D::Model::FullVariant> getFullVariantWithSKU(const std::string& sku) = 0;
    virtual std::vector<Ostrel2D::Model::VariantArea> getAreasFromSKU(const std::string& sku) = 0;
};

// Products that successors replace from a given day.
class ISkuUpdates : public engine::Service<ISkuUpdates> {
public:
    virtual ~ISkuUpdates() = default;
    virtual std::string GetUpdatedUniformSKU(const std::string& sku) = 0;
};

// To which palettes a colour id belongs; CF: as offered in the custom flow, CS: in the club shop.
class IColorPalettes : public engine::Service<IColorPalettes> {
public:
    virtual ~IColorPalettes() = default;
    virtual bool IsOstrelColorCF(const std::string& colorID) = 0;
    virtual bool IsOstrelColorCS(const std::string& colorID) = 0;
    virtual bool IsPantoneCFColor(const std::string& colorID) = 0;
    virtual bool IsPantoneCSColor(const std::string& colorID) = 0;
    virtual bool IsMadeiraColor(const std::string& colorID) = 0;
};

// Whether 3D designs or catalogue products are being edited.
class IAppMode : public engine::Service<IAppMode> {
public:
    virtual ~IAppMode() = default;
    virtual Enums::AppMode GetAppMode() = 0;
};

class IFontNames : public engine::Service<IFontNames> {
public:
    virtual ~IFontNames() = default;
    virtual std::string GetFontDisplayName(OstrelFontType font) = 0;
};

}  // namespace ostrel
