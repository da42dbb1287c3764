/*
 * Appends content to a file on the file thread, without blocking the caller. open() sets a new
 * Target, write() queues a job that shares it, and written() takes the result, lowers _pending and
 * dispatches a signal. After an error or drop(), jobs still queued for the old target end without
 * writing.
 */
#include "runtime/file/FileWriter.hpp"

#include <atomic>

#include "runtime/loop/Loop.hpp"

namespace rt {

struct FileWriter::Target {
    explicit Target(Path path) : path(std::move(path)) {}

    file::Failure append(const Bytes& content) {
        if (dropped) return {};
        // Created by the first job and not by open(), since this may block.
        if (!handle) handle = file::create(path);
        if (handle && file::append(handle, content)) return {};
        return file::systemError(path);
    }

    const Path path;
    file::Handle handle;
    std::atomic<bool> dropped = false;  // ends the writing: the owner may have deleted the file
};

void FileWriter::open(const Path& file) {
    drop();
    _target = std::make_shared<Target>(file);
    // Creates the file even when no content follows, and reports early when that fails.
    write({});
}

void FileWriter::write(Bytes content) {
    if (!_target) return;
    std::size_t size = content.size();
    _pending += size;
    loop().work(
        Worker::files, this,
        [target = _target, content = std::move(content)] { return target->append(content); },
        [this, target = _target.get(), size](file::Failure& failure) { written(target, size, failure); });
}

void FileWriter::written(const Target* target, std::size_t size, const file::Failure& failure) {
    if (target != _target.get()) return;  // from a file that was opened before
    if (failure) {
        // Comes before the signal, so that a handler can open another file without losing it here.
        drop();
        return sigError.dispatch(*failure);
    }
    _pending -= size;
    sigProgress.dispatch();
}

void FileWriter::drop() {
    if (_target) _target->dropped = true;
    _target = nullptr;
    _pending = 0;
}

}  // namespace rt
