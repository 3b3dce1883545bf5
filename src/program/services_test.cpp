// Nobody behind a service interface is a normal case for the caller, so a forgotten implementer would go unnoticed.
#include <cxxabi.h>
#include <gtest/gtest.h>

#include <thread>

#include "central/manager/open_work.h"
#include "engine/core/files/files.h"
#include "engine/core/scenes.h"
#include "engine/core/service.h"
#include "engine/core/text/pattern.h"
#include "program/test_machine.h"

namespace ostrel {
namespace {

// This list may only shrink.
const std::set<std::string> kAbsent = {
    // A desktop has no such platform.
    "IArPlatform",
    "ILegacyAnalytics",
    "IRuntimePermissions",
    "IWebView",
    // Only ostrel-tools has it.
    "ILegacyLogoEditor",
};

std::set<std::string> DeclaredServices() {
    const engine::Pattern declaration(R"((?m)^(?:class|struct) (\w+)\s*:[^{;]*\bService<\1>)");
    std::set<std::string> names;
    for (const std::string& path : engine::ListFilesBelow("src", "*.h"))
        for (const auto& match : declaration.FindAll(engine::ReadFileOrEmpty(path))) names.insert(match.groups[1]);
    return names;
}

std::string NameOf(std::type_index type) {
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      free);
    return std::strrchr(full.get(), ':') + 1;
}

TEST(Services, TheRunningProgramHasAllButTheListedOnes) {
    TestMachine machine;
    machine.application.Http().SetOnline(false);
    Program program(machine.application, {});
    std::set<std::string> absent = DeclaredServices();
    ASSERT_TRUE(absent.contains("ISideMenu"));
    for (int frame = 0, inMainScene = 0; inMainScene < 90; ++frame) {
        ASSERT_LT(frame, 10000) << "the main scene did not come";
        program.GetWorld().Step(1.0 / 30);
        if (program.IsBusy()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (program.GetWorld().GetScenes().ActiveName() == "Main") ++inMainScene;
    }
    for (const std::type_index type : engine::OfferedServices()) absent.erase(NameOf(type));
    EXPECT_EQ(absent, kAbsent);

    // What lies above stores into what lies below, and a request that is being sent ends last.
    std::vector<std::string> closing;
    for (const IOpenWork* work : IOpenWork::InClosingOrder()) closing.push_back(NameOf(typeid(*work)));
    const std::vector<std::string> last{"CustomFlowBehaviour", "ClubShopManager", "KitBuilderBehaviour",
                                        "CustomConfiguratorManager", "SendToStoreBehaviour"};
    auto place = std::ranges::find(closing, "PatchConfigurator");
    for (const std::string& name : last) {
        place = std::find(place, closing.end(), name);
        EXPECT_NE(place, closing.end()) << name << " closes too early";
    }
}

}  // namespace
}  // namespace ostrel
