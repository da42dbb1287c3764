#pragma once
#include "gallery/Page.hpp"
#include "runtime/core/Core.hpp"
#include "shell/widgets/BaseComponent.hpp"

// A page with a button for each pop-up and toast, which opens it through the queues, as the app's features do.

namespace gallery {

class PopUps final : public Page {
public:
    PopUps(rt::Core& core, const kelo::CompatibleAssetsManager& assets, rt::Size size);
    void init() override;

    struct Sight {
        std::string button, picture;  // the button's label; the picture's name
    };
    static std::vector<Sight> sights();

private:
    rt::Core& _core;
    const kelo::CompatibleAssetsManager& _assets;
};

// Adds the queues of pop-ups and toasts, and the layers above the scene on which these appear.
void addQueues(rt::Core& core, const rt::Ref<kelo::CompatibleAssetsManager>& assets, const rt::Path& pictures,
               rt::Container& scene);

}  // namespace gallery
