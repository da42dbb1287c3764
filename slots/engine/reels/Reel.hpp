#pragma once
#include <functional>

#include "runtime/display/Ease.hpp"
#include "slots/engine/reels/SymbolsLayerSkin.hpp"

namespace slots {

class SymbolImage;

// What all reels of a game have in common. A symbol is a number here: its index in `SlotContext::symbolIDs`.
struct ReelLook {
    const SymbolsLayerSkin& skin;
    std::function<Ref<SymbolImage>(rt::Point corner)> makeSymbol;
    int rows, hidden;           // `hidden` more rows lie above and below the visible ones, for bounces
    double scale;               // of the symbols
    Textures resting, rolling;  // by symbol
    std::vector<const rt::Point*> pivots;  // by symbol; null: aligned as the skin says

    double pitch() const { return skin.symbolRect.height + skin.symbolGap; }
    rt::Point middleOf(int symbol, const rt::Texture& texture) const;  // relative to its cell
};

// The picture of a symbol in one cell of a reel. Win animations may scale, fade and hide it; reset() undoes that.
class SymbolImage : public rt::Image {
public:
    SymbolImage(const ReelLook& look, rt::Point corner);

    virtual void show(int symbol, const rt::Texture& texture);  // no texture: the game draws the symbol
    int symbol() const { return _symbol; }
    rt::Point middle() const { return _middle; }  // at rest, in the coordinates of the reels
    void reset();

    // Attaches a node to this cell until it is removed. The node follows the symbol's position and scale, and is
    // hidden while the symbol is hidden or the reel rolls, or when the game hides it by setAttachedObjectVisible(). A
    // node without a parent is added to the reel.
    void setAttachedObject(const std::string& key, const Ref<rt::Node>& object, rt::Point offset = {});
    void setAttachedObjectVisible(const std::string& key, bool isVisible);
    void removeAttachedObject(const std::string& key);  // removes the node from its parent too

private:
    friend class Reel;
    struct Attached {
        Ref<rt::Node> object;
        rt::Point offset;
        bool isVisible = true;
    };
    void setRolling(bool isRolling);
    void leadAttached();

    const ReelLook& _look;
    const rt::Point _corner;  // of its cell
    rt::Point _middle;
    int _symbol = -1;
    bool _isRolling = false;
    std::map<std::string, Attached> _attached;
    rt::Id _frames = 0;  // the frame callback, while anything is attached
};

// A column of symbols. At rest it shows the column that was set last. When it rolls, it starts from that column and
// goes on along its strip.
class Reel : public rt::Container {
public:
    using Symbols = std::vector<int>;  // from the top

    Reel(const ReelLook& look, int index, std::size_t longestStrip);

    void show(const Symbols& column);  // ends rolling; the column includes the hidden rows
    void rest() { show(_column); }     // ends rolling, and shows the latest column
    void shift(double offset);         // moves all cells down by this offset

    void roll(const Symbols& strip, std::size_t start, double offset);
    void move(double distance);
    void stopOn(const Symbols& column);  // lets this column roll in from above, as the last one
    bool isStopping() const { return _stop > 0; }
    // The distance until the last column is in its place. Negative if the reel has rolled past it.
    virtual double distanceLeft() const;
    virtual rt::Ease landing() const { return rt::ease::cubicOut; }

    std::vector<Ref<SymbolImage>> cells() const;  // the visible ones, from the top

protected:
    // For reels that show something else while they roll.
    virtual void beginRolling() {}
    virtual void drawRolling(bool isNextSymbol);
    virtual void endRolling() {}

    void hideSymbols();
    int symbolAt(int row) const;  // row 0 is the lowest visible one
    double offset() const { return _offset; }
    const ReelLook& look() const { return _look; }

private:
    std::size_t columnLength() const { return std::size_t(_look.rows + 2 * _look.hidden); }
    void resetCells();

    const ReelLook& _look;
    const double _pitch;
    std::vector<Ref<SymbolImage>> _cells;  // from the top, hidden ones included
    Symbols _column;
    Symbols _strip;           // the symbols that roll past, from the bottom; it repeats
    std::size_t _bottom = 0;  // number of the symbol in the lowest visible row, counted from the start
    std::size_t _stop = 0;    // the number that `_bottom` will have in the end; 0: not known yet
    double _offset = 0;
    bool _isRolling = false;
};

}  // namespace slots
