/*
 * Reads zip archives through libzip and unpacks them into a folder. Both constructors end in
 * readDirectory(), which refuses the whole archive at the first bad entry, so later code can rely
 * on the names and sizes in _entries. Content passes in parts through read(), which counts it
 * against the declared size. unzip() checks the places in the target folder, unpacks into a
 * Workshop beside it, and then moves the results over. Errors travel as exceptions up to unzip(),
 * which returns them.
 */
#include "runtime/file/Archive.hpp"

#include <sys/stat.h>
#include <zip.h>

#include <filesystem>
#include <unordered_set>

namespace rt {

namespace {

constexpr zip_int64_t MOST_ENTRIES = 20000;
constexpr std::uint64_t MOST_BYTES = 1 << 30;

[[noreturn]] void refuse(const std::string& name, const char* why) {
    fail(0, "Archive refused: \"" + name.substr(0, 200) + "\" " + why);
}

std::string textOf(zip_error_t& error) {
    std::string text = zip_error_strerror(&error);
    zip_error_fini(&error);
    return text;
}

bool isSpecial(zip* archive, zip_uint64_t index) {
    zip_uint8_t system;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
    // Unix systems keep the file mode in the upper 16 bits. Example: 0xA1FF0000 gives 0xA1FF,
    // whose type bits 0xA000 mean a symbolic link, so the entry is refused.
    mode_t kind = (attributes >> 16) & S_IFMT;  // 0 in archives from other systems
    return kind && kind != S_IFREG && kind != S_IFDIR;
}

bool isReadable(const zip_stat_t& entry) {  // other compression may need too much memory
    return entry.encryption_method == ZIP_EM_NONE &&
           (entry.comp_method == ZIP_CM_STORE || entry.comp_method == ZIP_CM_DEFLATE);
}

}  // namespace

void Archive::Discard::operator()(zip* archive) const {
    zip_discard(archive);
}

Archive::Archive(const Path& file) {
    int code = 0;
    _zip.reset(zip_open(file.c_str(), ZIP_RDONLY, &code));
    if (!_zip) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        fail(0, file.text() + ": " + textOf(error));
    }
    readDirectory();
}

Archive::Archive(Bytes content) : _content(std::move(content)) {
    zip_error_t error;
    zip_error_init(&error);
    // The 0 leaves the buffer with _content, and libzip reads from it without a copy. _content is
    // declared before _zip and so outlives it.
    zip_source_t* source = zip_source_buffer_create(_content.data(), _content.size(), 0, &error);
    _zip.reset(source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr);
    if (!_zip) {
        // A failed open leaves the source with the caller; after a success the archive owns it.
        if (source) zip_source_free(source);
        fail(0, textOf(error));
    }
    readDirectory();
}

void Archive::readDirectory() {
    zip_int64_t count = zip_get_num_entries(_zip.get(), 0);
    if (count == 0 || count > MOST_ENTRIES) fail(0, "Archive refused: it is empty, or has too many entries");
    std::unordered_set<std::string> names;
    std::uint64_t sum = 0;
    for (zip_int64_t index = 0; index < count; ++index) {
        zip_stat_t entry;
        if (zip_stat_index(_zip.get(), zip_uint64_t(index), 0, &entry) != 0) refuse("", "cannot be read");
        std::string name = entry.name;
        bool isFolder = name.ends_with('/');
        // Without the slash, a folder "a/" and a file "a" have the same name and are refused as
        // duplicates.
        if (isFolder) name.pop_back();
        if (!Path("/").below(name)) refuse(name, "leads out of its folder");
        if (!names.insert(name).second) refuse(name, "comes twice");
        if (isSpecial(_zip.get(), zip_uint64_t(index))) refuse(name, "is a link or a device");
        if (!isReadable(entry)) refuse(name, "is encrypted or packed in an unknown way");
        // The first test keeps the sum from overflowing: what is added is at most MOST_BYTES, and
        // so was the sum before.
        if (entry.size > MOST_BYTES || (sum += entry.size) > MOST_BYTES) refuse(name, "is too large");
        _entries.push_back({std::move(name), entry.size, isFolder});
    }
}

const Archive::Entry* Archive::find(std::string_view name) const {
    for (const Entry& entry : _entries)
        if (entry.name == name && !entry.isFolder) return &entry;
    return nullptr;
}

