#include "shell/app/AssetsManagerProxy.hpp"

namespace kelo {

void MobileAssetsManagerProxy::load(AssetSet set) {
    constexpr const char* FOLDERS[] = {"externalOverlays", "newUser"};
    OnDemand& wanted = _sets[std::size_t(set)];
    if (wanted.loading) return;
    wanted.loading = rt::make<rt::Assets>();
    wanted.loading->enqueue(_embeddedAssets / FOLDERS[std::size_t(set)]);
    wanted.loading->load(this, [this, set](double progress) {
        if (progress >= 1) loaded(set);
    });
}

void MobileAssetsManagerProxy::sendWhenLoaded(AssetSet set, const rt::Note<>& note) {
    if (find(set)) return send(note);
    _sets[std::size_t(set)].waiting.push_back(note);
    load(set);
}

void MobileAssetsManagerProxy::loaded(AssetSet set) {
    OnDemand& wanted = _sets[std::size_t(set)];
    wanted.ready = wanted.loading;
    for (const rt::Note<>& note : std::exchange(wanted.waiting, {})) send(note);
}

}  // namespace kelo
