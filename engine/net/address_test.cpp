#include "engine/net/address.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Address, KeepsOnlyPlainCharacters) {
    const struct {
        std::string_view text, plain, encoded;
    } cases[] = {{"Az09-._~", "-._~", "Az09-._~"},
                 {"a/b?c=d&e f%", "-._~", "a%2Fb%3Fc%3Dd%26e%20f%25"},
                 {"\xC3\xA8\n", "-._~", "%C3%A8%0A"},
                 {"../x_1", "-_", "%2E%2E%2Fx_1"}};
    for (const auto& c : cases) EXPECT_EQ(PercentEncoded(c.text, c.plain), c.encoded);
}

}  // namespace
}  // namespace engine
