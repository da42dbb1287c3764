#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace rt {
class Assets;
}

namespace kelo {

// What a new player sees first: a full screen with the coins to begin with. A tap anywhere leads on to the lobby.
class NewUserWelcomeOverlayView final : public BaseSlotsOverlayView {
public:
    NewUserWelcomeOverlayView(const CompatibleAssetsManager& assets, const rt::Assets& pictures,
                              std::string amount)
        : BaseSlotsOverlayView(assets), _pictures(pictures), _amount(std::move(amount)) {}
    void init() override;
    void show() override;
    rt::Tween* hide() override;

    FontStyle tfFontStyle;
    int titleYPos = 0, welcomeBannerYPos = 0, amountBannerYPos = 0, iconClipYPos = 0, subBannerYPos = 0,
        playButtonYPos = 0;  // of their middles
    int coinLeftStartXPos = 0, coinRightStartXPos = 0;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    rt::Ref<rt::Node> addCoins(std::string_view id, int x);
    void addSparkles();
    rt::Ref<rt::Node> place(rt::Ref<rt::Node> part, double y);
    rt::Ref<rt::Container> amount() const;

    const rt::Assets& _pictures;  // the set "newUser"
    const std::string _amount;
    rt::Ref<rt::Container> _front;  // all but the scene
    rt::Ref<rt::Node> _leftCoins, _rightCoins, _playNow;
    struct Part {
        rt::Ref<rt::Node> node;
        rt::Prop prop;
        double from;
        rt::Ms duration;
    };
    std::vector<Part> _parts;  // in the order in which they appear
};

bool isWelcomed(const rt::Core& core);  // the player is new, and the lobby greets such players

// New players alone have its pictures loaded.
class CheckIfShouldLoadNewUserAssetsAtStartupCommand : public rt::Simple<> {
    void run() override;
};

// Takes the welcome out of what greets a player, unless she is new.
class CheckIfNotNewUserOnStartupCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
