#include "shell/screen/AssetsManagerProxy.hpp"

namespace kelo {

void MobileAssetsManagerProxy::load(AssetSet set) {
    constexpr const char* FOLDERS[] = {"externalOverlays", "newUser"};
    OnDemand& wanted = _sets[std::size_t(set)];
    if (wanted.loading) return;
    wanted.loading = rt::make<rt::Assets>();
    wanted.loading->enqueue(embeddedAssets / FOLDERS[std::size_t(set)]);
    wanted.loading->load(this, [this, set](double progress) {
        if (progress < 1) return;
        OnDemand& wanted = _sets[std::size_t(set)];
        wanted.ready = wanted.loading;
        wanted.sigLoaded.dispatch();
    });
}

void MobileAssetsManagerProxy::sendWhenLoaded(AssetSet set, const rt::Note<>& note) {
    whenLoaded(set, this, [this, note] { send(note); });
}

}  // namespace kelo
