#include "refdata/tables/products.h"

#include "engine/core/log.h"

namespace ostrel {

namespace {

// The table's own words for three sports.
OstrelSport ToSport(const std::string& text) {
    if (text == "SOCCER") return OstrelSport::FOOTBALL;
    if (text == "FOOTBALL") return OstrelSport::AMERICAN_FOOTBALL;
    if (text == "RUNNING") return OstrelSport::ATHLETICS;
    return TableRow::ToMember<OstrelSport>(text);
}

std::vector<int> ToNumbers(const std::vector<std::string>& pieces) {
    std::vector<int> numbers;
    for (const std::string& piece : pieces) numbers.push_back(engine::IntOrZero(piece));
    return numbers;
}

std::vector<std::string> Trimmed(std::vector<std::string> pieces) {
    for (std::string& piece : pieces) piece = engine::Trim(piece);
    return pieces;
}

}  // namespace

CustomProductType OstrelProductDescriptor::GetCustomProductType() const {
    switch (TypeID) {
        case OstrelType::SHIRT:
        case OstrelType::HOODIE:
        case OstrelType::POLO:
            return CustomProductType::SHIRT;
        case OstrelType::SHORTS:
            return CustomProductType::SHORTS;
        case OstrelType::SOCKS:
            return CustomProductType::SOCKS;
        case OstrelType::NONE:
            break;
    }
    return CustomProductType::NONE;
}

bool OstrelProducts::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelProducts parse exception ", [&] {
        const TableRow row(cells, columns);
        OstrelProductDescriptor product{.ProductID = row.Text("ProductID"),
                                        .Name = row.Text("Name"),
                                        .NameText = row.Text("NameText"),
                                        .Status = row.Text("Status"),
                                        .SportID = ToSport(row.Text("SportID")),
                                        .TypeID = row.Member<OstrelType>("TypeID"),
                                        .Gender = row.Member<OstrelGender>("Gender"),
                                        .DefaultCamera = row.WholeOrZero("DefaultCamera"),
                                        .Screenshottype = row.Member<ScreenshotType>("ScreenshotType")};
        const auto readGroup = [&](const std::string& group, auto& colors, auto& palettes, auto& cameras, auto& names) {
            colors = ToNumbers(row.ListOrNone(group + "Colors"));
            palettes = row.ListOrNone(group + "ColorPalettes");
            cameras = ToNumbers(row.ListOrNone(group + "Cameras"));
            names = Trimmed(row.ListOrNone(group + "Names"));
        };
        readGroup("Body", product.BodyColors, product.BodyColorPalettes, product.BodyCameras, product.BodyNames);
        readGroup("Neck", product.NeckColors, product.NeckColorPalettes, product.NeckCameras, product.NeckNames);
        readGroup("Hero", product.HeroColors, product.HeroColorPalettes, product.HeroCameras, product.HeroNames);
        product.TemplateIDs = row.List("TemplateIDs");
        product.FittingText = row.Text("Fitting");
        product.MaterialText = row.Text("Material");
        product.FabricText = row.Text("Fabric");
        product.NeckText = row.Text("Neck");
        product.SizeText = row.Text("Size");
        product.BasicColors = row.List("BasicColors");
        product.Areas = row.WholeOrZero("Areas");
        product.DesignLimitType = row.Member<DesignRules>("DesignLimitType");
        product.MaxLogos = row.Whole("MaxLogos");
        ProductsDatabase.push_back(std::move(product));
        return true;
    });
}

const OstrelProductDescriptor* OstrelProducts::GetByProductID(const std::string& id) const {
    for (const OstrelProductDescriptor& product : ProductsDatabase)
        if (product.ProductID == id) return &product;
    engine::LogError("ProductID: " + id + " not found in ProductsDatabase (QVD5)");
    return nullptr;
}

}  // namespace ostrel
