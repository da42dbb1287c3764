#include "model/player/VipProxy.hpp"

#include <algorithm>
#include <cmath>

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/player/PlayerPayload.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/loads/ContentLoad.hpp"
#include "services/network/CookiesProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

constexpr rt::Ms SECOND = 1_s, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

static long long whole(rt::Ms time, rt::Ms unit) {  // plus mode may have no end but the year 9999
    return (long long)(time / unit);
}

// ---- Tiers

void VipProxy::setVipData(Ref<VipData> data) {
    end(std::exchange(_timer, 0));
    const Ref<VipProfile> before = std::exchange(_data, std::move(data))->vipProfile;
    const bool wasKnown = before != VipProfile::MISSING;
    std::stable_sort(_data->vipTierConfigs.begin(), _data->vipTierConfigs.end(),
                     [](auto& one, auto& other) { return one->tierID < other->tierID; });
    if (wasKnown && vipProfile()->tierID > before->tierID) send(NotesVip::PLAYER_NEW_VIP_TIER, vipProfile());
    if (vipProfile() == VipProfile::MISSING) return nextLoad->reset();  // nobody knows if plus mode is over
    nextLoad->stop();
    if (_isPlusOffered) checkPlusMode(wasKnown && before->vipPlusExpiresOn.isNone());
}

void VipProxy::flush() {
    end(std::exchange(_timer, 0));
    nextLoad->stop();
    _data->vipProfile = VipProfile::MISSING;
    _news = nullptr;
}

Ref<VipTierModel> VipProxy::getTierByID(int id) const {
    for (const Ref<VipTierModel>& tier : vipTierModels())
        if (tier->tierID == id) return tier;
    return VipTierModel::EMPTY;
}

Ref<VipTierModel> VipProxy::getTierByVipPoints(double points) const {
    Ref<VipTierModel> reached = VipTierModel::EMPTY;
    for (const Ref<VipTierModel>& tier : vipTierModels())
        if (points >= tier->qtp) reached = tier;
    return reached;
}

// ---- Plus mode

rt::Ms VipProxy::plusModeTimeLeft() const {
    const Date& end = vipProfile()->vipPlusExpiresOn;
    return end.isNone() ? 0_ms : std::max(0_ms, end - core().proxy<PlayerProfileProxy>().serverNow());
}

int VipProxy::plusModeDaysRemaining() const {
    return int(whole(plusModeTimeLeft(), DAY));
}

bool VipProxy::isPlusModeRunningOut() const {
    const rt::Ms left = plusModeTimeLeft();
    return whole(left, DAY) < 1 && whole(left, MINUTE) > 5;
}

std::string VipProxy::plusModeTimeRemainingAsString() const {
    const rt::Ms left = plusModeTimeLeft();
    for (auto [unit, name] : {std::pair{DAY, " DAY"}, {HOUR, " HOUR"}, {MINUTE, " MIN"}, {SECOND, " SEC"}})
        if (auto count = whole(left, unit); count > 0) {
            if (unit == DAY) ++count;  // counts the day that has begun
            return std::to_string(count) + name + (count == 1 ? "" : "S") + " LEFT OF VIP";
        }
    return "";
}

void VipProxy::plusModeFeatureIsDisabled() {
    _isPlusOffered = false;
    end(std::exchange(_timer, 0));
}

void VipProxy::checkPlusMode(bool wasKnownWithout) {
    auto& cookies = core().proxy<CookiesProxy>();
    if (!plusModeEnabled()) {  // it has ended while the app was closed
        if (cookies.readCookie(CookieKeys::IS_PLUS_ENABLED) != "true") return;
        remember(false);
        return tell(NotesShowSlotsOverlay::SHOW_PLUS_MODE_ENDED_OVERLAY);
    }
    if (wasKnownWithout) send(NotesPlusMode::PLUS_MODE_ENABLED, vipProfile());
    remember(true);
    scheduleTick();
    if (isPlusModeRunningOut() && !std::exchange(_hasRemindedAtStart, true))
        tell(NotesShowSlotsOverlay::SHOW_RUNNING_OUT_OF_PLUS_MODE_OVERLAY);
}

