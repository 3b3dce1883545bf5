// ostrel-gallery FILE.png [WxH] [PANEL]: a picture of the gallery, or of another panel of data/ui.
#include <cstdio>
#include <cstdlib>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "engine/ui/theme.h"

using namespace engine;

int main(int count, char** arguments) {
    if (count < 2) {
        std::puts("ostrel-gallery FILE.png [WxH] [PANEL]");
        return 2;
    }
    int width = 1920, height = 1080;
    if (count > 2) std::sscanf(arguments[2], "%dx%d", &width, &height);
    LogBook::Shared().AddListener([](const LogLine& line) { std::fprintf(stderr, "%s\n", line.text.c_str()); });

    const auto device = Device::CreateOffscreen();
    World world;
    Interface interface(world);
    interface.SetScreen(width, height);
    Object& canvas = interface.AddCanvas(world.Root(), "canvas");
    Panels& panels = Panels::Self();
    if (!panels.Load(count > 3 ? arguments[3] : "Gallery", canvas)) return 1;
    for (int frame = 0; frame < 30; ++frame) world.Step(1.0 / 30);

    RenderTarget target(width, height);
    target.Clear(Theme::Self().GetColour("mist"));
    interface.Draw(&target);
    if (!WriteFileAtomically(arguments[1], EncodePng(target.ReadBack()))) return 1;
    return panels.ErrorCount() == 0 ? 0 : 1;
}
