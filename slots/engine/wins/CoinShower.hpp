#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/skin/Component.hpp"

namespace slots {

// Measures are those of a tick.
struct CoinShowerSkin : AbstractSlotComponentSkin {
    Textures partical_1;     // a coin that turns
    rt::Texture partical_2;  // and one that doesn't
    double particalFrameRate = 24;
    rt::Size activeArea{1136, 723};
    double startPositionX = 528, startPositionXRandomization = 100;
    double xVelocityInitial = 0, xVelocityRandomization = 11;
    double yVelocityInitial = -55, yVelocityRandomization = 11;
    double gravity = 2.5;
    double frequency = 0.34;  // the chance of another coin
    rt::Ms timerSpeed = 35_ms, showerDuration = 8_s;

    // The kinds of coins, each as likely as the others. Of several pictures: they turn.
    virtual std::vector<Textures> particles() const { return {partical_1, partical_1, {partical_2}}; }

    CoinShowerSkin() { name({{"partical_1", &partical_1}, {"partical_2", &partical_2}}); }
    bool isValidSkin() const override;
};

// A fountain of coins for big wins, with what has been won in the middle of the game. Ended, it lets those in flight
// fall.
class CoinShower : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ICoinShower";

    CoinShower(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin);

    void startShower(double amount);
    void hideAmount();
    void endShower(bool isSoft = true);  // or else those in flight vanish
    bool isShowering() const { return _isShowering; }
    bool isSoftEnding() const { return !_isShowering && !_flying.empty(); }

    rt::Signal<> sigEndingComplete;  // the last coin has fallen

private:
    struct Coin {
        Ref<rt::Image> picture;
        double xVelocity = 0, yVelocity = 0, turning = 0;
    };
    const CoinShowerSkin& skin() const { return componentSkin<CoinShowerSkin>(); }
    void advance(rt::Ms elapsed);
    void launch();
    Coin makeCoin();
    void finish();

    const std::vector<Textures> _particles;
    const Ref<rt::Text> _amount;  // above all coins
    std::vector<Coin> _flying, _idle;
    bool _isShowering = false;
    double _ticks = 0;  // since the start
    rt::Id _frames = 0;
};

class CoinShowerMediator : public rt::Mediator {
public:
    explicit CoinShowerMediator(Ref<CoinShower> view);

private:
    void onRegister() override;
    void handleSpinComplete();
    void handleSpinClicked() { _view->endShower(); }
    void handlePaytable() { _view->hideAmount(); }  // which would lie on it

    const Ref<CoinShower> _view;
    Ref<rt::Object> _newsHold;  // until the last coin has fallen
};

}  // namespace slots
