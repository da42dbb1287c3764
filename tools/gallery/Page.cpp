#include "gallery/Page.hpp"

#include "runtime/display/Image.hpp"

namespace gallery {

using namespace rt;

static constexpr int ROWS = 3;

TextStyle plain(double size, std::uint32_t colour) {
    return {.family = "ProximaNova-Regular", .size = size, .colour = colour};
}

TextStyle bold(double size, std::uint32_t colour) {
    return {.family = "ProximaNova-Bold", .size = size, .colour = colour};
}

Page::Page(const char* name, Size size, int columns)
    : _columns(columns),
      _card{std::floor((size.width - (columns + 1) * GAP) / columns),
            std::floor((size.height - TOP) / ROWS - TITLE)} {
    auto background = add(make<Image>(size));
    for (Corner corner : {Corner::topLeft, Corner::topRight}) background->setCorner(corner, 0x7A1F22);
    for (Corner corner : {Corner::bottomLeft, Corner::bottomRight}) background->setCorner(corner, WINE);
    TextStyle title = bold(26, GOLD);
    title.align = Align::left;
    add(placed(make<Text>(Size{size.width, TOP}, title, name), {GAP, 0}));
}

Container& Page::addCard(const char* title) {
    const double column = _count % _columns, row = _count / _columns;
    auto frame = add(
        placed(make<Container>(), {GAP + column * (_card.width + GAP), TOP + row * (_card.height + TITLE)}));
    frame->name = title;
    frame->add(make<Text>(Size{_card.width, TITLE}, plain(14, GOLD), title));
    auto card = frame->add(placed(make<Container>(), {0, TITLE}));
    card->add(make<Image>(_card, 0))->setAlpha(0.3);
    ++_count;
    return *card;
}

}  // namespace gallery
