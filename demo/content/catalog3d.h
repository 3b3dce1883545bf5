#pragma once
#include <filesystem>
#include <string>

#include "demo/content/table.h"

namespace ostrel::content {

// The catalog of configurable products as its record is stored, with its own digest in it.
struct Catalog3D {
    std::string hash, text;
};

// From the descriptions of all products, in the order of the reference table, which also says what is on offer.
Catalog3D JoinCatalog(const Table& products, const std::filesystem::path& descriptions);

// The same range a season earlier: what a design from then has lost or gained since can be shown with it.
Catalog3D EarlierCatalog(const Catalog3D& current);

}  // namespace ostrel::content
