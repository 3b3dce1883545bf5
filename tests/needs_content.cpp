// A part of each test program that reads the content pack: without one, its tests would only crash.
#include <gtest/gtest.h>

#include <cstdio>

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"

namespace {

struct NeedsContent : testing::Environment {
    void SetUp() override {
        if (engine::FileExists(engine::ShippedPath("builtin/configuration.json"))) return;
        std::fputs("These tests read the content of the demo world. Make it first: tools/content\n", stderr);
        std::exit(1);
    }
};
const auto* const needsContent = testing::AddGlobalTestEnvironment(new NeedsContent);

}  // namespace
