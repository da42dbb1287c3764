#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "services/loads/CooldownURLLoader.hpp"

namespace kelo {

// Loads the game specification that the player's profile names. A failure shows a message and stops the bootstrap.
class LoadGameSpecificationCommand : public PlayerStep {
    void begin() override { load(); }
    void load();
    void loaded(CooldownURLLoader& loader);
    void failed(const std::string& text);

    int _failures = 0;
};

// Runs after a return to the app. If the profile names another specification, the player has to sign in again.
class CheckGameSpecificationVersionCommand : public rt::Async<> {
    void run() override;
};

void bindGameSpecification(rt::Core& core);

}  // namespace kelo
