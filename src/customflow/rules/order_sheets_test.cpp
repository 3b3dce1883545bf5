#include "customflow/rules/order_sheets.h"

#include <gtest/gtest.h>

#include "customflow/rules/test_bundles.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

struct OrderSheets : testing::Test, FakeSaveWorld {};

TEST_F(OrderSheets, TellWhichDesignAProductBelongsTo) {
    SavedataCustomBundle bundle;
    const auto add = [&](CustomCategory category, CustomProductType type, const char* productID) {
        AddProduct(bundle, type);
        bundle.Customs.back()->SetProductID(type, productID);
        bundle.Customs.back()->SetCategory(category);
    };
    add(CustomCategory::HOME, CustomProductType::SHIRT, "Borea");
    add(CustomCategory::AWAY, CustomProductType::SHIRT, "Borea");
    add(CustomCategory::AWAY, CustomProductType::SOCKS, "Sfera");
    std::vector<std::string> names;
    for (const ProductSheetInfo& sheet : ListOrderSheets(bundle)) names.push_back(sheet.name);
    EXPECT_EQ(names, (std::vector<std::string>{"<CUSTOMCATEGORY_1> - Borea", "<CUSTOMCATEGORY_2> - Borea", "Sfera"}));
}

}  // namespace
}  // namespace ostrel
