#pragma once
#include <functional>
#include <mutex>

#include "runtime/file/File.hpp"

struct zip;

namespace rt {

// A zip archive from a maker who is not trusted. Opening it reads the whole directory and throws when anything in it
// could lead out of a folder, is no plain file or folder, or is more than an app can hold. Any thread may read.
class Archive {
public:
    explicit Archive(const Path& file);
    explicit Archive(Bytes content);

    struct Entry {
        std::string name;
        std::uint64_t size;
        bool isFolder;
    };
    const std::vector<Entry>& entries() const { return _entries; }
    const Entry* find(std::string_view name) const;

    // In parts that `take` gets, never more than announced. Throws when it is damaged.
    void read(const Entry& entry, const std::function<void(ByteView)>& take) const;
    Bytes read(std::string_view name, std::uint64_t atMost = 64 << 20) const;

private:
    struct Discard {
        void operator()(zip* archive) const;
    };
    void readDirectory();

    Bytes _content;
    std::unique_ptr<zip, Discard> _zip;
    std::vector<Entry> _entries;  // in the archive's order
    mutable std::mutex _reading;
};

namespace file {

// Unpacks into a folder that may hold other things; on a failure it stays as it was. `progress` gets 0 to 1.
Failure unzip(const Path& archive, const Path& folder, const std::function<void(double)>& progress = {});

}  // namespace file

}  // namespace rt
