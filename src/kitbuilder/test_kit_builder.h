#pragma once
// The kit builder over the real 2D configurator, with a stand-in for the menus around it.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/kit_screenshots.h"
#include "configurator2d/test_configurator_2d.h"
#include "engine/core/text/text.h"
#include "kitbuilder/kit_builder_behaviour.h"
#include "kitbuilder/kit_builder_panels.h"
#include "kitbuilder/services.h"
#include "kitbuilder/tiles/thumb_manager.h"
#include "prices/price_manager.h"

namespace ostrel {

struct MenusStandIn : IKitBuilderHost {
    std::vector<std::string> customised;  // IDs

    void NavigateToKitBuilder(bool, Action) override { KitBuilderBehaviour::Self()->SetOpen(true, true); }
    void NavigateToModeSelection() override { KitBuilderBehaviour::Self()->SetOpen(false, true); }
    void GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniform, Action) override {
        customised.push_back(uniform->ID);
    }
    void OpenSideMenuToSaveKit() override {}
    void OpenSideMenuToChooseCustom() override {}
};

struct KitBuilderTest : Configurator2DTest {
    MenusStandIn menus;
    KitBuilderBehaviour* screen = nullptr;

    KitBuilderTest() {
        RegisterKitBuilderPanels();
        machine.scene.AddChild("Accounts")->Add<OstrelUserManager>();
        machine.scene.AddChild("Prices")->Add<PriceManager>();
        machine.scene.AddChild("Pictures")->Add<ProductScreenshotQueue>();
        AddKitBuilder(machine.scene);
        KitBuilderProductCustomThumbManager::Self()->overrideThumbSize = 128;
        screen = KitBuilderBehaviour::Self();
    }

    // "AR-01 BR-01 | *AR-01" is the default subkit, and one named "1" with a copy. A product's ID is its SKU.
    void Fill(const std::string& tiles, Enums::SubkitCategory category = Enums::SubkitCategory::KIT) {
        kit->SubKits.clear();
        for (int index = 0; const std::string& names : engine::Split(tiles, "|")) {
            const auto subkit = std::make_shared<SavedataSubKit>();
            subkit->ID = subkit->subkitName = std::to_string(index);
            if (index > 0) subkit->SetCSSubkitCategory(category);
            (index++ == 0 ? kit->defaultSubkit : kit->SubKits.emplace_back()) = subkit;
            for (const std::string& name : engine::Split(engine::Trim(names), " ")) Append(*subkit, name);
        }
    }
    static void Append(SavedataSubKit& subkit, const std::string& name) {
        const int position = subkit.GetTotalUniformCount();
        if (name.starts_with('*')) {
            subkit.uniformReferences.emplace_back(std::make_shared<SavedataUniformRef>(name.substr(1)))->orderInSubkit =
                position;
        } else if (!name.empty()) {
            auto& uniform = *subkit.uniforms.emplace_back(std::make_shared<SavedataUniform>());
            uniform.ID = uniform.SKU = name;
            uniform.orderInSubkit = position;
        }
    }
    void OpenKit() {
        screen->CompileKitBuilderWithSavedata(kit);
        screen->ShowKitBuilder(true, {});
        Settle();
    }
};

}  // namespace ostrel
