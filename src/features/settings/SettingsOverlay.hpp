#pragma once
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/screen/CommonControls.hpp"

namespace kelo {

enum class LoginPlatformType;

// The settings pop-up: the sound, the player's account, and ways to reach the operator.
class SettingsOverlayView final : public BaseSlotsOverlayView {
public:
    struct Facts {
        bool isGuest, isMute;
        std::string playerId, version;
    };
    SettingsOverlayView(const CompatibleAssetsManager& assets, Facts facts)
        : BaseSlotsOverlayView(assets), _facts(std::move(facts)) {}
    void init() override;

    rt::Ref<ToggleSwitchComponent> soundSwitch;
    rt::Ref<CompatibleButton> facebookButton, hollinButton;  // null unless the player is a guest
    rt::Ref<CompatibleButton> logoutButton;                  // null for guests
    rt::Ref<CompatibleButton> mailButton, supportButton, termsButton, rateButton, copyButton;
    rt::Ref<rt::Text> version;  // a tap shows more details

    rt::Rect soundBox, accountBox;
    rt::Rect buttonColumn;  // its height is the distance from one button to the next
    rt::Rect footer;
    ButtonStyle buttonStyle, connectButtonStyle, logoutButtonStyle;
    FontStyle soundStyle, noteStyle, footerStyle, playerIdStyle;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    void addBox(const rt::Rect& area);
    void addSound();
    void addAccount();
    void addButtons();
    void addFooter();
    rt::Ref<CompatibleButton> addButton(const ButtonStyle& style, const char* label, const char* icon);
    void showCopied();

    const Facts _facts;
};

class SettingsOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    static constexpr const char* NAME = "SettingsOverlayMediator";
    explicit SettingsOverlayMediator(rt::Ref<SettingsOverlayView> view);
    void onRegister() override;

private:
    void onTap(const rt::Ref<CompatibleButton>& button, const rt::Notification& request,
               bool dismisses = false);
    void showVersion(const std::string& details) { _view->version->setText(details); }

    const rt::Ref<SettingsOverlayView> _view;
};

}  // namespace kelo
