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

// Work on files, done when the call returns. What may take long goes to the file thread:
// loop().work(Worker::files, this, [path] { return file::read(path); }, &View::shown)

namespace rt::file {

using Failure = std::optional<Error>;  // none: it has worked. The number is the system's

constexpr std::uint64_t LARGEST = 1 << 30;  // nothing that the app reads at once comes near it

bool exists(const Path& path);
Result<std::uint64_t> size(const Path& file);
Result<Bytes> read(const Path& file, std::uint64_t atMost = LARGEST);
Failure readParts(const Path& file, const std::function<void(ByteView)>& take);
std::vector<Path> list(const Path& folder);  // by name; nothing when there is no such folder

Failure makeFolder(const Path& folder);  // and those above it
Failure write(const Path& file,
              ByteView content);  // whole, or the old content stays, whatever happens meanwhile
Failure move(const Path& file, const Path& target);  // replaces a file that is there
Failure remove(const Path& file);                    // harmless when there is none
Failure removeTree(const Path& tree);                // only inside the folders that the app writes to

bool hasLink(const Path& top, const Path& path);  // on the way down from `top`, the end included
std::optional<Path> find(const Path& top, std::string_view name);  // a file below `top`; none behind a link

struct Close {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using Handle = std::unique_ptr<std::FILE, Close>;
Handle create(const Path& file);  // empty, with the folders above it, for the user alone; none: systemError()
bool append(const Handle& handle, ByteView bytes);
Error systemError(const Path& path);  // what the last call of the system complained about

}  // namespace rt::file
