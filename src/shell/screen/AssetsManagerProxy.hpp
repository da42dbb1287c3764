#pragma once
#include <array>

#include "runtime/core/Core.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

namespace kelo {

enum class AssetSet { overlaysV2, newUser };  // pictures that few players see

// Hands the lobby's pictures to whoever builds a view. What lies in a set of its own is loaded when it is first needed.
class MobileAssetsManagerProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MobileAssetsManagerProxy";
    MobileAssetsManagerProxy(rt::Ref<CompatibleAssetsManager> assetManager, rt::Path embeddedAssets)
        : assetManager(std::move(assetManager)), embeddedAssets(std::move(embeddedAssets)) {}

    const rt::Ref<CompatibleAssetsManager> assetManager;
    const rt::Path embeddedAssets;  // with a folder for each set

    const rt::Ref<rt::Assets>& find(AssetSet set) const {
        return _sets[std::size_t(set)].ready;
    }  // none until loaded
    void load(AssetSet set);
    // At once, or as soon as it is there.
    template <class T, class F>
    void whenLoaded(AssetSet set, T* owner, F function) {
        rt::Signal<>& sigLoaded = _sets[std::size_t(set)].sigLoaded;
        sigLoaded.once(owner, std::move(function));
        find(set) ? sigLoaded.dispatch() : load(set);
    }
    void sendWhenLoaded(AssetSet set, const rt::Note<>& note);  // a view asked for it too early

private:
    struct OnDemand {
        rt::Ref<rt::Assets> loading, ready;
        rt::Signal<> sigLoaded;
    };

    std::array<OnDemand, 2> _sets;
};

}  // namespace kelo
