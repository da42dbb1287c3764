#pragma once
#include "runtime/core/Core.hpp"
#include "slots/canyonrush/Results.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"

namespace canyonrush {

struct MultiLayerSkin : slots::AbstractSlotComponentSkin {
    rt::Texture TexturesMultiIcon2X, TexturesMultiIcon3X;

    MultiLayerSkin() {
        name({{"TexturesMultiIcon2X", &TexturesMultiIcon2X}, {"TexturesMultiIcon3X", &TexturesMultiIcon3X}});
    }
};

// Puts badges such as "2X" on the wilds that multiply the win of a free spin. It lies over the reels, with the same
// position and scale.
class MultiLayer : public slots::AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IMultiLayer";

    MultiLayer(slots::ViewComponentFactory& parts, Ref<slots::AbstractSlotComponentSkin> skin)
        : AbstractSlotComponent(parts, std::move(skin)) {
        setTouchable(false);
    }

    void initChildren(slots::SymbolsLayer::Grid grid) { _grid = std::move(grid); }
    void show(const std::vector<WildMultiplier>& wilds);  // for two seconds
    void hide() { removeAll(); }

private:
    slots::SymbolsLayer::Grid _grid;
};

class MutliLayerMediator : public rt::Mediator {
public:
    explicit MutliLayerMediator(Ref<MultiLayer> view);

private:
    void showMultipliers();
    void hideMultipliers() { _view->hide(); }

    const Ref<MultiLayer> _view;
};

}  // namespace canyonrush
