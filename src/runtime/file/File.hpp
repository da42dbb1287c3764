#pragma once
#include <cstdint>
#include <cstdio>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/file/Path.hpp"
#include "runtime/object/Result.hpp"
#include "runtime/value/Bytes.hpp"

// Functions for files. They block until the work is done, so call them on the file thread when this may take long:
// loop().work(Worker::files, this, [path] { return file::read(path); }, &View::shown)

namespace rt::file {

using Failure = std::optional<Error>;  // none: success; else its id is an errno value, or 0

constexpr std::uint64_t LARGEST = 1 << 30;  // far more than any file that the app reads at once

bool exists(const Path& path);
Result<std::uint64_t> size(const Path& file);
Result<Bytes> read(const Path& file, std::uint64_t atMost = LARGEST);
Failure readParts(const Path& file, const std::function<void(ByteView)>& take);
std::vector<Path> list(const Path& folder);  // sorted by name; empty when there is no such folder

Failure makeFolder(const Path& folder);  // also creates the folders above it
// Replaces the whole content. If this fails or is interrupted at any point, the file keeps its old content.
Failure write(const Path& file, ByteView content);
Failure move(const Path& file, const Path& target);  // replaces an existing target
Failure remove(const Path& file);                    // succeeds when there is no such file
Failure removeTree(const Path& tree);                // fails outside of the folders that the app writes to

bool hasLink(const Path& top, const Path& path);  // in `path` or a folder between it and `top`
// A file below `top`; nullopt when there is none, or a link leads to it.
std::optional<Path> find(const Path& top, std::string_view name);

struct Close {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using Handle = std::unique_ptr<std::FILE, Close>;

// Creates an empty file that only the user can read, and the folders above it. Null: see systemError().
Handle create(const Path& file);
bool append(const Handle& handle, ByteView bytes);
Error systemError(const Path& path);  // the current errno as an Error

}  // namespace rt::file
