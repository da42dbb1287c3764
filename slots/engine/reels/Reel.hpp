#pragma once
#include <functional>

#include "runtime/display/Ease.hpp"
#include "slots/engine/reels/SymbolsLayerSkin.hpp"

namespace slots {

class SymbolImage;

// What all reels of a game have in common. Symbols are numbers: their places in the game's list.
struct ReelLook {
    const SymbolsLayerSkin& skin;
    std::function<Ref<SymbolImage>(rt::Point corner)> makeSymbol;
    int rows, hidden;                      // above and below the rows that are seen; a bounce uncovers them
    double scale;                          // of the symbols
    Textures resting, rolling;             // by symbol
    std::vector<const rt::Point*> pivots;  // by symbol; none: as the skin aligns them

    double pitch() const { return skin.symbolRect.height + skin.symbolGap; }
    rt::Point middleOf(int symbol, const rt::Texture& texture) const;  // in its cell
};

// The picture of a symbol in its place on a reel. Whoever shows a win may scale, fade and hide it.
class SymbolImage : public rt::Image {
public:
    SymbolImage(const ReelLook& look, rt::Point corner);

    virtual void show(int symbol, const rt::Texture& texture);  // none: the game draws it
    int symbol() const { return _symbol; }
    rt::Point middle() const { return _middle; }  // at rest, in the space of the grid
    void reset();

    // What lies over it stays with this place until it is removed: it follows each move and change of size, and is out
    // of sight as long as the symbol is, or the reel rolls. Without a parent it comes to lie on the reel.
    void setAttachedObject(const std::string& key, const Ref<rt::Node>& object, rt::Point offset = {});
    void removeAttachedObject(const std::string& key);  // and takes it away

private:
    friend class Reel;
    struct Attached {
        Ref<rt::Node> object;
        rt::Point offset;
    };
    void setRolling(bool isRolling);
    void leadAttached();

    const ReelLook& _look;
    const rt::Point _corner;  // of its cell
    rt::Point _middle;
    int _symbol = -1;
    bool _isRolling = false;
    std::map<std::string, Attached> _attached;
    rt::Id _frames = 0;  // while there is something to lead
};

// A column of symbols. At rest it shows the column that it was given; rolling, it goes on from there along its strip.
class Reel : public rt::Container {
public:
    using Symbols = std::vector<int>;  // from the top

    Reel(const ReelLook& look, int index, std::size_t longestStrip);

    void show(const Symbols& column);  // at rest, all rows
    void rest() { show(_column); }     // as it was last shown
    void shift(double offset);         // all of it, downwards

    void roll(const Symbols& strip, std::size_t start, double offset);
    void move(double distance);
    void stopOn(const Symbols& column);  // it comes in from above
    bool isStopping() const { return _stop > 0; }
    // Until the column stands in its place; below 0 it has slipped past it.
    virtual double distanceLeft() const;
    virtual rt::Ease landing() const { return rt::ease::cubicOut; }

    std::vector<Ref<SymbolImage>> cells() const;  // those that are seen

protected:
    // For reels that show something else as they roll.
    virtual void beginRolling() {}
    virtual void drawRolling(bool isNextSymbol);
    virtual void endRolling() {}

    void hideSymbols();
    int symbolAt(int row) const;  // from the bottom
    double offset() const { return _offset; }
    const ReelLook& look() const { return _look; }

private:
    std::size_t columnLength() const { return std::size_t(_look.rows + 2 * _look.hidden); }
    void resetCells();

    const ReelLook& _look;
    const double _pitch;
    std::vector<Ref<SymbolImage>> _cells;  // from the top, hidden ones included
    Symbols _column;
    Symbols _strip;           // what rolls past, again and again, from the bottom
    std::size_t _bottom = 0;  // the symbol in the lowest visible row, counted since the start
    std::size_t _stop = 0;    // the one that shall lie there in the end; 0: nobody knows yet
    double _offset = 0;
    bool _isRolling = false;
};

}  // namespace slots
