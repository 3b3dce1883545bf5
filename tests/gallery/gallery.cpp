// ostrel-gallery FILE.png [WxH] [PANEL] [COMMANDS]: a picture of the gallery, or of another panel of data/ui, after
// the driver's commands in that file ("-": standard input).
#include <cstdio>
#include <fstream>
#include <iostream>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/driver/driver.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "engine/ui/theme.h"

namespace engine {
namespace {

class Gallery : public DrivenProgram {
public:
    Gallery(int width, int height) : m_target(width, height) { m_interface.SetScreen(width, height); }
    World& GetWorld() override { return m_world; }
    Interface& GetInterface() override { return m_interface; }
    bool HasRequests() override { return false; }
    bool IsLoading() override { return false; }
    bool IsAsking() override { return false; }
    void Restart() override {}
    void SetOnline(bool) override {}
    void PickNext(const std::string&) override {}
    bool Show(const std::string& panel) override {
        m_canvas.DestroyChildren();
        return Panels::Self().Load(panel, m_canvas) != nullptr;
    }
    Picture TakePicture() override {
        m_target.Clear(Theme::Self().GetColour("mist"));
        m_interface.Draw(&m_target);
        return m_target.ReadBack();
    }

private:
    World m_world;
    Interface m_interface{m_world};
    Object& m_canvas = m_interface.AddCanvas(m_world.Root(), "canvas");
    RenderTarget m_target;
};

int Run(int count, char** arguments) {
    if (count < 2) {
        std::puts("ostrel-gallery FILE.png [WxH] [PANEL] [COMMANDS]");
        return 2;
    }
    int width = 1920, height = 1080;
    if (count > 2) std::sscanf(arguments[2], "%dx%d", &width, &height);
    LogBook::Shared().AddListener([](const LogLine& line) { std::fprintf(stderr, "%s\n", line.text.c_str()); });
    const auto device = Device::CreateOffscreen();
    Gallery gallery(width, height);
    if (!gallery.Show(count > 3 ? arguments[3] : "Gallery")) return 1;
    for (int frame = 0; frame < 30; ++frame) gallery.GetWorld().Step(1.0 / 30);
    if (count > 4) {
        std::ifstream file(arguments[4]);
        Driver driver(gallery, std::cout);
        if (!driver.Run(std::string_view(arguments[4]) == "-" ? std::cin : file)) return 1;
    }
    if (!WriteFileAtomically(arguments[1], EncodePng(gallery.TakePicture()))) return 1;
    return Panels::Self().ErrorCount() == 0 ? 0 : 1;
}

}  // namespace
}  // namespace engine

int main(int count, char** arguments) {
    return engine::Run(count, arguments);
}
