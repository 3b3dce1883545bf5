#include "customflow/rules/order_sheets.h"

#include <gmock/gmock.h>

#include "customflow/rules/test_bundles.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using testing::ElementsAre;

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
    const auto names = [&] {
        std::vector<std::string> names;
        for (const ProductSheetInfo& sheet : ListOrderSheets(bundle)) names.push_back(sheet.name);
        return names;
    };
    EXPECT_THAT(names(), ElementsAre("<CUSTOMCATEGORY_1> - Borea", "<CUSTOMCATEGORY_2> - Borea", "Sfera"));

    bundle.Customs.resize(1);
    bundle.Customs[0]->SetProductID(CustomProductType::SHORTS, "Borea");
    bundle.Customs[0]->CustomFlowInfo->ProductInfos.push_back(
        std::make_shared<CustomProductInfo>(CustomProductType::SHORTS, glm::vec2(1000)));
    EXPECT_THAT(names(), ElementsAre("<SHIRT> Borea", "<SHORTS> Borea"));
}

}  // namespace
}  // namespace ostrel
