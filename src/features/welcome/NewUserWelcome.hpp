#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace rt {
class Assets;
}

namespace kelo {

// The first thing that a new player sees: a full screen with the starting coins. A tap anywhere leads to the lobby.
class NewUserWelcomeOverlayView final : public BaseSlotsOverlayView {
public:
    NewUserWelcomeOverlayView(const CompatibleAssetsManager& assets, const rt::Assets& pictures,
                              std::string coins)
        : BaseSlotsOverlayView(assets), _pictures(pictures), _coins(std::move(coins)) {}
    void init() override;
    void show() override;
    rt::Tween* hide() override;

    FontStyle tfFontStyle;
    int titleYPos = 0, welcomeBannerYPos = 0, amountBannerYPos = 0, iconClipYPos = 0, subBannerYPos = 0,
        playButtonYPos = 0;  // the parts' middles
    int coinLeftStartXPos = 0, coinRightStartXPos = 0;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    rt::Ref<rt::Node> addCoins(std::string_view id, double x);
    void addSparkles();
    rt::Ref<rt::Node> place(rt::Ref<rt::Node> part, double y);
    rt::Ref<rt::Container> amount() const;

    const rt::Assets& _pictures;  // the set "newUser"
    const std::string _coins;
    rt::Ref<rt::Container> _front;  // everything except the background
    rt::Ref<rt::Node> _leftCoins, _rightCoins, _amount, _playNow;
    struct Part {
        rt::Ref<rt::Node> node;
        rt::Prop prop;
        double from;
        rt::Ms duration;
    };
    std::vector<Part> _parts;  // in the order in which they appear
};

// Whether the player is new and the welcome is switched on.
bool isWelcomed(const rt::Core& core);

// Removes the welcome from the start-up items unless isWelcomed().
class CheckIfNotNewUserOnStartupCommand : public rt::Simple<> {
    void run() override;
};

// Loads the welcome's pictures, if it will be shown.
class LoadNewUserAssetsCommand : public PlayerStep {
    void begin() override;
};

}  // namespace kelo
