#include <gtest/gtest.h>

#include <sstream>

#include "engine/core/text/text.h"
#include "engine/driver/driver.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/interface.h"

namespace engine {
namespace {

// Writes down what is done to it.
struct Pad : Component, TakesClick, TakesDrag, TakesWheel {
    std::string story;
    float widestPinch = 0;

    Input& GetInput() { return Interface::Of(GetWorld()).GetInput(); }
    void OnClick(PointerEvent& event) override {
        if (!event.isDragging) story += event.button == PointerButton::Right ? "right " : "click ";
    }
    void OnDrag(PointerEvent&) override {}
    void OnDragEnd(PointerEvent& event) override {
        const glm::ivec2 way = glm::round(event.position - event.pressPosition);
        story += Format("{0} {1},{2} ", event.isTouch ? "slid" : "dragged", way.x, way.y);
    }
    void OnWheel(PointerEvent& event) override {
        story += Format("{0}wheel {1} ", GetInput().IsControlDown() ? "ctrl " : "", static_cast<int>(event.wheel.y));
    }
    void OnFrame() override {
        if (GetInput().WasPressed(Key::V)) story += GetInput().IsControlDown() ? "paste " : "v ";
        const auto& touches = GetInput().Touches();
        if (touches.size() == 2 && touches[0].phase != TouchPhase::Cancelled)
            widestPinch = std::max(widestPinch, touches[1].position.x - touches[0].position.x);
    }
};

struct Neighbour : Component, TakesClick {
    Pad* pad = nullptr;
    void OnClick(PointerEvent&) override { pad->story += "neighbour "; }
};

struct Scrolled : Component, TakesDrag {
    void OnDrag(PointerEvent&) override {}
};

struct PadProgram : DrivenProgram {
    World world;
    Interface screen{world};
    Pad* pad;

    PadProgram() {
        screen.SetScreen(1920, 1080);
        Object& canvas = screen.AddCanvas(world.Root(), "Canvas");
        Object& edge = *canvas.AddChild("edge");  // where a thumb holds the device
        edge.AddRect().SetSize({300, 1000});
        edge.GetRect().SetPosition({-700, 0});
        edge.Add<Image>()->takesHits = true;
        edge.Add<Scrolled>();
        Object& object = *canvas.AddChild("pad");
        object.AddRect().SetSize({800, 800});
        object.Add<Image>()->takesHits = true;
        pad = object.Add<Pad>();
        Object& beside = *canvas.AddChild("neighbour");
        beside.AddRect().SetSize({200, 200});
        beside.GetRect().SetPosition({700, 0});
        beside.Add<Image>()->takesHits = true;
        beside.Add<Neighbour>()->pad = pad;
        world.Step(0.1);
    }
    World& GetWorld() override { return world; }
    Interface& GetInterface() override { return screen; }
    bool HasRequests() override { return false; }
    bool IsLoading() override { return false; }
    bool IsAsking() override { return false; }
    void Restart() override {}
    void SetOnline(bool) override {}
    void PickNext(const std::string&) override {}
    bool Show(const std::string&) override { return false; }
    Picture TakePicture() override { return {}; }
};

TEST(Gestures, ReachTheInterfaceAsAPersonsWould) {
    const struct {
        const char *commands, *story;
        float pinch = 0;
        bool succeeds = true;
    } cases[] = {
        {"tap pad\nrightclick pad", "click right "},
        {"press pad +10,10\nmove +100,0\npause 1\nmove +0,-40\nrelease", "dragged 100,-40 "},
        {"press pad +200,0\nmove pad\nrelease", "dragged -200,0 "},
        {"wheel pad -2\nkeydown ctrl\nwheel pad 1\nkeyup ctrl", "wheel -2 ctrl wheel 1 "},
        {"key ctrl+v\nkey v", "paste v "},
        {"touch 1 pad -50,0\ntouch 2 pad +50,0\nslide 1 -80,0 2 +80,0\nlift 2\nlift 1", "slid -80,0 ", 260},
        {"touch 1 edge\ntouch 2 pad\nlift 2\ntouch 2 pad\nslide 2 +60,0\nlift 2\nlift 1", "click slid 60,0 "},
        {"touch 1 edge\nslide 1 +20,10\ntouch 2 pad\nlift 2\nlift 1", "click "},
        {"touch 1 edge\nslide 1 +90,0\ntouch 2 pad\nlift 2\nlift 1", "", 610},
        {"touch 1 pad\ntouch 2 neighbour\nlift 1\nlift 2", "click neighbour "},
        {"touch 1 pad\ntouch 2 neighbour\nlift 2\nlift 1", "click neighbour "},
        {"lift 1", "", 0, false},
        {"key ctrl+nothing", "", 0, false},
    };
    for (const auto& [commands, story, pinch, succeeds] : cases) {
        SCOPED_TRACE(commands);
        PadProgram program;
        std::istringstream input(commands);
        std::ostringstream output;
        EXPECT_EQ(Driver(program, output).Run(input), succeeds) << output.str();
        EXPECT_EQ(program.pad->story, story);
        EXPECT_NEAR(program.pad->widestPinch, pinch, 0.01);
    }
}

}  // namespace
}  // namespace engine
