#pragma once
#include "gallery/Page.hpp"
#include "runtime/core/Core.hpp"
#include "shell/widgets/BaseComponent.hpp"

// The messages that cover the screen, and the toasts. A button asks for one as the app's features do, through the queues.

namespace gallery {

class PopUps final : public Page {
public:
    PopUps(rt::Core& core, const kelo::CompatibleAssetsManager& assets, rt::Size size);
    void init() override;

    struct Sight {
        std::string button, picture;  // its name
    };
    static std::vector<Sight> sights();

private:
    rt::Core& _core;
    const kelo::CompatibleAssetsManager& _assets;
};

// The queues, and above the scene the layers on which they show what is asked for.
void addQueues(rt::Core& core, const rt::Ref<kelo::CompatibleAssetsManager>& assets, const rt::Path& pictures,
               rt::Size size);

}  // namespace gallery
