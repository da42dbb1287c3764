#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/spinforcer/SpinForcerReel.hpp"

// A debug tool with which testers choose the results of the next spins. The engine adds it on top of every game that
// runs in debug mode. A game may offer results that its testers need again and again:
//
//     parts.registerComponent<SpinForcerPresetsPanel, SpinForcerPresetsPanel, MyPresetsPanelSkin>();

namespace slots {

struct SpinForcerPresetsPanelSkin : AbstractSlotComponentSkin {
    rt::Texture TextureTileBackground, TextureTileAlphaBackground;
    ButtonSkin ButtonSkinDefaultButton{}, ButtonSkinDoneButton{};
    rt::TextStyle textStyle{.family = "VAGRoundedBT", .size = 20, .bold = true};
    std::size_t buttonPerRow = 4;
    double buttonGap = 15;

    // If an option has a "result" with the symbols of several reels, the tester can edit them first. The fields of
    // all other options go into the next request as they are.
    struct Option {
        std::string label;
        std::vector<std::pair<std::string, std::string>> fields;
    };
    std::vector<Option> options;

    SpinForcerPresetsPanelSkin() {
        name({{"TextureTileBackground", &TextureTileBackground},
              {"TextureTileAlphaBackground", &TextureTileAlphaBackground},
              {"ButtonSkinDefaultButton", &ButtonSkinDefaultButton},
              {"ButtonSkinDoneButton", &ButtonSkinDoneButton}});
    }
};

// Offers results that testers need again and again.
class SpinForcerPresetsPanel final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcerPresetsPanel";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;
    bool available() const { return !componentSkin<SpinForcerPresetsPanelSkin>().options.empty(); }

    rt::Signal<rt::Value> sigOnClicked;  // the chosen fields; empty if the panel was closed

private:
    void addOption(std::size_t index, rt::Point panel);
};

struct SpinForcerSkin : AbstractSlotComponentSkin {
    rt::Texture TextureTileBackground, QueueStatusBackground;
    Textures SymbolTextures;  // not shown: the symbol boxes have their own
    ButtonSkin ButtonSkinRibbonButton{}, ButtonSkinPresetsButton{}, ButtonSkinAddToQueueButton{},
        ButtonSkinRemoveFromQueueButton{}, ButtonSkinQueuePrevButton{}, ButtonSkinQueueNextButton{},
        ButtonSkinModifyButton{}, ButtonSkinClearAllButton{}, ButtonSkinCloseButton{};
    rt::TextStyle queueStyle{.family = "VAGRoundedBT", .size = 20, .colour = 0xFFFFFF, .bold = true};
    std::size_t symbolSelectorPerRow = 12;
    double symbolSelectorGap = 8, symbolSelectorScaleFactor = 0.5;
    double reelsGap = 0;          // 0: the gap of the selector
    std::size_t numberReels = 0;  // 0: as many as the game has strips

    SpinForcerSkin();
};

class SpinForcer final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcer";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    // One result for each spin: its rows from the top, each with a symbol for every reel, "A,K,Q;J,T,N".
    const std::vector<std::string>& forcedSpinQueue() const { return _forcedSpinQueue; }
    void showQueueStatus(int index);  // -1: the next spin is not forced

    rt::Signal<> sigOnClose;
    rt::Signal<rt::Value> sigCustomResultChanged;  // only for the next spin

private:
    Ref<rt::Button> addButton(rt::Container& to, const ButtonSkin& look, const char* name,
                              void (SpinForcer::*press)());
    void addButtons();
    void createSymbolsSelector();
    void createReels();
    void onSelectorClicked(SpinForcerSymbolBox& box);
    void resetSymbolsSelector();

    void addToQueue();
    void removeFromQueue();
    void modifyCurrentElement();
    void clearAll();
    void goPrevQueueElement() { goTo(_currentQueueIndex - 1); }
    void goNextQueueElement() { goTo(_currentQueueIndex + 1); }
    void goTo(int index);
    void updateQueueText();

    void setSymbolsToReels(const std::string& screen);
    std::string getSymbolsFromReels() const;
    void showPresets() { _presets->setVisible(true); }
    void onPresetsSelected(const rt::Value& preset);
    void showMainContainer() { _editor->setVisible(true); }
    void close();

    const SpinForcerSkin& skin() const { return componentSkin<SpinForcerSkin>(); }

    Ref<rt::Container> _editor, _queueStatus;
    Ref<rt::Button> _ribbon, _remove, _modify, _clear, _previous, _next;
    Ref<rt::Text> _queueText, _statusText;
    Ref<SpinForcerPresetsPanel> _presets;
    std::vector<Ref<SpinForcerSymbolBox>> _selector;
    std::vector<Ref<SpinForcerReel>> _reels;

    std::vector<std::string> _forcedSpinQueue;
    int _currentQueueIndex = -1;
    std::string _lastSymbolSelected;
};

// Gives each spin the next result of the queue.
class SpinForcerMediator final : public rt::Mediator {
public:
    explicit SpinForcerMediator(Ref<SpinForcer> view);

private:
    void onRegister() override;
    void onSpinForcerClose();
    void onCustomResultSelected(const rt::Value& result);
    void onSpinComplete();
    void updateDebugResult();

    SlotDataProxy& data() const { return core().proxy<SlotDataProxy>(); }
    const Ref<SpinForcer> _spinForcer;
    int _forcedSpinIndex = -1;  // place of the next spin's result in the queue, or -1
};

void registerSpinForcer(ViewComponentFactory& parts);

}  // namespace slots
