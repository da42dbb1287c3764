#pragma once
#include <functional>
#include <mutex>

#include "runtime/file/File.hpp"

struct zip;

namespace rt {

// A zip archive, perhaps from an untrusted source. The constructor reads its whole directory and throws when an entry
// could lead out of the target folder, is neither a file nor a folder, or is too large. Any thread may read from it.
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

    // Calls `take` for each part of the content, with entry.size bytes in all. Throws when the entry is damaged.
    void read(const Entry& entry, const std::function<void(ByteView)>& take) const;
    Bytes read(std::string_view name, std::uint64_t atMost = 64 << 20) const;

private:
    struct Discard {
        void operator()(zip* archive) const;
    };
    void readDirectory();

    Bytes _content;
    std::unique_ptr<zip, Discard> _zip;
    std::vector<Entry> _entries;  // by their index in the archive
    mutable std::mutex _reading;
};

namespace file {

// Unpacks into a folder, which may hold other files already. Nothing in it changes until the whole archive has been
// unpacked beside it. `progress` gets 0 to 1.
Failure unzip(const Path& archive, const Path& folder, const std::function<void(double)>& progress = {});

}  // namespace file

}  // namespace rt
