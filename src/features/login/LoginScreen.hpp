#pragma once
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/Loading.hpp"

namespace kelo {

struct NonFatalErrorVO;

// Lets the player choose how to sign in. Then it shows that the login is running, and who has signed in.
class LoginScreen final : public AbstractGameScreen, public Skinned {
public:
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout layout) override;

    void setLastLoginPlatform(LoginPlatformType platform);
    void showLoader();
    // The picture is an address.
    void isLoggedIn(LoginPlatformType platform, std::string_view name = {}, const std::string& picture = {});

    rt::Signal<const LoginPlatformType&> sigLoginSelected;

    int buttonWidth = 0, buttonsBackgroundHeight = 0, animationY = 0;
    bool hasButtonsBackground = false;
    std::string loginButtonId;  // a name for CommonButtons::getButtonStyleById()
    ButtonStyle guestButtonStyle;
    FontStyle progressTextStyle, orStyle, lastTimePromptStyle, loggedInAsFont, welcomeBackFont;

private:
    rt::Ref<CompatibleButton> addLoginButton(LoginPlatformType platform, const ButtonStyle& style, int width,
                                             std::string_view label, const char* icon);

    void comeFromSplash(rt::Node& logo, const std::vector<double>& rows);

    rt::Ref<rt::Container> _choices, _welcome;
    rt::Ref<CompatibleButton> _facebookButton, _hollinButton;
    rt::Ref<ReelStylePreloader> _loader;
};

class GoToLoginScreenCommand : public rt::Simple<> {
    void run() override;
};

class LoginScreenMediator final : public AbstractGameScreenMediator {
public:
    static constexpr const char* NAME = "com.kelo.mobile.slots.nox.view.login.LoginScreenMediator";
    explicit LoginScreenMediator(CompatibleAssetsManager& assets);
    void onRegister() override;

private:
    void select(LoginPlatformType platform);
    rt::Ref<NonFatalErrorVO> obstacle() const;  // the reason why no login can begin now; null: there is none
    void showLoading();
    void sessionIsOpen();
    void facebookUserIsLoggedIn();
    void accountIsLoggedIn(const rt::String& email);

    LoginScreen& _view;
};

}  // namespace kelo
