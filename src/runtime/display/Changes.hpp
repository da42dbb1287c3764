#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Geometry.hpp"

namespace rt {

// Finds the areas in which a frame differs from an earlier one, so that only these need to be painted. The screen is
// divided into cells, and each cell has a checksum of everything that is drawn in it. So nodes don't have to tell
// what has moved.
class Changes {
public:
    static std::uint64_t sum(std::uint64_t one, std::uint64_t other) {  // the order matters
        one = (one ^ other) * 0x9E3779B97F4A7C15;
        return one ^ one >> 32;
    }

    bool begin(Size screen);                        // false: too much is moving, so add() isn't needed
    void add(const Rect& area, std::uint64_t sum);  // something is drawn in `area`

    // Returns areas that contain all differences to the frame shown `age` frames ago and don't overlap, or the whole
    // screen when this is simpler. Empty: the frame looks like the last one.
    const std::vector<Rect>& end(int age);
    void forget();  // forgets all earlier frames

private:
    using Cells = std::vector<std::uint64_t>;  // empty: unknown
    bool findAreas(const Cells& shown);

    Size _screen;
    int _columns = 0, _rows = 0;
    Cells _cells;
    std::array<Cells, 3> _shown;  // the latest frame first
    std::vector<Rect> _areas;
    int _unwatched = 0;  // number of coming frames that are painted as a whole
};

}  // namespace rt
