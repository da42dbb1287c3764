/*
 * Shows a long list with a few row views that are reused while it scrolls. replaceRows() creates
 * the views it needs and marks them as unassigned; update() then runs on each scroll, moves the
 * bar and binds the views whose row has changed.
 */
#include "runtime/display/ListView.hpp"

#include "runtime/display/Image.hpp"

namespace rt {

namespace {

constexpr double BAR_WIDTH = 6, SHORTEST_BAR = 24;
constexpr std::uint32_t BAR_COLOUR = 0xE8AE2C;

}  // namespace

ListView::ListView(Size size, double rowHeight, Make make, Bind bind)
    : ScrollView(size, Axis::y), _rowHeight(rowHeight), _make(std::move(make)), _bind(std::move(bind)) {}

void ListView::init() {
    ScrollView::init();
    _bar = add(make<Image>(Size{BAR_WIDTH, size().height}, BAR_COLOUR));
    _bar->setX(size().width - BAR_WIDTH);
    _bar->setTouchable(false);
    sigScrolled.add(this, &ListView::update);
}

void ListView::replaceRows(std::size_t count) {
    _count = count;
    // One more than fits, because rows can be cut off at both edges: a height of 100 with rows of
    // 30 needs 5 views.
    auto inSight = std::size_t(std::ceil(size().height / _rowHeight)) + 1;
    while (_views.size() < std::min(count, inSight)) _views.push_back({content().add(_make()), NONE});
    // Forgets all rows, so that update() binds even those whose number stays the same. Views
    // without a row remain hidden.
    for (View& view : _views) {
        view.row = NONE;
        view.node->setVisible(false);
    }
    measure();
    update();
}

void ListView::update() {
    double height = size().height, beyond = std::max(contentLength() - height, 0.);
    // The bar takes the share of the list that is visible: a height of 100 with content of 400
    // gives 25. It is at least SHORTEST_BAR, but never longer than the list.
    _bar->setHeight(std::max(height * height / (height + beyond), std::min(SHORTEST_BAR, height)));
    double way = beyond ? std::clamp(scrollPosition() / beyond, 0., 1.) : 0;
    _bar->setY(way * (height - _bar->height()));

    auto first = std::size_t(std::max(scrollPosition() / _rowHeight, 0.));
    for (std::size_t row = first; row < std::min(first + _views.size(), _count); ++row) {
        // Rows in sight are consecutive, so the remainder gives each its own view, and a row keeps
        // its view while it stays in sight. Without views the loop does not run, so there is no
        // division by 0.
        View& view = _views[row % _views.size()];
        if (view.row == row) continue;
        view.row = row;
        view.node->setVisible(true);
        view.node->setY(double(row) * _rowHeight);
        _bind(*view.node, row);
    }
}

}  // namespace rt
