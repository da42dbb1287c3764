#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

namespace kelo {

struct BaseMobilePlatformDetails;
class MobileSessionProxy;
struct NonFatalErrorVO;

// Why a login cannot begin. The closed message leads to a new login screen, which can be tapped again.
Ref<NonFatalErrorVO> loginRefusal(const char* title, const char* message);

// Signs the player in with a platform. An error of the console, a logout or another login ends it for good, and with it
// the sequence that waits for it: the way back to the login screen begins a new one.
class AbstractLoginCommand : public rt::Async<rt::Notification> {
protected:
    virtual void login(const rt::Notification& request) = 0;  // leads to initialisePlatform(), or to giveUp()
    virtual void platformReady() {}
    void populateBasePlatformDetails(BaseMobilePlatformDetails& details) const;
    void initialisePlatform(const Ref<BaseMobilePlatformDetails>& details);
    void onLoginComplete(LoginPlatformType platform);  // remembers it for the next start
    // Ends it at the login screen, from where the player may choose again; a reason is shown first.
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

// Opens the game session of whoever has signed in.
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

// Forgets everything that belongs to the player. A body of true forgets the way of signing in as well.
class ResetStateOnLogoutMacroCommand : public rt::Macro {
    void init() override;
};

// The notifications that sign the player out, and out and in again. Before there is a platform they are a guest's, which
// lead to the login screen like the others.
struct PlatformNotes {
    std::string_view logout, restart;
    static const PlatformNotes& of(const MobileSessionProxy& session);
};

}  // namespace kelo
