#include "features/social/Permissions.hpp"

#include <cmath>

#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Dates.hpp"
#include "features/social/FacebookServices.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/LevelProgress.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using rt::make;

// ---- The pop-up

SKINNABLE(PermissionsRequestOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.login::PermissionsRequestOverlay", suppressFont);

Ref<CompatibleButton> PermissionsRequestOverlay::createActionButton() {
    constexpr int BESIDE_TICK = 272;
    if (_mayBeSuppressed) actionButtonStyle.totalWidth = BESIDE_TICK;
    return SimpleMessageOverlay::createActionButton();
}

void PermissionsRequestOverlay::init() {
    constexpr double MARGIN = 20, BETWEEN = 26;
    SimpleMessageOverlay::init();
    if (!_mayBeSuppressed) return;
    auto row = add(make<rt::Container>());
    const double height = actionButton->height();
    _tick = make<ToggleButtonComponent>(_assets, TextureId::POPUP_GFX_TICK_UNSELECTED,
                                        TextureId::POPUP_GFX_TICK_SELECTED);
    auto label = make<rt::Text>(rt::Size{}, suppressFont, "Don't show message again");
    label->setAutoSize(rt::AutoSize::both);
    label->setTouchable(false);
    const double width = _tick->width() + label->width() + 3 * MARGIN;
    row->add(
        getPanel({.ids = {TextureId::POPUP_GFX_CHECK_BOX_BG_LEFT, TextureId::POPUP_GFX_CHECK_BOX_BG_MIDDLE},
                  .flipLeftToRight = true},
                 {width, 0}));
    const rt::Rect area{0, 0, width, row->height()};
    row->add(_tick)->setX(MARGIN);
    row->add(label)->setX(_tick->bounds().right() + MARGIN);
    centreY(*_tick, area);
    centreY(*label, area);
    rt::row({row.get(), actionButton.get()}, buttonRow(height), BETWEEN);
}

namespace {

class PermissionsRequestOverlayMediator : public BaseSlotsOverlayMediator {
public:
    PermissionsRequestOverlayMediator(const Ref<BaseSlotsOverlayView>& view,
                                      PermissionsRequestViewModel request)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view), _request(std::move(request)) {}

protected:
    virtual Ref<IReadPermissionsRequestService> getService() {
        return core().service<IReadPermissionsRequestService>();
    }
    void onRemove() override {
        core().proxy<ApplicationStatusProxy>().coveredBy = DeactivatedState::NONE;
        BaseSlotsOverlayMediator::onRemove();
    }

private:
    void onSigAction() override {
        // The network's dialog may put the app into the background. The return from it is no new visit.
        core().proxy<ApplicationStatusProxy>().coveredBy = DeactivatedState::FACEBOOK_PERMISSIONS;
        auto service = getService();
        service->sigComplete.once(this, &PermissionsRequestOverlayMediator::answered);
        service->requestPermissions(_request.permissions);
    }
    void answered(const PermissionsRequestOutcome& outcome) {
        if (outcome.permissionsGranted && _request.completeNotification) send(*_request.completeNotification);
        dismissOverlay(true);
    }
    const PermissionsRequestViewModel _request;
};

class PublishPermissionsRequestOverlayMediator final : public PermissionsRequestOverlayMediator {
    using PermissionsRequestOverlayMediator::PermissionsRequestOverlayMediator;
    Ref<IReadPermissionsRequestService> getService() override {
        return core().service<IPublishPermissionsRequestService>();
    }
    void onRemove() override {
        if (dynamic_cast<PermissionsRequestOverlay&>(*view).suppressChecked())
            send(NotesFacebook::SUPPRESS_PUBLISH_REQUEST_PROMPTS);
        PermissionsRequestOverlayMediator::onRemove();
    }
};

class ShowPermissionsOverlayCommand : public AbstractOverlayCommand {
public:
    explicit ShowPermissionsOverlayCommand(bool mayBeSuppressed) : _mayBeSuppressed(mayBeSuppressed) {}

private:
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto& asked = request.read<PermissionsRequestViewModel>();
        _position = asked.insertIndex;
        auto asksFor = [&](std::string_view name) {
            return std::count(asked.permissions.begin(), asked.permissions.end(), name);
        };
        const char* picture = asksFor(UserPermissions::USER_FRIENDS) ? TextureId::POPUP_GFX_PERMS_FRIENDS
                              : asksFor(UserPermissions::PUBLISH_ACTIONS)
                                  ? TextureId::POPUP_GFX_PERMS_PUBLISH
                                  : TextureId::POPUP_GFX_PERMS_EMAIL_BDAY;
        const Message message{.title = gettext(asked.textKeys + ".title"),
                              .text = gettext(asked.textKeys + ".text"),
                              .action = gettext(asked.textKeys + ".button"),
                              .picture = CompatibleDisplayFactory(assets()).getImage(picture)};
        auto view = make<PermissionsRequestOverlay>(assets(), message, _mayBeSuppressed);
        if (_mayBeSuppressed) return make<PublishPermissionsRequestOverlayMediator>(view, asked);
        return make<PermissionsRequestOverlayMediator>(view, asked);
    }
    std::size_t getInsertIndex() const override { return _position; }
    const bool _mayBeSuppressed;
    std::size_t _position = OverlayProxy::LAST;
};

