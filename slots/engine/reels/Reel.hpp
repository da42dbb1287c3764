#pragma once
#include "slots/engine/reels/SymbolsLayerSkin.hpp"

namespace slots {

// The picture of a symbol in its place on a reel. Whoever shows a win may scale, fade and hide it.
class SymbolImage : public rt::Image {
public:
    SymbolImage(const rt::Texture& texture, rt::Point middle);

    void show(int symbol, const rt::Texture& texture);
    int symbol() const { return _symbol; }        // its number in the game's list
    rt::Point middle() const { return _middle; }  // of its place, in the space of the grid
    void reset();

private:
    const rt::Point _middle;
    int _symbol = -1;
};

// A column of symbols. At rest it shows the column that it was given; rolling, it goes on from there along its strip.
class Reel : public rt::Container {
public:
    using Symbols = std::vector<int>;  // from the top

    // Above and below the rows that are seen there are `hidden` ones, which a bounce uncovers.
    Reel(const SymbolsLayerSkin& skin, int index, int rows, int hidden, std::size_t longestStrip);

    void show(const Symbols& column);  // at rest, all rows
    void shift(double offset);         // all of it, downwards

    void roll(const Symbols& strip, std::size_t start, double offset);
    void move(double distance);
    void stopOn(const Symbols& column);  // it comes in from above
    bool isStopping() const { return _stop > 0; }
    double distanceLeft() const;  // until the column stands in its place; below 0 it has slipped past it

    std::vector<Ref<SymbolImage>> cells() const;  // those that are seen

private:
    void fill(const Textures& textures);
    std::size_t columnLength() const { return std::size_t(_rows + 2 * _hidden); }

    const SymbolsLayerSkin& _skin;
    const int _rows, _hidden;
    const double _pitch;
    std::vector<Ref<SymbolImage>> _cells;  // from the top, hidden ones included
    Symbols _column;
    Symbols _strip;           // what rolls past, again and again, from the bottom
    std::size_t _bottom = 0;  // the symbol in the lowest visible row, counted since the start
    std::size_t _stop = 0;    // the one that shall lie there in the end; 0: nobody knows yet
    double _offset = 0;
};

}  // namespace slots
