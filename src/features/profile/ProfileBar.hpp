#pragma once
#include "features/profile/BalanceView.hpp"
#include "features/profile/LevelProgressView.hpp"

namespace kelo {

enum class CollectionType;
enum class GameState;

// The strip across the top of the lobby and the slots.
class ProfileBar final : public BaseComponent, public Skinned {
public:
    ProfileBar(const CompatibleAssetsManager& assets, const rt::Rect& stageBounds)
        : BaseComponent(assets), _stageBounds(stageBounds) {}
    void init() override;
    rt::Point landingPlace(CollectionType type) const;  // on the stage, of what flies to the bar
    void makeRoomForSlot(bool isInSlot);                // games begin higher than the lobby's list

    rt::Ref<CompatibleButton> lobbyButton, homeButton;  // one place, and never both
    rt::Ref<CompatibleButton> settingsButton;
    rt::Ref<BalanceView> balance;
    rt::Ref<ExtendedLevelProgressView> levelProgress;
    rt::Ref<VipTab> vipTab;

    int spacerX = 0;
    rt::Point vipTabOffset;    // of the tab between the two halves
    double slotTextScale = 1;  // of its numbers in a slot, where the bar is smaller

private:
    const rt::Rect _stageBounds;
    rt::Ref<rt::Image> _background;
};

// Shows the bar once a screen is ready for it.
class ProfileBarMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "com.kelo.mobile.slots.nox.view.profile.ProfileBarMediator";
    explicit ProfileBarMediator(rt::Ref<ProfileBar> bar);
    void onRegister() override;

    rt::Container& layers() const { return *_layers; }  // of the screen, the bar being one
    rt::Point landingPlace(CollectionType type) const { return _bar->landingPlace(type); }
    // Keep it while something flies there: the bar then lies above the pop-ups.
    rt::Ref<rt::Object> light();

private:
    class Light;

    void prepareFor(GameState state);
    void hide() { _bar->setVisible(false); }
    void show() { _bar->setVisible(true); }
    void listIsAtItsStart() { _bar->homeButton->setAlpha(0.5); }
    void listIsScrolled() { _bar->homeButton->setAlpha(1); }
    void onTap(CompatibleButton& button, const rt::Note<>& note);
    void updateVipViews();
    void updateBuyButton();
    void togglePlusGrowl();
    void bouncePlusIcon() { _bar->vipTab->bounceIcon(); }

    const rt::Ref<ProfileBar> _bar;
    const rt::Ref<rt::Container> _layers;
    Light* _light = nullptr;
};

}  // namespace kelo
