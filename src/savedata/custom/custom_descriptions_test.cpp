#include "savedata/custom/custom_descriptions.h"

#include <gtest/gtest.h>

#include "savedata/custom/savedata_custom.h"

namespace ostrel {
namespace {

// Knows every product but "lost".
struct Archive : IArchivedMetadata {
    std::string asked;
    void GetArchivedCustomMetadata(const std::shared_ptr<SavedataCustom>&, const std::string& productID,
                                   const std::string& hash, std::function<void(CustomMetadataPtr)> onSuccess,
                                   std::function<void()> onFail) override {
        asked += productID + "@" + hash + " ";
        if (productID == "lost") return onFail();
        auto metadata = std::make_shared<CustomMetadata>();
        metadata->productID = productID;
        metadata->fitting = hash;
        onSuccess(metadata);
    }
};

class Descriptions : public testing::Test {
protected:
    Archive archive;
    std::string outcome;

    std::shared_ptr<SavedataCustom> Custom(const std::string& shirt, const std::string& socks,
                                           const std::string& hash) {
        auto custom = std::make_shared<SavedataCustom>();
        custom->ShirtProductID = shirt;
        custom->SocksProductID = socks;
        for (const auto type : {CustomProductType::SHIRT, CustomProductType::SOCKS}) {
            CustomMetadata metadata;
            metadata.productType = type;
            if (!hash.empty())
                custom->SetProductVersioningData(
                    std::make_shared<CustomProductVersioningDataEntry>(metadata, "bundle", hash));
        }
        return custom;
    }
    void Ask(const std::vector<std::shared_ptr<SavedataCustom>>& customs) {
        CustomDescriptions::GetAllProductsMetadataInBundle(
            customs,
            [&](const CustomDescriptions::ByProductID& found) {
                for (const auto& [id, metadata] : found) outcome += id + "@" + metadata->fitting + " ";
                outcome += "done";
            },
            [&](const PromiseError& error) { outcome += std::to_string(error.code); });
    }
};

TEST_F(Descriptions, TheFirstDesignDecidesForEachProduct) {
    Ask({Custom("a", "b", "old"), Custom("a", "", "new")});
    EXPECT_EQ(archive.asked, "a@old b@old a@new ");
    EXPECT_EQ(outcome, "a@old b@old done");
}

TEST_F(Descriptions, WithoutProductsItEndsAtOnce) {
    Ask({});
    EXPECT_EQ(outcome, "done");
}

TEST_F(Descriptions, AMissingOneEndsTheChain) {
    Ask({Custom("lost", "b", "old")});
    EXPECT_EQ(archive.asked, "lost@old ");
    EXPECT_EQ(outcome, "400");
    outcome.clear();
    Ask({Custom("a", "", "")});
    EXPECT_EQ(outcome, "400") << "a design that does not say with which range it was made";
}

}  // namespace
}  // namespace ostrel
