#pragma once
#include "features/login/LoginCommands.hpp"

namespace kelo {

struct FacebookLoginOutcome;
struct FacebookMobilePlatformDetails;

// The player's own account of the social network says who it is. Its app on the device asks for the permissions.
class FacebookLoginCommand final : public AbstractLoginCommand {
    void login(const rt::Notification&) override;
    void platformReady() override;
    void answered(const FacebookLoginOutcome& outcome);
    const char* messageOf(const std::string& trouble) const;

    Ref<FacebookMobilePlatformDetails> _details;
};

void bindFacebookLogin(rt::Core& core);

}  // namespace kelo
