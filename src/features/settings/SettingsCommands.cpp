/*
 * Opens the settings pop-up and carries out requests made from it, such as copying the player's
 * id, opening the operator's pages or writing an e-mail. The commands keep nothing between runs:
 * they read the session, the profile and the other proxies afresh each time. Most end in a call to
 * the app or the native tools, while the version details go back as a notification that the pop-up
 * listens for. registerSettings() ties the commands to their notifications and describes the
 * rating message, which has no command class here.
 */
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/Register.hpp"
#include "features/settings/SettingsOverlay.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/app/App.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/value/Json.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/sound/Sounds.hpp"
#include "texture_ids.hpp"

namespace kelo {

namespace {

// The id by which the operator's support finds a player. The player's other ids must not be shown: whoever knows them
// could sign in as that guest.
std::string publicPlayerId(const rt::Core& core) {
    // The pop-up, the clipboard and the support form all get their id here, so they can't
    // disagree. The profile must be loaded, since it is used without a check.
    return core.proxy<PlayerProfileProxy>().playerProfile()->ThirdPartyId;
}

// The facts are read once, when the pop-up is created. The view doesn't ask the proxies itself, so
// a later change doesn't reach it through them.
class ShowSettingsOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return SettingsOverlayMediator::NAME; }
    OverlayVO createOverlayVO(const rt::Notification&) override {
        auto& session = core().proxy<MobileSessionProxy>();
        return rt::make<SettingsOverlayMediator>(rt::make<SettingsOverlayView>(
            assets(), SettingsOverlayView::Facts{.isGuest = session.isGuestUser(),
                                                 .isMute = core().proxy<SoundManagerProxy>().mute(),
                                                 .playerId = publicPlayerId(core()),
                                                 .version = session.appVersion.version()}));
    }
};

class CopyUserIdToClipboardCommand : public rt::Simple<> {
    void run() override { rt::app().setClipboard(publicPlayerId(core())); }
};

// Shows the app's version and what the latest slot has reported about itself, except for what only the lobby needs.
class FetchVersionDetailsCommand : public rt::Simple<> {
    void run() override {
        // Details with these keys are left out of the text. A key that isn't listed is shown, so a
        // new one that only the lobby needs has to be added here.
        constexpr std::string_view FOR_THE_LOBBY[] = {
            SlotDetailKeys::CORE_VERSION, SlotDetailKeys::COMPONENTS_VERSION,
            ClientSpecificationKeys::IS_PENCE_BASED, ClientSpecificationKeys::REQUIRES_PLAYER_BALANCE};
        std::string details = gettext("settings.version",
                                      {{"version", core().proxy<MobileSessionProxy>().appVersion.version()}});
        // Adds a line such as "key: value" for each remaining detail. Before any slot has reported
        // something, there is nothing to add and the version stands alone.
        for (const auto& [key, value] : core().proxy<MobileActiveSlotModuleProxy>().latestDetails().members())
            if (!std::count(std::begin(FOR_THE_LOBBY), std::end(FOR_THE_LOBBY), key))
                details += "\n" + key + ": " + value.toText();
        // SettingsOverlayMediator listens for this and shows the text.
        send(NotesSettings::ON_VERSION_DETAILS_FETCHED, details);
    }
};

// ---- Pages of the operator

class OpenQuestionFormCommand : public rt::Simple<> {
    // Opens the support page with the player's details attached, so that the player needn't type
    // them. They travel as JSON in Base64, which anyone who sees the address can decode: only what
    // may be shown belongs in this map.
    void run() override {
        auto& session = core().proxy<MobileSessionProxy>();
        const auto& tools = *core().proxy<ToolsExtProxy>().tools;
        const rt::Value player = rt::Value::map({{"Player ID", publicPlayerId(core())},
                                                 {"App version", session.appVersion.version()},
                                                 {"Device", tools.getDeviceModel()},
                                                 {"System", session.osVersion}});
        const std::string address = session.getExternalParam("supportAddress");
        // The configured address may already have a query. "form" becomes "form?player=...", but
        // "form?lang=en" becomes "form?lang=en&player=...".
        const bool hasQuery = std::find(address.begin(), address.end(), '?') != address.end();
        // Base64 can contain "+", "/" and "=", which have meanings of their own in an address,
        // hence the percent encoding on top.
        rt::app().openAddress(address + (hasQuery ? "&" : "?") + "player=" +
                              rt::http::percentEncoded(rt::toBase64(rt::asBytes(rt::json::write(player)))));
    }
};

class OpenTermsAndConditionsCommand : public rt::Simple<> {
    void run() override {
        // Opened just as configured; unlike the support form, this page is told nothing about the
        // player.
        rt::app().openAddress(core().proxy<MobileSessionProxy>().getExternalParam("termsAddress"));
    }
};

// ---- Friends

class SendAppByEmailCommand : public rt::Simple<> {
    void run() override {
        const auto& tools = core().proxy<ToolsExtProxy>().tools;
        // Lower case makes the comparison independent of how the device spells its manufacturer.
        // Amazon devices get the plain text, all others the HTML.
        const bool isPlain = StringTools::toLowerCase(tools->getDeviceManufacturer()) == "amazon";
        tools->sendEmail(gettext(isPlain ? "_sendAppPlainText" : "_sendAppHtmlText"),
                         gettext("_sendAppSubject"));
    }
};

}  // namespace

// Needs to run before the first of these notifications is sent, or nothing here will answer it.
void registerSettings(rt::Core& core) {
    core.bind<ShowSettingsOverlayCommand>(NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY);
    core.bind<CopyUserIdToClipboardCommand>(NotesDebug::COPY_USER_ID_TO_CLIPBOARD);
    core.bind<FetchVersionDetailsCommand>(NotesSettings::FETCH_VERSION_DETAILS);
    core.bind<OpenQuestionFormCommand>(NotesSettings::OPEN_QUESTION_FORM);
    core.bind<OpenTermsAndConditionsCommand>(NotesSettings::OPEN_TERMS_AND_CONDITIONS);
    core.bind<SendAppByEmailCommand>(NotesSettings::SEND_APP_BY_EMAIL);
    // A description is enough for this pop-up. Its action sends the same notification as the
    // rating button in the settings, so both ways lead to the same handling.
    bindMessages(core, {{.note = NotesShowSlotsOverlay::SHOW_RATE_ME_OVERLAY.name,
                         .message = {.title = "rateUs.title",
                                     .text = "rateUs.message",
                                     .action = "rateUs.rate",
                                     .close = "rateUs.later",
                                     .icon = TextureId::POPUP_GFX_RATE_US_STARS},
                         .action = rt::Notification(NotesSocial::RATE_APPLICATION),
                         .name = "RateUsOverlay"}});
}

}  // namespace kelo
