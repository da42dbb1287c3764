#include "runtime/file/Digest.hpp"

#include <gtest/gtest.h>

#include "kit/FreshFolders.hpp"
#include "runtime/file/Encoding.hpp"

using namespace rt;

TEST(Digest, KnownAnswers) {
    struct Case {
        std::string text;
        const char *md5, *sha1, *sha256;
    };
    const Case cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e", "da39a3ee5e6b4b0d3255bfef95601890afd80709",
         "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855"},
        {"abc", "900150983cd24fb0d6963f7d28e17f72", "a9993e364706816aba3e25717850c26c9cd0d89d",
         "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"},
        {std::string(1'000'000, 'a'), "7707d6ae4e027c70eea2a935c2296f21",
         "34aa973cd4c4daa4f61eeb2bdbad27316534016f",
         "cdc76e5c9914fb9281a1c7e284d73e67f1809a48a497200e046d39ccc7112cd0"},
    };
    for (const Case& known : cases) {
        ByteView bytes = asBytes(known.text);
        EXPECT_EQ(hex(digestOf<Md5>(bytes)), known.md5);
        EXPECT_EQ(hex(digestOf<Sha1>(bytes)), known.sha1);
        EXPECT_EQ(hex(digestOf<Sha256>(bytes)), known.sha256);
    }
}

TEST(Digest, DoesNotDependOnHowTheBytesArrive) {
    Bytes bytes(200);
    for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = std::uint8_t(i);
    for (std::size_t size = 0; size <= bytes.size(); ++size) {
        ByteView all = ByteView(bytes).first(size);
        Sha1 inParts;
        for (std::size_t at = 0, step = 1; at < size; at += step, step = step * 2 % 131)
            inParts.add(all.subspan(at, std::min(step, size - at)));
        EXPECT_EQ(inParts.finish(), digestOf<Sha1>(all)) << size;
    }
}

TEST(Digest, ListsOfDigests) {
    kit::FreshFolders fresh;
    const Path root = fresh.folders.storage, list = fresh.folders.temp / "game.chk";
    const std::string sum = "a9993e364706816aba3e25717850c26c9cd0d89d";
    ASSERT_FALSE(file::write(*root.below("game/a b.js"), asBytes("abc")));
    ASSERT_FALSE(file::write(fresh.root / "outside", asBytes("abc")));

    struct Case {
        std::string list;
        bool valid;
    };
    const Case cases[] = {
        {sum + "  game/a b.js\n", true},
        {sum + "  game/a b.js\nA9993E364706816ABA3E25717850C26C9CD0D89D  game/a b.js", true},
        {"", false},
        {"\n", false},
        {sum + " game/a b.js\n", false},
        {sum + "  game/a b.js\n\n", false},
        {sum + "  game/missing.js\n", false},
        {sum + "  ../outside\n", false},
        {sum + "  \n", false},
        {sum.substr(1) + "0  game/a b.js\n", false},
        {std::string(40, 'x') + "  game/a b.js\n", false},
    };
    for (const Case& each : cases) {
        ASSERT_FALSE(file::write(list, asBytes(each.list)));
        EXPECT_EQ(!file::checkDigests(list, root), each.valid) << each.list;
    }
    EXPECT_TRUE(file::checkDigests(fresh.folders.temp / "missing.chk", root));
}

TEST(Encoding, ThereAndBackAndDamaged) {
    const Bytes bytes{0, 255, 16, 7};
    EXPECT_EQ(hex(bytes), "00ff1007");
    EXPECT_EQ(fromHex("00FF1007"), bytes);
    EXPECT_EQ(toBase64(bytes), "AP8QBw==");
    EXPECT_EQ(fromBase64("AP8Q\r\nBw=="), bytes);
    EXPECT_EQ(fromBase64(""), Bytes());
    for (const char* text : {"AP8QBw", "AP8QBw=", "AP8*", "A"}) EXPECT_FALSE(fromBase64(text)) << text;
    for (const char* text : {"0", "0g", "00 f"}) EXPECT_FALSE(fromHex(text)) << text;
}

TEST(Encoding, PackedBytesNeverGrowPastTheirLimit) {
    Bytes packed = deflated(Bytes(100'000));
    EXPECT_LT(packed.size(), 200u);
    EXPECT_EQ(*inflated(packed, 100'000), Bytes(100'000));
    EXPECT_FALSE(inflated(packed, 99'999));
    Bytes cut(packed.begin(), packed.end() - 1);
    EXPECT_FALSE(inflated(cut));
    packed.back() ^= 1;
    EXPECT_FALSE(inflated(packed)) << "a wrong check sum";
    EXPECT_FALSE(inflated({}));
}
