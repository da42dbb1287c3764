/*
 * Connects the overlays to the core: once an overlay is reported closed, a command has
 * OverlayProxy remove the active one, and the described fields of the base view are registered as
 * skinnable under a class name.
 */
#include "overlay/Register.hpp"
#include "overlay/BaseSlotsOverlay.hpp"
#include "overlay/OverlayProxy.hpp"
#include "skin/Skinnable.hpp"

namespace kelo {

namespace {

class CloseActiveOverlayCommand : public rt::Simple<> {
    void run() override { core().proxy<OverlayProxy>().removeActiveOverlay(); }
};

}  // namespace

BOOST_DESCRIBE_STRUCT(BaseSlotsOverlayView, (), (closeButtonConfig, titleBorderConfig, actionButtonStyle))

void registerOverlay(rt::Core& core) {
    core.bind<CloseActiveOverlayCommand>(NotesOverlay::OVERLAY_CLOSED);
    addSkinnable<BaseSlotsOverlayView>("com.kelo.mobile.slots.nox.view.overlay.base::BaseSlotsOverlayView");
}

}  // namespace kelo
