#include "slots/canyonrush/GameView.hpp"

#include "runtime/loop/Loop.hpp"

namespace canyonrush {

void SlotGameView_canyonrush::init() {
    AbstractSlotComponent::init();
    const bool isPhone = slotContext.isPhone(), isWeb = slotContext.layout == slots::SlotConfigConstants::WEB;
    const auto& skin = componentSkin<SlotGameViewSkin_canyonrush>();

    _day.background = add(getScene(skin.TextureBackground));
    _night.background = add(getScene(skin.TextureBackgroundBonus));
    _day.reelBackground = add(getImage(skin.TextureReelBackground));
    _night.reelBackground = add(getImage(skin.TextureReelBackgroundBonus));
    symbolsLayer = add(getComponentInstanceOf<slots::SymbolsLayer>());
    bullDashing = add(getComponentInstanceOf<BullDashing>());
    _day.foreground = add(getImage(skin.TextureForeground));
    _night.foreground = add(getImage(skin.TextureForegroundBonus));
    if (isWeb) addAllPaysSigns();
    if (!isPhone) addMeters();
    winningSymbolsLayer = add(getComponentInstanceOf<slots::WinningSymbolsLayer>());
    winningSymbolsLayer->initChildren(symbolsLayer->symbolGrid());
    multi = add(getComponentInstanceOf<MultiLayer>());
    multi->initChildren(symbolsLayer->symbolGrid());
    banner = getComponentInstanceOf<TextWin>();
    if (!isPhone) add(banner)->setPosition({std::floor(slotContext.gameBounds.width / 2), isWeb ? 2. : 0.});
    controlBar = add(getComponentInstanceOf<slots::ControlBar>());
    controlBar->setY(slotContext.gameBounds.height - controlBar->height());
    payTable = add(getComponentInstanceOf<slots::AbstractPaytable>());
    coinShower = add(getComponentInstanceOf<slots::CoinShower>());
    bonusGame = add(getComponentInstanceOf<BonusGame_canyonrush>());

    const double scale = isPhone ? 0.85 : isWeb ? 1.2 : 1;
    for (const Look& look : {_day, _night}) {
        look.background->setY(isPhone ? 0 : -20);
        if (isWeb) place(*look.background, {.scale = scale, .y = -20});
        place(*look.foreground, {.scale = scale, .y = isPhone ? -8. : 58.});
        place(*look.reelBackground, {.scale = scale, .y = isPhone ? 7. : 73.});
        look.foreground->setTouchable(false);
    }
    place(*symbolsLayer, {.scale = scale, .right = isPhone ? 6. : 7., .y = isPhone ? 9. : 78.});
    winningSymbolsLayer->setScale(scale);
    winningSymbolsLayer->setPosition(symbolsLayer->position());  // so that frames surround the symbols
    multi->setScale(scale);
    multi->setPosition(symbolsLayer->position());
    bullDashing->setScale(scale);
    bullDashing->setPosition(isPhone ? rt::Point{504, 180} : rt::Point{439, 290});
    _nightParts.insert(_nightParts.end(), {_night.background, _night.reelBackground, _night.foreground});
    for (const Ref<rt::Node>& part : _nightParts) {
        part->setVisible(false);
        part->setAlpha(0);
    }
}

void SlotGameView_canyonrush::place(rt::Node& node, const Place& place) const {
    node.setScale(place.scale);
    node.setPosition(
        {std::floor(slotContext.gameBounds.width / 2) - std::floor(node.width() / 2) + place.right, place.y});
}

void SlotGameView_canyonrush::addAllPaysSigns() {
    const rt::Texture& texture = componentSkin<SlotGameViewSkin_canyonrush>().TextureAllPays;
    if (!texture) return;
    const rt::Rect& game = slotContext.gameBounds;
    for (double x : {-5., game.width - texture.width() + 7})
        add(getImage(texture))->setPosition({x, (game.height - texture.height()) / 2});
}

// ---- Day and night: one fades into the other

void SlotGameView_canyonrush::addMeters() {
    const rt::TextStyle style{.family = "akaPosse", .size = 30, .colour = 0xFFFFFF, .bold = true};
    const auto& skin = componentSkin<SlotGameViewSkin_canyonrush>();
    auto addMeter = [&](const rt::Texture& texture, double x) {
        constexpr double TOP = 12, TEXT_TOP = 18;
        auto meter = add(getImage(texture));
        meter->setPosition({x, TOP});
        auto text = add(getTextField({230, 60}, style, "0", true));
        text->setPosition({x - (230 - meter->width()) / 2, TOP + TEXT_TOP});
        _nightParts.insert(_nightParts.end(), {meter, text});
        return text;
    };
    _won = addMeter(skin.TextureBonusMeters, 675);
    _spins = addMeter(skin.TextureSpinMeter, 145);
}

void SlotGameView_canyonrush::showNight(bool isNight) {
    constexpr rt::Ms DUSK = 700_ms;
    if (std::exchange(_isNight, isNight) == isNight) return;
    for (const Ref<rt::Node>& part : _nightParts) {
        auto fade = slots::getTween(*part, DUSK);
        fade->to(rt::Prop::alpha, isNight ? 1 : 0).ease(rt::ease::linear);
        if (isNight)
            part->setVisible(true);
        else
            fade->sigDone.add(part.get(), [part = part.get()] { part->setVisible(false); });
        fade->play();
    }
}

void SlotGameView_canyonrush::updateSpin(int count) {
    if (_spins) _spins->setText(std::to_string(count));
}

void SlotGameView_canyonrush::updateAcc(double amount) {
    if (_won) _won->setText(slots::shortAmount(amount));
}

// ---- The stampede

void SlotGameView_canyonrush::showBullDashing(int variant, rt::Ms length) {
    bullDashing->play(variant);
    if (_shaking) return;
    _shaking = onFrame(this, [this] { shake(!_isAside); });
    rt::loop().after(this, length, [this] {
        end(std::exchange(_shaking, 0));
        shake(false);
    });
}

// Moves each part by a different distance to one side of its place, or back again.
void SlotGameView_canyonrush::shake(bool isAside) {
    if (std::exchange(_isAside, isAside) == isAside) return;
    const double way = isAside ? 1 : -1;
    auto move = [way](rt::Node& node, rt::Point step) {
        node.setPosition({node.x() + way * step.x, node.y() + way * step.y});
    };
    const double down = slotContext.isPhone() ? 0 : 1;
    for (const Look& look : {_day, _night}) {
        move(*look.foreground, {2, -down});
        move(*look.reelBackground, {2, down});
    }
    move(*symbolsLayer, {-4, -2 * down});
}

}  // namespace canyonrush
