/*
 * Draws one column of symbols, at rest or rolling. show() puts a fixed column into the cells.
 * roll() builds a strip that goes on from that column, move() advances along it by raising the
 * number of the lowest visible symbol, and stopOn() writes the final column into it just above the
 * rows in use. The caller then watches distanceLeft() and ends the roll with show(). Cells get
 * their picture from show() but their height from shift(), so a new picture has to be followed by
 * a shift.
 */
#include "slots/engine/reels/Reel.hpp"

namespace slots {

rt::Point ReelLook::middleOf(int symbol, const rt::Texture& texture) const {
    // With a centred skin the default pivot cancels out, which leaves the middle of a cell one
    // pitch high. Otherwise the default pivot is the top left corner: a 100 by 80 picture at scale
    // 0.5 has its middle at (25, 20), so its corner lies on the cell's.
    const rt::Point half{texture.width() / 2, texture.height() / 2};
    const rt::Point* own = pivots[std::size_t(symbol)];
    const rt::Point pivot = own ? *own : skin.centerAlignSymbols ? half : rt::Point();
    const double inside = skin.centerAlignSymbols ? 0.5 : 0;
    return {inside * skin.symbolRect.width + (half.x - pivot.x) * scale,
            inside * pitch() + (half.y - pivot.y) * scale};
}

SymbolImage::SymbolImage(const ReelLook& look, rt::Point corner)
    : Image(look.resting.at(0)), _look(look), _corner(corner) {}

void SymbolImage::show(int symbol, const rt::Texture& texture) {
    _symbol = symbol;
    setTexture(texture);
    setPivot({texture.width() / 2, texture.height() / 2});
    const rt::Point middle = _look.middleOf(symbol, texture);
    _middle = {_corner.x + middle.x, _corner.y + middle.y};
    // Y is left to Reel::shift(), which adds the current offset.
    setX(_middle.x);
}

void SymbolImage::reset() {
    setScale(_look.scale);
    setRotation(0);
    setAlpha(1);
    setVisible(true);
}

// ---- Attached nodes

void SymbolImage::setAttachedObject(const std::string& key, const Ref<rt::Node>& object, rt::Point offset) {
    removeAttachedObject(key);
    if (!object->parent()) parent()->add(*object);
    _attached[key] = {object, offset};
    leadAttached();
    if (!_frames) _frames = onFrame(this, [this] { leadAttached(); });
}

void SymbolImage::setAttachedObjectVisible(const std::string& key, bool isVisible) {
    if (const auto found = _attached.find(key); found != _attached.end()) found->second.isVisible = isVisible;
    leadAttached();
}

void SymbolImage::removeAttachedObject(const std::string& key) {
    if (const auto removed = _attached.extract(key)) removed.mapped().object->leave();
    if (_attached.empty()) end(std::exchange(_frames, 0));
}

void SymbolImage::leadAttached() {
    for (const auto& [key, attached] : _attached) {
        attached.object->setPosition({x() + attached.offset.x, y() + attached.offset.y});
        attached.object->setScale(scaleX());
        attached.object->setVisible(attached.isVisible && visible() && !_isRolling);
    }
}

void SymbolImage::setRolling(bool isRolling) {
    _isRolling = isRolling;
    reset();
    leadAttached();
}

// ---- The reel

Reel::Reel(const ReelLook& look, int index, std::size_t longestStrip) : _look(look), _pitch(look.pitch()) {
    const double x = index * (look.skin.columnWidth + look.skin.columnGap);
    for (int row = -look.hidden; row < look.rows + look.hidden; ++row)
        _cells.push_back(add(look.makeSymbol({x, row * _pitch})));
    _strip.reserve(std::max(longestStrip, 3 * columnLength()));
}

std::vector<Ref<SymbolImage>> Reel::cells() const {
    return {_cells.begin() + _look.hidden, _cells.end() - _look.hidden};
}

// ---- At rest

void Reel::show(const Symbols& column) {
    if (std::exchange(_isRolling, false)) endRolling();
    if (&column != &_column) _column = column;
    for (std::size_t i = 0; i < _cells.size(); ++i)
        _cells[i]->show(column[i], _look.resting[std::size_t(column[i])]);
    resetCells();
    shift(0);
}

// At rest, the hidden rows above and below are only visible if the skin lets a bounce show them.
void Reel::resetCells() {
    const std::size_t first = std::size_t(_look.hidden), last = first + std::size_t(_look.rows);
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        // setRolling() resets the cell and so makes it visible; the hidden rows have to be hidden
        // after it.
        _cells[i]->setRolling(_isRolling);
        _cells[i]->setVisible(_isRolling || _look.skin.addExtraTiles || (i >= first && i < last));
    }
}

void Reel::shift(double offset) {
    _offset = offset;
    for (const auto& cell : _cells) {
        cell->setY(cell->middle().y + offset);
        cell->leadAttached();
    }
}

// ---- Rolling

void Reel::roll(const Symbols& strip, std::size_t start, double offset) {
    // The strip runs from the bottom up, so the column on view goes in reversed and the symbols of
    // `strip` follow backwards: with 4 symbols and start 1 they are 1, 0, 3, 2, 1 and so on.
    _strip.assign(_column.rbegin(), _column.rend());
    const std::size_t length = std::max(strip.size(), 3 * columnLength());  // leaves room for the last column
    for (std::size_t at = start; _strip.size() < length; at = (at ? at : strip.size()) - 1)
        _strip.push_back(strip[at]);
    _bottom = std::size_t(_look.hidden);
    _stop = 0;
    _offset = offset;
    _isRolling = true;
    resetCells();
    beginRolling();
    drawRolling(true);
}

void Reel::move(double distance) {
    const std::size_t before = _bottom;
    _offset += distance;
    // Until stopOn() is called, _stop is 0. The reel can step then because _bottom starts at
    // `hidden`, which must therefore be at least 1. Once _bottom has reached _stop, the offset
    // just grows, and distanceLeft() can fall below zero.
    for (; _offset >= _pitch && _bottom != _stop; _offset -= _pitch) ++_bottom;
    drawRolling(_bottom != before);
}

int Reel::symbolAt(int row) const {
    return _strip[(_bottom + std::size_t(row)) % _strip.size()];
}

void Reel::drawRolling(bool isNextSymbol) {
    if (isNextSymbol)
        for (std::size_t i = 0; i < _cells.size(); ++i) {
            const int symbol = symbolAt(_look.rows + _look.hidden - 1 - int(i));
            _cells[i]->show(symbol, _look.rolling[std::size_t(symbol)]);
        }
    shift(_offset);
}

void Reel::hideSymbols() {
    for (const auto& cell : _cells) cell->setVisible(false);
}

// The symbols that are visible now roll out at the bottom first. The hidden rows below the new column are left out:
// they would only be seen in a bounce.
void Reel::stopOn(const Symbols& column) {
    _column = column;
    const std::size_t rows = std::size_t(_look.rows + _look.hidden);
    // The cells use entries up to _stop - 1, so the write doesn't change a symbol on view. With 3
    // rows and 1 hidden, _bottom 10 gives _stop 14, and entries 14 to 17 are replaced.
    _stop = _bottom + rows;
    for (std::size_t i = 0; i < rows; ++i) _strip[(_stop + i) % _strip.size()] = column[rows - 1 - i];
}

double Reel::distanceLeft() const {
    // Needs stopOn() first: while _stop is 0, the unsigned difference wraps round.
    return double(_stop - _bottom) * _pitch - _offset;
}

}  // namespace slots
