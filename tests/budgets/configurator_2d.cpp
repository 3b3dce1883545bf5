#include "configurator2d/test_configurator_2d.h"
#include "engine/gfx/render_target.h"
#include "tests/budgets/budgets.h"

namespace {

using namespace ostrel;

// Rings on white that a fill has to find its way around.
engine::Picture RingedLogo(int side) {
    engine::Picture picture(side, side, {255, 255, 255, 255});
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x)
            if (int(std::hypot(x - side / 2, y - side / 2)) % 64 < 24 && std::abs(x - y) > 16)
                picture.At(x, y) = {uint8_t(x / 8), 16, 46, 255};
    return picture;
}

struct Measured2D : Configurator2DTest {
    void TestBody() override {}

    // The largest area there is, filled by its logo.
    void MeasureMoving() {
        Edit("FRONT_HEART");
        Editor().OnLogoPickerUploaded(Logo(RingedLogo(1024)));
        Editor().AddMaxiArea(AreaClass::Kind::logo);
        Answer(true);
        Editor().AreaClick(int(Editor().Areas().size()) - 1, true);
        Editor().OnLogoPickerUploaded(Logo(RingedLogo(1024)));
        Settle();
        engine::RenderTarget target(1920, 1080);
        const glm::vec2 middle = Find("layerPreview").Centre();
        Send(Input::Kind::PointerDown, middle);
        int frame = 0;
        const auto follow = [&] {
            Send(Input::Kind::PointerMove, middle + glm::vec2(++frame % 16, 0));
            machine.interface.Draw(&target);
            target.ReadBack(0, 0, 1, 1);  // waits for the device
        };
        Report("2D: a layer follows the finger, drawn", BestOf(40, follow), 16);
        Send(Input::Kind::PointerUp, middle);
    }

    void MeasureComposing() {
        Tap("flipItemButton");
        Tap("BACK_NUM");
        const auto compose = [&] {
            Editor().FontColorClick(Editor().Selected()->currentFontTextColorId == "02" ? "03" : "02");  // a new file
            bool isDone = false;
            builder.GenerateUniformsScreenshots(kit, {shirt}, true, false, [&] { isDone = true; });
            while (!isDone) machine.Step();
        };
        Report("2D: front and back composed and stored", BestOf(5, compose), 250);
    }
};

}  // namespace

void MeasureConfigurator2D() {
    for (const auto kind : {Eraser::Kind::Color, Eraser::Kind::Magic}) {
        Eraser eraser(kind, RingedLogo(2048));
        eraser.BeginTouch({0.5f, 0.52f});
        float tolerance = 0.1f;
        Report(kind == Eraser::Kind::Color ? "2D: colour eraser, 2048 x 2048" : "2D: magic eraser, 2048 x 2048",
               BestOf(5, [&] { eraser.SetTolerance(tolerance += 0.01f); }), 100);
    }
    Measured2D world;
    world.MeasureMoving();
    world.MeasureComposing();
}
