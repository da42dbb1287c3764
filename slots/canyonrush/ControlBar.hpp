#pragma once
#include "slots/engine/controlbar/ControlBarMediator.hpp"

namespace canyonrush {

using rt::Ref;

void registerControlBar(slots::ViewComponentFactory& parts);  // that of the layout and the brand

struct ControlBarSkin_canyonrush : slots::ControlBarSkin {
    ControlBarSkin_canyonrush() {
        textStyle = {.family = "FuturaLT", .size = 14, .colour = 0xFFFFFF, .bold = true};
        fontSizeForCoinSelection = fontSizeForFreeSpinCounter = 17;
        isAllPays = showsBetMax = true;
    }
};

class TabletControlBar_canyonrush : public slots::TabletControlBar {
public:
    using TabletControlBar::TabletControlBar;
    void setCoinSizes(const std::vector<double>& sizes, double current) override;

protected:
    std::string winSummary(const slots::WinVO& win) const override;
};

// The second brand's: coins at the left, larger letters, and no button for the highest bet.
struct NW_WebControlBarSkin : ControlBarSkin_canyonrush {
    NW_WebControlBarSkin() {
        textStyle.family = "GothamRnd";
        textStyle.size = fontSizeForCoinSelection = 22;
        fontSizeForFreeSpinCounter = 26;
        showsBetMax = false;
    }
};

class NW_WebControlBar_canyonrush final : public TabletControlBar_canyonrush {
public:
    using TabletControlBar_canyonrush::TabletControlBar_canyonrush;

private:
    void layout() override;
};

// Keeps all buttons off while a dialog speaks of free spins.
class ControlBarMediator_canyonrush final : public slots::ControlBarMediator {
public:
    explicit ControlBarMediator_canyonrush(Ref<slots::ControlBar> view);

private:
    void onRegister() override;
    void setButtons() override;
    void showDialog();
    void hideDialog();
    void addFreeSpins() { _view->setFreeSpinValue(data().freeSpinRemaining()); }

    bool _isDialogShown = false;
};

}  // namespace canyonrush
