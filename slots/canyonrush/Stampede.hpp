#pragma once
#include "slots/engine/skin/Component.hpp"

namespace canyonrush {

using rt::Ref;

struct BullDashingSkin : slots::AbstractSlotComponentSkin {
    slots::Textures SplashAnim, SplashAnim2, SplashAnim3;

    BullDashingSkin() {
        name({{"SplashAnim", &SplashAnim}, {"SplashAnim2", &SplashAnim2}, {"SplashAnim3", &SplashAnim3}});
    }
};

// The herd that runs over the reels which are still awaited: three, two or one of them.
class BullDashing : public slots::AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IBullDashing";

    BullDashing(slots::ViewComponentFactory& parts, Ref<slots::AbstractSlotComponentSkin> skin)
        : AbstractSlotComponent(parts, std::move(skin)) {
        setTouchable(false);
    }

    void play(int variant);  // 0 to 2; a herd that runs is not disturbed
    bool isRunning() const { return _running > 0; }

private:
    void addRow(const slots::Textures& frames, rt::Point place, std::size_t layer);  // 0: the lowest

    int _running = 0;  // rows of the herd
};

}  // namespace canyonrush