// ---- When permissions are asked for

// Returns true once a day, so call it only when the prompt would be shown.
bool isFirstToday(MobileCachedDataProxy& data, std::string_view lastAsked) {
    auto dayOf = [](Date date) { return std::floor(date.ms / DateUtils::MILLISECONDS_IN_A_DAY); };
    const Date now = DateUtils::now();
    if (dayOf(data.retrieveDate(lastAsked)) == dayOf(now)) return false;
    data.storeDate(lastAsked, now);
    return true;
}

bool lacks(const rt::Core& core, std::string_view permission) {
    return core.proxy<MobileSessionProxy>().isFacebookUser() &&
           !core.proxy<mvcplugins::PlatformProxy>().currentUser()->permissions.hasPermission(permission);
}

unsigned levelOf(const rt::Core& core) {
    const auto& progress = core.proxy<LevelProgressProxy>().levelProgress();
    return progress ? progress->currentLevel : 0;
}

class CheckForEmailAndBirthdayPromptCommand : public rt::Simple<> {
    void run() override {
        constexpr unsigned LEVEL = 4;
        if (!lacks(core(), UserPermissions::EMAIL) || levelOf(core()) < LEVEL ||
            !isFirstToday(core().proxy<MobileCachedDataProxy>(),
                          CachedSetting::FACEBOOK_EMAIL_BIRTHDAY_LAST_ASKED))
            return;
        send(NotesShowSlotsOverlay::SHOW_PERMISSIONS_REQUEST_OVERLAY,
             PermissionsRequestViewModel{{std::string(UserPermissions::EMAIL)}, "permissions.email"});
    }
};

class MobileSuppressPublishRequestPromptsCommand : public rt::Simple<> {
    void run() override {
        core().proxy<MobileCachedDataProxy>().store(CachedSetting::FACEBOOK_PUBLISH_SUPPRESS_PROMPTS, 1);
    }
};

}  // namespace

bool asksForFriends(rt::Core& core, const std::any& request, const std::string& textKeys) {
    using Notes = NotesShowSlotsOverlay;
    if (!core.proxy<MobileSessionProxy>().isFacebookUser()) {
        core.send(Notes::SHOW_FACEBOOK_REQUIRED_OVERLAY);
        return true;
    }
    if (!lacks(core, UserPermissions::USER_FRIENDS)) return false;
    core.send(Notes::SHOW_PERMISSIONS_REQUEST_OVERLAY,
              PermissionsRequestViewModel{
                  {std::string(UserPermissions::USER_FRIENDS)},
                  textKeys,
                  rt::Notification(NotesFacebook::REFRESH_AFTER_ENABLING_USER_FRIENDS, request)});
    return true;
}

void CheckForPublishUserActionsPromptCommand::run() {
    constexpr unsigned LEVEL = 15, EACH = 5;
    auto& data = core().proxy<MobileCachedDataProxy>();
    const unsigned level = levelOf(core());
    if (!lacks(core(), UserPermissions::PUBLISH_ACTIONS) ||
        data.retrieveInt(CachedSetting::FACEBOOK_PUBLISH_SUPPRESS_PROMPTS) == 1 || level < LEVEL ||
        level % EACH != 0 || !isFirstToday(data, CachedSetting::FACEBOOK_PUBLISH_LAST_ASKED))
        return;
    send(NotesShowSlotsOverlay::SHOW_PUBLISH_PERMISSIONS_REQUEST_OVERLAY,
         PermissionsRequestViewModel{{std::string(UserPermissions::PUBLISH_ACTIONS)},
                                     "permissions.publish_actions"});
}

void bindPermissions(rt::Core& core) {
    using Notes = NotesShowSlotsOverlay;
    core.bind<ShowPermissionsOverlayCommand>(Notes::SHOW_PERMISSIONS_REQUEST_OVERLAY, false);
    core.bind<ShowPermissionsOverlayCommand>(Notes::SHOW_PUBLISH_PERMISSIONS_REQUEST_OVERLAY, true);
    core.bind<CheckForEmailAndBirthdayPromptCommand>(
        NotesFacebook::CHECK_FOR_EMAIL_BIRTHDAY_PERMISSIONS_PROMPT);
    core.bind<MobileSuppressPublishRequestPromptsCommand>(NotesFacebook::SUPPRESS_PUBLISH_REQUEST_PROMPTS);
    bindMessages(core, {{.note = Notes::SHOW_FACEBOOK_REQUIRED_OVERLAY.name,
                         .message = {"facebookRequiredOverlayTitle", "facebookRequiredOverlayMessage"},
                         .action = NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST}});
}

}  // namespace kelo
