// The game that most machines play, and the first example to read before you write another. The engine provides the
// reels, the wins and the control bar. This file says how they look, where they are, and what only this game has.
#include "common/utils/Text.hpp"
#include "slots/classic/Strips.hpp"
#include "slots/engine/controlbar/ControlBar.hpp"
#include "slots/engine/KeloSlotGame.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/paytable/Paytable.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/wins/CoinShower.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace classic {

using namespace slots;

// ---- Skins. assets/slots/classic/elements.tsv says which pictures belong to these names

struct ViewSkin : SlotGameViewSkin {
    rt::Texture reels;
    Textures frames;  // two pictures with different lamps lit
    ViewSkin() { name({{"reels", &reels}, {"frames", &frames}}); }
};

struct ReelsSkin : SymbolsLayerSkin {
    ReelsSkin() {  // the reels land on the beats of the music
        reelAnimationDesiredTotalDuration = 2.75_s;
        reelAnimationStopDelay = 350_ms;
    }
};

struct WinsSkin : WinningSymbolsLayerSkin {
    WinsSkin() {
        symbolAnimationFPS = 18;
        meterLift = 18;
    }
};

// ---- The paytable. Its first page says what the symbols pay at the present bet, in the order of PAYS

class PayPages final : public MobilePaytable {
public:
    using MobilePaytable::MobilePaytable;

    void init() override {
        MobilePaytable::init();
        constexpr std::uint32_t WINE = 0x2E0A10, GOLD = 0xFFC500, CREAM = 0xFFF4DC, PALE_GOLD = 0xFFE07A;
        rt::TextStyle style{.family = "LeagueSpartan-Black", .align = rt::Align::right, .outline = WINE};
        for (int i = 0; i < int(std::size(PAYS)); ++i) {
            const rt::Point card{52. + i % 3 * 268, 100. + i / 3 * 131};
            for (int row = 0; row < 3; ++row) {  // for five, four and three symbols
                style.size = row ? 27 : 30;
                style.colour = row ? CREAM : GOLD;
                _pays.push_back(write({card.x + 136, card.y + 12 + 34 * row, 110, 38}, style));
            }
        }
        _note =
            write({52, 498, 368, 26},
                  {.family = "ProximaNova-Bold", .size = 20, .colour = PALE_GOLD, .align = rt::Align::right});
    }

    void showPays(double bet) {
        for (std::size_t i = 0; i < _pays.size(); ++i)
            _pays[i]->setText(shortAmount(PAYS[i / 3].pays[2 - i % 3] * bet / std::size(LINES)));
        _note->setText("This is what a bet of " + shortAmount(bet) + " pays.");
    }

private:
    void layout() override { putCloseButtonOnPage(); }
    Ref<rt::Text> write(const rt::Rect& place, const rt::TextStyle& style) {
        auto text = _strip->add(getTextField({place.width, place.height}, style, "", true));
        text->setPosition(_pages.front()->position() + rt::Point{place.x, place.y});
        return text;
    }

    std::vector<Ref<rt::Text>> _pays;
    Ref<rt::Text> _note;
};

// ---- The screen, from back to front

class View final : public AbstractSlotComponent, public ISlotGameView {
public:
    using AbstractSlotComponent::AbstractSlotComponent;

    void init() override {
        AbstractSlotComponent::init();
        constexpr double RIM = 28;
        const rt::Point corner = slotContext.isPhone() ? rt::Point{223, 30} : rt::Point{102, 95};
        const auto& skin = componentSkin<ViewSkin>();
        add(getScene(skin.TextureBackground));
        add(getImage(skin.reels))->setPosition(corner);
        auto reels = add(getComponentInstanceOf<SymbolsLayer>());
        reels->setPosition(corner);
        frame = add(rt::make<rt::Clip>(skin.frames, 2.5));
        frame->setPosition({corner.x - RIM, corner.y - RIM});
        frame->setTouchable(false);
        frame->stop();
        if (skin.TextureLogoImage) add(getImage(skin.TextureLogoImage))->setPosition({162, 2});
        auto wins = add(getComponentInstanceOf<WinningSymbolsLayer>());
        wins->initChildren(reels->symbolGrid());
        wins->setPosition(corner);
        auto bar = add(getComponentInstanceOf<ControlBar>());
        bar->setY(slotContext.gameBounds.height - bar->height());
        paytable = add(getComponentInstanceOf<AbstractPaytable>()).as<PayPages>();
        add(getComponentInstanceOf<CoinShower>());
    }

    Ref<rt::Clip> frame;
    Ref<PayPages> paytable;
};

// ---- Behaviour: the lamps blink while wins are shown, and the paytable follows the bet. slots/engine/Notes.hpp
// explains the notifications of a spin

class ViewMediator final : public rt::Mediator {
public:
    explicit ViewMediator(Ref<View> view) : Mediator(ComponentTypes::MAIN_VIEW), _view(std::move(view)) {
        on(NotesComponent::NEXT_WIN_ANIMATION, &ViewMediator::runLamps);
        on(NotesComponent::SPIN_CLICKED, &ViewMediator::restLamps);
        on(NotesApplication::APPLICATION_RESET_GAME, &ViewMediator::restLamps);
        on(NotesComponent::PAYTABLE_BUTTON_CLICKED, &ViewMediator::showPays);
    }

private:
    void runLamps() { _view->frame->play(); }
    void restLamps() { _view->frame->stop(); }
    void showPays() { _view->paytable->showPays(core().proxy<SlotDataProxy>().coinSize()); }

    const Ref<View> _view;
};

// ---- The game

class Classic final : public KeloSlotGame {
    void describe(SlotContext& game) const override {
        game.symbolIDs = kelo::StringTools::split(SYMBOLS, ' ');
        for (const char* strip : STRIPS)
            game.symbolsRollingOrder.push_back(kelo::StringTools::split(strip, ' '));
        game.visibleSymbolsPerReel = ROWS;
    }

    std::unique_ptr<const ResponseReader> makeReader() const override {
        PayTable table;
        for (const auto& line : LINES) table.betLines.emplace_back(std::begin(line), std::end(line));
        return std::make_unique<ResponseReader>(table);
    }

    void registerSlotComponents(ViewComponentFactory& parts, const SlotContext&) const override {
        parts.registerComponent<ISlotGameView, View, ViewSkin>();
        parts.registerComponent<SymbolsLayer, SymbolsLayer, ReelsSkin>();
        parts.registerComponent<WinningSymbolsLayer, WinningSymbolsLayer, WinsSkin>();
        parts.registerComponent<AbstractPaytable, PayPages, PaytableSkin>();
    }
    Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>& view) const override {
        return rt::make<ViewMediator>(view.as<View>());
    }
    Ref<SlotSoundPlayerMediator> makeSoundMediator(const Ref<SlotSoundPlayer>& player) const override {
        constexpr double HIGHEST_WIN = 80;  // in bets; the three win sounds start at 0, 5 and 20 bets
        auto mediator = rt::make<SlotSoundPlayerMediator>(player, HIGHEST_WIN);
        player->setGlobalStartPosition({});  // these sounds don't begin with silence that must be skipped
        return mediator;
    }
};

}  // namespace classic

SLOT_MODULE(classic::Classic)
