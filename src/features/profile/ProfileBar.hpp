#pragma once
#include "features/profile/BalanceView.hpp"
#include "features/profile/LevelProgressView.hpp"

namespace kelo {

enum class GameState;

// The strip across the top of the lobby and the slots.
class ProfileBar final : public BaseComponent, public Skinned {
public:
    ProfileBar(const CompatibleAssetsManager& assets, const rt::Rect& stageBounds)
        : BaseComponent(assets), _stageBounds(stageBounds) {}
    void init() override;

    rt::Ref<CompatibleButton> lobbyButton, homeButton;  // one place, and never both
    rt::Ref<CompatibleButton> settingsButton;
    rt::Ref<BalanceView> balance;
    rt::Ref<ExtendedLevelProgressView> levelProgress;

    int spacerX = 0;
    rt::Point vipTabOffset;  // of the tab between the two halves

private:
    const rt::Rect _stageBounds;
};

// Shows the bar once a screen is ready for it.
class ProfileBarMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "com.kelo.mobile.slots.nox.view.profile.ProfileBarMediator";
    explicit ProfileBarMediator(rt::Ref<ProfileBar> bar);
    void onRegister() override;

private:
    void prepareFor(GameState state);
    void hide() { _bar->setVisible(false); }
    void show() { _bar->setVisible(true); }
    void listIsAtItsStart() { _bar->homeButton->setAlpha(0.5); }
    void listIsScrolled() { _bar->homeButton->setAlpha(1); }
    void onTap(CompatibleButton& button, const rt::Note<>& note);

    const rt::Ref<ProfileBar> _bar;
};

}  // namespace kelo
