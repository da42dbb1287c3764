#pragma once
#include "features/login/LoginCommands.hpp"

namespace kelo {

struct FacebookLoginOutcome;
struct FacebookMobilePlatformDetails;

// Signs the player in with an account of the social network. The network's app on the device asks the player for the
// permissions.
class FacebookLoginCommand final : public AbstractLoginCommand {
    void login(const rt::Notification&) override;
    void platformReady() override;
    void answered(const FacebookLoginOutcome& outcome);
    const char* messageOf(const std::string& trouble) const;

    Ref<FacebookMobilePlatformDetails> _details;
};

void bindFacebookLogin(rt::Core& core);

}  // namespace kelo
