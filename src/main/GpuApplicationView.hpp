#pragma once
#include "shell/screen/Background.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/Loading.hpp"
#include "shell/screen/ViewUtils.hpp"

namespace kelo {

// How the design's space is placed on the stage: as large as possible, centred, at the top.
struct Placement {
    rt::Size design;
    double scale = 1, x = 0;
};

// The root of the scene. At first it shows the progress of the start. Later it holds the current screen, and above
// that the layers that all screens share.
class GpuApplicationView final : public rt::Container, public Skinned {
public:
    explicit GpuApplicationView(const Placement& placement) : _placement(placement) {}
    void start(const rt::Ref<rt::Assets>& core);
    const rt::Ref<ApplicationBackground>& background() const { return _background; }
    rt::Container& content() const { return *_content; }  // holds all layers, in the design's units

    void showScreen(rt::Ref<AbstractGameScreen> screen);
    void fadeScreen();  // cross-fades to what is shown later in this turn of the loop
    rt::Ref<rt::Image> still() { return stillOf(*this, GpuUtils::getStageBounds(*this)); }
    void assetsLoadProgress(double ratio);  // of the core pictures
    void disableInteraction();
    void enableInteraction();

    int progressBarWidth = 0;

private:
    void leaveSplash();

    const Placement _placement;
    rt::Ref<rt::Assets> _core;
    rt::Ref<ApplicationBackground> _background;
    rt::Ref<rt::Container> _content;
    rt::Ref<rt::Node> _logo;
    rt::Ref<BaseProgressBar> _bar;
    rt::Ref<AbstractGameScreen> _screen;
    rt::Ref<WaitingGlass> _glass;
};

class GpuApplicationViewMediator final : public rt::Mediator {
public:
    explicit GpuApplicationViewMediator(rt::Ref<GpuApplicationView> view);
    void onRegister() override;
    void onRemove() override { _view->close(); }  // its animations use what the proxies keep

private:
    void setProgress(double ratio) { _view->assetsLoadProgress(ratio); }
    void resetProgress() { _view->assetsLoadProgress(0); }
    void createLayers();
    void showScreenOf(GameState state);
    void showSlot();
    void showHeldScreen();
    void coverLobby();
    void uncoverLobby(rt::Ms delay = {});
    void popUpComes() { uncoverLobby(350_ms); }  // the pop-up covers the screen by then
    void disableInteraction() { _view->disableInteraction(); }
    void enableInteraction() { _view->enableInteraction(); }

    const rt::Ref<GpuApplicationView> _view;
    bool _isScreenHeld = false;  // a screen waits until the scene starts again
    rt::Ref<rt::Image> _cover;
};

}  // namespace kelo
