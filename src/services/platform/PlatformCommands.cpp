#include "services/platform/PlatformCommands.hpp"

namespace kelo {

void InitMobilePlatformAPICommand::run(Ref<BaseMobilePlatformDetails> details) {
    auto& platform = core().proxy<console::PlatformProxy>();
    Ref<IPlatformAPI> api = PlatformFactory::create(details);
    const String idPrefix = platform.configuration["id_prefix"].toText();
    if (idPrefix.isNone())
        rt::fail(0,
                 "Missing `id_prefix` clientVar. Needs to be set to the initial value of the KeloProfileId. "
                 "ie `Slots` in `Slots|Facebook|2222`");
    PlatformId::setEnvironment(idPrefix, *details->platformType);
    platform.initialise(api);
}

void ResetMobilePlatformAPICommand::run() {
    core().proxy<console::PlatformProxy>().reset();
}

}  // namespace kelo
