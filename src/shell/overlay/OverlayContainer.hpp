#pragma once
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

// The layer of the pop-ups. While a sequence of them runs, dark glass lies between them and the rest of the screen.
class OverlayContainerView final : public rt::Container {
public:
    explicit OverlayContainerView(const rt::Rect& stage);

    void addOverlay(BaseSlotsOverlayView& overlay);
    void showGlass(bool isShown) { _glass->setVisible(isShown); }
    bool isGlassShown() const { return _glass->visible(); }
    void addAboveGlass(Node& node) { addAt(node, indexOf(*_glass) + 1); }  // but below the pop-ups

private:
    const rt::Rect _stage;
    const rt::Ref<BackgroundGlass> _glass;
};

class OverlayContainerMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "OverlayContainerMediator";
    explicit OverlayContainerMediator(rt::Ref<OverlayContainerView> view);
    void onRegister() override;
    OverlayContainerView& view() const { return *_view; }

private:
    void add(const OverlayVO& overlay) { _view->addOverlay(*overlay->view); }
    void showGlass() { _view->showGlass(true); }
    void hideGlass() { _view->showGlass(false); }

    const rt::Ref<OverlayContainerView> _view;
};

}  // namespace kelo
