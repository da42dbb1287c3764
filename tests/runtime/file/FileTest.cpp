/*
 * Exercises path building and file operations on real files in a fresh folder tree. The fixture's
 * helpers set up content through the same write call that other tests put under stress. Two tests
 * fork real processes to show that the file left behind is one complete version with no temporary
 * file beside it. Failed operations hand back an error whose id is an errno number, while a
 * malformed name throws.
 */
#include "runtime/file/File.hpp"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "kit/FreshFolders.hpp"
#include "kit/World.hpp"
#include "runtime/file/FileWriter.hpp"

using namespace rt;
using namespace std::literals;

namespace {

struct FileTest : testing::Test {
    // A gtest ASSERT returns from this helper alone, so the calling test goes on after a failed
    // write.
    void write(const Path& file, std::string_view text) { ASSERT_FALSE(file::write(file, asBytes(text))); }
    std::string read(const Path& file) { return std::string(asText(*file::read(file))); }
    // The link is created at the first path and points at the second; its parent folders have to
    // exist first.
    void link(const Path& from, const Path& to) {
        std::filesystem::create_directories(from.parent().text());
        std::filesystem::create_symlink(to.text(), from.text());
    }

    // Must stay above storage, which is initialised from it.
    kit::FreshFolders fresh;
    const Path storage = fresh.folders.storage;
};

}  // namespace

TEST_F(FileTest, NamesFromOutsideStayInTheirFolder) {
    for (std::string_view name : {"canyonrush"sv, "1.0.68"sv, "a-b_C.PNG"sv, "..."sv})
        EXPECT_EQ((storage / name).parent(), storage);
    // The sv suffix keeps the NUL inside the last name; as a plain C string it would shrink to the
    // valid name "a".
    for (std::string_view name : {""sv, "."sv, ".."sv, "a/b"sv, "a b"sv, "a\\b"sv, "\xC3\xBC"sv, "a\0b"sv})
        EXPECT_THROW(storage / name, Error) << name;
    EXPECT_THROW(storage / std::string(101, 'a'), Error);

    // below() takes a whole relative path, admits spaces and non-ASCII letters that operator/
    // refuses, and gives an empty result instead of throwing.
    EXPECT_EQ(storage.below("a b/\xC3\xBC.png")->text(), storage.text() + "/a b/\xC3\xBC.png");
    for (std::string_view path :
         {""sv, "/etc"sv, "../a"sv, "a/../../b"sv, "a//b"sv, "a/"sv, "./a"sv, "a\\..\\b"sv, "C:a"sv, "a\0"sv})
        EXPECT_FALSE(storage.below(path)) << path;
    EXPECT_EQ(Path("/a/./b/../c/").text(), "/a/c");
    EXPECT_THROW(Path("a/b"), Error);
}

