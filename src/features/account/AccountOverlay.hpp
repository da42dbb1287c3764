#pragma once
#include "features/account/AccountViews.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// The account pop-up, for players who sign in with an e-mail address. It fills the screen. The pictures of its pages
// are loaded only while it is shown.
class HollinLoginOverlay final : public BaseSlotsOverlayView {
public:
    HollinLoginOverlay(const CompatibleAssetsManager& assets, rt::Path pictures);
    void init() override;
    void show() override;  // loads the pictures

    void showView(rt::Ref<HlnBaseView> view);
    const CompatibleAssetsManager& assets() const { return *_pictures; }

    rt::Signal<> sigLoaded;  // the pictures are loaded
    rt::Signal<> sigBack;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    void onClose() override;

    const rt::Path _folder;
    const rt::Ref<CompatibleAssetsManager> _pictures;
    rt::Ref<rt::Container> _pages;
    rt::Ref<rt::Node> _shown;
    rt::Ref<CompatibleButton> _back;  // the same for all pages, so that players can go back quickly
};

// Shows one page after the other. The back button leads through the earlier pages in reverse.
class HollinLoginOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    explicit HollinLoginOverlayMediator(rt::Ref<HollinLoginOverlay> overlay);
    void onRegister() override;
    void onRemove() override;

private:
    void showScreen(const rt::Ref<HlnState>& state);
    void goBack();
    void leave();

    const rt::Ref<HollinLoginOverlay> _overlay;
    std::vector<rt::Ref<HlnState>> _history;
};

void bindAccountOverlay(rt::Core& core);

}  // namespace kelo
