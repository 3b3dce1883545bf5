// The side menu of somebody with 500 teams: it opens, and its list moves, within a frame.
#include "central/manager/gameplay_manager.h"
#include "engine/gfx/render_target.h"
#include "engine/platform/headless.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/panels/panels.h"
#include "foundation/foundation_panels.h"
#include "navigation/main_scene.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/ostrel_savedata.h"
#include "tests/budgets/budgets.h"

void MeasureSideMenu() {
    using namespace ostrel;
    engine::Headless machine;
    RegisterFoundationPanels();
    RegisterNavigationPanels();
    AddFoundationOverlays(machine.world);
    auto* central = machine.scene.AddChild("Saves")->Add<GameplayManager>();
    for (int i = 0; i < 500; ++i) {
        const auto team = std::make_shared<SavedataTeam>(std::to_string(i));
        team->Name = "Team " + std::to_string(i);
        central->CurrentSavedata().GetAllTeams().push_back(team);
    }
    engine::RenderTarget target(1920, 1080);
    const auto frame = [&] {
        machine.Step();
        machine.interface.Draw(&target);
    };
    // A menu that opens for the first time: its slowest frame, at the best of some tries.
    double open = 1e9, scrolling = 1e9;
    for (int attempt = 0; attempt < 5; ++attempt) {
        engine::Object& canvas = machine.interface.AddCanvas(machine.scene, "Side");
        auto* menu = engine::Panels::Self().Load<SideMenuManager>("SideMenu", canvas);
        frame();
        double slowest = BestOf(1, [&] { menu->ToggleSideMenu(), frame(); });
        for (int i = 0; i < 20; ++i) slowest = std::max(slowest, BestOf(1, frame));
        open = std::min(open, slowest);
        auto& list = *canvas.FindDeep("teams")->Get<engine::RecyclingList>();
        constexpr int kFrames = 100;
        const double all = BestOf(1, [&] {
            for (int i = 0; i < kFrames; ++i) {
                list.SetOffset({0, static_cast<float>(i) * 150});
                frame();
            }
        });
        scrolling = std::min(scrolling, all / kFrames);
        canvas.Destroy();
    }
    Report("500 teams: the menu opens, slowest frame", open, 33);
    Report("500 teams: a frame while they scroll", scrolling, 16);
}
