#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/random.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"

namespace engine {
namespace {

TEST(DamagedPanelsTest, ADamagedFileIsAnErrorNeverACrash) {
    const std::string whole = ReadFileOrEmpty("data/ui/GalleryFields.xml");
    ASSERT_FALSE(whole.empty());
    TemporaryFolder folder;
    Panels& panels = Panels::Self();
    panels.SetFolder(folder.Path());
    World world;
    Interface interface(world);
    Object& canvas = interface.AddCanvas(*world.Root().AddChild("Scene"), "Canvas");
    Random random(3);
    const int before = panels.ErrorCount();
    for (int round = 0; round < 80; ++round) {
        std::string text = whole;
        if (round % 4 == 0) text.resize(static_cast<size_t>(random.Between(0, static_cast<int>(text.size()) - 1)));
        for (int i = 0; i < 3 && !text.empty(); ++i)
            text[static_cast<size_t>(random.Between(0, static_cast<int>(text.size()) - 1))] =
                "<>\"/=& x1@\0"[random.Between(0, 10)];
        const std::string name = "Damaged" + std::to_string(round);
        ASSERT_TRUE(WriteFileAtomically(JoinPath(folder.Path(), name + ".xml"), text));
        panels.Load(name, canvas);
        world.Step(0.1);
        canvas.DestroyChildren();
    }
    EXPECT_GT(panels.ErrorCount(), before);
    panels.SetFolder("data/ui");
}

}  // namespace
}  // namespace engine
