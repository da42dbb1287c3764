/*
 * Wraps POSIX, stdio and std::filesystem calls, and reports failures as an Error with the path and
 * the errno value. create() and append() leave the reason in errno instead, where systemError()
 * picks it up. write() replaces a whole file by filling a neighbouring one under a lock and
 * renaming it.
 */
#include "runtime/file/File.hpp"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

#include "runtime/file/Folders.hpp"

namespace rt::file {

namespace fs = std::filesystem;

namespace {

constexpr std::size_t PART = 256 * 1024;

Error errorOf(const Path& path, int code) {
    return Error(code, path.text() + ": " + std::generic_category().message(code));
}

Failure failureOf(const Path& path, const std::error_code& code) {
    if (!code) return {};
    return errorOf(path, code.value());
}

bool mayRemove(const Path& tree) {
    for (const Path* top : {&folders().storage, &folders().cache, &folders().temp})
        if (tree.isBelow(*top)) return !hasLink(*top, tree.parent());
    return false;
}

Handle openForWriting(const Path& file, int flags) {
    if (Failure failure = makeFolder(file.parent())) {
        // Callers that get a null handle look for the reason in errno.
        errno = failure->id;
        return {};
    }
    // O_NOFOLLOW makes this fail when the file itself is a link. fdopen() does not truncate, so
    // `flags` decides about the old content.
    int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_NOFOLLOW | O_CLOEXEC | flags, 0600);
    return Handle(handle < 0 ? nullptr : fdopen(handle, "wb"));
}

// Creates an empty file and locks it until it is closed, because two running apps may save the same file at once.
Handle createAlone(const Path& file) {
    // The file is emptied after locking, since another app may be writing to it. Example: A and B
    // open x.new; A gets the lock, writes, and renames it to x. B then holds a lock on x and would
    // empty it. As x.new is now missing or has another inode number, B starts again.
    while (Handle handle = openForWriting(file, 0)) {
        flock(fileno(handle.get()), LOCK_EX);
        struct stat own, there;
        bool isThere = fstat(fileno(handle.get()), &own) == 0 && stat(file.c_str(), &there) == 0 &&
                       own.st_ino == there.st_ino;
        if (!isThere) continue;  // the other app has renamed the file meanwhile
        if (ftruncate(fileno(handle.get()), 0) != 0) return {};
        return handle;
    }
    return {};
}

bool syncFolder(const Path& folder) {
    // The new name is an entry in the folder, and a power failure may undo it until the folder is
    // synced.
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool done = handle >= 0 && fsync(handle) == 0;
    if (handle >= 0) close(handle);
    return done;
}

}  // namespace

bool exists(const Path& path) {
    return access(path.c_str(), F_OK) == 0;
}

Result<std::uint64_t> size(const Path& file) {
    std::error_code code;
    std::uint64_t size = fs::file_size(file.text(), code);
    if (Failure failure = failureOf(file, code)) return *failure;
    return size;
}

Failure readParts(const Path& file, const std::function<void(ByteView)>& take) {
    Handle handle(std::fopen(file.c_str(), "rbe"));
    if (!handle) return systemError(file);
    Bytes part(PART);
    // fread() returns 0 at the end and on an error; ferror() tells them apart. By then `take` may
    // have got a part of the file.
    while (std::size_t count = std::fread(part.data(), 1, part.size(), handle.get()))
        take(ByteView(part).first(count));
    if (std::ferror(handle.get())) return systemError(file);
    return {};
}

Result<Bytes> read(const Path& file, std::uint64_t atMost) {
    Result<std::uint64_t> expected = size(file);
    if (!expected) return expected.error();
    if (*expected > atMost) return errorOf(file, EFBIG);
    Bytes content;
    content.reserve(*expected);
    if (Failure failure =
            readParts(file, [&](ByteView part) { content.insert(content.end(), part.begin(), part.end()); }))
        return *failure;
    return content;
}

std::vector<Path> list(const Path& folder) {
    std::vector<Path> found;
    std::error_code code;
    for (fs::directory_iterator entry(folder.text(), code), end; !code && entry != end; entry.increment(code))
        found.emplace_back(entry->path().string());
    std::sort(found.begin(), found.end());
    return found;
}

Failure makeFolder(const Path& folder) {
    std::error_code code;
    fs::create_directories(folder.text(), code);
    return failureOf(folder, code);
}

Failure write(const Path& file, ByteView content) {
    Path fresh = file.neighbour(".new");
    Handle handle = createAlone(fresh);
    // The order matters: the content must reach the disk before the rename puts it under the final
    // name. The handle stays open, and with it the lock, until the rename is done.
    if (handle && append(handle, content) && fsync(fileno(handle.get())) == 0 &&
        std::rename(fresh.c_str(), file.c_str()) == 0 && syncFolder(file.parent()))
        return {};
    // Reads errno before unlink() can change it. Without a handle this call has no lock, and the
    // new file may belong to another app.
    Error error = systemError(file);
    if (handle) unlink(fresh.c_str());
    return error;
}

Failure move(const Path& file, const Path& target) {
    if (Failure failure = makeFolder(target.parent())) return failure;
    if (std::rename(file.c_str(), target.c_str()) != 0) return systemError(file);
    return {};
}

Failure remove(const Path& file) {
    if (unlink(file.c_str()) != 0 && errno != ENOENT) return systemError(file);
    return {};
}

Failure removeTree(const Path& tree) {
    if (!mayRemove(tree)) return errorOf(tree, EPERM);
    std::error_code code;
    fs::remove_all(tree.text(), code);  // removes links, but not what they point to
    return failureOf(tree, code);
}

bool hasLink(const Path& top, const Path& path) {
    for (Path at = path; at.isBelow(top); at = at.parent())
        if (struct stat status; lstat(at.c_str(), &status) == 0 && S_ISLNK(status.st_mode)) return true;
    return false;
}

std::optional<Path> find(const Path& top, std::string_view name) {
    const auto file = top.below(name);
    // size() tells here whether the file can be found. An empty file counts too, since the Result
    // is tested for success.
    return file && size(*file) && !hasLink(top, *file) ? file : std::nullopt;
}

Handle create(const Path& file) {
    return openForWriting(file, O_TRUNC);
}

bool append(const Handle& handle, ByteView bytes) {
    // Flushing brings a write error to light here, and the fsync() in write() covers just what has
    // left the stdio buffer.
    return bytes.empty() || (std::fwrite(bytes.data(), 1, bytes.size(), handle.get()) == bytes.size() &&
                             std::fflush(handle.get()) == 0);
}

Error systemError(const Path& path) {
    return errorOf(path, errno);
}

}  // namespace rt::file
