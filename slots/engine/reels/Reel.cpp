#include "slots/engine/reels/Reel.hpp"

namespace slots {

rt::Point ReelLook::middleOf(int symbol, const rt::Texture& texture) const {
    const rt::Point half{texture.width() / 2, texture.height() / 2};
    const rt::Point* own = pivots[std::size_t(symbol)];
    const rt::Point pivot = own ? *own : skin.centerAlignSymbols ? half : rt::Point();
    const double inside = skin.centerAlignSymbols ? 0.5 : 0;
    return {inside * skin.symbolRect.width + (half.x - pivot.x) * scale,
            inside * skin.symbolRect.height + (half.y - pivot.y) * scale};
}

SymbolImage::SymbolImage(const ReelLook& look, rt::Point corner)
    : Image(look.resting.at(0)), _look(look), _corner(corner) {}

void SymbolImage::show(int symbol, const rt::Texture& texture) {
    _symbol = symbol;
    setTexture(texture);
    setPivot({texture.width() / 2, texture.height() / 2});
    const rt::Point middle = _look.middleOf(symbol, texture);
    _middle = {_corner.x + middle.x, _corner.y + middle.y};
    setX(_middle.x);
}

void SymbolImage::reset() {
    setScale(_look.scale);
    setAlpha(1);
    setVisible(true);
}

Reel::Reel(const ReelLook& look, int index, std::size_t longestStrip) : _look(look), _pitch(look.pitch()) {
    const double x = index * (look.skin.columnWidth + look.skin.columnGap);
    for (int row = -look.hidden; row < look.rows + look.hidden; ++row)
        _cells.push_back(add(rt::make<SymbolImage>(look, rt::Point{x, row * _pitch})));
    _strip.reserve(std::max(longestStrip, 3 * columnLength()));
}

std::vector<Ref<SymbolImage>> Reel::cells() const {
    return {_cells.begin() + _look.hidden, _cells.end() - _look.hidden};
}

// ---- At rest

void Reel::show(const Symbols& column) {
    if (std::exchange(_isRolling, false)) endRolling();
    if (&column != &_column) _column = column;
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        _cells[i]->show(column[i], _look.resting[std::size_t(column[i])]);
        _cells[i]->reset();
    }
    shift(0);
}

void Reel::shift(double offset) {
    _offset = offset;
    for (const auto& cell : _cells) cell->setY(cell->middle().y + offset);
    for (const auto& [cell, node, offset] : _attached) node->setY(cell->y() + offset.y);
}

void Reel::attach(const SymbolImage& cell, const Ref<rt::Node>& node, rt::Point offset) {
    node->setScale(_look.scale);
    node->setPosition({cell.x() + offset.x, cell.y() + offset.y});
    _attached.push_back({&cell, add(node), offset});
}

// ---- Rolling

void Reel::roll(const Symbols& strip, std::size_t start, double offset) {
    _strip.assign(_column.rbegin(), _column.rend());
    const std::size_t length = std::max(strip.size(), 3 * columnLength());  // room for another column
    for (std::size_t at = start; _strip.size() < length; at = (at ? at : strip.size()) - 1)
        _strip.push_back(strip[at]);
    _bottom = std::size_t(_look.hidden);
    _stop = 0;
    _offset = offset;
    for (const Attached& attached : std::exchange(_attached, {})) attached.node->close();
    _isRolling = true;
    beginRolling();
    drawRolling(true);
}

void Reel::move(double distance) {
    const std::size_t before = _bottom;
    _offset += distance;
    for (; _offset >= _pitch && _bottom != _stop; _offset -= _pitch) ++_bottom;
    drawRolling(_bottom != before);
}

int Reel::symbolAt(int row) const {
    return _strip[(_bottom + std::size_t(row)) % _strip.size()];
}

void Reel::beginRolling() {
    for (const auto& cell : _cells) cell->reset();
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

// What is on show rolls out below. The lowest hidden row of the column isn't needed: it would only be seen in a bounce.
void Reel::stopOn(const Symbols& column) {
    _column = column;
    const std::size_t rows = std::size_t(_look.rows + _look.hidden);
    _stop = _bottom + rows;
    for (std::size_t i = 0; i < rows; ++i) _strip[(_stop + i) % _strip.size()] = column[rows - 1 - i];
}

double Reel::distanceLeft() const {
    return double(_stop - _bottom) * _pitch - _offset;
}

}  // namespace slots
