#include "engine/core/files/digest.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

TEST(Digest, OfBytesAndFiles) {
    EXPECT_EQ(Md5Upper("abc"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(Sha256Lower("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Md5Upper(""), "");
    TemporaryFolder folder;
    ASSERT_TRUE(WriteFileAtomically(folder / "a", "abc"));
    EXPECT_EQ(Md5UpperOfFile(folder / "a"), Md5Upper("abc"));
    EXPECT_EQ(Sha256LowerOfFile(folder / "none"), "");
}

TEST(Digest, GuidsFollowTheSeedAndSayTheirVersion) {
    Random random(7), same(7);
    std::string guid = NewGuid(random);
    EXPECT_EQ(guid, NewGuid(same));
    EXPECT_NE(guid, NewGuid(random));
    EXPECT_NE(NewGuid(), NewGuid());
    ASSERT_EQ(guid.size(), 36u);
    EXPECT_EQ(guid.find_first_not_of("0123456789abcdef-"), std::string::npos);
    EXPECT_EQ(guid[8], '-');
    EXPECT_EQ(guid[14], '4');
    EXPECT_NE(std::string("89ab").find(guid[19]), std::string::npos);
}

TEST(Digest, Base64) {
    for (std::string bytes : {std::string(), std::string("a"), std::string("ab"), std::string("abc\0\xFF", 5)})
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    EXPECT_EQ(ToBase64("ab"), "YWI=");
    EXPECT_EQ(FromBase64("YW\nI="), "ab");
    for (const char* faulty : {"YWI", "Y=I=", "Y!I=", "===="}) EXPECT_EQ(FromBase64(faulty), std::nullopt) << faulty;
}

}  // namespace
}  // namespace engine
