/*
 * Declares the functions that turn products, sports and platforms into bundle and asset names. A
 * caller first gets the name of a bundle, then the name of the asset to look for inside it.
 * Products come in as CatalogProduct or TableProduct, and other records reach these functions
 * through the converting constructors of those two types.
 */
#pragma once
#include <string>
#include <string_view>

#include "foundation/configuration/platform.h"
#include "startup/content/bundle_products.h"

// How bundles on the content server are called, and the assets in them. Bundle names are lower case and lack their
// extension unless said otherwise.
namespace ostrel::BundleNames {

// Has no dot; WithExtension puts it in between.
inline constexpr const char* AssetBundleExtension = "bundle";
inline constexpr const char* Database2DProductsBundleName = "database2d";
inline constexpr const char* Database2DFileName = "Ostrel2DDatabaseFile.bytes";
inline constexpr const char* Database2DSOFileName = "Db2DInfo.asset";
inline constexpr const char* CustomProductsCatalogFileName = "CustomProductsCatalog.asset";

std::string GetPlatformString(Platform platform);     // "AB_ANDROID"
std::string GetPlatformExtension(Platform platform);  // "and"

// Names of folders; empty for sports without one.
std::string OstrelSportToString(OstrelSport sport);
// Gives NONE for text that is not exactly a folder name.
OstrelSport StringToOstrelSport(std::string_view text);
// Takes the name with or without extension, as long as the sport is followed by a further part.
OstrelSport OstrelSportFrom3DBundleName(std::string_view bundleName);
std::string CustomProductTypeToString(CustomProductType type);
// Empty for NONE, as with CustomProductType.
std::string OstrelTypeToString(OstrelType type);
std::string OstrelGenderToString(OstrelGender gender);  // throws for ANY

std::string WithExtension(const std::string& bundleName);
std::string Get2DProductAssetBundleNameFromFamilyID(const std::string& familyID);  // with extension, case kept
std::string GetCustomProductsCatalogBundleName();
// The overload is chosen by the record's fields: illustratorMD5 leads to CatalogProduct, SportID
// to TableProduct. A record with both would make the call ambiguous.
std::string GetCustomProductBundleName(const CatalogProduct& product);
std::string GetCustomProductBundleName(const TableProduct& product);
std::string GetCustomProductBundleNameAndExtension(const CatalogProduct& product);
std::string Get3DProductIconAssetBundleNameFromSport(OstrelSport sport);
std::string Get3DProductFillerBundleNameFromSport(OstrelSport sport);
std::string Get3DProductTemplateIconsAssetBundleName();
std::string GetCustomIllustratorBundleName(const CatalogProduct& product);

// Letter case differs between the asset names below, so take them from these functions rather than
// building them by hand.
std::string GetCustomPrefabAssetName(const CatalogProduct& product);
std::string GetCustomPrefabAssetName(const TableProduct& product);
std::string GetCustomMeshAssetName(const CatalogProduct& product);
std::string GetCustomIconAssetName(const CatalogProduct& product);
std::string GetCustomAreaMapAssetName(const CatalogProduct& product);
std::string GetCustomAreaMapOutlineAssetName(const CatalogProduct& product);
std::string GetCustomSeamsAssetName(const CatalogProduct& product);
std::string GetCustomStitchingAssetName(const CatalogProduct& product);
std::string GetCustomTemplateTextureAssetName(const CatalogProduct& product, const std::string& templateID);
// Pass the extension without a dot.
std::string GetCustomIllustratorAssetName(const CatalogProduct& product, const std::string& extension);
std::string GetCustomMetaFromIllustratorAssetName(const std::string& name);

}  // namespace ostrel::BundleNames
