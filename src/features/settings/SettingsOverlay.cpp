/*
 * Lays out the settings pop-up and turns taps on it into notifications. The view builds everything
 * in init() from the skin's areas and the facts it was given, and creates only the account buttons
 * that suit a guest or a signed-in player. The mediator connects the controls in onRegister(), so
 * they must exist by then; buttons that weren't created are null and are skipped. The work itself
 * is done elsewhere, by whatever is bound to the notifications. Version details come back the same
 * way and end in showVersion().
 */
#include "features/settings/SettingsOverlay.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/locale/Locale.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

// ---- The view

SKINNABLE(SettingsOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.settings::SettingsOverlayView", soundBox, accountBox, buttonColumn,
          footer, buttonStyle, connectButtonStyle, logoutButtonStyle, soundStyle, noteStyle, footerStyle,
          playerIdStyle);

void SettingsOverlayView::init() {
    BaseSlotsOverlayView::init();
    addHeading(gettext("settings.title"));
    addSound();
    addAccount();
    addButtons();
    addFooter();
}

Ref<Container> SettingsOverlayView::createBackground() {
    return SettingsBackgroundFactory.create(_assets);
}

// Has to be called before a section's other parts are added, since later children lie above
// earlier ones.
void SettingsOverlayView::addBox(const Rect& area) {
    const TiledSkin skin{.ids = {Id::SB_SETTINGS_BOX_L1, Id::SB_SETTINGS_BOX_M1, "", Id::SB_SETTINGS_BOX_L2,
                                 Id::SB_SETTINGS_BOX_M2},
                         .flipLeftToRight = true,
                         .flipTopToBottom = true};
    add(getPanel(skin, {area.width, area.height}))->setPosition({area.x, area.y});
}

void SettingsOverlayView::addSound() {
    constexpr double MARGIN = 24, GAP = 16;
    addBox(soundBox);
    auto icon = add(getImage(Id::SB_SETTINGS_ICON_SOUND));
    icon->setX(soundBox.x + MARGIN);
    addText({icon->bounds().right() + GAP, soundBox.y, soundBox.width / 2, soundBox.height}, soundStyle,
            gettext("settings.sound"));
    // The switch tells whether sound is on, the opposite of isMute. A tap only asks for a toggle
    // and names no state, so the switch must start out in agreement with the sound manager.
    soundSwitch = add(
        make<ToggleSwitchComponent>(_assets,
                                    ToggleSwitchComponent::Look{.offTexture = Id::SB_SETTINGS_SWITCH_OFF,
                                                                .onTexture = Id::SB_SETTINGS_SWITCH_ON,
                                                                .knobTexture = Id::SB_SETTINGS_SWITCH_KNOB},
                                    !_facts.isMute));
    soundSwitch->name = "sound";
    soundSwitch->setX(soundBox.right() - soundSwitch->width() - MARGIN);
    // The vertical places are set last, when the sizes of both pictures are known.
    centreY(*icon, soundBox);
    centreY(*soundSwitch, soundBox);
}

// A guest gets two buttons for connecting, anyone else a single one for logging out. The members
// of the other case stay null, which the mediator's onTap() relies on.
void SettingsOverlayView::addAccount() {
    constexpr double NOTE = 40, NOTE_GAP = 18, GAP = 12;
    addBox(accountBox);
    auto note = addText({accountBox.x, 0, accountBox.width, NOTE}, noteStyle,
                        gettext(_facts.isGuest ? "settings.saveProgress" : "settings.progressIsSaved"));
    std::vector<Ref<CompatibleButton>> buttons;
    if (_facts.isGuest) {
        buttons.push_back(facebookButton =
                              addButton(connectButtonStyle, "settings.facebook", Id::LOGIN_ICON_FB));
        buttons.push_back(hollinButton = addButton(connectButtonStyle, "settings.email", Id::LOGIN_ICON_HN));
    } else
        buttons.push_back(logoutButton = addButton(logoutButtonStyle, "settings.logout", nullptr));

    const double row = buttons[0]->height() + GAP;
    // Height of the note and the buttons together; the last button has no gap below it, so one is
    // taken off. Two buttons of height 60 give 40 + 18 + 2 * 72 - 12 = 190.
    const double height = NOTE + NOTE_GAP + row * double(buttons.size()) - GAP;
    // Centres the whole group, rounded down to a whole coordinate. In a box at 100 with height
    // 250, a group of 190 starts at 130 and its buttons at 188 and 260.
    note->setY(std::floor(accountBox.y + (accountBox.height - height) / 2));
    double y = note->y() + NOTE + NOTE_GAP;
    for (const auto& button : buttons) {
        centreX(*button, accountBox);
        // Places the button at the current y and moves y to the next row in one step.
        button->setY(std::exchange(y, y + row));
    }
}

void SettingsOverlayView::addButtons() {
    struct Row {
        // A reference to the view's member, so that the loop below fills in the member itself.
        Ref<CompatibleButton>& button;
        const char *label, *icon;
    };
    // The height of buttonColumn is the step from one button to the next, not that of the whole
    // column: with y = 100 and height = 70 the buttons stand at 100, 170, 240 and 310.
    double y = buttonColumn.y;
    for (const Row& row : {Row{mailButton, "settings.tellFriend", Id::SB_SETTINGS_ICON_MAIL},
                           {supportButton, "settings.support", Id::SB_SETTINGS_ICON_SUPPORT},
                           {termsButton, "settings.terms", Id::SB_SETTINGS_ICON_TERMS},
                           {rateButton, "settings.rate", Id::SB_SETTINGS_ICON_RATE}}) {
        row.button = addButton(buttonStyle, row.label, row.icon);
        row.button->setPosition({buttonColumn.x, std::exchange(y, y + buttonColumn.height)});
    }
}

