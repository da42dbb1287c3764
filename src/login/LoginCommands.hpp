#pragma once
#include "console/Connection.hpp"
#include "contracts/Device.hpp"
#include "runtime/core/Core.hpp"

namespace kelo {

struct BaseMobilePlatformDetails;
struct Q9GameEvent;

// A step that waits for the console. When the console fails or the player leaves, the step goes without an end, and so
// does the sequence that waits for it: the way back to the login screen begins a new one.
class ConsoleStep : public rt::Async<> {
protected:
    void endWithSession();

private:
    void abandon(Q9GameEvent&) { endAll(); }
};

// Signs the player in with a platform.
class AbstractLoginCommand : public ConsoleStep {
protected:
    virtual void login() = 0;
    void populateBasePlatformDetails(BaseMobilePlatformDetails& details) const;
    void onLoginComplete(LoginPlatformType platform);  // remembers it for the next start

private:
    void run() final;
};

class GuestLoginCommand : public AbstractLoginCommand {
    void login() override;
    void platformReady(Q9GameEvent& event);
    rt::String apiKey() const;
};

// Opens the game session of whoever has signed in.
class GetGameSessionCommand : public ConsoleStep {
    void run() override;
    void answered(Q9GameEvent& event);
};

// Forgets everything that belongs to the player. A body of true forgets the way of signing in as well.
class ResetStateOnLogoutMacroCommand : public rt::Macro {
    void init() override;
};

void bindLogin(rt::Core& core);

}  // namespace kelo
