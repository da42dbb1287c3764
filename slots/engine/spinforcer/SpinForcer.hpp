#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/SlotDataProxy.hpp"
#include "slots/engine/spinforcer/SpinForcerReel.hpp"

// With the debug tools on, a tester says here what the next spins show. A game whose context is in debug mode puts it on
// top of everything else; it fits the game's area on each layout:
//
//     registerSpinForcer<MySpinForcerSkin, MyPresetsPanelSkin>(parts);
//     core.add(rt::make<SpinForcerMediator>(spinForcer));

namespace slots {

struct SpinForcerPresetsPanelSkin : AbstractSlotComponentSkin {
    rt::Texture TextureTileBackground, TextureTileAlphaBackground;
    ButtonSkin ButtonSkinDefaultButton{}, ButtonSkinDoneButton{};
    rt::TextStyle textStyle;
    std::size_t buttonPerRow = 4;
    double buttonGap = 15;

    // A "result" of several reels is a screen, to be edited. Everything else goes into the next request as it stands.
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

// Screens and other results that are needed again and again.
class SpinForcerPresetsPanel final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcerPresetsPanel";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;
    bool available() const { return !componentSkin<SpinForcerPresetsPanelSkin>().options.empty(); }

    rt::Signal<rt::Value> sigOnClicked;  // what was chosen; nothing when the tester is done

private:
    void addOption(std::size_t index, rt::Point panel);
};

struct SpinForcerSkin : AbstractSlotComponentSkin {
    rt::Texture TextureTileBackground, QueueStatusBackground;
    Textures SymbolTextures;  // those that are shown belong to the boxes
    ButtonSkin ButtonSkinRibbonButton{}, ButtonSkinPresetsButton{}, ButtonSkinAddToQueueButton{},
        ButtonSkinRemoveFromQueueButton{}, ButtonSkinQueuePrevButton{}, ButtonSkinQueueNextButton{},
        ButtonSkinModifyButton{}, ButtonSkinClearAllButton{}, ButtonSkinCloseButton{};
    rt::TextStyle queueStyle;
    std::size_t symbolSelectorPerRow = 12;
    double symbolSelectorGap = 8, symbolSelectorScaleFactor = 0.5;
    double reelsGap = 0;          // 0: that of the selector
    std::size_t numberReels = 0;  // 0: as many as the game has strips

    SpinForcerSkin();
};

class SpinForcer final : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "ISpinForcer";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    // Rows from the top, each with a symbol for every reel: "A,K,Q;J,T,N".
    const std::vector<std::string>& forcedSpinQueue() const { return _forcedSpinQueue; }
    void showQueueStatus(int index);  // -1: the next spin is not forced

    rt::Signal<> sigOnClose;
    rt::Signal<rt::Value> sigCustomResultChanged;  // for the next spin alone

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

// Hands one result after the other to the spins that follow.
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
    int _forcedSpinIndex = -1;  // in the queue, for the next spin
};

template <class Skin, class PresetsSkin>
void registerSpinForcer(ViewComponentFactory& parts) {
    parts.registerComponent<SpinForcer, SpinForcer, Skin>();
    parts.registerComponent<SpinForcerReel, SpinForcerReel, SpinForcerReelSkin>();
    parts.registerComponent<SpinForcerSymbolBox, SpinForcerSymbolBox, SpinForcerSymbolBoxSkin>();
    parts.registerComponent<SpinForcerPresetsPanel, SpinForcerPresetsPanel, PresetsSkin>();
}

}  // namespace slots
