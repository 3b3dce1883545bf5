#include "engine/core/files/bundle.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>

namespace {

using engine::Bundle;
using engine::BundlePart;

std::string Example() {
    std::string noise(200000, ' ');
    std::minstd_rand random(7);
    for (char& c : noise) c = char(random() >> 8);
    return engine::WriteBundle("products3d/football/aurora.bundle",
                               {{{"SH101_PREFAB.prefab", "model", "", "model.glb"}, std::string(50000, 'm')},
                                {{"SH101_AREAMAP.png", "texture", "", "areamap.png"}, noise},
                                {{"Db2DInfo.asset", "data", "Database2DInfo", "info.json"}, R"({"dbHash":"1"})"},
                                {{"Empty.bytes", "bytes", "", "empty"}, ""}});
}

TEST(Bundle, FindsAssetsWithoutCaseAndWithOrWithoutExtension) {
    std::optional<Bundle> bundle = Bundle::OpenBytes(Example());
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Name(), "products3d/football/aurora.bundle");
    EXPECT_EQ(bundle->Assets().size(), 4u);
    EXPECT_EQ(bundle->Read("sh101_prefab.PREFAB"), std::string(50000, 'm'));
    EXPECT_EQ(bundle->Read("db2dinfo"), R"({"dbHash":"1"})");
    EXPECT_EQ(bundle->Read("Empty"), "");
    std::string error;
    EXPECT_FALSE(bundle->Read("SH101", &error));
    EXPECT_EQ(error, "no asset is named SH101");
}

TEST(Bundle, IsTheSameBytesEachTime) {
    std::string first = Example();
    setenv("TZ", "Asia/Tokyo", 1);
    tzset();
    EXPECT_TRUE(first == Example());
    unsetenv("TZ");
    tzset();
}

TEST(Bundle, StaysReadableWhenItsFileIsRemoved) {
    std::string path = testing::TempDir() + "bundle_test." + std::to_string(getpid());
    std::ofstream(path, std::ios::binary) << Example();
    std::optional<Bundle> bundle = Bundle::OpenFile(path);
    std::filesystem::remove(path);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Read("SH101_PREFAB"), std::string(50000, 'm'));
    EXPECT_FALSE(Bundle::OpenFile(path));
}

TEST(Bundle, RefusesNamesThatLeaveTheBundleOrOccurTwice) {
    for (const char* name : {"", "../a", "a/b", "..", "a\\b", "a\nb"})
        EXPECT_THROW(engine::WriteBundle("b", {{{"a", "bytes", "", name}, ""}}), std::invalid_argument) << name;
    EXPECT_THROW(engine::WriteBundle("b", {{{"Name", "", "", "1"}, ""}, {{"nAME", "", "", "2"}, ""}}),
                 std::invalid_argument);
}

TEST(Bundle, AnswersDamagedArchivesWithAnError) {
    const std::string good = Example();
    std::optional<Bundle> whole = Bundle::OpenBytes(good);
    std::minstd_rand random(1);
    int refused = 0;
    for (int run = 0; run < 3000; ++run) {
        std::string bad = good;
        if (run % 3 == 0) bad.resize(random() % bad.size());
        // Most damage goes where the structure is: the first and the last bytes.
        for (int i = run % 4; i >= 0 && !bad.empty(); --i) {
            size_t place = random() % std::min<size_t>(bad.size(), run % 2 ? 600 : bad.size());
            bad[random() % 2 ? place : bad.size() - 1 - place] = char(random() >> 4);
        }
        std::string error;
        std::optional<Bundle> bundle = Bundle::OpenBytes(bad, &error);
        bool faulty = !bundle;
        EXPECT_EQ(faulty, !error.empty());
        for (const engine::BundleAsset& asset : bundle ? bundle->Assets() : std::vector<engine::BundleAsset>()) {
            std::string fault;
            std::optional<std::string> bytes = bundle->Read(asset.name, &fault);
            EXPECT_EQ(bytes.has_value(), fault.empty());
            // What is still handed out is what was put in: the archive's own check sums saw to that.
            const engine::BundleAsset* original = whole->Find(asset.name);
            bool comparable = bytes && original && original->file == asset.file;
            EXPECT_TRUE(!comparable || bytes == whole->Read(asset.name)) << run << " " << asset.name;
            faulty |= !bytes;
        }
        refused += faulty;
    }
    EXPECT_GT(refused, 1500);
}

}  // namespace
