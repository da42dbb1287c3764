#include "slots/engine/reels/Reel.hpp"

namespace slots {

SymbolImage::SymbolImage(const rt::Texture& texture, rt::Point middle) : Image(texture), _middle(middle) {
    setPosition(middle);
}

void SymbolImage::show(int symbol, const rt::Texture& texture) {
    _symbol = symbol;
    setTexture(texture);
    setPivot({texture.width() / 2, texture.height() / 2});
}

void SymbolImage::reset() {
    setScale(1);
    setAlpha(1);
    setVisible(true);
}

Reel::Reel(const SymbolsLayerSkin& skin, int index, int rows, int hidden, std::size_t longestStrip)
    : _skin(skin), _rows(rows), _hidden(hidden), _pitch(skin.symbolRect.height + skin.symbolGap) {
    const double x = index * (skin.columnWidth + skin.columnGap) + skin.symbolRect.width / 2;
    for (int row = -hidden; row < rows + hidden; ++row)
        _cells.push_back(add(rt::make<SymbolImage>(skin.symbolTextures.at(0),
                                                   rt::Point{x, row * _pitch + skin.symbolRect.height / 2})));
    _strip.reserve(std::max(longestStrip, 3 * columnLength()));
}

std::vector<Ref<SymbolImage>> Reel::cells() const {
    return {_cells.begin() + _hidden, _cells.end() - _hidden};
}

// ---- At rest

void Reel::show(const Symbols& column) {
    _column = column;
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        _cells[i]->show(column[i], _skin.symbolTextures[std::size_t(column[i])]);
        _cells[i]->reset();
    }
    shift(0);
}

void Reel::shift(double offset) {
    _offset = offset;
    for (const auto& cell : _cells) cell->setY(cell->middle().y + offset);
}

// ---- Rolling

void Reel::roll(const Symbols& strip, std::size_t start, double offset) {
    _strip.assign(_column.rbegin(), _column.rend());
    const std::size_t length = std::max(strip.size(), 3 * columnLength());  // room for another column
    for (std::size_t at = start; _strip.size() < length; at = (at ? at : strip.size()) - 1)
        _strip.push_back(strip[at]);
    _bottom = std::size_t(_hidden);
    _stop = 0;
    for (const auto& cell : _cells) cell->reset();
    fill(_skin.blurredSymbolTextures);
    shift(offset);
}

void Reel::move(double distance) {
    const std::size_t before = _bottom;
    double offset = _offset + distance;
    for (; offset >= _pitch && _bottom != _stop; offset -= _pitch) ++_bottom;
    if (_bottom != before) fill(_skin.blurredSymbolTextures);
    shift(offset);
}

void Reel::fill(const Textures& textures) {
    const std::size_t top = _bottom + std::size_t(_rows + _hidden) - 1;
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        const int symbol = _strip[(top - i) % _strip.size()];
        _cells[i]->show(symbol, textures[std::size_t(symbol)]);
    }
}

// What is on show rolls out below. The lowest hidden row of the column isn't needed: it would only be seen in a bounce.
void Reel::stopOn(const Symbols& column) {
    _column = column;
    _stop = _bottom + std::size_t(_rows + _hidden);
    for (std::size_t i = 0; i < std::size_t(_rows + _hidden); ++i)
        _strip[(_stop + i) % _strip.size()] = column[std::size_t(_rows + _hidden) - 1 - i];
}

double Reel::distanceLeft() const {
    return double(_stop - _bottom) * _pitch - _offset;
}

}  // namespace slots
