#include "engine/platform/speakers.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

// SDL's driver "disk" stands in for the sound card.
TEST(DesktopSpeakers, HandTheSamplesToTheCard) {
    TemporaryFolder folder;
    const std::string card = folder / "card.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", card.c_str(), 1);
    const std::vector<float> samples(2000, 0.25f);
    const std::string_view bytes(reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float));
    const auto wasHeard = [&] { return ReadFileOrEmpty(card).find(bytes) != std::string::npos; };

    // The file is whole only when the card is closed, and a busy machine needs longer.
    for (int milliseconds = 200; milliseconds < 10000 && !wasHeard(); milliseconds *= 2) {
        DesktopSpeakers speakers;
        speakers.Play(samples);
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    }
    EXPECT_TRUE(wasHeard());
}

}  // namespace
}  // namespace engine
