#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/random.h"
#include "engine/gfx/text/font.h"

namespace engine {
namespace {

// Fonts ship with the program, but a disk can return anything.
TEST(FontTest, ADamagedFontIsRefusedOrReadable) {
    const std::string whole = ReadFileOrEmpty("data/fonts/RobotoCondensed-Bold.ttf");
    ASSERT_FALSE(whole.empty());
    TemporaryFolder folder;
    const std::string path = JoinPath(folder.Path(), "damaged.ttf");
    Random random(7);
    int refused = 0;
    for (int round = 0; round < 80; ++round) {
        std::string bytes = whole;
        if (round % 3 == 0) bytes.resize(static_cast<size_t>(random.Between(0, static_cast<int>(whole.size()) - 1)));
        for (int i = 0; i < 40 && !bytes.empty(); ++i) {
            // The tables at the start decide how the rest is read.
            const int end = static_cast<int>(i % 2 ? std::min<size_t>(bytes.size(), 2000) : bytes.size()) - 1;
            bytes[static_cast<size_t>(random.Between(0, end))] = static_cast<char>(random.Bits());
        }
        ASSERT_TRUE(WriteFileAtomically(path, bytes));
        const auto font = FontFace::Load(path);
        if (!font) {
            ++refused;
            continue;
        }
        for (const ShapedGlyph& glyph : font->Shape("Ag 10")) font->Rasterise(glyph.glyph, 24);
    }
    EXPECT_GT(refused, 0);
}

}  // namespace
}  // namespace engine
