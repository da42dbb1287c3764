#include "shell/sound/Sounds.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "runtime/sound/Sound.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/app/GpuProxy.hpp"

namespace kelo {

void LoadCoreSoundsCommand::run() {
    const auto& assets = core().proxy<GpuProxy>().assetManager();
    assets->enqueue(core().proxy<MobileSessionProxy>().assetUrlResolver->soundsFolder() / "core");
    assets->load(assets.get(), [](double) {});
}

void StopAllSoundsCommand::run() {
    rt::mixer().stopAll();
}

namespace {

class PlaySFXCommand : public rt::Simple<std::string> {
    void run(std::string name) override {
        const auto& assets = core().proxy<GpuProxy>().assetManager();
        if (rt::Ref<rt::Sound> sound = assets->sound(name)) sound->play();
    }
};

}  // namespace

void registerSounds(rt::Core& core) {
    core.bind<PlaySFXCommand>(notifications::NotesSound::PLAY_SFX_SOUND);
}

}  // namespace kelo
