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

class GoToLobbyScreenCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
