#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/debug/LayoutHelper.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/sound/SoundMediator.hpp"

namespace slots {

// The start and the end of every game on this engine. A game derives from it, says what it is and which component is its
// main view, and is named in SLOT_MODULE(...):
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
// The main view makes the others and puts them in their places, the lowest first:
//
//     void MyView::init() {
//         AbstractSlotComponent::init();
//         add(getImage(componentSkin<SlotGameViewSkin>().TextureBackground));
//         auto reels = add(getComponentInstanceOf<SymbolsLayer>());
//         auto wins = add(getComponentInstanceOf<WinningSymbolsLayer>());
//         wins->initChildren(reels->symbolGrid());  // and it stands where the reels do
//         auto bar = add(getComponentInstanceOf<ControlBar>());
//         bar->setY(slotContext.gameBounds.height - bar->height());
//     }
//
// SymbolsLayer, WinningSymbolsLayer, ControlBar, AbstractPaytable and CoinShower are the engine's, and it leads them. A
// game that wants another one, or another skin, registers that; one that leads a part in a way of its own adds the
// mediator in that of its main view.
class KeloSlotGame : public kelo::ISlotGame {
public:
    Ref<rt::Node> createSlotView(const Ref<kelo::SlotLaunch>& launch, const Ref<rt::Assets>& assets) final;
    rt::Value getDetails() final;
    void setCommsBridge(const Ref<kelo::ICommsBridge>& bridge) final { _service->setCommsBridge(bridge); }
    bool closePaytable() final;
    void destroy() final;

    // Also "setDebugMode", for tools: the name of a mode and whether it is on. It gives what reports to them.
    rt::Value call(std::string_view operation, const std::vector<rt::Value>& arguments) final;

protected:
    virtual std::string version() const { return "1"; }
    virtual void describe(SlotContext& context) const = 0;  // its symbols, reels and bets

    // How it reads the server's answers, and what it keeps of them.
    virtual std::unique_ptr<const ResponseReader> makeReader() const {
        return std::make_unique<ResponseReader>();
    }
    virtual Ref<SlotDataProxy> makeDataProxy() const { return rt::make<SlotDataProxy>(); }

    // At least ISlotGameView, which makes the others.
    virtual void registerSlotComponents(ViewComponentFactory& parts, const SlotContext& context) const = 0;
    // It leads the main view and adds the game's other mediators. The core has all its proxies by then.
    virtual Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>&) const { return {}; }
    virtual Ref<SlotSoundPlayerMediator> makeSoundMediator(const Ref<SlotSoundPlayer>& player) const {
        return rt::make<SlotSoundPlayerMediator>(player);
    }
    // Which of its pictures, texts and buttons a tool can arrange.
    virtual bool isArranged(const rt::Node&) const { return true; }

private:
    void start();
    void addBackgrounds();
    Ref<SlotUILayoutHelper> setDebugMode(const std::string& mode, bool isOn);

    static constexpr std::string_view CORE = "SlotFacade";
    Ref<rt::Container> _view;
    Ref<SlotContext> _context;
    Ref<IOSAssetsPack> _assets;
    Ref<ViewComponentFactory> _parts;
    Ref<SlotRequestService> _service;
    Ref<SlotUILayoutHelper> _layoutHelper;  // once it was wanted
};

}  // namespace slots
