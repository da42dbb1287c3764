#include "shell/screen/GpuProxy.hpp"

#include "common/contracts/Q9Error.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "runtime/display/Stage.hpp"

namespace kelo {

void GpuProxy::initialiseAssetManager(rt::Ref<rt::Assets> assets, std::vector<rt::Path> folders) {
    _assets = std::move(assets);
    _folders = std::move(folders);
}

// Views may outlive the app's core by a moment, but nothing is loaded for them any more.
void GpuProxy::onClose() {
    if (_assets) _assets->purgeQueue();
}

void GpuProxy::startGpu() {
    rt::stage().start();
    if (std::exchange(_hasBegun, true)) return;
    for (const rt::Path& folder : _folders) _assets->enqueue(folder);
    _assets->load(this, &GpuProxy::onProgress);
}

void GpuProxy::stopGpu(DeviceOS os) {
    rt::stage().stop();
    if (os != DeviceOS::IOS || _isReady) return;
    _assets->purgeQueue();
    _hasBegun = false;
    send(NotesGpu::ASSET_MANAGER_RESET);
}

bool GpuProxy::isRunning() const {
    return rt::stage().running();
}

void GpuProxy::onProgress(double ratio) {
    send(NotesGpu::ASSET_MANAGER_PROGRESS, ratio);
    if (ratio < 1) return;
    if (!_assets->isWhole())  // the screens would lack their buttons
        return send(NotesApplication::FATAL_ERROR,
                    rt::make<Q9Error>(unsigned(rt::error::BAD_PICTURE), "The core pictures are damaged"));
    _isReady = true;
    send(NotesGpu::ASSET_MANAGER_READY);
}

}  // namespace kelo
