#pragma once
#include "model/awards/Rewards.hpp"
#include "model/player/Balance.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// Shows the operator's presents of one kind: a row for each, and their total. It fills the screen, and appears when
// its backdrop is loaded.
class ComplimentaryOverlay : public BaseSlotsOverlayView {
public:
    ComplimentaryOverlay(const CompatibleAssetsManager& assets, ShowCompOverlayVO presents)
        : BaseSlotsOverlayView(assets), presents(std::move(presents)) {}
    void init() override;
    void show() override {}  // appear() does it, later
    rt::Tween* hide() override;
    void appear(const rt::Texture& backdrop);  // an empty texture: no backdrop
    virtual const char* backdropId() const = 0;

    const ShowCompOverlayVO presents;

    rt::Rect panelBox, listBox, totalBox;
    int rowHeight = 0, rowGap = 0;
    rt::Point amountSize;                             // size of the plate at the end of a row
    int totalLabelX = 0, totalIconX = 0, totalX = 0;  // the middles of the total's parts
    rt::Point collectMiddle;
    FontStyle titleStyle, dateStyle, amountStyle, totalLabelStyle, totalStyle;

protected:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override;
    virtual void addPanels() = 0;
    virtual rt::Ref<rt::Node> createIcon(bool isLarge) const = 0;
    virtual std::string format(double amount) const = 0;

private:
    void giveRoom();
    rt::Ref<rt::Container> createRow(const CompVO& comp) const;
    void addTotal();

    std::vector<rt::Ref<rt::Container>> _rows;
    rt::Ref<rt::Text> _total;
    double _growth = 1;  // scale of the backdrop, which ends at the panel
};

class ComplimentaryCoinsOverlay final : public ComplimentaryOverlay {
public:
    ComplimentaryCoinsOverlay(const CompatibleAssetsManager& assets, ShowCompOverlayVO presents);

private:
    const char* backdropId() const override { return "bgBonus"; }
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    void addPanels() override;
    rt::Ref<rt::Node> createIcon(bool isLarge) const override;
    std::string format(double amount) const override;
};

class ComplimentaryVipOverlay final : public ComplimentaryOverlay {
public:
    using ComplimentaryOverlay::ComplimentaryOverlay;

private:
    const char* backdropId() const override { return "bgPoints"; }
    void addPanels() override;
    rt::Ref<rt::Node> createIcon(bool isLarge) const override;
    std::string format(double amount) const override;
};

class ComplimentaryOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    // The balance doesn't show `coins` before the player collects them; null for other presents. The next startup item
    // waits while the mediator keeps `startupItem`.
    ComplimentaryOverlayMediator(const char* name, const rt::Ref<ComplimentaryOverlay>& view,
                                 rt::Ref<WithheldCoins> coins, rt::Ref<rt::Object> startupItem)
        : BaseSlotsOverlayMediator(name, view),
          _view(view),
          _coins(std::move(coins)),
          _startupItem(std::move(startupItem)) {}
    void onRegister() override;
    void onRemove() override;

private:
    void onSigAction() override;

    const rt::Ref<ComplimentaryOverlay> _view;
    const rt::Ref<rt::Assets> _pictures = rt::make<rt::Assets>();
    rt::Ref<WithheldCoins> _coins;
    rt::Ref<rt::Object> _startupItem;
};

}  // namespace kelo
