#pragma once
#include "runtime/display/Node.hpp"
#include "runtime/display/Text.hpp"

namespace gallery {

constexpr std::uint32_t WINE = 0x2E0A10, WINE_LIGHT = 0x5A161C, GOLD = 0xFFC500, CREAM = 0xFFF4DC,
                        BLUE = 0x2E8FE0;

rt::TextStyle plain(double size = 16, std::uint32_t colour = CREAM);
rt::TextStyle bold(double size = 16, std::uint32_t colour = CREAM);

template <class T>
rt::Ref<T> placed(rt::Ref<T> node, rt::Point position) {
    node->setPosition(position);
    return node;
}

// A screen of cards in rows, each of which shows one thing.
class Page : public rt::Container {
public:
    static constexpr double GAP = 12, TOP = 48, TITLE = 24;

    Page(const char* name, rt::Size size, int columns = 4);

protected:
    rt::Container& addCard(const char* title);

    const int _columns;
    const rt::Size _card;  // without its title

private:
    int _count = 0;
};

}  // namespace gallery
