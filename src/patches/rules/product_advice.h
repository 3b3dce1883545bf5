#pragma once
#include <optional>
#include <string>
#include <vector>

#include "patches/rules/patch_tables.h"
#include "refdata/products2d/full_variant.h"

// What the database of 2D products says about patches on a product.
namespace ostrel {

struct SavedataUniform;

// The user's name for it, else the catalogue's, else what the kit remembers.
std::string GetProductName(const SavedataUniform& uniform);
std::string GetCatalogueName(const SavedataUniform& uniform);  // its SKU when the catalogue lacks it

std::vector<Ostrel2D::Model::VariantArea> GetProductAreas(const std::string& productSKU);
std::optional<Ostrel2D::Model::VariantArea> FindProductArea(const std::string& productSKU, const std::string& areaName);

std::vector<std::string> GetNotRecommendedPatchProcesses(const std::string& productSKU);  // as patch SKUs
bool CheckNotRecommendedPatchProcessForProduct(const std::string& patchSKU, const std::string& productSKU);

// Patch SKUs in words, each word once.
struct PatchSKUToReadableData {
    std::vector<std::string> Applications, Processings, Dimensions;
    void CompilePatchSKUToReadableData(const PatchProcess& process);
};
PatchSKUToReadableData GetReadablePatchData(const std::vector<std::string>& patchSKUs);

}  // namespace ostrel
