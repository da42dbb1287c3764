#include "shell/growl/GrowlProxy.hpp"

#include <algorithm>

#include "common/logger/Log.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

void GrowlProxy::addGrowl(const GrowlVO& growl) {
    if (core().proxy<OverlayProxy>().putAside([=, this] { addGrowl(growl); })) return;
    if (std::ranges::count(_active, growl))
        return logger<GrowlProxy>().info("Growl is already being displayed: " + growl->name());
    if (core().mediator(growl->name()))
        rt::fail(0, "Supplied Growl Mediator name (" + growl->name() +
                        ") is already registered against the Facade.");
    _active.push_back(growl);
    core().add(growl);
    send(NotesGrowl::ADD_TO_DISPLAYLIST, growl);
}

void GrowlProxy::removeGrowl(const GrowlVO& growl) {
    if (!std::erase(_active, growl))
        return logger<GrowlProxy>().info("No GrowlVO found for supplied Mediator: " + growl->name());
    core().removeMediator(growl->name());
    send(NotesGrowl::REMOVE_FROM_DISPLAYLIST, growl);
    if (_active.empty()) send(NotesGrowl::ALL_GROWLS_REMOVED);
}

void GrowlProxy::removeAllGrowls() {
    for (const GrowlVO& growl : std::vector(_active)) removeGrowl(growl);
}

void AbstractGrowlCommand::run(const rt::Notification& request) {
    if (isGrowlDisabled()) return logger<AbstractGrowlCommand>().info("AbstractGrowlCommand::Growl disabled");
    if (GrowlVO growl = createGrowlVO(request)) core().proxy<GrowlProxy>().addGrowl(growl);
}

}  // namespace kelo