// During a login, the pop-up waits for the lobby, which may not offer plus mode at all.
void VipProxy::tell(const rt::Note<>& popUp) {
    _news = &popUp;
    if (core().proxy<ApplicationStatusProxy>().bootstrapState() != BootstrapState::LOGIN_BOOTSTRAP)
        tellNews();
}

void VipProxy::tellNews() {
    const rt::Note<>* popUp = std::exchange(_news, nullptr);
    if (popUp && _isPlusOffered) send(*popUp);
}

// The nearer the end, the more often the remaining time is announced.
void VipProxy::scheduleTick() {
    const rt::Ms left = plusModeTimeLeft();
    const rt::Ms interval = whole(left, DAY) > 1 ? HOUR : whole(left, MINUTE) > 5 ? MINUTE : SECOND;
    _timer = rt::loop().after(this, interval, &VipProxy::tick);
}

void VipProxy::tick() {
    send(NotesPlusMode::PLUS_MODE_TIMER_UPDATE, plusModeTimeRemainingAsString());
    const rt::Ms left = plusModeTimeLeft();
    if (whole(left, SECOND) <= 0) return endPlusMode();
    if (whole(left, MINUTE) < 5 && !std::exchange(_hasWarned, true))
        send(NotesPlusMode::SHOW_PLUS_MODE_FIVE_MINS_REMAINING_GROWL);
    scheduleTick();
}

void VipProxy::endPlusMode() {
    remember(false);
    vipProfile()->vipPlusExpiresOn = {};
    // The offers still count plus mode in, and so does the server for a moment: it names the end in whole seconds, and
    // the app tells it up to a second earlier.
    _timer = rt::loop().after(this, 2 * SECOND, [this] { send(NotesPayment::REFRESH_PAYMENT_OFFERS); });
    send(NotesPlusMode::PLUS_MODE_DISABLED, vipProfile());
}

void VipProxy::remember(bool isEnabled) {
    core().proxy<CookiesProxy>().writeCookie(CookieKeys::IS_PLUS_ENABLED, isEnabled ? "true" : "false");
}

// ---- Commands

void LoadVipDataCommand::begin() {
    auto& session = core().proxy<MobileSessionProxy>();
    if (session.connection().applicationId().empty()) return complete();
    const bool isGameControl = session.useGameControl();
    ContentRequest request{.address = session.assetUrlResolver->getVipDataServiceAddress(),
                           .player = playerPayload(core())->serialiseForRequest(),
                           .namesFormat = true,
                           .log = "[BaseVipDataService] "};
    auto load = rt::make<ContentLoad<Ref<VipData>>>(
        std::move(request), [=](std::string_view text) { return readVipData(text, isGameControl); });
    load->sigComplete.once(this, &LoadVipDataCommand::loaded);
    load->sigError.once(this, &LoadVipDataCommand::failed);
    load->load();
}

void LoadVipDataCommand::loaded(const Ref<VipData>& data) {
    auto& vip = core().proxy<VipProxy>();
    if (vip.latest.isNews(_begun)) {
        vip.setVipData(data);
        send(NotesVip::UPDATE_VIP_TIER_VIEWS);
    }
    complete();
}

void LoadVipDataCommand::failed(const std::string& text) {
    logger<VipProxy>().error("Failed to load VIPData from publishing tool: [" + text + "].");
    core().proxy<VipProxy>().nextLoad->reset();  // the old data stay until then
    complete();
}

namespace {

class HandlePlusModeDisabledCommand : public rt::Simple<Ref<VipProfile>> {
    void run(Ref<VipProfile>) override {
        send(NotesMetaData::LOAD_METADATA_SERVICE);
        send(NotesShowSlotsOverlay::SHOW_PLUS_MODE_ENDED_OVERLAY);
    }
};

}  // namespace

void bindVip(rt::Core& core) {
    core.bind<LoadVipDataCommand>(NotesVip::LOAD_VIP_DATA);
    core.bind<HandlePlusModeDisabledCommand>(NotesPlusMode::PLUS_MODE_DISABLED);
}

}  // namespace kelo
