/*
 * Checks the names against literal strings while a Turkish culture is set, then checks that sports
 * survive the way into a bundle name and back. Both tests build their products with Aurora, which
 * varies only the sport.
 */
#include "startup/content/bundle_names.h"

#include <gmock/gmock.h>

#include "engine/core/text/culture.h"

namespace ostrel::BundleNames {
namespace {

// The fields mix capitals and small letters so that a missing or extra case conversion shows in
// the result.
CatalogProduct Aurora(OstrelSport sport) {
    CatalogProduct product;
    product.productID = "sh101";
    product.productName = "Pro-XI";
    product.illustratorMD5 = "0AF3";
    product.sportID = sport;
    return product;
}

TEST(BundleNames, OfProductsAndAssets) {
    // Must come before the cases, whose names are built in the initializer. "Pro-XI",
    // "productIcons" and "stripe" all hold an i that Turkish rules would convert differently.
    engine::Culture::Use("tr");  // where the small letter of I has no dot
    const CatalogProduct product = Aurora(OstrelSport::AUSTRALIAN_FOOTBALL);
    const std::vector<std::pair<std::string, std::string>> cases = {
        {GetCustomProductBundleNameAndExtension(product), "products3d/australianfootball/pro-xi.bundle"},
        {GetCustomProductBundleName(Aurora(OstrelSport::PADEL)), "products3d//pro-xi"},
        {GetCustomIllustratorBundleName(product), "illustrator/sh101/0af3"},
        {Get2DProductAssetBundleNameFromFamilyID("Fam01"), "products2d/Fam01.bundle"},
        {Get3DProductIconAssetBundleNameFromSport(OstrelSport::RUGBY), "products3d/rugby/producticons"},
        {GetCustomPrefabAssetName(product), "SH101_PREFAB.PREFAB"},
        {GetCustomMeshAssetName(product), "sh101_MESH.fbx"},
        {GetCustomTemplateTextureAssetName(product, "stripe"), "SH101_STRIPE_RGBA.png"},
        {GetCustomIllustratorAssetName(product, "bytes"), "SH101_OUTPUT.bytes"},
    };
    // EXPECT lets the test run on after a mismatch, so the culture is still set back below.
    for (const auto& [name, expected] : cases) EXPECT_EQ(name, expected);
    engine::Culture::Use("en");
}

TEST(BundleNames, SportAndFolderConvertIntoEachOther) {
    for (const OstrelSport sport : engine::AllMembers<OstrelSport>()) {
        // A sport without a folder cannot come back: its part of the name is empty and reads as
        // NONE.
        if (sport == OstrelSport::NONE || OstrelSportToString(sport).empty()) continue;
        EXPECT_EQ(OstrelSportFrom3DBundleName(GetCustomProductBundleNameAndExtension(Aurora(sport))), sport);
    }
    // In turn, the second part is no sport, is empty, or is absent.
    for (const char* name : {"products3d/templateicons.bundle", "products3d//pro-x.bundle", "database2d.bundle"})
        EXPECT_EQ(OstrelSportFrom3DBundleName(name), OstrelSport::NONE) << name;
}

}  // namespace
}  // namespace ostrel::BundleNames
