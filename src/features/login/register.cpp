#include "features/login/Register.hpp"
#include "features/login/LoginCommands.hpp"
#include "features/login/LoginScreen.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(LoginScreen, (),
                      (buttonWidth, buttonsBackgroundHeight, hasButtonsBackground, loginButtonId,
                       guestButtonStyle, progressTextStyle, orStyle, lastTimePromptStyle, loggedInAsFont,
                       welcomeBackFont, animationY))

void registerLogin(rt::Core& core) {
    bindLogin(core);
    addSkinnable<LoginScreen>("com.kelo.mobile.slots.nox.view.login::LoginScreen");
}

}  // namespace kelo
