#pragma once
#include "slots/engine/controlbar/ControlBarMediator.hpp"

namespace canyonrush {

using rt::Ref;

// Registers the control bar for the layout and the brand.
void registerControlBar(slots::ViewComponentFactory& parts);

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

// The control bar of the second brand, which the web uses too: coins on the left, larger letters, and no bet-max
// button.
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

// Disables all buttons while a free-spin dialog is shown.
class ControlBarMediator_canyonrush final : public slots::ControlBarMediator {
public:
    explicit ControlBarMediator_canyonrush(Ref<slots::ControlBar> view);

private:
    void setButtons() override;
    void showDialog();
    void hideDialog();

    bool _isDialogShown = false;
};

}  // namespace canyonrush
