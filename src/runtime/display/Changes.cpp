#include "runtime/display/Changes.hpp"

namespace rt {

namespace {

constexpr int CELL = 32;  // pixels per side
constexpr std::size_t MOST_AREAS = 32;
constexpr double MOST = 0.5;  // of the screen; if more has changed, all of it is painted
constexpr int UNWATCHED = 8;  // so many frames after that are painted without looking for changes

int cellsUntil(double edge) {  // std::ceil() would take as long as all the rest
    const int whole = int(edge / CELL);
    return whole * CELL < edge ? whole + 1 : whole;
}

}  // namespace

bool Changes::begin(Size screen) {
    if (std::exchange(_screen, screen) != screen) forget();
    _cells.clear();
    if (_unwatched > 0) {
        --_unwatched;
        return false;
    }
    _columns = cellsUntil(screen.width);
    _rows = cellsUntil(screen.height);
    _cells.resize(std::size_t(_columns * _rows));
    return true;
}

void Changes::add(const Rect& area, std::uint64_t sum) {
    const int left = std::max(int(area.x / CELL), 0), right = std::min(cellsUntil(area.right()), _columns);
    const int top = std::max(int(area.y / CELL), 0), bottom = std::min(cellsUntil(area.bottom()), _rows);
    for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column) {
            std::uint64_t& cell = _cells[std::size_t(row * _columns + column)];
            cell = Changes::sum(cell, sum);
        }
}

const std::vector<Rect>& Changes::end(int age) {
    _areas.clear();
    if (!_cells.empty() && _cells == _shown.front()) return _areas;
    const bool isKnown = !_cells.empty() && age > 0 && age <= int(_shown.size()) && !_shown[age - 1].empty();
    if (!isKnown || !findAreas(_shown[std::size_t(age - 1)]))
        _areas.assign(1, {0, 0, _screen.width, _screen.height});
    std::rotate(_shown.begin(), _shown.end() - 1, _shown.end());
    _shown.front().swap(_cells);
    return _areas;
}

void Changes::forget() {
    for (Cells& cells : _shown) cells.clear();
}

// Collects the cells that differ. Those side by side become one area, which is joined with an area above it that has
// the same edges. False: too much has changed.
bool Changes::findAreas(const Cells& shown) {
    double size = 0;
    for (int i = 0, first = 0; i < int(_cells.size()); ++i) {
        const int column = i % _columns, row = i / _columns;
        if (column == 0 || _cells[i - 1] == shown[i - 1]) first = column;
        const bool isEnd = column + 1 == _columns || _cells[i + 1] == shown[i + 1];
        if (_cells[i] == shown[i] || !isEnd) continue;

        const Rect run =
            Rect{double(first * CELL), double(row * CELL), double((column + 1 - first) * CELL), CELL}
                .intersected({0, 0, _screen.width, _screen.height});
        size += run.width * run.height;
        auto above = std::find_if(_areas.begin(), _areas.end(), [&](const Rect& area) {
            return area.x == run.x && area.width == run.width && area.bottom() == run.y;
        });
        if (above != _areas.end())
            above->height += run.height;
        else
            _areas.push_back(run);
        if (_areas.size() <= MOST_AREAS && size <= MOST * _screen.width * _screen.height) continue;
        _unwatched = UNWATCHED;
        return false;
    }
    return true;
}

}  // namespace rt
