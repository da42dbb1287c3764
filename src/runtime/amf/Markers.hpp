#pragma once
#include <cstdint>

namespace rt::amf3 {

enum Marker : std::uint8_t {
    ABSENT,
    NONE,
    FALSE,
    TRUE,
    INTEGER,
    REAL,
    TEXT,
    OLD_XML,  // only read, never written, like XML and all behind BYTES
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

}  // namespace rt::amf3
