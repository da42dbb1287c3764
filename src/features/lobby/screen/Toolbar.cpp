/*
 * Collects the buttons that features register, lays them out around the bonus counter and passes
 * taps back to the feature. The registered buttons live in a proxy shared through the core. The
 * mediator filters them and hands them to the view, both when it is registered and after each
 * metadata update. A tap travels the other way: the view reports the place, and the mediator looks
 * up that place's handler in the proxy. The mediator also points a new player to the first bonus,
 * using a copy of the counter.
 */
#include "features/lobby/screen/Toolbar.hpp"

#include <map>

#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "model/locale/Locale.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The buttons that features have added

namespace {

// One button per place. The map is sorted by place, and that order becomes the order in which
// setButtons() lays the buttons out.
struct ToolbarButtonsProxy : Proxy {
    static constexpr std::string_view NAME = "ToolbarButtonsProxy";
    std::map<ToolbarPlace, ToolbarButton> buttons;
};

}  // namespace

void addToolbarButton(Core& core, ToolbarButton button) {
    // The first feature to register creates the proxy. A later button for the same place replaces
    // the earlier one.
    if (!core.find<ToolbarButtonsProxy>()) core.add(make<ToolbarButtonsProxy>());
    const ToolbarPlace place = button.place;
    core.proxy<ToolbarButtonsProxy>().buttons.insert_or_assign(place, std::move(button));
}

// ---- The view

SKINNABLE(LobbyBottomToolbar, Skinned, "com.kelo.mobile.slots.nox.view.screen.lobby::LobbyBottomToolbar",
          buttonStyle, textButtonStyle, middleY, buttonGap, bonusGap, textButtonGap, logoGap);

void LobbyBottomToolbar::init() {
    applyComponentSkin(*this);
    auto veil = add(getImage(TextureId::FOOTER_MIDDLE));
    veil->setWidth(_size.width);
    // The veil is only a backdrop and must not take taps.
    veil->setTouchable(false);
    _buttons = add(make<Container>());
    bonus = add(make<BonusCountdownComponent>(_assets));
    // setButtons() measures from the counter's edges, so it has to be in place before any buttons
    // are set.
    centre(*bonus, row());
}

Ref<BonusCountdownComponent> LobbyBottomToolbar::copyBonus() const {
    auto copy = make<BonusCountdownComponent>(_assets);
    // In stage coordinates, so that the copy covers the original when it is shown outside the
    // toolbar. The caller has to add it.
    copy->setPosition(toStage(bonus->position()));
    return copy;
}

void LobbyBottomToolbar::setButtons(const std::vector<ToolbarButton>& buttons) {
    // This also removes the logo, which lives in the same container and is added again below if
    // there is room.
    _buttons->removeAll();
    double left = bonus->x() - bonusGap;
    const auto icons = std::ranges::count_if(buttons, [](auto& entry) { return entry.text.empty(); });
    // Each icon gets an equal share of the space left of the counter. With 600 to share, 4 icons
    // and a gap of 10, none may be wider than 140. Without icons the quotient isn't used.
    const double widest = left / icons - buttonGap;
    bool isLogoShown = true;
    for (const ToolbarButton& entry : buttons) {
        if (entry.text.empty()) {
            auto button = addButton(entry, buttonStyle);
            button->setIcon(getImage(entry.icon));
            // Buttons shrink but never grow, and the scale must be set before the width is read.
            // In the example a button of 200 shrinks to 140 and goes to 460, and the next one ends
            // at 450. So the first entry stands nearest to the counter.
            button->setScale(std::min(1., widest / button->width()));
            button->setX(left - button->width());
            left = button->x() - buttonGap;
            continue;
        }
        // Buttons with text go to the right of the counter and take the logo's place. In a toolbar
        // 1000 wide, starting at 600 with a gap of 20, such a button is at most 380 wide.
        ButtonStyle style = textButtonStyle;
        const double from = bonus->bounds().right() + textButtonGap;
        style.totalWidth = std::min(style.totalWidth, int(_size.width - textButtonGap - from));
        auto button = addButton(entry, style);
        button->setX(from);
        isLogoShown = false;
    }
    // Runs before the logo joins the container, as the logo is placed from the lower right corner
    // instead.
    for (const Ref<Node>& button : _buttons->children()) centreY(*button, row());
    if (!isLogoShown) return;
    auto logo = _buttons->add(getImage(TextureId::SMALL_LOBBY_LOGO));
    logo->setPosition({_size.width - logo->width() - logoGap.x, _size.height - logo->height() - logoGap.y});
}

