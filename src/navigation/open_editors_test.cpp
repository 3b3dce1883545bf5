#include "navigation/open_editors.h"

#include "configurator3d/core/configurator_test.h"

namespace ostrel {
namespace {

TEST_F(ConfiguratorTest, ANewDesignIsStoredWithItsCategory) {
    ASSERT_TRUE(Open("S1"));
    {
        const QuickDisk disk;
        SaveCustomFromConfigurator(bundle, static_cast<int>(CustomCategory::AWAY), "Away 3");
    }
    const auto stored = Load()->GetCustomBundleByID("B")->Customs.back();
    EXPECT_EQ(stored->GetID(), Record().GetID());
    EXPECT_EQ(stored->GetCategory(), CustomCategory::AWAY);
    EXPECT_EQ(stored->GetNumberByCategory(), 3);
}

}  // namespace
}  // namespace ostrel
