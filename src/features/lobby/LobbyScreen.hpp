#pragma once
#include "features/lobby/screen/LobbyList.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "shell/screen/GameScreen.hpp"

namespace kelo {

class LobbyScreen final : public AbstractGameScreen {
public:
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout layout) override;

    bool useGameControl = false;  // set before initScreen()
    Ref<LobbyList> list;
    Ref<LobbyBottomToolbar> toolbar;
};

class LobbyScreenMediator final : public AbstractGameScreenMediator {
public:
    explicit LobbyScreenMediator(CompatibleAssetsManager& assets)
        : LobbyScreenMediator(rt::make<LobbyScreen>(assets)) {}
    void onRegister() override;
    void onRemove() override;

private:
    explicit LobbyScreenMediator(const Ref<LobbyScreen>& screen)
        : AbstractGameScreenMediator("LobbyScreenMediator", screen), _screen(screen) {}

    const Ref<LobbyScreen> _screen;
};

class GoToLobbyScreenCommand : public rt::Simple<> {
    void run() override;
};

}  // namespace kelo
