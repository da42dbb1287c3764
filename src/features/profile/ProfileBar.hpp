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
    // Where rewards that fly to the bar land, on the stage.
    rt::Point landingPlace(CollectionType type) const;
    // In a slot the bar is smaller, since games begin higher than the lobby's list.
    void makeRoomForSlot(bool isInSlot);

    rt::Ref<CompatibleButton> lobbyButton, homeButton;  // in the same place; only one is visible
    rt::Ref<CompatibleButton> settingsButton;
    rt::Ref<BalanceView> balance;
    rt::Ref<ExtendedLevelProgressView> levelProgress;
    rt::Ref<VipTab> vipTab;

    int spacerX = 0;
    rt::Point vipTabOffset;    // the tab's distance from the bar's middle
    double slotTextScale = 1;  // text size in a slot, where the whole bar is smaller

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

    rt::Container& layers() const { return *_layers; }  // the screen's layers; the bar is one of them
    rt::Point landingPlace(CollectionType type) const { return _bar->landingPlace(type); }
    rt::Point starPosition() const { return _bar->levelProgress->starPosition(); }
    bool isTouchable() const { return _bar->touchable(); }  // not while it is lit above pop-ups
    // Puts the bar above the pop-ups for as long as the caller keeps the returned object, so that rewards can be seen
    // landing on it. Null if no pop-up covers the bar.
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
    void takeTouches() { _bar->setTouchable(true); }  // although rewards may still fly to it
    void bouncePlusIcon() { _bar->vipTab->bounceIcon(); }

    const rt::Ref<ProfileBar> _bar;
    const rt::Ref<rt::Container> _layers;
    Light* _light = nullptr;
};

}  // namespace kelo