// `label` is the key of a text, not the text itself. Without an icon the button keeps its usual
// label.
Ref<CompatibleButton> SettingsOverlayView::addButton(const ButtonStyle& style, const char* label,
                                                     const char* icon) {
    auto button = add(getScalableButton(style, gettext(label)));
    if (!icon) return button;
    constexpr double GAP = 14;  // between icon and label, which are centred together
    auto picture = getImage(icon);
    const Text& text = button->label();
    // The width of the drawn words, not of the area reserved for them, which would push the pair
    // off centre.
    const double width = text.textBounds().width;
    // In a button 300 wide, a picture of 40 and words of 120 start at (300 - 40 - 14 - 120) / 2 =
    // 63. Words of 260 would give -7, so the picture stays at the smallest margin, 14.
    const double left = std::max((button->width() - picture->width() - GAP - width) / 2, GAP);
    button->setLabelArea({0, text.y(), left + picture->width() + width + 2 * GAP, text.height()});
    button->setIcon(picture, Align::left, left);
    return button;
}

void SettingsOverlayView::addFooter() {
    constexpr double GAP = 14, ID_WIDTH = 200;
    // Moves the text to x and returns where the next item may begin. A text at 20 whose words end
    // 90 further on gives 20 + 90 + 14 = 124, so the footer adapts to the length of each
    // translation.
    auto place = [&](const Ref<Text>& text, double x) {
        text->setX(x);
        return x + text->textBounds().right() + GAP;
    };
    auto line = [&](const FontStyle& style, const std::string& text, double width) {
        return addText({0, footer.y, width, footer.height}, style, text);
    };
    double x = place(line(footerStyle, gettext("settings.playerId"), footer.width / 2), footer.x);
    x = place(line(playerIdStyle, _facts.playerId, ID_WIDTH), x);
    copyButton = add(getButton({.up = Id::SB_SETTINGS_COPY_ID_OFF,
                                .down = Id::SB_SETTINGS_COPY_ID_ON,
                                .selected = Id::SB_SETTINGS_COPY_ID_ON}));
    copyButton->name = "copy";
    // place() has already added one gap, so the button stands two gaps, or 28, after the id.
    copyButton->setX(x + GAP);
    centreY(*copyButton, footer);
    copyButton->sigClick.add(this, &SettingsOverlayView::showCopied);

    // Changes a copy, because footerStyle itself belongs to the skin and is used for the other
    // text too.
    FontStyle versionStyle = footerStyle;
    versionStyle.align = Align::right;
    version =
        line(versionStyle, gettext("settings.version", {{"version", _facts.version}}), footer.width / 3);
    version->setX(footer.right() - version->width());
    version->name = "version";
    // This text works like a button: the mediator asks for the version details when it is tapped.
    version->setTouchable(true);
}

// Only the feedback for the player, for one second. The copying is done by the command that the
// mediator calls for with the same tap.
void SettingsOverlayView::showCopied() {
    copyButton->setSelected(true);
    loop().after(this, 1_s, [this] { copyButton->setSelected(false); });
}

// ---- Its mediator

SettingsOverlayMediator::SettingsOverlayMediator(Ref<SettingsOverlayView> view)
    : BaseSlotsOverlayMediator(NAME, view), _view(std::move(view)) {
    on(NotesSettings::ON_VERSION_DETAILS_FETCHED, &SettingsOverlayMediator::showVersion);
}

void SettingsOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    // The toggle is sent before the sound is asked for, so that a player who turns the sound on
    // can hear the switch.
    _view->soundSwitch->signalToggle.add(this, [this] {
        send(NotesSettings::TOGGLE_SOUND);
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
    });
    onTap(_view->mailButton, NotesSettings::SEND_APP_BY_EMAIL);
    onTap(_view->supportButton, NotesSettings::OPEN_QUESTION_FORM);
    onTap(_view->termsButton, NotesSettings::OPEN_TERMS_AND_CONDITIONS);
    onTap(_view->rateButton, NotesSocial::RATE_APPLICATION);
    onTap(_view->copyButton, NotesDebug::COPY_USER_ID_TO_CLIPBOARD);
    // Connecting and logging out also close the pop-up, whose facts about the player would no
    // longer hold afterwards.
    onTap(_view->facebookButton, NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST, true);
    onTap(_view->hollinButton, NotesHollin::HOLLIN_CONNECT_FROM_GUEST, true);
    // The member onTap() hides the function of the same name in the namespace, so that one has to
    // be named in full.
    kelo::onTap(*_view->version, this, [this] { send(NotesSettings::FETCH_VERSION_DETAILS); });
    // Chosen once, at registration, since the service that signed the player in must also handle
    // the logout. For a guest the choice doesn't matter, because logoutButton is null.
    const bool isFacebook = core().proxy<MobileSessionProxy>().isFacebookUser();
    onTap(_view->logoutButton,
          {isFacebook ? NotesFacebook::FACEBOOK_LOGOUT : NotesHollin::HOLLIN_LOGOUT, true}, true);
}

// Plays the sound, sends the request and, if `dismisses` is set, closes the pop-up. The handler
// holds copies of its arguments, so callers may pass temporaries.
void SettingsOverlayMediator::onTap(const Ref<CompatibleButton>& button, const Notification& request,
                                    bool dismisses) {
    if (!button) return;
    button->sigClick.add(this, [=, this] {
        // While the pop-up is closing its buttons can still be hit; without this check a second
        // tap would send the request again.
        if (isDismissing()) return;
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
        send(request);
        if (dismisses) dismissOverlay(true);
    });
}

}  // namespace kelo
