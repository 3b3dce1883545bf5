#include "configurator3d/core/turntable_film.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/records/json.h"
#include "engine/gfx/device.h"
#include "engine/platform/headless.h"

namespace ostrel {
namespace {

// No frame of the world is stepped: the sound follows the film's own time.
TEST(TurntableFilm, CarriesTheSoundOfItsSource) {
    const auto device = engine::Device::CreateOffscreen();
    engine::Headless machine;
    auto table =
        engine::json::Read<StageCameraTable>(engine::ReadFileOrEmpty(engine::ShippedPath("tables/StageCameras.json")))
            .value();
    table.filmSeconds = 1;
    auto* source = machine.scene.Add<engine::AudioSource>();
    source->SetClip(engine::AudioClip::Tone("jingle", 440, 0.5f));
    TurntableFilm film(machine.scene, machine.temporary / "film.mp4", table, {.width = 32, .height = 32}, source);
    while (!film.IsDone()) film.Continue();

    const std::string heard =
        engine::Process({"ffmpeg", "-v", "error", "-i", film.TakePath(), "-ac", "1", "-ar", "8000", "-f", "u8", "-"})
            .Wait()
            .output;
    ASSERT_GE(heard.size(), 7900u);
    const auto loudest = [&](size_t from) {
        return std::ranges::max(std::vector<uint8_t>(&heard[from], &heard[from + 1000]));
    };
    EXPECT_GT(loudest(2000), 170);
    EXPECT_LT(loudest(6000), 132);
}

}  // namespace
}  // namespace ostrel
