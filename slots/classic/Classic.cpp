// The game of most machines, and the first example for whoever writes another: the reels, the wins and the control bar are
// the engine's; what this file says is how they look, where they stand and what is this game's own.
#include "common/utils/Text.hpp"
#include "slots/classic/Strips.hpp"
#include "slots/engine/controlbar/ControlBar.hpp"
#include "slots/engine/KeloSlotGame.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/paytable/Paytable.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"
#include "slots/engine/wins/CoinShower.hpp"
#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace classic {

using namespace slots;

// ---- Looks: the pictures come from the package, by these names; assets/slots/classic/elements.tsv says which

struct ViewSkin : SlotGameViewSkin {
    rt::Texture reels;
    Textures frames;  // two, whose lamps take turns
    ViewSkin() { name({{"reels", &reels}, {"frames", &frames}}); }
};

struct ReelsSkin : SymbolsLayerSkin {
    ReelsSkin() {  // they land on the beats of the tune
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

// ---- The screen, from back to front

class View final : public AbstractSlotComponent, public ISlotGameView {
public:
    using AbstractSlotComponent::AbstractSlotComponent;

    void init() override {
        AbstractSlotComponent::init();
        constexpr double RIM = 28;
        const rt::Point corner = slotContext.isPhone() ? rt::Point{223, 30} : rt::Point{102, 95};
        const auto& skin = componentSkin<ViewSkin>();
        auto scene = add(getImage(skin.TextureBackground));
        scene->setY(slotContext.gameBounds.height - scene->height());  // it begins behind the lobby's bar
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
        add(getComponentInstanceOf<AbstractPaytable>());
        add(getComponentInstanceOf<CoinShower>());
    }

    Ref<rt::Clip> frame;
};

// ---- What happens: the lamps run while wins are shown. slots/engine/Notes.hpp tells what can be heard, and when

class ViewMediator final : public rt::Mediator {
public:
    explicit ViewMediator(Ref<View> view) : Mediator(ComponentTypes::MAIN_VIEW), _view(std::move(view)) {
        on(NotesComponent::NEXT_WIN_ANIMATION, &ViewMediator::runLamps);
        on(NotesComponent::SPIN_CLICKED, &ViewMediator::restLamps);
        on(NotesApplication::APPLICATION_RESET_GAME, &ViewMediator::restLamps);
    }

private:
    void runLamps() { _view->frame->play(); }
    void restLamps() { _view->frame->stop(); }

    const Ref<View> _view;
};

// ---- The game

class Classic final : public KeloSlotGame {
    void describe(SlotContext& game) const override {
        game.symbolIDs = kelo::StringTools::split(SYMBOLS, ' ');
        for (const char* strip : STRIPS)
            game.symbolsRollingOrder.push_back(kelo::StringTools::split(strip, ' '));
        game.visibleSymbolsPerReel = 3;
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
    }
    Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>& view) const override {
        return rt::make<ViewMediator>(view.as<View>());
    }
    Ref<SlotSoundPlayerMediator> makeSoundMediator(const Ref<SlotSoundPlayer>& player) const override {
        constexpr double HIGHEST_WIN = 80;  // in bets; the three sounds are for wins from 0, 5 and 20 on
        auto mediator = rt::make<SlotSoundPlayerMediator>(player, HIGHEST_WIN);
        player->setGlobalStartPosition({});  // none begins with silence that would have to be skipped
        return mediator;
    }
};

}  // namespace classic

SLOT_MODULE(classic::Classic)
