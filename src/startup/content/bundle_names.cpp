/*
 * Builds the names of bundles and their assets from product fields, and converts sports to folder
 * names and back. One table, kSportFolders, serves both directions, so a 3D bundle name built from
 * a listed sport can be read back to that sport. The functions keep no state; they differ mainly
 * in which field they use and how much of the result changes its letter case.
 */
#include "startup/content/bundle_names.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/text/text.h"

// Letter case never follows the device's language: a Turkish device asks for the same bundles.
namespace ostrel::BundleNames {

using engine::ToLower;
using engine::ToUpper;

namespace {

constexpr const char* kProducts2D = "products2d/";
constexpr const char* kProducts3D = "products3d/";

struct SportFolder {
    OstrelSport sport;
    const char* name;
};
// A sport that is not listed has an empty folder name, and reading a bundle name never yields it.
// The capitals matter to StringToOstrelSport, which compares exactly; bundle names are compared in
// lower case.
constexpr SportFolder kSportFolders[] = {
    {OstrelSport::FOOTBALL, "Football"},
    {OstrelSport::RUGBY, "Rugby"},
    {OstrelSport::BASKETBALL, "Basketball"},
    {OstrelSport::NETBALL, "Netball"},
    {OstrelSport::VOLLEYBALL, "Volleyball"},
    {OstrelSport::BASEBALL, "Baseball"},
    {OstrelSport::ATHLETICS, "Athletics"},
    {OstrelSport::HANDBALL, "Handball"},
    {OstrelSport::FREETIME, "Freetime"},
    {OstrelSport::AMERICAN_FOOTBALL, "AmericanFootball"},
    {OstrelSport::CRICKET, "Cricket"},
    {OstrelSport::AUSTRALIAN_FOOTBALL, "AustralianFootball"},
    {OstrelSport::BOXE, "Boxe"},
};

// Lowers the whole path, the product's name included: RUGBY and "productIcons" give
// "products3d/rugby/producticons". An unlisted sport leaves its part empty, as in
// "products3d//pro-xi".
std::string Below3D(OstrelSport sport, const std::string& name) {
    return ToLower(kProducts3D + OstrelSportToString(sport) + "/" + name);
}

}  // namespace

std::string GetPlatformString(Platform platform) {
    switch (platform) {
        case Platform::WIN_EDITOR:
        case Platform::WIN:
            return "AB_WIN";
        case Platform::OSX:
            return "AB_OSX";
        case Platform::ANDROID:
            return "AB_ANDROID";
        case Platform::IOS:
            return "AB_IOS";
    }
    // Reached only by a value that no case names; the caller then gets an empty string.
    engine::LogError("PLATFORM ERROR");
    return {};
}

std::string GetPlatformExtension(Platform platform) {
    switch (platform) {
        case Platform::WIN_EDITOR:
        case Platform::WIN:
            return "win";
        case Platform::OSX:
            return "osx";
        case Platform::ANDROID:
            return "and";
        case Platform::IOS:
            return "ios";
    }
    engine::LogError("PLATFORM ERROR");
    return {};
}

std::string OstrelSportToString(OstrelSport sport) {
    // NONE is not in the table, so it is answered first; otherwise it would come out empty like a
    // sport without a folder.
    if (sport == OstrelSport::NONE) return "NONE";
    for (const auto& folder : kSportFolders)
        if (folder.sport == sport) return folder.name;
    return {};
}

OstrelSport StringToOstrelSport(std::string_view text) {
    // Exact match, letter case included: "Rugby" is found, "rugby" gives NONE.
    for (const auto& folder : kSportFolders)
        if (folder.name == text) return folder.sport;
    return OstrelSport::NONE;
}

OstrelSport OstrelSportFrom3DBundleName(std::string_view bundleName) {
    if (bundleName.empty()) engine::LogError("NULL/EMPTY BUNDLE NAME");
    // The sport is the second part: "products3d/rugby/pro-x.bundle" has "rugby" at index 1.
    const auto parts = engine::Split(bundleName, "/");
    // A name without a slash, such as "database2d.bundle", has no second part to read.
    if (parts.size() < 2) return OstrelSport::NONE;
    // Both sides are lowered because bundle names are lower case while the table has capitals. A
    // second part that is no sport, such as "templateicons.bundle", falls through to NONE.
    for (const auto& folder : kSportFolders)
        if (ToLower(parts[1]) == ToLower(folder.name)) return folder.sport;
    return OstrelSport::NONE;
}

std::string CustomProductTypeToString(CustomProductType type) {
    switch (type) {
        case CustomProductType::SHIRT:
            return "Shirt";
        case CustomProductType::SHORTS:
            return "Shorts";
        case CustomProductType::SOCKS:
            return "Socks";
        case CustomProductType::NONE:
            break;
    }
    return {};
}

// Several types share one name: hoodies and polos count as "Shirt", so the text cannot be turned
// back into the type.
std::string OstrelTypeToString(OstrelType type) {
    switch (type) {
        case OstrelType::SHIRT:
        case OstrelType::HOODIE:
        case OstrelType::POLO:
            return "Shirt";
        case OstrelType::SHORTS:
            return "Shorts";
        case OstrelType::SOCKS:
            return "Socks";
        case OstrelType::NONE:
            break;
    }
    return {};
}

std::string OstrelGenderToString(OstrelGender gender) {
    if (gender == OstrelGender::M) return "M";
    if (gender == OstrelGender::F) return "F";
    // Whatever is neither M nor F ends here, so callers must settle on one of the two first.
    throw std::invalid_argument("Gender not supported");
}

std::string WithExtension(const std::string& bundleName) {
    return bundleName + "." + AssetBundleExtension;
}
// The family ID goes in unchanged, unlike the 3D names: "Fam01" gives "products2d/Fam01.bundle".
std::string Get2DProductAssetBundleNameFromFamilyID(const std::string& familyID) {
    return WithExtension(kProducts2D + familyID);
}
std::string GetCustomProductsCatalogBundleName() {
    return "customproductscatalog";
}
// The bundle is named after productName, whereas the assets of a catalog product are named after
// productID.
std::string GetCustomProductBundleName(const CatalogProduct& product) {
    return Below3D(product.sportID, product.productName);
}
std::string GetCustomProductBundleName(const TableProduct& product) {
    return Below3D(product.SportID, product.Name);
}
std::string GetCustomProductBundleNameAndExtension(const CatalogProduct& product) {
    return WithExtension(GetCustomProductBundleName(product));
}
std::string Get3DProductIconAssetBundleNameFromSport(OstrelSport sport) {
    return Below3D(sport, "productIcons");
}
std::string Get3DProductFillerBundleNameFromSport(OstrelSport sport) {
    return Below3D(sport, "fillers");
}
std::string Get3DProductTemplateIconsAssetBundleName() {
    return "products3d/templateicons";
}
// The MD5 is part of the path, so a product whose illustrator file has another MD5 gets another
// bundle name. "sh101" with "0AF3" gives "illustrator/sh101/0af3".
std::string GetCustomIllustratorBundleName(const CatalogProduct& product) {
    return ToLower("illustrator/" + product.productID + "/" + product.illustratorMD5);
}

// The extension is raised too: "sh101" gives "SH101_PREFAB.PREFAB".
std::string GetCustomPrefabAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_PREFAB.prefab");
}
// Table rows use Name here, not ProductID as the catalog overload does.
std::string GetCustomPrefabAssetName(const TableProduct& product) {
    return ToUpper(product.Name + "_PREFAB.prefab");
}
// The mesh name is the one asset name here that keeps the ID's letter case: "sh101_MESH.fbx".
std::string GetCustomMeshAssetName(const CatalogProduct& product) {
    return product.productID + "_MESH.fbx";
}
std::string GetCustomIconAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_ICON.png");
}
std::string GetCustomAreaMapAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_AREAMAP.png");
}
std::string GetCustomAreaMapOutlineAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_AREAMAP_OUTLINE.png");
}
std::string GetCustomSeamsAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_SEAMS.png");
}
std::string GetCustomStitchingAssetName(const CatalogProduct& product) {
    return ToUpper(product.productID + "_STITCHING.png");
}
// Only the two IDs are raised; the ending is added afterwards and stays as written, as in
// "SH101_STRIPE_RGBA.png".
std::string GetCustomTemplateTextureAssetName(const CatalogProduct& product, const std::string& templateID) {
    return ToUpper(product.productID + "_" + templateID) + "_RGBA.png";
}
// The extension comes without its dot and keeps its case: "bytes" gives "SH101_OUTPUT.bytes".
std::string GetCustomIllustratorAssetName(const CatalogProduct& product, const std::string& extension) {
    return ToUpper(product.productID) + "_OUTPUT." + extension;
}
std::string GetCustomMetaFromIllustratorAssetName(const std::string& name) {
    return ToUpper(name + "_META_FROM_ILLUSTRATOR.json");
}

}  // namespace ostrel::BundleNames
