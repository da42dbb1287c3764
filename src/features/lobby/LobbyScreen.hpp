#pragma once
#include "shell/app/GameScreen.hpp"

namespace kelo {

class LobbyScreen final : public AbstractGameScreen {
public:
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout) override {}
};

class LobbyScreenMediator final : public AbstractGameScreenMediator {
public:
    explicit LobbyScreenMediator(CompatibleAssetsManager& assets)
        : AbstractGameScreenMediator("LobbyScreenMediator", rt::make<LobbyScreen>(assets)) {}
    void onRegister() override;
};

// Steps that change the screen, also of other sequences.
class GoToLobbyScreenCommand : public rt::Simple<> {
    void run() override;
};
class GoToLoginScreenCommand : public rt::Simple<> {
    void run() override;
};

void registerLobby(rt::Core& core);

}  // namespace kelo
