#pragma once
#include "runtime/file/File.hpp"
#include "runtime/signal/Signal.hpp"

namespace rt {

// Writes a long file in parts, on the file thread. Its signals come on later turns. close() drops the parts that are
// not written yet.
class FileWriter : public Object {
public:
    void open(const Path& file);  // creates the file or empties it
    void write(Bytes content);
    std::size_t pending() const { return _pending; }  // bytes that are not written yet

    Signal<> sigProgress;    // after open() and after each part has been written
    Signal<Error> sigError;  // nothing more is written after it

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
