#pragma once
#include "model/machines/LobbyMetaData.hpp"
#include "shell/screen/Loading.hpp"
#include "shell/widgets/BaseComponent.hpp"

// What lies on a machine's tile. The tile puts each in its place.

namespace kelo {

// In place of a picture that is not there yet.
class SlotIconLoader final : public BaseComponent {
public:
    SlotIconLoader(const CompatibleAssetsManager& assets, rt::Size size);
};

// A ribbon with what is special about the machine, as wide as the tile's size asks for.
class LobbyItemTopFlagPanel final : public BaseComponent, public Skinned {
public:
    LobbyItemTopFlagPanel(const CompatibleAssetsManager& assets, std::string text, LobbySkinStyleSize size,
                          LobbySkinStyleColour colour)
        : BaseComponent(assets), _text(std::move(text)), _size(size), _colour(colour) {}
    void init() override;

    int squareWidth = 0, towerWidth = 0, quadWidth = 0;
    FontStyle squareFont, towerFont, quadFont;

private:
    const std::string _text;
    const LobbySkinStyleSize _size;
    const LobbySkinStyleColour _colour;
};

// How far a download is, and what a tap does to it, in turns.
class SlotIconProgressBar final : public BaseComponent, public Skinned {
public:
    SlotIconProgressBar(const CompatibleAssetsManager& assets, int width)
        : BaseComponent(assets), _width(width) {}
    void init() override;
    rt::Rect localBounds() const override { return _bar->localBounds(); }  // whatever flies around it

    void setRatio(double ratio);
    void showProcessingBar();
    void showReadyToPlayBar();
    void addTickBox();  // celebrates that it is ready

    FontStyle font;

private:
    void show(const char* text);
    void stopTurns() { end(std::exchange(_turns, 0)); }

    const int _width;
    rt::Ref<BaseProgressBar> _bar;
    rt::Ref<rt::Text> _text;
    rt::Id _turns = 0;
    bool _isDownloadingShown = false;
};

// The level that opens the machine, with a padlock on top; its origin is the plate's corner.
class LockedHeader final : public BaseComponent, public Skinned {
public:
    LockedHeader(const CompatibleAssetsManager& assets, unsigned requiredLevel, bool isQuad,
                 bool isPurchasable)
        : BaseComponent(assets),
          _requiredLevel(requiredLevel),
          _isQuad(isQuad),
          _isPurchasable(isPurchasable) {}
    void init() override;
    double plateWidth() const { return _plate->width(); }
    void unlockGame();  // the padlock falls off

    FontStyle labelFont, quadFont;
    int padlockY = 0;

private:
    const unsigned _requiredLevel;
    const bool _isQuad, _isPurchasable;
    rt::Ref<rt::Image> _plate, _padlock;
    rt::Ref<rt::Text> _label;
};

}  // namespace kelo
