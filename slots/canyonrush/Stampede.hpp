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

// A herd of bulls that runs over the reels that have not stopped yet: three, two or one.
class BullDashing : public slots::AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IBullDashing";

    BullDashing(slots::ViewComponentFactory& parts, Ref<slots::AbstractSlotComponentSkin> skin)
        : AbstractSlotComponent(parts, std::move(skin)) {
        setTouchable(false);
    }

    void play(int variant);  // 0 to 2: over three, two or one reels; ignored while a herd runs
    bool isRunning() const { return _running > 0; }

private:
    void addRow(const slots::Textures& frames, rt::Point place, std::size_t layer);  // 0: at the back

    int _running = 0;  // how many rows of the herd are running
};

}  // namespace canyonrush
