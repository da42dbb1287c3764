#pragma once
#include "runtime/display/Touch.hpp"
#include "slots/engine/skin/Component.hpp"

// The parts of the spin forcer.

namespace slots {

struct SpinForcerSymbolBoxSkin : AbstractSlotComponentSkin {
    Textures SymbolTextures;                     // in the order of the game's symbols
    BySymbol<rt::Texture> symbolTexturesWithID;  // or by their names
    rt::Texture TextureSquare, WarningSymbol;

    SpinForcerSymbolBoxSkin() {
        name({{"SymbolTextures", &SymbolTextures},
              {"symbolTexturesWithID", &symbolTexturesWithID},
              {"TextureSquare", &TextureSquare},
              {"WarningSymbol", &WarningSymbol}});
    }
    bool isValidSkin() const override {
        return (!SymbolTextures.empty() || !symbolTexturesWithID.empty()) && TextureSquare && WarningSymbol;
    }
};

// The picture of a symbol, which can be selected.
class SpinForcerSymbolBox final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcerSymbolBox";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;
    rt::Rect localBounds() const override { return _cell; }

    void setCurrentSymbolName(const std::string& symbol);  // shows a warning sign if it has no picture
    const std::string& currentSymbolName() const { return _currentSymbolName; }
    void setSelection(bool isSelected) { _square->setVisible(isSelected); }
    rt::Signal<> sigClick;

private:
    rt::Texture pictureOf(const std::string& symbol) const;  // empty if it has none

    Ref<rt::Image> _picture, _square;
    Ref<rt::PointerTracker> _tracker;
    rt::Rect _cell;
    std::string _currentSymbolName;
};

struct SpinForcerReelSkin : AbstractSlotComponentSkin {
    ButtonSkin ButtonSkinScrollUpButton{}, ButtonSkinScrollDownButton{};
    double symbolGap = 5, symbolScale = 0.6;

    SpinForcerReelSkin() {
        name({{"ButtonSkinScrollUpButton", &ButtonSkinScrollUpButton},
              {"ButtonSkinScrollDownButton", &ButtonSkinScrollDownButton}});
    }
};

// Shows a few symbols of a strip and scrolls along it. Its cells can also be set one by one.
class SpinForcerReel final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcerReel";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    void setSequence(std::vector<std::string> strip);
    void reset();  // scrolls back: the strip's first symbol is in the last cell
    std::string symbol(std::size_t cell) const { return _symbols.at(cell)->currentSymbolName(); }
    void setSymbol(std::size_t cell, const std::string& symbol) {
        _symbols.at(cell)->setCurrentSymbolName(symbol);
    }
    rt::Signal<std::size_t> sigClicked;  // with the cell's index, from the top

private:
    void scroll(int step);

    Ref<rt::Button> _up, _down;
    std::vector<Ref<SpinForcerSymbolBox>> _symbols;
    std::vector<std::string> _strip;
    int _position = 0;
};

}  // namespace slots
