#pragma once
#include "common/contracts/Device.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/display/Assets.hpp"

namespace kelo {

// Starts and stops the drawing together with the app, and loads the core pictures. On iOS, an unfinished load is
// thrown away when the app leaves the foreground, and starts again when the app is back.
class GpuProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "GpuProxy";

    void initialiseAssetManager(rt::Ref<rt::Assets> assets, std::vector<rt::Path> folders);
    void startGpu();
    void stopGpu(DeviceOS os);
    bool isRunning() const;

    const rt::Ref<rt::Assets>& assetManager() const { return _assets; }
    bool assetManagerReady() const { return _isReady; }

protected:
    void onClose() override;

private:
    void onProgress(double ratio);

    rt::Ref<rt::Assets> _assets;
    std::vector<rt::Path> _folders;
    bool _hasBegun = false, _isReady = false;  // whether loading the core pictures has begun, and ended
};

}  // namespace kelo
