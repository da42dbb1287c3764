#pragma once
#include <cstdint>

#include "runtime/object/Error.hpp"

namespace rt::amf3 {

enum Marker : std::uint8_t {
    ABSENT,
    NONE,
    FALSE,
    TRUE,
    INTEGER,
    REAL,
    TEXT,
    OLD_XML,  // this and those from XML on are read, never written
    DATE,
    LIST,
    OBJECT,
    XML,
    BYTES,
    INTEGERS,
    COUNTS,
    REALS,
    OBJECTS,
    DICTIONARY,
};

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

}  // namespace rt::amf3
