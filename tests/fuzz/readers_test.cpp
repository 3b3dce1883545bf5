// A few of the inputs that tests/fuzz/run tries by the million, and all that it ever found.
#include "tests/fuzz/readers.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/random.h"
#include "engine/platform/headless.h"

namespace ostrel {
namespace {

std::string Damaged(std::string bytes, engine::Random& random) {
    const auto anyPlace = [&] { return size_t(random.Between(0, int(bytes.size()) - 1)); };
    for (int change = random.Between(1, 4); change > 0 && !bytes.empty(); --change) {
        switch (random.Between(0, 3)) {
            case 0:
                bytes[anyPlace()] = char(random.Between(0, 255));
                break;
            case 1:
                bytes.resize(anyPlace());
                break;
            case 2:
                bytes.erase(anyPlace(), 8);
                break;
            default: {
                const std::string part = bytes.substr(anyPlace(), 40);
                bytes.insert(anyPlace(), part);
            }
        }
    }
    return bytes;
}

TEST(ForeignReaders, TakeWhateverTheyGet) {
    const engine::Headless machine;
    engine::Random random(29);
    for (const ForeignReader& reader : ForeignReaders()) {
        SCOPED_TRACE(reader.name);
        const auto examples = reader.examples();
        for (const std::string& example : examples) {
            ASSERT_FALSE(example.empty());
            reader.read(example);
            for (int i = 0; i < 300; ++i) reader.read(Damaged(example, random));
        }
        for (const std::string& path : engine::ListFiles(engine::JoinPath("tests/fuzz/found", reader.name)))
            reader.read(engine::ReadFileOrEmpty(path));
    }
}

}  // namespace
}  // namespace ostrel
