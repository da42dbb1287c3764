#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

struct BaseMobilePlatformDetails;
class MobileSessionProxy;
struct NonFatalErrorVO;

// Signs the player in with a platform. An error of the console, a logout or another login ends the command and the
// whole sequence that it belongs to. The player can then start again from the login screen.
class AbstractLoginCommand : public rt::Async<rt::Notification> {
protected:
    // Must lead to initialisePlatform(), complete() or giveUp().
    virtual void login(const rt::Notification& request) = 0;
    virtual void platformReady() {}
    void populateBasePlatformDetails(BaseMobilePlatformDetails& details) const;
    void initialisePlatform(const Ref<BaseMobilePlatformDetails>& details);
    void onLoginComplete(LoginPlatformType platform);  // remembers the platform for the next start
    // Ends the login. If there is a reason, the player sees it. Who was signed in before goes on playing, all others
    // return to the login screen.
    void giveUp(const Ref<NonFatalErrorVO>& reason = {});

private:
    void run(const rt::Notification& request) final;
    void onPlatformReady(Q9GameEvent&);
    void abandon(Q9GameEvent&) { endAll(); }
};

class GuestLoginCommand : public AbstractLoginCommand {
    void login(const rt::Notification&) override;
    void platformReady() override;
    rt::String apiKey() const;
};

// Opens a game session for the player who has signed in.
class GetGameSessionCommand : public rt::Async<> {
    void run() override;
    void answered(Q9GameEvent& event);
};

class GetGameSessionCompleteCommand : public rt::Simple<> {
    void run() override;
};

class ShowLoginScreenCommand : public rt::Simple<> {
    void run() override;
};

// Forgets everything that belongs to the player. If the notification's body is true, the app also forgets how the
// player has signed in.
class ResetStateOnLogoutMacroCommand : public rt::Macro {
    void init() override;
};

// For each way of signing in: the notifications that sign the player out, and out and in again. Without a platform
// they are those of a guest, which lead to the login screen like the others.
struct PlatformNotes {
    std::string_view logout, restart;
    static const PlatformNotes& of(const MobileSessionProxy& session);
};

}  // namespace kelo
