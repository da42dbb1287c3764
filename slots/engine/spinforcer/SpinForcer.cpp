#include "slots/engine/spinforcer/SpinForcer.hpp"

#include "common/utils/Text.hpp"
#include "runtime/display/Layout.hpp"
#include "slots/engine/Notes.hpp"

namespace slots {

using kelo::StringTools::split;

static constexpr double MARGIN = 8;

void registerSpinForcer(ViewComponentFactory& parts) {
    parts.registerComponent<SpinForcer, SpinForcer, SpinForcerSkin>();
    parts.registerComponent<SpinForcerReel, SpinForcerReel, SpinForcerReelSkin>();
    parts.registerComponent<SpinForcerSymbolBox, SpinForcerSymbolBox, SpinForcerSymbolBoxSkin>();
    parts.registerComponent<SpinForcerPresetsPanel, SpinForcerPresetsPanel, SpinForcerPresetsPanelSkin>();
}

static bool isReelSetting(const rt::Value& preset) {
    return preset["result"].text().find(',') != std::string::npos;
}

// ---- Presets

void SpinForcerPresetsPanel::init() {
    AbstractSlotComponent::init();
    setVisible(false);
    if (!available()) return;
    constexpr rt::Size PANEL{700, 300};
    const auto& skin = componentSkin<SpinForcerPresetsPanelSkin>();
    constexpr std::uint32_t BLACK = 0, GREY = 0x333333;
    skin.require({"ButtonSkinDefaultButton", "ButtonSkinDoneButton"});
    const rt::Rect game{0, 0, slotContext.gameBounds.width, slotContext.gameBounds.height};
    add(rt::make<rt::Image>(rt::Size{game.width, game.height}, BLACK))->setAlpha(0.8);
    auto panel = add(rt::make<rt::Image>(PANEL, GREY));
    rt::centre(*panel, game);
    for (std::size_t i = 0; i < skin.options.size(); ++i) addOption(i, panel->position());
    auto done = add(getButton(skin.ButtonSkinDoneButton));
    rt::centreX(*done, panel->bounds());
    done->setY(panel->bounds().bottom() - done->height() - skin.buttonGap);
    done->sigClick.add(this, [this] { sigOnClicked.dispatch({}); });
}

void SpinForcerPresetsPanel::addOption(std::size_t index, rt::Point panel) {
    constexpr std::uint32_t WHITE = 0xFFFFFF, RED = 0xFF0000;
    const auto& skin = componentSkin<SpinForcerPresetsPanelSkin>();
    const auto& [label, fields] = skin.options[index];
    rt::Value preset = rt::Value::map();
    for (const auto& [name, value] : fields) preset.set(name, value);

    auto button = add(getButton(skin.ButtonSkinDefaultButton));
    const double gap = skin.buttonGap, column = double(index % skin.buttonPerRow),
                 row = double(index / skin.buttonPerRow);
    button->setPosition(
        {panel.x + gap + (button->width() + gap) * column, panel.y + gap + (button->height() + gap) * row});
    rt::TextStyle style = skin.textStyle;
    style.colour = isReelSetting(preset) ? WHITE : RED;
    button->setText(label, style);
    button->sigClick.add(this, [this, preset] { sigOnClicked.dispatch(preset); });
}

// ---- The forcer

SpinForcerSkin::SpinForcerSkin() {
    name({{"TextureTileBackground", &TextureTileBackground},
          {"QueueStatusBackground", &QueueStatusBackground},
          {"SymbolTextures", &SymbolTextures},
          {"ButtonSkinRibbonButton", &ButtonSkinRibbonButton},
          {"ButtonSkinPresetsButton", &ButtonSkinPresetsButton},
          {"ButtonSkinAddToQueueButton", &ButtonSkinAddToQueueButton},
          {"ButtonSkinRemoveFromQueueButton", &ButtonSkinRemoveFromQueueButton},
          {"ButtonSkinQueuePrevButton", &ButtonSkinQueuePrevButton},
          {"ButtonSkinQueueNextButton", &ButtonSkinQueueNextButton},
          {"ButtonSkinModifyButton", &ButtonSkinModifyButton},
          {"ButtonSkinClearAllButton", &ButtonSkinClearAllButton},
          {"ButtonSkinCloseButton", &ButtonSkinCloseButton}});
}

void SpinForcer::init() {
    AbstractSlotComponent::init();
    for (const auto& property : skin().properties())
        if (property.name != "SymbolTextures") skin().require({property.name});
    _ribbon = addButton(*this, skin().ButtonSkinRibbonButton, "force spins", &SpinForcer::showMainContainer);
    _queueStatus = add(rt::make<rt::Container>());
    _queueStatus->setX(_ribbon->width());
    auto plate = _queueStatus->add(getImage(skin().QueueStatusBackground));
    _statusText = _queueStatus->add(getTextField({85, 30}, skin().queueStyle, "0 / 0"));
    rt::centre(*_statusText, plate->bounds());
    _queueStatus->setVisible(false);

    _editor = add(rt::make<rt::Container>());
    _editor->setVisible(false);
    auto background = _editor->add(getImage(skin().TextureTileBackground));
    spread(*background);
    background->setHeight(slotContext.gameBounds.height);
    _presets = getComponentInstanceOf<SpinForcerPresetsPanel>();
    _presets->sigOnClicked.add(this, &SpinForcer::onPresetsSelected);
    createSymbolsSelector();
    addButtons();
    createReels();
    _editor->add(*_presets);  // on top
    updateQueueText();
}

Ref<rt::Button> SpinForcer::addButton(rt::Container& to, const ButtonSkin& look, const char* name,
                                      void (SpinForcer::*press)()) {
    auto button = to.add(getButton(look));
    button->name = name;
    button->sigClick.add(this, press);
    return button;
}

void SpinForcer::addButtons() {
    auto add = [&](const ButtonSkin& look, const char* name, void (SpinForcer::*press)()) {
        return addButton(*_editor, look, name, press);
    };
    auto presets = add(skin().ButtonSkinPresetsButton, "presets", &SpinForcer::showPresets);
    auto append = add(skin().ButtonSkinAddToQueueButton, "add", &SpinForcer::addToQueue);
    _remove = add(skin().ButtonSkinRemoveFromQueueButton, "remove", &SpinForcer::removeFromQueue);
    _modify = add(skin().ButtonSkinModifyButton, "modify", &SpinForcer::modifyCurrentElement);
    _clear = add(skin().ButtonSkinClearAllButton, "clear", &SpinForcer::clearAll);
    double y = _selector.back()->bounds().bottom() + 2 * MARGIN;
    for (const auto& button : {presets, append, _remove, _modify, _clear}) {
        button->setPosition({MARGIN, y});
        y += button->height() + MARGIN;
    }
    presets->setEnabled(_presets->available());

    auto end = add(skin().ButtonSkinCloseButton, "close", &SpinForcer::close);
    _previous = add(skin().ButtonSkinQueuePrevButton, "previous", &SpinForcer::goPrevQueueElement);
    _queueText = _editor->add(getTextField({160, 40}, skin().queueStyle));
    _next = add(skin().ButtonSkinQueueNextButton, "next", &SpinForcer::goNextQueueElement);
    double x = MARGIN;
    for (const Ref<rt::Node>& part :
         {Ref<rt::Node>(end), Ref<rt::Node>(_previous), Ref<rt::Node>(_queueText), Ref<rt::Node>(_next)}) {
        part->setPosition({x, slotContext.gameBounds.height - end->height() - MARGIN});
        x += part->width() + MARGIN;
    }
}

void SpinForcer::createSymbolsSelector() {
    for (std::size_t i = 0; i < slotContext.symbolIDs.size(); ++i) {
        auto box = _selector.emplace_back(_editor->add(getComponentInstanceOf<SpinForcerSymbolBox>()));
        box->setCurrentSymbolName(slotContext.symbolIDs[i]);
        box->setScale(skin().symbolSelectorScaleFactor);
        box->name = "pick " + slotContext.symbolIDs[i];
        const double pitch = box->width() + skin().symbolSelectorGap;
        box->setPosition({MARGIN + pitch * double(i % skin().symbolSelectorPerRow),
                          MARGIN + pitch * double(i / skin().symbolSelectorPerRow)});
        box->sigClick.add(this, [this, box = box.get()] { onSelectorClicked(*box); });
    }
}

void SpinForcer::createReels() {
    rt::Point place{_remove->bounds().right() + 4 * MARGIN, _selector.back()->bounds().bottom() + 2 * MARGIN};
    const auto& strips = slotContext.symbolsRollingOrder;
    const double gap = skin().reelsGap > 0 ? skin().reelsGap : skin().symbolSelectorGap,
                 room = _next->y() - MARGIN - place.y;
    for (std::size_t i = 0; i < (skin().numberReels ? skin().numberReels : strips.size()); ++i) {
        auto reel = _reels.emplace_back(_editor->add(getComponentInstanceOf<SpinForcerReel>()));
        reel->setSequence(i < strips.size() ? strips[i] : slotContext.symbolIDs);
        reel->setPosition(place);
        reel->setScale(std::min(room / reel->height(), 1.));
        place.x += reel->width() + gap;
        reel->sigClicked.add(this, [this, reel = reel.get()](std::size_t cell) {
            if (!_lastSymbolSelected.empty()) reel->setSymbol(cell, _lastSymbolSelected);
        });
    }
}

void SpinForcer::onSelectorClicked(SpinForcerSymbolBox& box) {
    resetSymbolsSelector();
    box.setSelection(true);
    _lastSymbolSelected = box.currentSymbolName();
}

void SpinForcer::resetSymbolsSelector() {
    _lastSymbolSelected.clear();
    for (const auto& box : _selector) box->setSelection(false);
}

// ---- The queue

void SpinForcer::addToQueue() {
    _forcedSpinQueue.push_back(getSymbolsFromReels());
    _currentQueueIndex = int(_forcedSpinQueue.size()) - 1;
    updateQueueText();
}

void SpinForcer::removeFromQueue() {
    _forcedSpinQueue.erase(_forcedSpinQueue.begin() + _currentQueueIndex);
    goTo(std::min(_currentQueueIndex, int(_forcedSpinQueue.size()) - 1));
}

void SpinForcer::modifyCurrentElement() {
    _forcedSpinQueue.at(std::size_t(_currentQueueIndex)) = getSymbolsFromReels();
}

void SpinForcer::clearAll() {
    _forcedSpinQueue.clear();
    goTo(-1);
    resetSymbolsSelector();
    sigCustomResultChanged.dispatch({});
}

void SpinForcer::goTo(int index) {
    _currentQueueIndex = index;
    updateQueueText();
    if (index >= 0) return setSymbolsToReels(_forcedSpinQueue[std::size_t(index)]);
    for (const auto& reel : _reels) reel->reset();
}

void SpinForcer::updateQueueText() {
    const int count = int(_forcedSpinQueue.size());
    _queueText->setText("queue: " + std::to_string(_currentQueueIndex + 1) + " / " + std::to_string(count));
    for (const auto& button : {_remove, _modify, _clear}) button->setEnabled(count > 0);
    _previous->setEnabled(_currentQueueIndex > 0);
    _next->setEnabled(_currentQueueIndex + 1 < count);
}

void SpinForcer::showQueueStatus(int index) {
    _queueStatus->setVisible(index >= 0);
    _statusText->setText(std::to_string(index + 1) + " / " + std::to_string(_forcedSpinQueue.size()));
}

// ---- The screen that is edited

std::string SpinForcer::getSymbolsFromReels() const {
    std::string screen;
    for (std::size_t row = 0; row < std::size_t(slotContext.visibleSymbolsPerReel); ++row)
        for (const auto& reel : _reels)
            screen += (reel != _reels.front() ? "," : row > 0 ? ";" : "") + reel->symbol(row);
    return screen;
}

void SpinForcer::setSymbolsToReels(const std::string& screen) {
    const auto rows = split(screen, ';');
    for (std::size_t row = 0; row < std::size_t(slotContext.visibleSymbolsPerReel); ++row) {
        const auto symbols = row < rows.size() ? split(rows[row], ',') : std::vector<std::string>();
        for (std::size_t reel = 0; reel < _reels.size(); ++reel) {
            const bool isKnown = reel < symbols.size() && !symbols[reel].empty();
            _reels[reel]->setSymbol(row, isKnown ? symbols[reel] : "-1");
        }
    }
}

void SpinForcer::onPresetsSelected(const rt::Value& preset) {
    _presets->setVisible(false);
    if (!preset.isMap()) return;
    if (isReelSetting(preset)) return setSymbolsToReels(preset["result"].text());
    _editor->setVisible(false);
    sigCustomResultChanged.dispatch(preset);
}

void SpinForcer::close() {
    _editor->setVisible(false);
    sigOnClose.dispatch();
}

// ---- The mediator

SpinForcerMediator::SpinForcerMediator(Ref<SpinForcer> view)
    : Mediator(ComponentTypes::SPIN_FORCER), _spinForcer(std::move(view)) {
    // FINAL_REEL_SPIN_COMPLETE would be too late: by then, an automatic free spin has already sent its request.
    on(NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM, &SpinForcerMediator::onSpinComplete);
}

void SpinForcerMediator::onRegister() {
    _spinForcer->sigOnClose.add(this, &SpinForcerMediator::onSpinForcerClose);
    _spinForcer->sigCustomResultChanged.add(this, &SpinForcerMediator::onCustomResultSelected);
}

void SpinForcerMediator::onSpinForcerClose() {
    _forcedSpinIndex = 0;
    updateDebugResult();
    send(NotesComponent::SPIN_FORCER_CLOSED);
}

void SpinForcerMediator::onCustomResultSelected(const rt::Value& result) {
    data().customResult = result;
    send(NotesComponent::SPIN_FORCER_CLOSED);
}

// A spin with a custom result has not used a result of the queue.
void SpinForcerMediator::onSpinComplete() {
    if (data().customResult.isMap())
        data().customResult = {};
    else if (_forcedSpinIndex >= 0)
        ++_forcedSpinIndex;
    updateDebugResult();
}

void SpinForcerMediator::updateDebugResult() {
    const auto& queue = _spinForcer->forcedSpinQueue();
    if (_forcedSpinIndex >= int(queue.size())) _forcedSpinIndex = -1;
    data().debugResult = _forcedSpinIndex < 0 ? "" : queue[std::size_t(_forcedSpinIndex)];
    _spinForcer->showQueueStatus(_forcedSpinIndex);
}

}  // namespace slots
