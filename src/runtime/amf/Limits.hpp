#pragma once
#include <cstddef>

#include "runtime/object/Error.hpp"

// Limits for damaged or malicious data.

namespace rt::amf3 {

// Limits how deeply values may be nested, since each level takes memory on the stack.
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

// Limits the memory that a message may take. Two bytes can refer to a large text, list or record that came before, so
// each reference counts like a copy.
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

constexpr std::size_t EACH = 64;  // roughly the bytes of a text, list, map or member without its content

}  // namespace rt::amf3
