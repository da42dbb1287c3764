/*
 * Shows a row of tabs and rebuilds all of them whenever another one opens. A tap changes nothing
 * here: it only reports the index, and the receiver decides whether to call open().
 */
#include "shell/widgets/HeaderTabs.hpp"

namespace kelo {

using namespace rt;

void HeaderTabs::open(std::size_t tab) {
    removeAll();
    for (std::size_t i = 0; i < _tabs.size(); ++i) addTab(i, i == tab);
}

// With a width of 150, tab 2 starts at 320.
void HeaderTabs::addTab(std::size_t tab, bool isOpen) {
    constexpr double BETWEEN = 10, GAP = 14;
    const std::string picture = isOpen ? "popups/tabLargeOn" : "popups/tabLargeOff";
    auto button = add(make<Container>());
    button->name = _tabs[tab].name;
    auto plate = button->add(
        getPanel({.ids = {picture + "Left", picture + "Middle", picture + "Right"}}, {_look.width, 0}));
    auto mark = button->add(getImage(_tabs[tab].icon));
    auto text =
        button->add(make<Text>(Size{0, plate->height()}, isOpen ? _look.on : _look.off, _tabs[tab].label));
    // The text starts with no width and grows with its label, so that row() can place icon and
    // label by their real widths.
    text->setAutoSize(AutoSize::horizontal);
    row({mark.get(), text.get()}, plate->localBounds(), GAP);
    button->setPosition({double(tab) * (_look.width + BETWEEN), -plate->height()});
    // The open tab has no listener, so a tap on it does nothing.
    if (!isOpen)
        onTap(*button, this,
              [this, tab] { loop().nextFrame(this, [this, tab] { sigChosen.dispatch(tab); }); });
}

}  // namespace kelo
