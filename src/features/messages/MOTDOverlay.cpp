#include "features/messages/MOTDOverlay.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/Register.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/player/PlayerPayload.hpp"
#include "runtime/app/App.hpp"
#include "runtime/object/Log.hpp"
#include "services/loads/ContentLoad.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

using namespace rt;

static constexpr const char* MEDIATOR = "MOTDOverlayMediator";

// ---- The view

SKINNABLE(MOTDOverlayView, BaseSlotsOverlayView, "com.kelo.mobile.slots.nox.view.motd::MOTDOverlayView");

void MOTDOverlayView::init() {
    BaseSlotsOverlayView::init();
    add(*closeButton);  // above the picture
}

Size MOTDOverlayView::shownSize() const {
    constexpr double ROOM = 0.9;  // how much of the stage the picture may take
    const Size full = _picture->texture().size();
    const double scale = std::min(
        {1., ROOM * stageDimensions.width / full.width, ROOM * stageDimensions.height / full.height});
    return {std::floor(full.width * scale), std::floor(full.height * scale)};
}

Ref<Container> MOTDOverlayView::createBackground() {
    auto background = make<Container>();
    // This panel is invisible: it would show through the picture's transparent parts.
    background->add(make<Image>(shownSize()))->setAlpha(0);
    return background;
}

Ref<CompatibleButton> MOTDOverlayView::createActionButton() {
    constexpr double PRESSED = 0.98;
    auto image = make<Image>(_picture->texture());
    image->setWidth(shownSize().width);
    image->setHeight(shownSize().height);
    auto button = make<Button>(Button::Faces{image}, Button::Feedback{.scaleWhenDown = PRESSED});
    button->name = "message";
    return button;
}

// ---- Loading the messages

void MobileLoadMOTDDataCommand::begin() {
    auto& session = core().proxy<MobileSessionProxy>();
    const bool isGameControl = session.useGameControl();
    if (session.isNewUser() || core().mediator(MEDIATOR)) return complete();
    core().proxy<MOTDProxy>().shouldShowMOTDs = true;
    const auto player = playerPayload(core());
    auto load = make<ContentLoad<ControlMessageData>>(
        ContentRequest{
            .address = session.assetUrlResolver->getMotdServiceUrl(),
            .player = isGameControl ? player->serialiseForRequest() : player->serialiseForMOTDRequest(),
            .log = "[MOTDDataService] "},
        [parser = QuarryV6MOTDJsonParser(core().proxy<LocaleProxy>().primaryLocaleCode(), isGameControl)](
            std::string_view text) { return parser.parse(text); });
    load->sigComplete.once(this, [this](const ControlMessageData& data) {
        core().proxy<MOTDProxy>().setMessages(data.messages);
        complete();
    });
    load->sigError.once(this, [this](const std::string& reason) {
        logger<MobileLoadMOTDDataCommand>().warning("No messages of the day: " + reason);
        complete();
    });
    load->load();
}

// ---- Showing the messages

namespace {

bool mayShowMessages(const Core& core) {
    return core.proxy<MobileSessionProxy>().isLoggedIn() &&
           !core.proxy<MobileActiveSlotModuleProxy>().isActiveSlot() &&
           !isPlaying(core.proxy<ViewStateProxy>().gameState());
}

}  // namespace

void DisplayMOTDMessagesCommand::run() {
    auto& proxy = core().proxy<MOTDProxy>();
    const bool wasSentAway =
        core().proxy<ApplicationStatusProxy>().deactivatedState != DeactivatedState::NONE;
    if (!proxy.shouldShowMOTDs || wasSentAway || !mayShowMessages(core())) return;
    proxy.shouldShowMOTDs = false;
    MOTDProxy::Messages messages;
    if (!core().proxy<MetaDataProxy>().hasFlag(FlagTypes::FINANCIAL_MOTD_SUPPRESSED))
        messages = proxy.getActiveFinancialMessages();
    for (const auto& message : proxy.getActiveMessages()) messages.push_back(message);
    send(NotesShowSlotsOverlay::SHOW_MOTD_OVERLAY, messages);
}

namespace {

// Shows the first message once its picture has loaded. Closing it shows the next; tapping the picture ends the series.
class ShowMOTDMessageOverlayCommand : public Async<std::any> {
    void run(std::any messages) override {
        _messages = std::any_cast<MOTDProxy::Messages>(messages);
        showNext();
    }
    void showNext() {
        endAll();
        if (_messages.empty() || !mayShowMessages(core())) return complete();
        _message = _messages[0];
        _messages.erase(_messages.begin());
        _picture = pictureOf(*_message);
        if (_picture->isHere()) return show();
        _picture->sigHere.once(this, &ShowMOTDMessageOverlayCommand::show);
        _picture->sigFailed.once(this, &ShowMOTDMessageOverlayCommand::showNext);
    }
    void show() {
        if (!mayShowMessages(core())) return complete();
        auto view = make<MOTDOverlayView>(*core().proxy<MobileAssetsManagerProxy>().assetManager, _picture,
                                          _messages.empty() ? nullptr : pictureOf(*_messages[0]));
        core().proxy<OverlayProxy>().addOverlay(make<BaseSlotsOverlayMediator>(
            MEDIATOR, view, Notification(NotesApplication::EXECUTE_MOTD_CLICK_NOTIFICATION, _message),
            Notification(NotesShowSlotsOverlay::SHOW_MOTD_OVERLAY, _messages)));
        core().proxy<MOTDProxy>().countShown(*_message);
        complete();
    }
    static Ref<Picture> pictureOf(const IControlMessage& message) {
        return Pictures::get(MobileAssetURLResolver::completed(message.getImageUrl()));
    }

    MOTDProxy::Messages _messages;  // still to be shown after `_message`
    Ref<IControlMessage> _message;
    Ref<Picture> _picture;
};

// ---- Opening what a message leads to

class ExecuteMOTDClickNotificationCommand : public Simple<Ref<IControlMessage>> {
    void run(Ref<IControlMessage> message) override {
        const std::string& type = message->clickType;
        if (type == "url") return open(message->clickAddress);
        const std::pair<std::string_view, Notification> PLACES[] = {
            {"2", {NotesSocial::INVITE_FRIENDS, {}}},
            {"1000", {NotesPayment::OPEN_PAYMENT_OFFERS, {}}},
            {"1001", {NotesVip::SHOW_VIP_OVERLAY, {}}},
        };
        for (const auto& [known, place] : PLACES)
            if (known == type) return send(place);
        logger<IControlMessage>().warning("A message leads nowhere: " + quoted(type));
    }
    void open(const std::string& address) {
        if (address.starts_with('/')) return send(NotesApplication::NAVIGATE_TO_PATH, address);
        app().openAddress(address);
    }
};

}  // namespace

void registerMessages(Core& core) {
    core.bind<DisplayMOTDMessagesCommand>(NotesStartup::SHOW_MOTDS);
    core.bind<ShowMOTDMessageOverlayCommand>(NotesShowSlotsOverlay::SHOW_MOTD_OVERLAY);
    core.bind<ExecuteMOTDClickNotificationCommand>(NotesApplication::EXECUTE_MOTD_CLICK_NOTIFICATION);
}

}  // namespace kelo
