#pragma once
#include "shell/screen/Background.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/screen/Loading.hpp"
#include "shell/screen/ViewUtils.hpp"

namespace kelo {

// How the design lies on the stage: as large as it fits, centred, from the top.
struct Placement {
    rt::Size design;
    double scale = 1, x = 0;
};

// The root of the scene. First it shows how far the start is; later one screen lies at the bottom of the content, under
// the layers that all screens share.
class GpuApplicationView final : public rt::Container, public Skinned {
public:
    explicit GpuApplicationView(const Placement& placement) : _placement(placement) {}
    void start(const rt::Ref<rt::Assets>& core);
    const rt::Ref<ApplicationBackground>& background() const { return _background; }
    rt::Container& content() const { return *_content; }  // the design's space, with all layers

    void showScreen(rt::Ref<AbstractGameScreen> screen);
    void fadeScreen();  // over to what comes in this turn
    rt::Ref<rt::Image> still() { return stillOf(*this, GpuUtils::getStageBounds(*this)); }
    void assetsLoadProgress(double ratio);  // of the first load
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

private:
    void setProgress(double ratio) { _view->assetsLoadProgress(ratio); }
    void resetProgress() { _view->assetsLoadProgress(0); }
    void createLayers();
    void showScreenOf(GameState state);
    void showSlot();
    void showHeldScreen();
    void coverLobby();
    void uncoverLobby(rt::Ms delay = {});
    void popUpComes() { uncoverLobby(350_ms); }  // and lies over it by then
    void disableInteraction() { _view->disableInteraction(); }
    void enableInteraction() { _view->enableInteraction(); }

    const rt::Ref<GpuApplicationView> _view;
    bool _isScreenHeld = false;  // while the scene is stopped
    rt::Ref<rt::Image> _cover;
};

}  // namespace kelo
