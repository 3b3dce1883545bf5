#pragma once
#include <map>
#include <optional>

#include "configurator2d/artwork/layer_stock.h"
#include "demo/content/catalog3d.h"
#include "demo/content/pack.h"
#include "demo/server/logos/seed_logos.h"
#include "refdata/lookups.h"
#include "savedata/patch/color_entries.h"

namespace ostrel::content {

// Products, pictures and logos that saves are made of.
class Stock : public IVariantDatabase {
public:
    explicit Stock(const PackOptions& options);
    const PackOptions& Options() const { return m_options; }

    std::optional<Ostrel2D::Model::FullVariant> getFullVariantWithSKU(const std::string& sku) override;
    std::vector<Ostrel2D::Model::VariantArea> getAreasFromSKU(const std::string& sku) override;
    std::string ReadPicture(const std::string& fileName) const;  // of a variant

    const CustomMetadata& GetProduct(const std::string& id, bool isEarlier) const;
    const std::string& CatalogHash(bool isEarlier) const { return (isEarlier ? m_earlier : m_catalog).catalogHash; }
    std::string ReadGarmentFile(const CustomMetadata& product, const std::string& ending) const;
    std::string BundleHash(const CustomMetadata& product) const;

    struct Logo {
        int code = 0;
        std::string name, extension;
        std::string drawing, picture;  // the same as PNG
        float widthByHeight = 1;
        std::vector<CSColorScrollerData> colours;  // of the brand, the largest first
        std::vector<server::PatchProfile> profiles;
    };
    const Logo& GetLogo(int code);  // of the logo library
    CSColorScrollerData GetPatchColour(const std::string& number) const;
    LayerStock::Font GetFont(int id) const;
    std::optional<engine::Colour> GetColour(const std::string& number) const;

private:
    const Variant* FindVariant(const std::string& sku) const;

    const PackOptions& m_options;
    Table m_colours;
    Catalogue m_catalogue;
    Catalog3D m_catalog, m_earlier;
    std::map<int, Logo> m_logos;
};

}  // namespace ostrel::content
