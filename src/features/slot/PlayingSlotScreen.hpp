#pragma once
#include "features/slot/CommsBridge.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/Loading.hpp"

namespace kelo {

// Shows how far the slot has loaded, and hides it until its handshake with the server is done.
class PlayingSlotScreen final : public AbstractGameScreen {
public:
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout layout) override;

    void setLoadProgress(int percent);
    void addSlotView(const rt::Ref<rt::Node>& view, rt::Point at);
    void showSlot();
    const rt::Rect& stageBounds() { return getStageBounds(); }

private:
    rt::Ref<LoadingScreenView> _cover;  // null once the slot is shown
    rt::Ref<rt::Node> _slot;
};

class PlayingSlotScreenMediator final : public AbstractGameScreenMediator {
public:
    explicit PlayingSlotScreenMediator(CompatibleAssetsManager& assets);

private:
    PlayingSlotScreen& view() const { return dynamic_cast<PlayingSlotScreen&>(*screen); }
    void setProgress(int percent) { view().setLoadProgress(percent); }
    void initialise();
    void addSlot(rt::Ref<rt::Node> slot);
    void showSlot() { view().showSlot(); }
};

}  // namespace kelo
