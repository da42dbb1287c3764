#include "slots/engine/spinforcer/SpinForcerReel.hpp"

#include <algorithm>

#include "runtime/display/Layout.hpp"

namespace slots {

// ---- A symbol

void SpinForcerSymbolBox::init() {
    AbstractSlotComponent::init();
    const auto& skin = componentSkin<SpinForcerSymbolBoxSkin>();
    const std::size_t ids = slotContext.symbolIDs.size(), textures = skin.SymbolTextures.size();
    if (textures > 0 && ids != textures)
        rt::fail(
            0,
            "Number symbols does not match with number textures defined in the skin object! length of IDs: " +
                std::to_string(ids) + " length of textures: " + std::to_string(textures));
    const rt::Texture first = ids > 0 ? pictureOf(slotContext.symbolIDs.front()) : rt::Texture();
    if (!first) rt::fail(0, "Cant create symbol icons, check texture IDs");
    _picture = add(getImage(first));
    _cell = _picture->bounds();
    _square = add(getImage(skin.TextureSquare));
    _square->setWidth(_cell.width);
    _square->setHeight(_cell.height);
    setSelection(false);
    _tracker = rt::make<rt::PointerTracker>(*this);
    _tracker->sigReleased.add(this, [this](rt::Point) { sigClick.dispatch(); });
}

rt::Texture SpinForcerSymbolBox::pictureOf(const std::string& symbol) const {
    const auto& skin = componentSkin<SpinForcerSymbolBoxSkin>();
    const auto& ids = slotContext.symbolIDs;
    const auto named = skin.symbolTexturesWithID.find(symbol);
    if (skin.SymbolTextures.empty())
        return named != skin.symbolTexturesWithID.end() ? named->second : rt::Texture();
    const auto found = std::find(ids.begin(), ids.end(), symbol);
    return found != ids.end() ? skin.SymbolTextures[std::size_t(found - ids.begin())] : rt::Texture();
}

void SpinForcerSymbolBox::setCurrentSymbolName(const std::string& symbol) {
    _currentSymbolName = symbol;
    const rt::Texture picture = pictureOf(symbol);
    _picture->setTexture(picture ? picture : componentSkin<SpinForcerSymbolBoxSkin>().WarningSymbol);
    rt::centre(*_picture, _cell);
}

// ---- A reel

void SpinForcerReel::init() {
    AbstractSlotComponent::init();
    constexpr double GAP = 5;
    const auto& skin = componentSkin<SpinForcerReelSkin>();
    skin.require({"ButtonSkinScrollUpButton", "ButtonSkinScrollDownButton"});
    _up = add(getButton(skin.ButtonSkinScrollUpButton));
    _down = add(getButton(skin.ButtonSkinScrollDownButton));
    for (const auto& button : {_up, _down}) button->takeEachTap();
    _up->sigClick.add(this, [this] { scroll(1); });
    _down->sigClick.add(this, [this] { scroll(-1); });
    double y = _up->height() + GAP;
    for (std::size_t cell = 0; cell < std::size_t(slotContext.visibleSymbolsPerReel); ++cell) {
        auto box = _symbols.emplace_back(add(getComponentInstanceOf<SpinForcerSymbolBox>()));
        box->name = "cell " + std::to_string(cell + 1);
        box->setScale(skin.symbolScale);
        box->setY(y);
        box->sigClick.add(this, [this, cell] { sigClicked.dispatch(cell); });
        y += box->height() + skin.symbolGap;
    }
    _down->setY(y);
    for (const auto& button : {_up, _down}) rt::centreX(*button, _symbols.front()->bounds());
}

void SpinForcerReel::setSequence(std::vector<std::string> strip) {
    _strip = std::move(strip);
    reset();
}

void SpinForcerReel::reset() {
    _position = 0;
    scroll(0);
}

// With each step up, the preceding symbol of the strip comes in at the top.
void SpinForcerReel::scroll(int step) {
    _position += step;
    const int rows = int(_symbols.size()), length = int(_strip.size());
    for (int cell = 0; cell < rows; ++cell) {
        const int place = (cell + 1 - rows - _position) % length;
        setSymbol(std::size_t(cell), _strip[std::size_t(place < 0 ? place + length : place)]);
    }
    _up->setEnabled(_position < length + 1 - rows);
    _down->setEnabled(_position > 0);
}

}  // namespace slots
