#include "engine/platform/secrets.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

namespace engine {
namespace {

TEST(Secrets, AreKeptInMemoryAndMaskedInTheLog) {
    MemorySecrets secrets;
    EXPECT_EQ(secrets.Get("password"), std::nullopt);
    EXPECT_TRUE(secrets.Set("password", "open sesame"));
    EXPECT_EQ(secrets.Get("password"), "open sesame");
    Log("sent open sesame");
    EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Info, "sent ***"));
    EXPECT_TRUE(secrets.Delete("password"));
    EXPECT_EQ(secrets.Get("password"), std::nullopt);
    EXPECT_FALSE(NoSecrets().Set("password", "open sesame"));
}

// Here no service answers; what counts is that nobody waits or crashes.
TEST(Secrets, ADesktopWithoutTheServiceKeepsNothing) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nonexistent", 1);
    auto secrets = OpenDesktopSecrets("ostrel-test");
    EXPECT_FALSE(secrets->Set("password", "open sesame"));
    EXPECT_EQ(secrets->Get("password"), std::nullopt);
    EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Warning, "Sign-in data are not kept"));
}

}  // namespace
}  // namespace engine
