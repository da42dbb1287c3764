#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "services/loads/CooldownURLLoader.hpp"

namespace kelo {

// Loads the game specification that the player's profile names. A failure is told and ends the bootstrap there.
class LoadGameSpecificationCommand : public PlayerStep {
    void begin() override { load(); }
    void load();
    void loaded(CooldownURLLoader& loader);
    void failed(const std::string& text);

    int _failures = 0;
};

// After a return to the app: a profile that expects another specification leads to a new login.
class CheckGameSpecificationVersionCommand : public rt::Async<> {
    void run() override;
};

void bindGameSpecification(rt::Core& core);

}  // namespace kelo
