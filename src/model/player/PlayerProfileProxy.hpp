#pragma once
#include "common/contracts/Game.hpp"
#include "runtime/value/Moment.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The lobby's copy of the player's profile. Whatever depends on time follows the server's clock, carried on by the
// device's.
class PlayerProfileProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PlayerProfileProxy";

    void setPlayerProfileResult(Ref<SlotsPlayerProfileResult> result);  // announces it
    const Ref<SlotsPlayerProfileResult>& playerProfileResult() const { return _result; }
    Ref<SlotsPlayerProfile> playerProfile() const;  // none until the first load

    int gameSpecVersion() const { return int(_result->GameSpecVersion); }
    int dailySpinsRemaining() const;
    const List<CompVO>& compVOs() const { return _result->Comps; }  // their types are in lower case
    List<String>& unlockedSlots() { return _result->UnlockedGameSkins; }
    const List<SentGifteeGroup>& getGiftExclusionLists() const;

    Date serverNow() const;
    int daysSinceProfileCreated() const;
    int daysSinceLastPlayed() const;

    bool hasPlayerEverClaimedBonusAllocation() const { return playerProfile()->LastAllocation.ms > 0_ms; }
    rt::Ms calculateTimeUntilNextAllocation(rt::Ms interval) const;
    void resetAllocationTime() { playerProfile()->LastAllocation = serverNow(); }

    rt::Moment asked = 0;         // when the server was last asked for the profile
    bool hasPlayedSince = false;  // the profile's level may be old

private:
    rt::Ms sessionDurationInMs() const;
    int daysSince(Date SlotsPlayerProfile::*moment) const;

    Ref<SlotsPlayerProfileResult> _result;
    rt::Ms _deviceTime{};  // when it came
};

// Loads it, a few times if need be. A failure is told and ends the sequence, since later steps read the profile.
class BaseLoadPlayerProfileCommand : public PlayerStep {
    void begin() override;
    void request();
    void answered(Q9GameEvent& event);
    virtual void report(const Ref<Q9Error>& error);

    Ref<Q9BaseRequest> _request;
    int _retries = 0;
};

class MobileLoadPlayerProfileCommand : public BaseLoadPlayerProfileCommand {
    void report(const Ref<Q9Error>& error) override;
};

void bindPlayerProfile(rt::Core& core);

}  // namespace kelo
