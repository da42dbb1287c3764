#include "model/player/PlayerProfileProxy.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/utils/Checks.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/network/CrashReports.hpp"
#include "services/platform/PlatformType.hpp"

namespace kelo {

void PlayerProfileProxy::setPlayerProfileResult(Ref<SlotsPlayerProfileResult> result) {
    _loaded = rt::loop().runMs();
    // The player may have bought a machine since this profile was asked for.
    if (_result && _result->Profile->ThirdPartyId == result->Profile->ThirdPartyId)
        for (const String& id : _result->UnlockedGameSkins)
            if (!std::ranges::count(result->UnlockedGameSkins, id)) result->UnlockedGameSkins.push_back(id);
    if (const auto profile = result->Profile.as<SlotsPlayerProfile>()) keepNewerBonus(*profile, requested);
    _result = std::move(result);
    for (const Ref<CompVO>& comp : _result->Comps) {  // but not the id of a machine, which follows a bar
        const std::string type(comp->Type);
        const std::size_t bar = std::min(type.find('|'), type.size());
        comp->Type = StringTools::toLowerCase(type.substr(0, bar)) + type.substr(bar);
    }
    send(NotesApplication::PLAYER_PROFILE_LOADED, _result->Profile);
}

void PlayerProfileProxy::setPlayerProfile(Ref<SlotsPlayerProfile> profile, rt::Moment requested) {
    keepNewerBonus(*profile, requested);
    _result->Profile = std::move(profile);
}

// The player may have collected a bonus since the profile was asked for.
void PlayerProfileProxy::keepNewerBonus(SlotsPlayerProfile& profile, rt::Moment requested) const {
    if (requested < _bonusRequested) profile.LastAllocation = playerProfile()->LastAllocation;
}

Ref<SlotsPlayerProfile> PlayerProfileProxy::playerProfile() const {
    return _result ? _result->Profile.as<SlotsPlayerProfile>() : nullptr;
}

int PlayerProfileProxy::dailySpinsRemaining() const {
    return checkNotNull(_result, "No SlotsPlayerProfileResult")->DailySpinsRemaining;
}

const List<SentGifteeGroup>& PlayerProfileProxy::getGiftExclusionLists() const {
    return checkNotNull(_result, "PlayerProfileResult not set")->SentGiftees;
}

// ---- Time

rt::Ms PlayerProfileProxy::sessionDurationInMs() const {
    return rt::loop().runMs() - _loaded;
}

Date PlayerProfileProxy::serverNow() const {
    return _result->Now + sessionDurationInMs();
}

int PlayerProfileProxy::daysSince(Date SlotsPlayerProfile::*moment) const {
    Date date = (*checkNotNull(playerProfile(), "Player profile has not been set")).*moment;
    return int(std::floor((serverNow() - date) / DateUtils::MILLISECONDS_IN_A_DAY));
}

int PlayerProfileProxy::daysSinceProfileCreated() const {
    return daysSince(&SlotsPlayerProfile::Created);
}

int PlayerProfileProxy::daysSinceLastPlayed() const {
    return daysSince(&SlotsPlayerProfile::LastAccessed);
}

rt::Ms PlayerProfileProxy::calculateTimeUntilNextAllocation(rt::Ms interval) const {
    constexpr rt::Ms MARGIN = 5_ms;
    if (!hasPlayerEverClaimedBonusAllocation()) return 0_ms;
    return std::max(playerProfile()->LastAllocation + interval - serverNow() - MARGIN, 0_ms);
}

// ---- Loading

void BaseLoadPlayerProfileCommand::begin() {
    _request = rt::make<GetPlayerProfile>();
    _request->events.add(Q9GameEvent::COMPLETE, this, &BaseLoadPlayerProfileCommand::answered);
    request();
}

void BaseLoadPlayerProfileCommand::request() {
    auto& profile = core().proxy<PlayerProfileProxy>();
    profile.requested = rt::nextMoment();
    profile.hasPlayedSince = false;
    core().proxy<ConsoleProxy>().invokeRequest(_request);
}

void BaseLoadPlayerProfileCommand::answered(Q9GameEvent& event) {
    constexpr int MAX_RETRIES = 3;
    constexpr rt::Ms REQUEST_COOLDOWN_TIME = 1_s;
    auto& log = logger<BaseLoadPlayerProfileCommand>();
    auto result = _request->response().as<SlotsPlayerProfileResult>();
    if (event.success && result && result->Profile.as<SlotsPlayerProfile>()) {
        if (_retries)
            log.info("GetPlayerProfile call completed successfully after " + std::to_string(_retries) +
                     " retries.");
        core().proxy<PlayerProfileProxy>().setPlayerProfileResult(result);
        return complete();
    }

    auto& error = _request->error();
    std::string reason = error ? "ErrorCode: " + std::to_string(error->code()) + " Message: " + error->text()
                               : "No Error Supplied";
    bool isTimeout = error && error->code() == Q9Error::AMF_SERVICE_TIMEOUT;
    if (isTimeout || _retries == MAX_RETRIES)
        return giveUp(rt::make<Q9Error>(Q9Error::GET_PLAYER_PROFILE_FAULT,
                                        "GetPlayerProfile call failed, gave up after " +
                                            std::to_string(_retries) + " retries. " + reason));
    log.warning("GetPlayerProfile call failed and will be retried. Retry " + std::to_string(++_retries) +
                " of " + std::to_string(MAX_RETRIES) + ". " + reason);
    _pause = Timeout::after(this, REQUEST_COOLDOWN_TIME, &BaseLoadPlayerProfileCommand::request);
}

void BaseLoadPlayerProfileCommand::giveUp(const Ref<Q9Error>& error) {
    endAll();
    send(NotesApplication::FATAL_ERROR, error);
}

void MobileLoadPlayerProfileCommand::giveUp(const Ref<Q9Error>& error) {
    endAll();
    send(NotesApplication::NON_FATAL_ERROR, error);
}

void AwaitPlayerProfileCommand::giveUp(const Ref<Q9Error>& error) {
    logger<AwaitPlayerProfileCommand>().warning(error->toString());
    _repeat->reset();
}

// ---- Once it is there

namespace {

class UpdateSentryTokens : public rt::Simple<Ref<PlayerProfile>> {
    void run(Ref<PlayerProfile> profile) override {
        auto& reports = SentryService::instance;
        if (!reports) return;
        const std::string id = isGuest(core().proxy<ConsoleProxy>().console->platformType())
                                   ? PlatformId::platformIdToKeloProfileId(profile->ThirdPartyId)
                                   : std::string(profile->CorvaneProfileId);
        reports->sentrySetupVO.addTag({"CorvaneProfileId", id});
    }
};

class PlayerProfileLoadedMacroCommand : public rt::Macro {
    void init() override { steps<UpdateSentryTokens>(); }
};

}  // namespace

void bindPlayerProfile(rt::Core& core) {
    core.bind<PlayerProfileLoadedMacroCommand>(NotesApplication::PLAYER_PROFILE_LOADED);
}

}  // namespace kelo
