#pragma once
#include "features/social/FriendSelector.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// Shows which friends have sent the player coins. Once the player has accepted the coins, it offers to send some back.
class CoinGiftAcceptOverlayView final : public BaseSlotsOverlayView {
public:
    CoinGiftAcceptOverlayView(const CompatibleAssetsManager& assets, Friends gifters)
        : BaseSlotsOverlayView(assets), gifters(std::move(gifters)) {}
    void init() override;
    void showThanks();

    const Friends gifters;

    FontStyle messageStyle, numberStyle, thanksStyle;
    int messageY = 0, cellsY = 0, thanksY = 0, coinsY = 0;

private:
    Ref<rt::Container> createBackground() override;
    Ref<CompatibleButton> createActionButton() override;
    void addMessage();
    void addCells();

    Ref<rt::Image> _coins;
};

// A friend's picture and first name.
class CoinGiftItemRenderer final : public BaseComponent, public Skinned {
public:
    CoinGiftItemRenderer(const CompatibleAssetsManager& assets, Ref<Q9PlatformFriendVO> gifter)
        : BaseComponent(assets), _gifter(std::move(gifter)) {}
    void init() override;

    FontStyle nameFont;

private:
    const Ref<Q9PlatformFriendVO> _gifter;  // null: the cell is empty
};

void bindGiftsOverlay(rt::Core& core);

}  // namespace kelo
