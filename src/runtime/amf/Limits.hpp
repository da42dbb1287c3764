#pragma once
#include <cstddef>

#include "runtime/object/Error.hpp"

// What damaged or hostile data may cost.

namespace rt::amf3 {

// Counts how deeply values lie within each other, since each level takes its share of the stack.
class Deeper {
public:
    explicit Deeper(int& depth) : _depth(depth) {
        if (++_depth > MOST) {
            --_depth;
            fail(0, "The data lie too deeply within each other");
        }
    }
    ~Deeper() { --_depth; }
    Deeper(const Deeper&) = delete;

private:
    static constexpr int MOST = 100;
    int& _depth;
};

// Two bytes may stand for a large text, list or record. So the memory is counted that the data would take with all
// that returns written out, and an answer that wants too much of it is refused.
class Budget {
public:
    void take(std::size_t memory) {
        if (memory > _left) fail(0, "The data want too much memory");
        _left -= memory;
    }
    std::size_t left() const { return _left; }

private:
    std::size_t _left = 256 << 20;
};

constexpr std::size_t EACH = 64;  // about what a text, list, map or member takes beside its content

}  // namespace rt::amf3
