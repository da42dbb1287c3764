#include "slots/engine/wins/CoinShower.hpp"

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

void CoinShower::startShower() {
    _isShowering = true;
    _ticks = 0;
    if (!_frames) _frames = onFrame(this, &CoinShower::advance);
}

// Coins move with the frames, not with the ticks in which they are measured.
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
    _isShowering = false;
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
        auto clip = getMovieClip(pictures, int(skin().particalFrameRate));
        clip->setLoop(true);
        clip->play();
        coin.picture = clip;
    } else {
        coin.picture = getImage(pictures.front());
    }
    coin.picture->setPivot({coin.picture->width() / 2, coin.picture->height() / 2});
    return add(coin.picture), coin;
}

CoinShowerMediator::CoinShowerMediator(Ref<CoinShower> view)
    : Mediator(ComponentTypes::BIG_WIN_COIN_SHOWER), _view(std::move(view)) {
    on(NotesComponent::FINAL_REEL_SPIN_COMPLETE, &CoinShowerMediator::handleSpinComplete);
    on(NotesComponent::SPIN_CLICKED, &CoinShowerMediator::handleSpinClicked);
    on(NotesComponent::SKIP_WIN_ANIMATIONS, &CoinShowerMediator::handleSpinClicked);
}

void CoinShowerMediator::handleSpinComplete() {
    if (core().proxy<SlotDataProxy>().lastSpinResult()->isBigWin) _view->startShower();
}

}  // namespace slots
