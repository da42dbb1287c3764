#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/skin/Component.hpp"

namespace slots {

// Speeds, gravity and frequency are per tick, which lasts `timerSpeed`.
struct CoinShowerSkin : AbstractSlotComponentSkin {
    Textures partical_1;     // the frames of a turning coin
    rt::Texture partical_2;  // a coin that doesn't turn
    double particalFrameRate = 24;
    rt::Size activeArea{1136, 723};
    double startPositionX = 528, startPositionXRandomization = 100;
    double xVelocityInitial = 0, xVelocityRandomization = 11;
    double yVelocityInitial = -55, yVelocityRandomization = 11;
    double gravity = 2.5;
    double frequency = 0.34;  // the chance of a new coin
    rt::Ms timerSpeed = 35_ms, showerDuration = 8_s;
    bool saysBigWin = true;  // above the amount; for games that don't say it elsewhere

    // The kinds of coins, which are all equally likely. If a kind has several pictures, they are the frames of a
    // clip.
    virtual std::vector<Textures> particles() const { return {partical_1, partical_1, {partical_2}}; }

    CoinShowerSkin() { name({{"partical_1", &partical_1}, {"partical_2", &partical_2}}); }
    bool isValidSkin() const override;
};

// A fountain of coins for big wins, with the amount in the middle of the game, which counts up, longer and larger for a
// greater win. When it ends, coins in flight still fall down, and the whole amount is seen for a moment.
class CoinShower : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ICoinShower";

    CoinShower(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin);

    void startShower(double amount, double stakes);  // `stakes`: the same as a multiple of the wager
    void endShower(bool isSoft = true);              // false: coins in flight vanish at once
    bool isShowering() const { return _isShowering; }
    bool isSoftEnding() const { return !_isShowering && !_flying.empty(); }

    rt::Signal<> sigEndingComplete;  // the last coin has fallen

private:
    struct Coin {
        Ref<rt::Image> picture;
        double xVelocity = 0, yVelocity = 0, turning = 0;
    };
    const CoinShowerSkin& skin() const { return componentSkin<CoinShowerSkin>(); }
    void addWords();
    void showAmount(double amount, double stakes);
    void advance(rt::Ms elapsed);
    void launch();
    Coin makeCoin();
    void finish();

    const std::vector<Textures> _particles;
    const Ref<rt::Container> _message;  // above all coins
    const Ref<rt::Text> _amount;
    std::vector<Coin> _flying, _idle;
    bool _isShowering = false;
    double _ticks = 0;  // since the start
    rt::Id _frames = 0;
    Ref<rt::Tween> _counting;
};

class CoinShowerMediator : public rt::Mediator {
public:
    explicit CoinShowerMediator(Ref<CoinShower> view);

private:
    void onRegister() override;
    void handleSpinComplete();
    void handleSpinClicked() { _view->endShower(); }
    void handlePaytable() { _view->endShower(false); }  // it would cover the paytable

    const Ref<CoinShower> _view;
    Ref<rt::Object> _newsHold;  // the lobby's news wait until the last coin has fallen
};

}  // namespace slots
