#include "shell/screen/GameScreen.hpp"

#include "model/app/DeviceProxy.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/screen/ViewUtils.hpp"

namespace kelo {

const rt::Rect& AbstractGameScreen::getStageBounds() {
    if (!_stageBounds) _stageBounds = GpuUtils::getStageBounds(*this);
    return *_stageBounds;
}

void AbstractGameScreen::onClose() {
    sigDestroyed.dispatch();
    Container::onClose();
}

void AbstractGameScreenMediator::onRegister() {
    screen->sigDestroyed.once(this, [this] { core().removeMediator(name()); });
    screen->initScreen(core().proxy<DeviceProxy>().layout());
    rt::stage().touches().awaitGlance();
}

}  // namespace kelo
