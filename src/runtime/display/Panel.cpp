/*
 * Lays out up to nine images in three rows and three columns so that together they fill the wanted
 * size. The constructor creates the images, resize() derives cells from their natural sizes, and
 * fit() scales and places each image in its cell. setWidth() and setHeight() lay out again while
 * the ends leave room, and otherwise hand over to Container.
 */
#include "runtime/display/Panel.hpp"

#include <algorithm>

namespace rt {

Panel::Panel(const Parts& parts, Size size, Fill fill) : _fill(fill) {
    // The corners are added first: they often share a texture, and can then be painted in one draw.
    for (int i : {0, 2, 6, 8, 1, 3, 4, 5, 7}) {
        const auto& [picture, isMirrored, isTurned] = parts[i];
        if (picture) _pieces[i] = {add(make<Image>(picture)), picture.size(), isMirrored, isTurned};
    }
    resize(size);
}

void Panel::resize(Size size) {
    // The cells are computed for an unscaled panel, so a scale left by setWidth() or setHeight()
    // has to go first.
    setScale(1);
    _size = size;
    double widths[3] = {}, heights[3] = {};
    for (int i = 0; i < 9; ++i) {
        widths[i % 3] = std::max(widths[i % 3], _pieces[i].natural.width);
        heights[i / 3] = std::max(heights[i / 3], _pieces[i].natural.height);
    }
    // The middle column gets what the ends leave: with ends of 20 and 30, a width of 200 leaves
    // 150. Below the ends it is 0, not negative.
    widths[1] = std::max(size.width - endsAcross(), 0.);
    const bool isStrip = this->isStrip();
    if (size.height > 0) heights[1] = std::max(size.height - heights[0] - heights[2], 0.);

    for (int i = 0; i < 9; ++i) {
        if (!_pieces[i].image) continue;
        const int row = i / 3, column = i % 3;
        Rect cell{column ? widths[0] : 0, row ? heights[0] : 0, _pieces[i].natural.width,
                  _pieces[i].natural.height};
        if (column == 1) cell.width = widths[1];
        if (column == 2) cell.x += widths[1];
        if (row == 1) cell.height = heights[1];
        if (row == 2) cell.y += heights[1];
        if (isStrip && size.height > 0) cell.height = size.height;
        fit(_pieces[i], cell);
    }
}

// A repeated part shows whole pictures side by side: the number that fits best, scaled to fill the cell exactly.
void Panel::fit(const Piece& piece, const Rect& cell) const {
    const auto& [image, natural, isMirrored, isTurned] = piece;
    int columns = 1, rows = 1;
    if (_fill == Fill::repeated) {
        // At least one, since the scale below is divided by the count. A cell of 150 with a
        // picture of 40 gets 4 columns, scaled by 150 / 160.
        columns = std::max(int(std::lround(cell.width / natural.width)), 1);
        rows = std::max(int(std::lround(cell.height / natural.height)), 1);
        image->setTiles(columns, rows);
    }
    image->setScaleX((isMirrored ? -1 : 1) * cell.width / (columns * natural.width));
    image->setScaleY((isTurned ? -1 : 1) * cell.height / (rows * natural.height));
    // With a negative scale, the image extends to the left of its position or upwards, so it
    // starts at the opposite edge.
    image->setPosition({isMirrored ? cell.right() : cell.x, isTurned ? cell.bottom() : cell.y});
}

// If there is no right column, its place stays empty, as wide as the left one.
double Panel::endsAcross() const {
    const double left = _pieces[0].natural.width;
    return left + (_pieces[2].image ? _pieces[2].natural.width : left);
}

bool Panel::isStrip() const {
    return std::none_of(_pieces.begin() + 3, _pieces.end(), [](const Piece& piece) { return piece.image; });
}

double Panel::endsDown() const {
    // A strip has no lower end to keep, so resize() handles all heights above 0.
    if (isStrip()) return 0;
    const double top = _pieces[0].natural.height;
    return top + (_pieces[6].image ? _pieces[6].natural.height : top);
}

void Panel::setWidth(double width) {
    // _size is not changed on this path, so a later layout by setHeight() uses the last width
    // given to resize().
    if (width <= endsAcross()) return Container::setWidth(width);
    resize({width, _size.height});
}

void Panel::setHeight(double height) {
    if (height <= endsDown()) return Container::setHeight(height);
    resize({_size.width, height});
}

void Panel::setColour(std::uint32_t rgb) {
    for (const Piece& piece : _pieces)
        if (piece.image) piece.image->setColour(rgb);
}

}  // namespace rt
