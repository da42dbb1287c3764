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

}  // namespace rt::amf3
