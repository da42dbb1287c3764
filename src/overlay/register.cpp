#include "overlay/Register.hpp"
#include "overlay/OverlayProxy.hpp"

namespace kelo {

namespace {

class CloseActiveOverlayCommand : public rt::Simple<> {
    void run() override { core().proxy<OverlayProxy>().removeActiveOverlay(); }
};

}  // namespace

void registerOverlay(rt::Core& core) {
    core.bind<CloseActiveOverlayCommand>(NotesOverlay::OVERLAY_CLOSED);
}

}  // namespace kelo
