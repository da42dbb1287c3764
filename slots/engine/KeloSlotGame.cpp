/*
 * Runs a slot game from its launch to its end. createSlotView() prepares the context, the assets
 * and the request service and returns an empty container; one frame later start() fills it with
 * the view, sets up the message core with commands, proxies and mediators, and reports to the
 * service that the game is initialised. The core is found by its fixed name, so closePaytable()
 * and the debug tools reach the same one. _context, _assets and _service exist once
 * createSlotView() has returned, but _parts only from start() on.
 */
#include "slots/engine/KeloSlotGame.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Numbers.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Number.hpp"
#include "slots/engine/Commands.hpp"
#include "slots/engine/controlbar/ControlBarMediator.hpp"
#include "slots/engine/Notes.hpp"
#include "slots/engine/paytable/Paytable.hpp"
#include "slots/engine/reels/SymbolsLayerMediator.hpp"
#include "slots/engine/spinforcer/SpinForcer.hpp"
#include "slots/engine/wins/CoinShower.hpp"
#include "slots/engine/wins/WinningSymbolsLayerMediator.hpp"

namespace slots {

// ---- The engine's own parts

static void registerParts(ViewComponentFactory& parts, const SlotContext& context) {
    // The template arguments are the type a view asks for, the class that is created for it, and
    // its skin.
    parts.registerComponent<SymbolsLayer, SymbolsLayer, SymbolsLayerSkin>();
    parts.registerComponent<WinningSymbolsLayer, WinningSymbolsLayer, WinningSymbolsLayerSkin>();
    parts.registerComponent<CoinShower, CoinShower, CoinShowerSkin>();
    parts.registerComponent<AbstractPaytable, MobilePaytable, PaytableSkin>();
    // Both bars are registered as ControlBar, so the main view asks for that type and needn't know
    // the device.
    if (context.isPhone())
        parts.registerComponent<ControlBar, PhoneControlBar, ControlBarSkin>();
    else
        parts.registerComponent<ControlBar, TabletControlBar, ControlBarSkin>();
    registerSpinForcer(parts);
}

// Searches depth first: the node itself, then its children in order. The first match wins, so a
// second part of the same type is not found. Returns an empty reference if there is none.
template <class Part>
static Ref<Part> partIn(rt::Node& node) {
    if (const auto part = dynamic_cast<Part*>(&node)) return Ref<Part>(part);
    if (const auto container = dynamic_cast<rt::Container*>(&node))
        for (const Ref<rt::Node>& child : container->children())
            if (auto part = partIn<Part>(*child)) return part;
    return {};
}

// Finds a part in the view and adds the mediator that leads it. A view without this part simply
// gets no mediator. The name must be the one Leader registers under, or the check for an existing
// mediator would miss it.
template <class Part, class Leader>
static void lead(const char* name, rt::Node& view, rt::Core& core) {
    if (core.mediator(name)) return;  // the game has added its own
    if (auto part = partIn<Part>(view)) core.add(rt::make<Leader>(part));
}

static void leadParts(rt::Node& view, rt::Core& core) {
    lead<ControlBar, ControlBarMediator>(ComponentTypes::CONTROL_BAR, view, core);
    lead<AbstractPaytable, PaytableMediator>(ComponentTypes::PAYTABLE, view, core);
    lead<CoinShower, CoinShowerMediator>(ComponentTypes::BIG_WIN_COIN_SHOWER, view, core);
    lead<SymbolsLayer, SymbolsLayerMediator>(ComponentTypes::SYMBOLS_LAYER, view, core);
    lead<WinningSymbolsLayer, WinningSymbolsLayerMediator>(ComponentTypes::WINNING_SYMBOLS_LAYER, view, core);
}

// ---- The game

// Logs how long the start has taken so far.
void KeloSlotGame::timeStamp(const std::string& label) const {
    // Cuts to whole milliseconds before converting: 1234.7 ms becomes 1234 and is logged as 1.234
    // s.
    const double seconds = std::floor((rt::loop().runMs() - _startedAt) / 1_ms) / 1000;
    kelo::logger<KeloSlotGame>().info("[TIMESTAMP] \"" + label + "\" [" + rt::numberText(seconds) + "s]");
}

// Returns an empty container at once. The game is built in it one frame later, behind the loading screen.
Ref<rt::Node> KeloSlotGame::createSlotView(const Ref<kelo::SlotLaunch>& launch,
                                           const Ref<rt::Assets>& assets) {
    // Must be set before the first timeStamp(), which subtracts it.
    _startedAt = rt::loop().runMs();
    timeStamp("CreateSlotView");
    _context = rt::make<SlotContext>(*launch);
    describe(*_context);
    // Only after describe(), which fills in the symbols, reels and bets.
    _context->check();
    // The formatter is global, so one that is already set is kept.
    if (!kelo::NUMBER_FORMATTER_INSTANCE)
        kelo::NUMBER_FORMATTER_INSTANCE = kelo::NumberFormatterBuilder().useEnglishDefaults().build();
    _assets = rt::make<IOSAssetsPack>(assets);
    _assets->registerFonts();
    // Created here and not in start(), because setCommsBridge() uses it and may be called before
    // the next frame.
    _service = rt::make<SlotRequestService>(_assets->SLOT_SKIN(), makeReader());
    _view = rt::make<rt::Container>();
    timeStamp("First registerSlotComponentSkins request");
    rt::loop().nextFrame(this, &KeloSlotGame::start);
    return _view;
}

void KeloSlotGame::start() {
    const auto renderer =
        _context->isGpu ? GameRenderingType::GFX_RENDERING : GameRenderingType::CPU_RENDERING;
    _parts = rt::make<ViewComponentFactory>(displayObjectFactoryOf(renderer), _assets, *_context);
    // The engine's parts go first, so that a game's own registration for the same type can replace
    // them.
    registerParts(*_parts, *_context);
    registerSlotComponents(*_parts, *_context);
    timeStamp("Finalising the view.");
    auto view = _parts->getComponentInstanceOf<ISlotGameView>();
    _view->add(*view.as<rt::Node>());
    if (_context->layout == SlotConfigConstants::TABLET) addBackgrounds();

    rt::Core::remove(CORE);  // left over if an earlier game was not ended properly
    rt::Core& core = rt::Core::get(CORE);
    bindCommands(core);
    core.provide(_service);
    // Proxies come before the mediators, which may look them up as soon as they are registered.
    core.add(rt::make<SlotContextProxy>(_context));
    core.add(makeDataProxy());
    core.add(rt::make<SlotStatesProxy>());
    // Must come before leadParts(): this mediator may add the game's own mediators, and lead()
    // then leaves those names alone.
    if (const auto mediator = makeViewMediator(view)) core.add(mediator);
    leadParts(*_view, core);
    core.add(makeSoundMediator(rt::make<SlotSoundPlayer>(_assets->getSounds())));
    // Needs the finished core, since showing the spin forcer also adds its mediator there.
    if (_context->isDebug) showSpinForcer(true);
    // Only on the web can the debug tools be switched on and off while the game runs.
    if (_context->layout == SlotConfigConstants::WEB)
        _service->sigAppDebugMode.add(this, &KeloSlotGame::showSpinForcer);
    timeStamp("ApplicationInitialised");
    _service->setApplicationInitialized();
}

// A game without a picture for each of its symbols can still be played, but its results can't be chosen.
void KeloSlotGame::showSpinForcer(bool isOn) {
    // Switching off only takes the spin forcer out of the view. The object is kept, and switching
    // on again shows the same one.
    if (!isOn) return _spinForcer ? _spinForcer->leave() : void();
    try {
        // If this throws, _spinForcer stays null, so the next switch-on tries again and a
        // switch-off does nothing.
        if (!_spinForcer) _spinForcer = _parts->getComponentInstanceOf<SpinForcer>();
        _view->add(*_spinForcer);
        lead<SpinForcer, SpinForcerMediator>(ComponentTypes::SPIN_FORCER, *_view, rt::Core::get(CORE));
    } catch (const rt::Error& error) {
        kelo::logger<KeloSlotGame>().error(std::string("This game has no spin forcer: ") + error.what());
    }
}

// The pictures that fill a wide screen to the left and right of the game.
void KeloSlotGame::addBackgrounds() {
    const Textures sides = _assets->getBackgrounds();
    // The pictures are used only as a pair. With any other number, the sides stay empty.
    if (sides.size() != 2) return;
    // Moved left by its own width, so that it ends where the game begins. With a picture 200 wide
    // and a game 1024 wide, the left one covers -200 to 0 and the right one starts at 1024.
    _view->add(rt::make<rt::Image>(sides[0]))->setX(-sides[0].width());
    _view->add(rt::make<rt::Image>(sides[1]))->setX(_context->gameBounds.width);
}

rt::Value KeloSlotGame::getDetails() {
    rt::Value details = ISlotGame::getDetails();
    details.set(kelo::SlotDetailKeys::SLOT_VERSION, version());
    details.set(kelo::SlotDetailKeys::ASSET_VERSION, _assets->ASSET_VERSION());
    details.set(kelo::SlotDetailKeys::COMPONENTS_VERSION, "2.0.22");
    details.set(kelo::ClientSpecificationKeys::IS_PENCE_BASED, _context->isPenceBased);
    // The key is set only when the balance is required; otherwise the details stay as the base
    // class gave them.
    if (_context->requiresPlayerBalance)
        details.set(kelo::ClientSpecificationKeys::REQUIRES_PLAYER_BALANCE, true);
    return details;
}

bool KeloSlotGame::closePaytable() {
    rt::Core& core = rt::Core::get(CORE);
    // The cast also gives null if a game has put a mediator of an unrelated class under this name.
    // The answer is then false, as it is without a paytable.
    const auto paytable = dynamic_cast<PaytableMediator*>(core.mediator(ComponentTypes::PAYTABLE));
    if (!paytable || !paytable->isOpen()) return false;
    // Bound to CommandClosePaytable, which sends CLOSE_PAYTABLE within the game.
    core.send(NotesExternal::CLOSE_PAYTABLE_EXTERNAL);
    return true;
}

// ---- Tools

rt::Value KeloSlotGame::call(std::string_view operation, const std::vector<rt::Value>& arguments) {
    // at() throws if an argument is missing. Other operations go to the base class.
    if (operation == "setDebugMode") return setDebugMode(arguments.at(0).text(), arguments.at(1).truthy());
    return ISlotGame::call(operation, arguments);
}

Ref<SlotUILayoutHelper> KeloSlotGame::setDebugMode(const std::string& mode, bool isOn) {
    if (mode != "LAYOUT_MODE") rt::fail(0, "Unknown debug mode:" + mode + ", check the harness caller");
    // Switching off a helper that was never made is no error, even before start() has run, so this
    // comes before the check of _parts.
    if (!isOn && !_layoutHelper) return {};
    // start() creates _parts, so null means that the view has not been built yet.
    if (!_parts) rt::fail(0, "Application has not been initialised yet.");
    if (!_layoutHelper)
        _layoutHelper =
            rt::make<SlotUILayoutHelper>([this](const rt::Node& element) { return isArranged(element); });
    // The helper outlives being switched off, so a tool gets the same object back each time.
    isOn ? _view->add(*_layoutHelper) : _layoutHelper->leave();
    kelo::logger<KeloSlotGame>().info("============= Debug mode " +
                                      std::string(isOn ? "enabled" : "disabled") + " ===============");
    return _layoutHelper;
}

// The checks allow for a game whose createSlotView() never ran. The core goes first, so that its
// commands and mediators are dropped before the view and the assets are closed.
void KeloSlotGame::destroy() {
    rt::Core::remove(CORE);
    if (_view) _view->close();
    if (_assets) _assets->close();
}

}  // namespace slots
