#include "accounts/users/store_overrides.h"

#include "accounts/users/test_accounts.h"
#include "central/storage/service_overrides.h"

namespace ostrel {
namespace {

struct Overrides : testing::Test, AccountsWorld {
    ~Overrides() override {
        StoreOverrides::Self() = {};
        ServiceOverrides::Self() = {};
    }
};

TEST_F(Overrides, TakeThePlaceOfWhatTheAccountServiceSays) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    const bool canPublish = User().CanPublish, hasLab = accounts->IsLabFlowAvailableForStore("1001");
    accounts->Logout();

    StoreOverrides& pretended = StoreOverrides::Self();
    pretended.CanPublish = !canPublish;
    pretended.StoreInfoDictionary = {{.storeID = "1001", .labOstrel = !hasLab}};
    ASSERT_EQ(SignIn("anna.shop"), 200);
    EXPECT_NE(User().CanPublish, canPublish);
    EXPECT_NE(accounts->IsLabFlowAvailableForStore("1001"), hasLab);
    accounts->Logout();

    pretended.LoginResponseCode = 401;
    EXPECT_EQ(SignIn("anna.shop"), 401);
}

TEST_F(Overrides, TakeThePlaceOfConfiguredAddresses) {
    ServiceOverrides::Self().HostAPIEndpoint = "http://mine/api";
    ServiceOverrides::Self().PublishAPIEndpoint = "/try";
    ServiceOverrides::Self().DownloadableSaveDataDaysThreshold = 3;
    StartProgram();
    EXPECT_EQ(accounts->URI_LoginServicePath(), "http://mine/api/login");
    EXPECT_EQ(accounts->URI_PublishKitServicePath(), "http://mine/api/try");
    EXPECT_EQ(accounts->GetDownloadableSaveDataDaysThreshold(), 3);
}

}  // namespace
}  // namespace ostrel
