#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/debug/LayoutHelper.hpp"
#include "slots/engine/skin/Component.hpp"
#include "slots/engine/sound/SoundMediator.hpp"

namespace slots {

// The start and the end of every game on this engine. A game derives from it, says what it is, which components play
// its parts and which mediators lead them, and is named in SLOT_MODULE(...):
//
//     class MyGame final : public KeloSlotGame {
//         std::string version() const override { return "1"; }
//         void describe(SlotContext& game) const override {
//             game.symbolIDs = {"7", "BAR", "BELL"};  // in the order of their pictures
//             game.symbolsRollingOrder = {{"7", "BAR", "BELL"}, {"BELL", "7", "BAR"}, {"BAR", "BELL", "7"}};
//             game.visibleSymbolsPerReel = 3;
//         }
//         void registerSlotComponents(ViewComponentFactory& parts, const SlotContext&) const override {
//             parts.registerComponent<ISlotGameView, MyView, SlotGameViewSkin>();
//             parts.registerComponent<SymbolsLayer, SymbolsLayer, SymbolsLayerSkin>();
//             parts.registerComponent<WinningSymbolsLayer, WinningSymbolsLayer, MyWinsSkin>();
//         }
//         Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>& view) const override {
//             return rt::make<MyMediator>(view.as<MyView>());
//         }
//     };
//
// The main view makes the others and puts them in their places, the lowest first:
//
//     void MyView::init() {
//         AbstractSlotComponent::init();
//         add(getImage(componentSkin<SlotGameViewSkin>().TextureBackground));
//         reels = add(getComponentInstanceOf<SymbolsLayer>());
//         wins = add(getComponentInstanceOf<WinningSymbolsLayer>());
//         wins->initChildren(reels->symbolGrid());  // and it stands where the reels do
//     }
//
// and its mediator adds theirs: core().add(rt::make<SymbolsLayerMediator>(_view->reels)) and so on, in onRegister().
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
    virtual std::string version() const = 0;
    virtual void describe(SlotContext& context) const = 0;  // its symbols, reels and bets

    // How it reads the server's answers, and what it keeps of them.
    virtual std::unique_ptr<const ResponseReader> makeReader() const {
        return std::make_unique<ResponseReader>();
    }
    virtual Ref<SlotDataProxy> makeDataProxy() const { return rt::make<SlotDataProxy>(); }

    // ISlotGameView is the one that the engine makes itself; it makes the others.
    virtual void registerSlotComponents(ViewComponentFactory& parts, const SlotContext& context) const = 0;
    // It leads the main view and adds the other mediators. The core is complete by then, but for the sounds.
    virtual Ref<rt::Mediator> makeViewMediator(const Ref<ISlotGameView>& view) const = 0;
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
