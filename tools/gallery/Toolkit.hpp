#pragma once
#include "gallery/Page.hpp"
#include "shell/widgets/Toggles.hpp"

// The parts that the lobby's views are made of, in the brand's skin. All of them can be touched.

namespace gallery {

class Toolkit final : public Page {
public:
    Toolkit(rt::Ref<kelo::CompatibleAssetsManager> assets, rt::Size size);
    void init() override;

private:
    using Exhibit = void (Toolkit::*)(Container& card);

    void showLargeButtons(Container& card);
    void showSmallButtons(Container& card);
    void showPictureButtons(Container& card);
    void showIcons(Container& card);
    void showStates(Container& card);
    void showSheen(Container& card);
    void showPanels(Container& card);
    void showToggles(Container& card);
    void showTabs(Container& card);
    void showCounter(Container& card);
    void showSparkles(Container& card);
    void showRewards(Container& card);

    kelo::ButtonStyle wide(kelo::ButtonStyle style) const;  // widens the button to fill a card
    rt::Ref<kelo::CompatibleButton> addButton(Container& card, double y, const kelo::ButtonStyle& style,
                                              std::string_view text);

    const rt::Ref<kelo::CompatibleAssetsManager> _assets;
    const kelo::CompatibleDisplayFactory _make;
};

}  // namespace gallery
