#pragma once
#include <optional>
#include <variant>

#include "features/account/Credentials.hpp"

// What the account pop-up (for players who sign in with an e-mail address) can show, and what the player can do there.

namespace kelo {

enum class HlnScreen {
    SPLASH,   // the choice between signing up and signing in
    LOGIN,    // the login form, perhaps with a message
    PROGRESS  // signing up, or getting a new password, step by step
};
enum class HlnProgress { SIGN_UP, RESET };
enum class HlnContent { HLN_CONTENT_FIELD, HLN_CONTENT_CHECK_MAIL };

enum class HlnFeedback {
    HLN_FEEDBACK_WRONG_MAIL,
    HLN_FEEDBACK_WRONG_PASS,
    HLN_FEEDBACK_FORGET_PASS,
    HLN_FEEDBACK_USER_EXIST,
    HLN_FEEDBACK_INVALID_MAIL,
    HLN_FEEDBACK_IO_ERROR,
    HLN_FEEDBACK_REGISTER_UNEXPECTED,
    HLN_FEEDBACK_RESET_UNEXPECTED
};

class HlnState final : public rt::Object {
public:
    explicit HlnState(HlnScreen screen) : screen(screen) {}
    explicit HlnState(std::optional<HlnFeedback> feedback) : screen(HlnScreen::LOGIN), feedback(feedback) {}
    explicit HlnState(HlnProgress progress, HlnContent content = HlnContent::HLN_CONTENT_FIELD)
        : screen(HlnScreen::PROGRESS), progress(progress), currentContent(content) {}

    const HlnScreen screen;
    const HlnProgress progress = HlnProgress::SIGN_UP;
    const std::optional<HlnFeedback> feedback;  // unset: no message
    const HlnContent currentContent = HlnContent::HLN_CONTENT_FIELD;
};

struct HlnActionLogin {
    rt::Ref<HollinLoginCredentials> credentials;  // as the player has typed them
};
struct HlnActionRegister {
    rt::String email;
    rt::Secret password, passwordConfirmation;
    bool subscribe = false;  // the player wants to get offers
};
struct HlnActionResetPassword {
    rt::String email;
};
struct HlnActionResendEmail {};
struct HlnActionNavigate {
    rt::Ref<HlnState> state;
};
using HlnAction = std::variant<HlnActionLogin, HlnActionRegister, HlnActionResetPassword,
                               HlnActionResendEmail, HlnActionNavigate>;

}  // namespace kelo
