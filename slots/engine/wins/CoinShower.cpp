#include "slots/engine/wins/CoinShower.hpp"

#include "common/utils/Numbers.hpp"
#include "common/utils/Random.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/SlotDataProxy.hpp"

namespace slots {

bool CoinShowerSkin::isValidSkin() const {
    const auto kinds = particles();
    return !kinds.empty() && std::all_of(kinds.begin(), kinds.end(), [](const Textures& pictures) {
        return !pictures.empty() && pictures.front();
    });
}

CoinShower::CoinShower(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
    : AbstractSlotComponent(parts, std::move(skin)),
      _particles(this->skin().particles()),
      _message(add(rt::make<rt::Container>())),
      _amount(_message->add(getTextField({0, 220}, {}))) {
    const rt::Rect& game = slotContext.gameBounds;
    _message->setPosition({std::floor(game.width / 2), std::floor(game.height / 2) - 30});
    _message->setVisible(false);
    if (this->skin().saysBigWin) addWords();
    setTouchable(false);
}

// ---- The amount

void CoinShower::addWords() {
    constexpr rt::Size ROOM{700, 100};
    auto words =
        _message->add(getTextField(ROOM, goldenLetters(72), getCopy(SlotsGameCopyKeys::BIG_WIN), true));
    words->setPosition({-ROOM.width / 2, -125 - ROOM.height / 2});
}

void CoinShower::showAmount(double amount, double stakes) {
    constexpr double SMALL = 10, GREAT = 50;  // in stakes
    constexpr double WIDTH = 700, FIRST_SIZE = 110;
    constexpr rt::Ms SPRINGING_UP = 350_ms, BEAT = 200_ms;
    const double greatness = std::clamp((stakes - SMALL) / (GREAT - SMALL), 0., 1.);
    const rt::Ms time = 1_s + greatness * 1.5_s;
    const int decimals = amount == std::floor(amount) ? 0 : 2;
    rt::Tween::endAll(*_message);
    _counting = Ref(&countUp(*_amount, goldenLetters(160 + greatness * 30), amount, WIDTH, time,
                             [=](double coins) { return kelo::formatNumber(coins, decimals); }));
    _message->setVisible(true);
    _message->setAlpha(1);
    _message->setScale(std::min(FIRST_SIZE / _amount->style().size, 1.));
    rt::tween(*_message, SPRINGING_UP).from(rt::Prop::scale, 0).ease(rt::ease::backOut);
    rt::tween(*_message, time - SPRINGING_UP).to(rt::Prop::scale, 1).delay(SPRINGING_UP);
    rt::tween(*_message, BEAT / 2).to(rt::Prop::scale, 1.1).repeat(1).yoyo().delay(time);
}

// ---- The coins

void CoinShower::startShower(double amount, double stakes) {
    _isShowering = true;
    _ticks = 0;
    if (!_frames) _frames = onFrame(this, &CoinShower::advance);
    showAmount(amount, stakes);
}

// Coins move with each frame, so their speeds per tick are converted.
void CoinShower::advance(rt::Ms elapsed) {
    const double ticks = elapsed / skin().timerSpeed;
    const int due = int(_ticks + ticks) - int(_ticks);
    _ticks += ticks;
    if (_ticks * skin().timerSpeed >= skin().showerDuration) endShower();
    for (int i = 0; i < due && _isShowering; ++i)
        if (kelo::random() < skin().frequency) launch();

    for (std::size_t i = 0; i < _flying.size();) {
        Coin& coin = _flying[i];
        coin.picture->setX(coin.picture->x() + coin.xVelocity * ticks);
        coin.picture->setY(coin.picture->y() + (coin.yVelocity + skin().gravity * ticks / 2) * ticks);
        coin.picture->setRotation(coin.picture->rotation() + coin.turning * ticks);
        coin.yVelocity += skin().gravity * ticks;
        const bool isInside = coin.picture->x() <= skin().activeArea.width &&
                              (coin.yVelocity < 0 || coin.picture->y() <= skin().activeArea.height);
        if (isInside) {
            ++i;
            continue;
        }
        coin.picture->setVisible(false);
        _idle.push_back(coin);
        _flying.erase(_flying.begin() + std::ptrdiff_t(i));
    }
    if (!_isShowering && _flying.empty()) finish();
}

void CoinShower::endShower(bool isSoft) {
    if (std::exchange(_isShowering, false)) {
        _counting->complete();
        rt::fade(*_message, 0, 300_ms).delay(isSoft ? 300_ms : 0_ms);
    }
    if (isSoft || !_frames) return;
    for (const Coin& coin : _flying) coin.picture->setVisible(false);
    _idle.insert(_idle.end(), _flying.begin(), _flying.end());
    _flying.clear();
    finish();
}

void CoinShower::finish() {
    end(std::exchange(_frames, 0));
    sigEndingComplete.dispatch();
}

void CoinShower::launch() {
    auto around = [](double middle, double range) { return middle + (kelo::random() - 0.5) * range; };
    Coin coin = _idle.empty() ? makeCoin() : _idle.front();
    if (!_idle.empty()) _idle.erase(_idle.begin());
    coin.xVelocity = around(skin().xVelocityInitial, skin().xVelocityRandomization);
    coin.yVelocity = around(skin().yVelocityInitial, skin().yVelocityRandomization);
    coin.picture->setPosition(
        {around(skin().startPositionX, skin().startPositionXRandomization), skin().activeArea.height});
    coin.picture->setVisible(true);
    _flying.push_back(coin);
}

CoinShower::Coin CoinShower::makeCoin() {
    Coin coin{.turning = 0.16 - kelo::random() * 0.8};
    const Textures& pictures = _particles[std::size_t(kelo::randomRange(0, int(_particles.size()) - 1))];
    if (pictures.size() > 1) {
        auto clip = getMovieClip(pictures, skin().particalFrameRate);
        clip->setLoop(true);
        clip->play();
        coin.picture = clip;
    } else {
        coin.picture = getImage(pictures.front());
    }
    coin.picture->setPivot({coin.picture->width() / 2, coin.picture->height() / 2});
    return addAt(*coin.picture, indexOf(*_message)), coin;
}

CoinShowerMediator::CoinShowerMediator(Ref<CoinShower> view)
    : Mediator(ComponentTypes::BIG_WIN_COIN_SHOWER), _view(std::move(view)) {
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &CoinShowerMediator::handleSpinComplete);
    on(NotesComponent::SPIN_CLICKED, &CoinShowerMediator::handleSpinClicked);
    on(NotesComponent::SKIP_WIN_ANIMATIONS, &CoinShowerMediator::handleSpinClicked);
    on(NotesComponent::PAYTABLE_BUTTON_CLICKED, &CoinShowerMediator::handlePaytable);
}

void CoinShowerMediator::onRegister() {
    _view->sigEndingComplete.add(this, [this] { _newsHold = nullptr; });
}

void CoinShowerMediator::handleSpinComplete() {
    const SpinResponseVO& spin = *core().proxy<SlotDataProxy>().lastSpinResult();
    if (!spin.isBigWin) return;
    _newsHold = core().service<SlotRequestService>()->holdNews();
    _view->startShower(spin.grossWin, spin.grossWin / spin.wager);
}

}  // namespace slots
