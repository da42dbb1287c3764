#pragma once
#include "features/account/AccountViews.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// Fills the screen. Its pages have pictures of their own, which are there only as long as it is.
class HollinLoginOverlay final : public BaseSlotsOverlayView {
public:
    HollinLoginOverlay(const CompatibleAssetsManager& assets, rt::Path pictures);
    void init() override;
    void show() override;  // it may have waited for its turn

    void showView(rt::Ref<HlnBaseView> view);
    const CompatibleAssetsManager& assets() const { return *_pictures; }

    rt::Signal<> sigLoaded;  // the pictures

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    void onClose() override;

    const rt::Path _folder;
    const rt::Ref<CompatibleAssetsManager> _pictures;
    rt::Ref<rt::Node> _shown;
};

// Leads from page to page, and back the way that the player came.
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
