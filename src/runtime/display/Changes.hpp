#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Geometry.hpp"

namespace rt {

// Finds out where a frame differs from one shown before, so that only this needs to be painted. Each cell of the screen
// keeps a sum of all that is drawn in it: nobody has to tell what has moved.
class Changes {
public:
    static std::uint64_t sum(std::uint64_t one, std::uint64_t other) {  // in this order
        one = (one ^ other) * 0x9E3779B97F4A7C15;
        return one ^ one >> 32;
    }

    bool begin(Size screen);                        // false: so much is moving that nothing needs to be added
    void add(const Rect& area, std::uint64_t sum);  // what is drawn next and where

    // Areas beside each other that hold all differences to the frame shown `age` frames ago; the whole screen where that
    // is simpler. None: it looks like the last one.
    const std::vector<Rect>& end(int age);
    void forget();  // what was shown

private:
    using Cells = std::vector<std::uint64_t>;  // empty: unknown
    bool findAreas(const Cells& shown);

    Size _screen;
    int _columns = 0, _rows = 0;
    Cells _cells;
    std::array<Cells, 3> _shown;  // the last one first
    std::vector<Rect> _areas;
    int _unwatched = 0;  // frames to come
};

}  // namespace rt
