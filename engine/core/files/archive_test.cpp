#include "engine/core/files/archive.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/random.h"
#include "engine/core/text/text.h"

namespace engine {
namespace {

std::vector<ArchiveEntry> Sample() {
    return {{"[Content_Types].xml", std::string(5000, 'x')}, {"xl/città.xml", "a\0b"}, {"empty", ""}};
}

std::string Summary(const ArchiveContent& content) {
    std::string text = content.error;
    for (const ArchiveEntry& entry : content.entries)
        text += entry.name + "=" + std::to_string(entry.bytes.size()) + ";";
    return text;
}

// A name or a byte inside a stored archive, exchanged for another of the same length.
std::string With(std::string bytes, std::string_view what, std::string_view with) {
    return Replace(bytes, what, with);
}

TEST(Archive, ReadsWhatItWrites) {
    const std::string archives[] = {WriteZip(Sample()), WriteZip(Sample(), Packing::Store), WriteTarGzip(Sample())};
    for (const std::string& bytes : archives)
        EXPECT_EQ(Summary(ReadArchive(bytes)), "[Content_Types].xml=5000;xl/città.xml=1;empty=0;");
    EXPECT_LT(archives[0].size(), 1000u);
    EXPECT_EQ(WriteZip(Sample()), archives[0]);
    EXPECT_EQ(WriteTarGzip(Sample()), archives[2]);
}

TEST(Archive, RefusesWhatCouldDoHarm) {
    std::string zip = WriteZip({{"aa/bb", "1"}, {"cc/dd", "2"}}, Packing::Store);
    const std::pair<std::string, std::string> cases[] = {
        {With(zip, "aa/bb", "../bb"), "unsafe name: ../bb"},
        {With(zip, "aa/bb", "/a/bb"), "unsafe name: /a/bb"},
        {With(zip, "aa/bb", "..\\bb"), "unsafe name: ../bb"},
        {With(zip, "aa/bb", "cc/dd"), "double name: cc/dd"},
    };
    for (auto& [bytes, error] : cases) EXPECT_EQ(Summary(ReadArchive(bytes)), error);
    EXPECT_EQ(WriteZip({{"../a", "1"}}), "");
    EXPECT_EQ(ReadArchive(zip, {.entries = 1}).error, "too many entries");
    EXPECT_FALSE(ReadArchive("this is no archive"));
    EXPECT_FALSE(ReadArchive(""));

    std::string bomb = WriteTarGzip({{"zeros", std::string(5'000'000, '\0')}});
    EXPECT_LT(bomb.size(), 10'000u);
    EXPECT_EQ(ReadArchive(bomb, {.bytes = 1'000'000}).error, "too large when unpacked");
}

TEST(Archive, PacksAFolder) {
    TemporaryFolder folder;
    ASSERT_TRUE(WriteFileAtomically(folder / "book/xl/città.xml", "a"));
    ASSERT_TRUE(WriteFileAtomically(folder / "book/empty", ""));
    EXPECT_EQ(Summary({ReadFolderAsEntries(folder / "book"), ""}), "empty=0;xl/città.xml=1;");
}

// Damaged archives are refused or read, within their limits; the sanitizer build watches over the rest.
TEST(Archive, SurvivesDamage) {
    const std::string originals[] = {WriteZip(Sample()), WriteZip(Sample(), Packing::Store), WriteTarGzip(Sample())};
    Random random(20240305);
    for (int run = 0; run < 1500; ++run) {
        std::string bytes = originals[run % 3];
        for (int change = random.Between(1, 8); change > 0; --change)
            bytes[random.Between(0, static_cast<int>(bytes.size()) - 1)] = static_cast<char>(random.Bits());
        if (random.Between(0, 3) == 0) bytes.resize(random.Between(0, static_cast<int>(bytes.size())));
        ArchiveContent content = ReadArchive(bytes, {.entries = 10, .bytes = 100'000});
        size_t total = 0;
        for (const ArchiveEntry& entry : content.entries) {
            ASSERT_TRUE(IsSafeEntryName(entry.name));
            total += entry.bytes.size();
        }
        ASSERT_LE(total, 100'000u);
        ASSERT_TRUE(content.error.empty() || content.entries.empty());
    }
}

}  // namespace
}  // namespace engine
