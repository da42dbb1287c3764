#pragma once
#include <array>

#include "runtime/core/Core.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"

namespace kelo {

enum class AssetSet { overlaysV2, newUser };  // pictures that few players see

// Gives the lobby's pictures to whoever builds a view. The pictures of an AssetSet are loaded when first needed.
class MobileAssetsManagerProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MobileAssetsManagerProxy";
    MobileAssetsManagerProxy(rt::Ref<CompatibleAssetsManager> assetManager, rt::Path embeddedAssets)
        : assetManager(std::move(assetManager)), embeddedAssets(std::move(embeddedAssets)) {}

    const rt::Ref<CompatibleAssetsManager> assetManager;
    const rt::Path embeddedAssets;  // with a folder for each set

    // Null until the set is loaded.
    const rt::Ref<rt::Assets>& find(AssetSet set) const { return _sets[std::size_t(set)].ready; }
    void load(AssetSet set);
    // Calls the function as soon as the set is loaded, or at once if it is.
    template <class T, class F>
    void whenLoaded(AssetSet set, T* owner, F function) {
        rt::Signal<>& sigLoaded = _sets[std::size_t(set)].sigLoaded;
        sigLoaded.once(owner, std::move(function));
        find(set) ? sigLoaded.dispatch() : load(set);
    }
    // For a command that needs the set and has run too early: the note starts it again.
    void sendWhenLoaded(AssetSet set, const rt::Note<>& note);

private:
    struct OnDemand {
        rt::Ref<rt::Assets> loading, ready;
        rt::Signal<> sigLoaded;
    };

    std::array<OnDemand, 2> _sets;
};

}  // namespace kelo
