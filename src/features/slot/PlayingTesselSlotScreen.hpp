#pragma once
#include "features/slot/TesselSlot.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/Loading.hpp"

namespace kelo {

class Timeout;

// The loading screen of a slot in a web view, which covers it later.
class PlayingTesselSlotScreen final : public AbstractGameScreen {
public:
    using AbstractGameScreen::AbstractGameScreen;
    void initScreen(DeviceLayout layout) override;
    void removeLoadingView();

private:
    rt::Ref<LoadingScreenView> _cover;
};

// Opens the slot's web view. While the page isn't ready, or something of the lobby must be seen, the web view is
// moved out of sight, above the stage.
class PlayingTesselSlotScreenMediator final : public AbstractGameScreenMediator {
public:
    static constexpr const char* NAME = "PlayingTesselSlotScreenMediator";

    explicit PlayingTesselSlotScreenMediator(CompatibleAssetsManager& assets);
    void onRemove() override;

private:
    void open();
    void failed(NativeWebViewEvent& event);
    void ready();
    enum ReasonToHide { BOOTING = 1, OVERLAYS = 2, GROWLS = 4, PAYMENTS = 8 };
    template <ReasonToHide reason>
    void hideFor() {
        setReasons(_reasonsToHide | reason);
    }
    template <ReasonToHide reason>
    void showAfter() {
        setReasons(_reasonsToHide & ~reason);
    }
    void setReasons(int reasons);
    void setFrameRate(double perSecond);
    void touched();
    rt::Rect placeOfPage() const;
    void tell(const char* event) {
        if (_bridge) _bridge->send({event});
    }
    void focus() { tell(TesselSendEvents::FOCUS_ON); }
    void blur() { tell(TesselSendEvents::FOCUS_OFF); }

    rt::Ref<NativeWebView> _page;
    rt::Ref<MobileTesselBridge> _bridge;
    rt::Rect _dimensions;
    int _reasonsToHide = BOOTING;
    rt::Ref<Timeout> _patience;  // gives up a page that doesn't get ready
    rt::Id _untilCalm = 0;       // the timer that lowers the frame rate after a touch
};

}  // namespace kelo