TEST_F(FileTest, AProcessKilledWhileWritingLeavesAWholeFile) {
    const Path file = storage / "state";
    int begun[2];
    ASSERT_EQ(pipe(begun), 0);
    pid_t writer = fork();
    // The child leaves this loop by _exit or by the signal, so it can't run the rest of the test a
    // second time.
    if (!writer)
        for (char letter = 'a';; letter = letter == 'z' ? 'a' : char(letter + 1)) {
            file::write(file, Bytes(300'000, std::uint8_t(letter)));
            // One byte per finished write tells the parent how far the child is; the empty literal
            // supplies its terminating NUL.
            if (::write(begun[1], "", 1) != 1) _exit(1);
        }
    char byte;
    // Twenty bytes mean twenty finished writes, so the kill comes at an arbitrary moment after
    // those.
    for (int i = 0; i < 20; ++i) ASSERT_EQ(::read(begun[0], &byte, 1), 1);
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);

    std::string text = read(file);
    // Each version repeats a single letter, so a mixture of two or a shortened file can't equal
    // this string. On an empty file at(0) throws.
    EXPECT_EQ(text, std::string(300'000, text.at(0)));
    write(file, "new");
    EXPECT_EQ(read(file), "new");
    EXPECT_EQ(file::list(storage), std::vector{file}) << "nothing half done is left beside it";
}

TEST_F(FileTest, TwoProcessesMaySaveTheSameFile) {
    const Path file = storage / "state";
    const auto failures = [&](char letter) {
        int count = 0;
        for (int i = 0; i < 50; ++i)
            count += file::write(file, Bytes(100'000, std::uint8_t(letter))).has_value();
        return count;
    };
    pid_t other = fork();
    // The exit status carries the child's count, at most 50 and so within the eight bits that a
    // status can hold.
    if (!other) _exit(failures('a'));
    EXPECT_EQ(failures('b'), 0);
    int status;
    waitpid(other, &status, 0);
    EXPECT_EQ(status, 0);
    std::string text = read(file);
    EXPECT_EQ(text, std::string(100'000, text.at(0)));
    EXPECT_EQ(file::list(storage), std::vector{file});
}

TEST_F(FileTest, MovesOverAFileAndSaysWhatFailed) {
    write(storage / "a", "new");
    write(storage / "b", "old");
    EXPECT_FALSE(file::move(storage / "a", storage / "b"));
    EXPECT_EQ(read(storage / "b"), "new");
    EXPECT_EQ(file::move(storage / "a", storage / "b")->id, ENOENT);
    EXPECT_EQ(file::read(storage / "a").error().id, ENOENT);
    // The content "new" has 3 bytes, one more than the limit given here.
    EXPECT_EQ(file::read(storage / "b", 2).error().id, EFBIG);
    EXPECT_FALSE(file::remove(storage / "a"));
}

TEST_F(FileTest, RemovesTreesOnlyWhereTheAppWrites) {
    const Path outside = fresh.root / "outside", game = storage / "slots" / "game";
    write(outside / "precious", "");
    write(game / "1.0" / "file", "");
    link(game / "link", outside);
    link(storage / "linked", outside);
    write(fresh.folders.install / "config", "");

    // Storage itself is refused too. The last path begins in storage but leads outside through a
    // link.
    for (const Path& refused : {storage, fresh.folders.install / "config", fresh.folders.install, outside,
                                Path("/"), fresh.root, storage / "linked" / "precious"})
        EXPECT_EQ(file::removeTree(refused)->id, EPERM) << refused.text();
    // A link is removed as a link: this tree contains one to the outside folder, whose file must
    // survive.
    EXPECT_FALSE(file::removeTree(game));
    EXPECT_FALSE(file::removeTree(storage / "linked"));
    // The substr yields the name "never", so this removes a tree that doesn't exist, which is no
    // error.
    EXPECT_FALSE(file::removeTree(storage / "never there"sv.substr(0, 5)));
    EXPECT_EQ(file::list(storage / "slots"), std::vector<Path>());
    EXPECT_TRUE(file::exists(outside / "precious"));
}

TEST_F(FileTest, AWriterReportsWhatIsPendingUntilItFails) {
    kit::World world;
    auto writer = make<FileWriter>();
    std::vector<std::size_t> pending;
    std::vector<int> errors;
    writer->sigProgress.add(writer.get(), [&] { pending.push_back(writer->pending()); });
    writer->sigError.add(writer.get(), [&](const Error& error) { errors.push_back(error.id); });

    write(storage / "video", "something old and long");
    writer->open(storage / "video");
    writer->write({'a', 'b'});
    writer->write({'c'});
    EXPECT_EQ(writer->pending(), 3u);
    world.run(1_ms);
    // Progress reports 3 bytes waiting, then 1 once "ab" is written, then 0 after "c".
    EXPECT_EQ(pending, (std::vector<std::size_t>{3, 1, 0}));
    EXPECT_EQ(read(storage / "video"), "abc");

    writer->open(storage / "video" / "below-a-file");
    writer->write({'d'});
    world.run(1_ms);
    EXPECT_EQ(errors, std::vector{ENOTDIR}) << "one error for all that waited";

    writer->open(storage / "late");
    // Closing before the loop has run cancels the open, so the file must not appear.
    writer->close();
    world.run(1_ms);
    EXPECT_FALSE(file::exists(storage / "late")) << "its owner may have deleted it already";
}