Ref<CompatibleButton> LobbyBottomToolbar::addButton(const ToolbarButton& entry, const ButtonStyle& style) {
    auto button = _buttons->add(getScalableButton(style, entry.text));
    button->name = entry.icon;
    // The place is copied because the entry belongs to the caller's list, which is gone by the
    // time of a tap. The button is held as a plain pointer, so its own signal doesn't keep it
    // alive.
    button->sigClick.add(
        this, [this, place = entry.place, button = button.get()] { sigTapped.dispatch(place, *button); });
    return button;
}

// ---- Its mediator

LobbyBottomToolbarMediator::LobbyBottomToolbarMediator(Ref<LobbyBottomToolbar> view)
    : Mediator(NAME), _view(std::move(view)) {
    on(NotesMetaData::PROCESS_UPDATED_METADATA, &LobbyBottomToolbarMediator::offerButtons);
}

void LobbyBottomToolbarMediator::onRegister() {
    // Registered under a name of its own, which onRemove() needs to take it away again.
    core().add(make<BonusViewMediator>(_view->bonus, BONUS_NAME));
    _view->sigTapped.add(this, &LobbyBottomToolbarMediator::tapped);
    offerButtons();
    if (mayCollectFirstBonus()) loop().after(this, 1.15_s, &LobbyBottomToolbarMediator::showHint);
}

// Whether a new player is just back from the first machine and can collect the first bonus.
bool LobbyBottomToolbarMediator::mayCollectFirstBonus() const {
    constexpr int VISIT = 2;
    const auto& session = core().proxy<MobileSessionProxy>();
    const auto& allocation = core().proxy<BonusAllocationProxy>();
    // The count must be exactly 2, so a later visit doesn't bring the hint back.
    return session.isNewUser() && session.lobbyVisitedCount == VISIT &&
           allocation.bonusCounterModel->bonusAvailable() && !allocation.startedCollectProceedure &&
           core().proxy<TutorialProxy>().mayShow(TutorialType::COLLECT_BONUS);
}

void LobbyBottomToolbarMediator::showHint() {
    auto bonus = _view->copyBonus();
    // The result is checked right after sending, so the hint has to be put on the stage during
    // this call.
    send(NotesTutorial::SHOW_TUTORIAL_ARROW,
         {TutorialType::COLLECT_BONUS, gettext("tutorialCollectBonusTitle"),
          gettext("tutorialCollectBonusMessage"), bonus, &bonus->sigCounterClicked});
    if (!bonus->onStage()) return;  // the hint wasn't shown
    core().add(make<BonusViewMediator>(bonus, BonusViewMediator::HINT));
    // Tied to the core and not to this mediator, so the copy's mediator is removed even if the
    // toolbar has gone first.
    bonus->sigRemoved.once(&core(), [&core = core()] { core.removeMediator(BonusViewMediator::HINT); });
}

void LobbyBottomToolbarMediator::onRemove() {
    core().removeMediator(BONUS_NAME);
}

void LobbyBottomToolbarMediator::offerButtons() {
    std::vector<ToolbarButton> offered;
    // There is no proxy if no feature has registered a button. A button without a condition is
    // offered every time.
    if (auto* known = core().find<ToolbarButtonsProxy>())
        for (const auto& [place, button] : known->buttons)
            if (!button.isOffered || button.isOffered(core())) offered.push_back(button);
    _view->setButtons(offered);
}

void LobbyBottomToolbarMediator::tapped(ToolbarPlace place, CompatibleButton& button) {
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
    // Looked up at the time of the tap, so a button registered meanwhile for the same place
    // already answers. The place exists, since the view's buttons come from this map and nothing
    // here erases entries.
    core().proxy<ToolbarButtonsProxy>().buttons.at(place).tapped(core(), button);
}

}  // namespace kelo
