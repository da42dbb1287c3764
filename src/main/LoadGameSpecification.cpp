#include "main/LoadGameSpecification.hpp"

#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/amf/Amf3.hpp"
#include "runtime/file/Encoding.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

void LoadGameSpecificationCommand::load() {
    std::string address = core().proxy<MobileSessionProxy>().assetUrlResolver->getGameSpecificationUrl(
        core().proxy<PlayerProfileProxy>().gameSpecVersion());
    if (_failures) address += "?retry=" + std::to_string(_failures);
    auto loader = rt::make<CooldownURLLoader>();
    loader->retry.pauses = {1_s, 1_s, 2_s, 3_s, 4_s};  // a login outlasts a gap of ten seconds
    loader->sigComplete.once(this, &LoadGameSpecificationCommand::loaded);
    loader->sigFailed.once(
        this, [this](const LoadError& error) { failed("Failed to load GameSpec: " + error.text); });
    loader->load({.address = address});
}

void LoadGameSpecificationCommand::loaded(CooldownURLLoader& loader) {
    constexpr int MAX_RETRIES = 3;
    Ref<GameSpecificationVO> specification;
    try {
        specification = rt::amf3::read(*rt::inflated(loader.data())).as<GameSpecificationVO>();
        if (specification) {
            // The server's calls expect this version, whatever the file says.
            specification->Version = unsigned(core().proxy<PlayerProfileProxy>().gameSpecVersion());
            // This throws if records are missing.
            core().proxy<MobileGameSpecificationProxy>().setGameSpecification(specification);
        }
    } catch (const rt::Error& error) {
        specification = nullptr;
        logger<LoadGameSpecificationCommand>().info(error.what());
    }
    if (specification) return complete();
    if (++_failures > MAX_RETRIES)
        return failed("Failed to parse GameSpec after " + std::to_string(MAX_RETRIES) + " retries.");
    logger<LoadGameSpecificationCommand>().warning("Failed to parse GameSpec. " + std::to_string(_failures) +
                                                   "/" + std::to_string(MAX_RETRIES) + ". Loading again.");
    load();
}

void LoadGameSpecificationCommand::failed(const std::string& text) {
    constexpr unsigned CODE = 10000;
    endAll();
    send(NotesApplication::NON_FATAL_ERROR, rt::make<Q9Error>(CODE, text));
}

void CheckGameSpecificationVersionCommand::run() {
    if (core().proxy<PlayerProfileProxy>().gameSpecVersion() ==
        core().proxy<MobileGameSpecificationProxy>().version())
        return complete();
    send(NotesAMFService::INVALID_GAME_SPECIFICATION);
}

namespace {

class HandleInvalidGameSpecificationCommand : public rt::Simple<> {
    void run() override { send(NotesShowSlotsOverlay::SHOW_GAME_SPEC_OUT_OF_DATE_OVERLAY); }
};

}  // namespace

void bindGameSpecification(rt::Core& core) {
    core.bind<HandleInvalidGameSpecificationCommand>(NotesAMFService::INVALID_GAME_SPECIFICATION);
}

}  // namespace kelo
