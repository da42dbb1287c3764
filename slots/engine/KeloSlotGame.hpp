#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/debug/LayoutHelper.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/sound/SoundMediator.hpp"

namespace slots {

// The base class of every game on this engine, which starts and ends the game. A game derives from it, describes
// itself, registers its main view, and is exported with SLOT_MODULE(...):
//
//     class MyGame final : public KeloSlotGame {
//         void describe(SlotContext& game) const override {
//             game.symbolIDs = {"7", "BAR", "BELL"};  // in the order of their pictures
//             game.symbolsRollingOrder = {{"7", "BAR", "BELL"}, {"BELL", "7", "BAR"}, {"BAR", "BELL", "7"}};
//             game.visibleSymbolsPerReel = 3;
//         }
//         void registerSlotComponents(ViewComponentFactory& parts, const SlotContext&) const override {
//             parts.registerComponent<ISlotGameView, MyView, SlotGameViewSkin>();
//         }
//     };
//
// The main view creates the other components and places them, from back to front:
//
//     void MyView::init() {
//         AbstractSlotComponent::init();
//         add(getScene(componentSkin<SlotGameViewSkin>().TextureBackground));
//         auto reels = add(getComponentInstanceOf<SymbolsLayer>());
//         auto wins = add(getComponentInstanceOf<WinningSymbolsLayer>());
//         wins->initChildren(reels->symbolGrid());  // both must have the same position
//         auto bar = add(getComponentInstanceOf<ControlBar>());
//         bar->setY(slotContext.gameBounds.height - bar->height());
//     }
//
// The engine provides SymbolsLayer, WinningSymbolsLayer, ControlBar, AbstractPaytable and CoinShower, and their
// mediators. To replace one of these classes or its skin, a game registers its own in `registerSlotComponents()`. To
// replace a mediator, the mediator of the main view adds the game's own in its `onRegister()`.
class KeloSlotGame : public kelo::ISlotGame {
public:
    Ref<rt::Node> createSlotView(const Ref<kelo::SlotLaunch>& launch, const Ref<rt::Assets>& assets) final;
    rt::Value getDetails() final;
    void setCommsBridge(const Ref<kelo::ICommsBridge>& bridge) final { _service->setCommsBridge(bridge); }
    bool closePaytable() final;
    void destroy() final;

    // Adds the operation "setDebugMode" for tools. Its arguments are the name of a mode and whether to switch it on;
    // it returns the SlotUILayoutHelper whose signals the tool listens to.
    rt::Value call(std::string_view operation, const std::vector<rt::Value>& arguments) final;

protected:
    virtual std::string version() const { return "1"; }
    virtual void describe(SlotContext& context) const = 0;  // sets symbols, reels and bets

    // The objects that read the server's responses and keep their data.
    virtual std::unique_ptr<const ResponseReader> makeReader() const {
        return std::make_unique<ResponseReader>();
    }
    virtual Ref<SlotDataProxy> makeDataProxy() const { return rt::make<SlotDataProxy>(); }

    // Must register at least ISlotGameView, the main view, which creates the other components.
    virtual void registerSlotComponents(ViewComponentFactory& parts, const SlotContext& context) const = 0;
    // The mediator of the main view, if the game needs one. It also adds the game's other mediators. All proxies are
    // registered before it.
    virtual Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>&) const { return {}; }
    virtual Ref<SlotSoundPlayerMediator> makeSoundMediator(const Ref<SlotSoundPlayer>& player) const {
        return rt::make<SlotSoundPlayerMediator>(player);
    }
    // Whether a layout tool can select this picture, text or button.
    virtual bool isArranged(const rt::Node&) const { return true; }

private:
    void start();
    void timeStamp(const std::string& label) const;
    void addBackgrounds();
    void showSpinForcer(bool isOn);  // on top of everything
    Ref<SlotUILayoutHelper> setDebugMode(const std::string& mode, bool isOn);

    static constexpr std::string_view CORE = "SlotFacade";
    Ref<rt::Container> _view;
    Ref<SlotContext> _context;
    Ref<IOSAssetsPack> _assets;
    Ref<ViewComponentFactory> _parts;
    Ref<SlotRequestService> _service;
    rt::Ms _startedAt{};
    Ref<SlotUILayoutHelper> _layoutHelper;  // null until a tool asks for it
    Ref<rt::Node> _spinForcer;              // null until the debug tools are on
};

}  // namespace slots
