/*
 * Tests the diagnostic components: when a text measurer creates its label, how a texture pair is
 * blended and given a mip bias, and how the outline helpers and the tester's frame rate behave.
 */
#include "devtools/diagnostics/diagnostics.h"

#include <epoxy/gl.h>

#include "engine/gfx/device.h"
#include "engine/platform/pace.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using Diagnostics = SceneTest;

TEST_F(Diagnostics, AFontIsMeasuredOnceForEachRequest) {
    // The first step shows that no label appears without a request, and the later ones read the
    // values measured after it.
    auto& measurer = *machine.interface.AddCanvas(machine.scene, "canvas").AddChild("text")->Add<TextRendererPro>();
    measurer.testo = "Hamburg";
    Step();
    EXPECT_FALSE(measurer.text);
    measurer.CREATE = true;
    Step();
    const auto label = measurer.text;
    Step();
    ASSERT_TRUE(label);
    EXPECT_NEAR(measurer.ascender, 35, 1);
    EXPECT_FLOAT_EQ(label->GetRect().Size().y, measurer.ascender - measurer.descender);
}

TEST_F(Diagnostics, TexturesAreMergedAndBiased) {
    const auto device = engine::Device::CreateOffscreen();
    const auto plain = [](engine::Pixel pixel) {
        return engine::MakeShared<engine::Texture>(engine::Picture(4, 4, pixel));
    };
    // The upper alpha 51 is 51/255 = 0.2, so red becomes 255 * 0.8 = 204 and blue 255 * 0.2 = 51,
    // while the result stays opaque.
    const auto merged = TextureMerge::MergeTextures(plain({255, 0, 0, 255}), plain({0, 0, 255, 51}));
    EXPECT_EQ(merged->Pixels().At(2, 2), (engine::Pixel{204, 0, 51, 255}));

    Add<ShaderGlobalMipMapBias>(Node("tuner"), [&](auto& tuner) { tuner.tex = merged, tuner.bias = -2; });
    Step();
    float bias = 0;
    merged->Bind(0);
    glGetTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, &bias);
    EXPECT_EQ(bias, -2);
}

TEST_F(Diagnostics, OutlinesShrinkAsLettersGrow) {
    EXPECT_EQ(TextTesterDeleteme::Magic(3, 1), 0);
    EXPECT_EQ(TextTesterDeleteme::Magic(3, 0.5f), 1.5f);
    // The height 7 is clamped to 1, which yields the upper bound.
    EXPECT_EQ(TextTesterDeleteme::Magic2(2, 4, 7), 4);

    // The target frame rate is global, so the tester must put it back when it is destroyed.
    const int frameRate = engine::targetFrameRate;
    engine::Object& tester = Node("tester");
    tester.Add<TextTesterDeleteme>();
    Step();
    EXPECT_EQ(engine::targetFrameRate, 10);
    tester.Destroy();
    EXPECT_EQ(engine::targetFrameRate, frameRate);
}

}  // namespace
}  // namespace ostrel
