#include "engine/gfx/texture.h"

#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include "engine/gfx/device.h"

namespace engine {
namespace {

std::vector<std::vector<uint8_t>> LevelsOf(int width, int height) {
    std::vector<std::vector<uint8_t>> levels;
    for (int size = std::max(width, height); size > 4; size /= 2) {
        const int level = static_cast<int>(levels.size());
        auto& pixels = levels.emplace_back(size_t(std::max(1, width >> level)) * std::max(1, height >> level) * 4);
        glGetTexImage(GL_TEXTURE_2D, level, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
    return levels;
}

// Pictures of designs are named by their digests: they must not hang on who shrinks the textures.
TEST(Texture, LevelsAreThoseThatTheDeviceWouldMake) {
    const auto device = Device::CreateOffscreen();
    ASSERT_TRUE(device);
    uint32_t random = 7;
    const auto channel = [&] { return static_cast<uint8_t>((random = random * 1664525 + 1013904223) >> 24); };
    for (const auto& [width, height] : {std::pair(256, 256), std::pair(128, 32), std::pair(16, 256), std::pair(96, 120),
                                        std::pair(80, 80), std::pair(75, 64)})
        for (const auto& [isData, hasBlue] : {std::pair(false, true), std::pair(true, true), std::pair(true, false)}) {
            SCOPED_TRACE(std::to_string(width) + " × " + std::to_string(height) + (isData ? ", data" : "") +
                         (hasBlue ? "" : " without blue"));
            Picture noise(width, height);
            for (Pixel& pixel : noise.Pixels())
                pixel = {channel(), channel(), hasBlue ? channel() : uint8_t(0), hasBlue ? channel() : uint8_t(255)};
            Texture texture(noise, {.mipmaps = true, .isData = isData});
            glBindTexture(GL_TEXTURE_2D, texture.Handle());
            const auto levels = LevelsOf(width, height);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1000);
            glGenerateMipmap(GL_TEXTURE_2D);
            EXPECT_EQ(levels, LevelsOf(width, height));
        }
}

}  // namespace
}  // namespace engine
