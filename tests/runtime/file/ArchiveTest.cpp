#include "runtime/file/Archive.hpp"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "kit/FreshFolders.hpp"
#include "kit/Zip.hpp"

using namespace rt;
using namespace std::literals;

namespace {

struct ArchiveTest : testing::Test {
    ArchiveTest() { EXPECT_FALSE(file::makeFolder(archive.parent())); }
    file::Failure unzip(const std::string& content) {
        std::ofstream(archive.text(), std::ios::binary) << content;
        return file::unzip(archive, folder);
    }
    // All files below the storage folder, with their contents.
    std::string found() {
        std::string text;
        std::vector<std::filesystem::path> paths;
        for (auto& entry : std::filesystem::recursive_directory_iterator(fresh.folders.storage.text()))
            if (!entry.is_directory()) paths.push_back(entry.path());
        std::sort(paths.begin(), paths.end());
        for (auto& path : paths)
            text += path.lexically_relative(folder.text()).string() + "=" +
                    std::string(asText(*file::read(Path(path.string())))) + " ";
        return text;
    }

    kit::FreshFolders fresh;
    const Path folder = fresh.folders.storage / "tessel", archive = fresh.folders.temp / "game.zip";
};

}  // namespace

TEST_F(ArchiveTest, UnpacksIntoAFolderWithOtherThings) {
    ASSERT_FALSE(file::write(folder / "games" / "old", asBytes("1")));
    ASSERT_FALSE(file::write(folder / "games" / "both", asBytes("1")));
    std::vector<double> progress;
    std::string content =
        kit::zipped({{"games/"}, {"games/both", "22"}, {"games/a b/new", "2222"}, {"empty/"}});
    ASSERT_FALSE(file::write(archive, asBytes(content)));
    auto failure = file::unzip(archive, folder, [&](double part) { progress.push_back(part); });
    EXPECT_FALSE(failure) << failure->what();
    EXPECT_EQ(found(), "games/a b/new=2222 games/both=22 games/old=1 ");
    EXPECT_EQ(progress, (std::vector{2 / 6., 1.}));
    EXPECT_TRUE(file::exists(folder / "empty"));
}

TEST_F(ArchiveTest, RefusesWhatMightLeadOutOrFillTheDevice) {
    ASSERT_FALSE(file::write(folder / "file", asBytes("old")));
    std::vector<kit::ZipFile> many(20001);
    for (std::size_t i = 0; i < many.size(); ++i) many[i].name = std::to_string(i);
    const std::pair<const char*, std::vector<kit::ZipFile>> cases[] = {
        {"absolute", {{"/tmp/evil"}}},
        {"up", {{"a/../../evil"}}},
        {"drive", {{"C:/evil"}}},
        {"backslash", {{"..\\evil"}}},
        {"link", {{"link", "/tmp", 0120777}}},
        {"device", {{"device", "", 0020666}}},
        {"encrypted", {{"secret", "x", 0100644, 1}}},
        {"unknown packing", {{"file", "x", 0100644, 0, 14}}},
        {"twice", {{"file", "x"}, {"file", "y"}}},
        {"file and folder", {{"file", "x"}, {"file/"}}},
        {"below a file", {{"new", "x"}, {"new/inner", "x"}}},
        {"below an old file", {{"new", "x"}, {"file/inner", "x"}}},
        {"too many", many},
        {"longer than said", {{"new", "x"}, {"long", "12345678", 0100644, 0, 0, 3}}},
        {"shorter than said", {{"new", "x"}, {"short", "123", 0100644, 0, 0, 300}}},
    };
    for (auto& [name, files] : cases) {
        EXPECT_TRUE(unzip(kit::zipped(files))) << name;
        EXPECT_EQ(found(), "file=old ") << name;
    }
    std::filesystem::create_symlink(fresh.root.text(), (folder / "link").text());
    EXPECT_TRUE(unzip(kit::zipped({{"new", "x"}, {"link/evil", "x"}})));
    EXPECT_FALSE(file::exists(fresh.root / "evil"));
    EXPECT_FALSE(file::exists(folder / "new"));

    const std::string large = kit::zipped({{"a", "", 0100644, 0, 0, 1 << 30}, {"b", "", 0100644, 0, 0, 1}});
    EXPECT_THROW(Archive(Bytes(large.begin(), large.end())), Error) << "before anything is unpacked";
}

TEST_F(ArchiveTest, DamagedInAnyPlaceItEndsInOneErrorOrHoldsTheSame) {
    const std::string whole = kit::zipped({{"one", "first"}, {"two", "second"}});
    ASSERT_FALSE(file::write(folder / "file", asBytes("old")));
    for (std::size_t at = 0; at < whole.size(); ++at) {
        EXPECT_TRUE(unzip(whole.substr(0, at))) << "cut at " << at;
        EXPECT_EQ(found(), "file=old ");
        std::string damaged = whole;
        damaged[at] = char(damaged[at] ^ 0x55);
        if (!unzip(damaged)) {
            EXPECT_NE(found().find("first"), std::string::npos) << at;
            EXPECT_NE(found().find("second"), std::string::npos) << at;
            std::filesystem::remove_all(folder.text());
            ASSERT_FALSE(file::write(folder / "file", asBytes("old")));
        }
        EXPECT_EQ(found(), "file=old ") << at;
    }
}

TEST_F(ArchiveTest, ReadsFromMemory) {
    std::string content = kit::zipped({{"a.png", "picture"}, {"sounds/"}});
    Archive archive(Bytes(content.begin(), content.end()));
    EXPECT_EQ(asText(archive.read("a.png", 7)), "picture");
    EXPECT_THROW(archive.read("a.png", 6), Error);
    EXPECT_THROW(archive.read("b.png"), Error);
    EXPECT_THROW(archive.read("sounds"), Error);
    EXPECT_THROW(Archive(Bytes{1, 2, 3}), Error);
    EXPECT_THROW(Archive(Bytes{}), Error);
}
