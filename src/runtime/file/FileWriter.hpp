#pragma once
#include "runtime/file/File.hpp"
#include "runtime/signal/Signal.hpp"

namespace rt {

// Writes a long file bit by bit on the file thread. It reports on later turns; closing it drops what still waits.
class FileWriter : public Object {
public:
    void open(const Path& file);  // empties it
    void write(Bytes content);
    std::size_t pending() const { return _pending; }  // bytes

    Signal<> sigProgress;    // after open() and each write, pending() brought down
    Signal<Error> sigError;  // ends it: nothing more is written

protected:
    void onClose() override { drop(); }

private:
    struct Target;
    void written(const Target* target, std::size_t size, const file::Failure& failure);
    void drop();

    std::shared_ptr<Target> _target;  // shared with the file thread
    std::size_t _pending = 0;
};

}  // namespace rt
