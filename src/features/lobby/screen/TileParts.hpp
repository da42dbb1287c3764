#pragma once
#include "model/machines/LobbyMetaData.hpp"
#include "shell/screen/Loading.hpp"
#include "shell/widgets/BaseComponent.hpp"

// The parts that lie on a machine's tile. The tile sets their positions.

namespace kelo {

// Stands in for a picture that isn't loaded yet.
class SlotIconLoader final : public BaseComponent {
public:
    SlotIconLoader(const CompatibleAssetsManager& assets, rt::Size size);
};

// A ribbon that tells what is special about the machine. Its width depends on the tile's size.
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

// The progress bar of a download. Its text alternates between what is going on and what a tap does.
class SlotIconProgressBar final : public BaseComponent, public Skinned {
public:
    SlotIconProgressBar(const CompatibleAssetsManager& assets, int width)
        : BaseComponent(assets), _width(width) {}
    void init() override;
    rt::Rect localBounds() const override { return _bar->localBounds(); }  // without the sparkles around it

    void setRatio(double ratio);
    void showProcessingBar();
    void showReadyToPlayBar();
    void addTickBox();  // celebrates the end of the download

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

// Shows the level that unlocks the machine, on a plate with a padlock on top. Its origin is the plate's corner.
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