// The entry must be an element of entries() and not a copy, because its address gives the index in
// the archive. `take` runs while _reading is locked, so it must not read from the same archive.
// Parts that it got before an exception may belong to a damaged entry.
void Archive::read(const Entry& entry, const std::function<void(ByteView)>& take) const {
    struct Close {
        void operator()(zip_file_t* file) const { zip_fclose(file); }
    };
    std::lock_guard alone(_reading);
    std::unique_ptr<zip_file_t, Close> file(
        zip_fopen_index(_zip.get(), zip_uint64_t(&entry - _entries.data()), 0));
    Bytes part(64 * 1024);
    std::uint64_t done = 0;
    while (file) {
        zip_int64_t count = zip_fread(file.get(), part.data(), part.size());
        if (count < 0) break;  // damaged, or the checksum is wrong
        done += std::uint64_t(count);
        // Stops before `take` gets more than the declared size. An entry of 100000 bytes may come
        // as 65536 and 34464; the next call returns 0, and with done == entry.size the entry is
        // complete.
        if (done > entry.size) break;
        if (count > 0)
            take(ByteView(part).first(std::size_t(count)));
        else if (done == entry.size)
            return;
        else
            break;
    }
    refuse(entry.name, "is damaged");
}

Bytes Archive::read(std::string_view name, std::uint64_t atMost) const {
    const Entry* entry = find(name);
    if (!entry) fail(0, "The archive has no " + std::string(name));
    if (entry->size > atMost) refuse(entry->name, "is too large");
    Bytes content;
    read(*entry, [&](ByteView part) { content.insert(content.end(), part.begin(), part.end()); });
    return content;
}

// ---- Unpacking

namespace {

// A folder for unfinished files, which is deleted at the end.
struct Workshop {
    explicit Workshop(Path folder) : path(std::move(folder)) { clear(); }
    ~Workshop() { clear(); }
    void clear() {
        std::error_code ignored;
        std::filesystem::remove_all(path.text(), ignored);
    }
    const Path path;
};

void must(const file::Failure& failure) {
    if (failure) throw *failure;
}

// Refuses an entry when something of another kind is in its place, or when there is a link on the way, which could
// lead out of the folder.
void checkPlace(const Path& folder, const Archive::Entry& entry) {
    Path target = *folder.below(entry.name);
    for (Path at = target; at.isBelow(folder); at = at.parent()) {
        struct stat status;
        if (lstat(at.c_str(), &status) != 0) continue;
        // For "a/b.txt", b.txt must be a regular file and a must be a folder. lstat() reports a
        // link as a link, which matches neither. Parts that do not exist yet have passed above.
        mode_t expected = entry.isFolder || at != target ? S_IFDIR : S_IFREG;
        if ((status.st_mode & S_IFMT) != expected) refuse(entry.name, "meets something else in its place");
    }
}

void unpack(const Archive& archive, const Path& folder, const std::function<void(double)>& progress) {
    std::uint64_t total = 0, done = 0;
    for (const Archive::Entry& entry : archive.entries()) total += entry.size;
    for (const Archive::Entry& entry : archive.entries()) {
        Path path = *folder.below(entry.name);
        if (entry.isFolder) {
            must(file::makeFolder(path));
            continue;
        }
        // Creating the file before reading gives an empty entry its file too, although `take` is
        // not called for it.
        file::Handle file = file::create(path);
        if (!file) throw file::systemError(path);
        archive.read(entry, [&](ByteView part) {
            if (!file::append(file, part)) throw file::systemError(path);
            done += part.size();
            // total is not 0 here, because read() passes on no empty parts.
            if (progress) progress(double(done) / double(total));
        });
    }
}

}  // namespace

file::Failure file::unzip(const Path& archivePath, const Path& folder,
                          const std::function<void(double)>& progress) {
    try {
        Archive archive(archivePath);
        for (const Archive::Entry& entry : archive.entries()) checkPlace(folder, entry);
        // Beside the target, the moves normally stay within one file system, as rename() needs.
        // The destructor deletes the folder also after an exception.
        Workshop workshop(folder.neighbour(".new"));
        unpack(archive, workshop.path, progress);
        must(makeFolder(folder));
        for (const Archive::Entry& entry : archive.entries()) {
            Path target = *folder.below(entry.name);
            must(entry.isFolder ? makeFolder(target) : move(*workshop.path.below(entry.name), target));
        }
        return {};
    } catch (const Error& error) { return error; }
}

}  // namespace rt
