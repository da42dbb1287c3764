#pragma once
#include "common/contracts/Game.hpp"
#include "common/utils/Timeout.hpp"
#include "runtime/value/Moment.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The player's profile as it was last loaded. Its coins are those of that moment: BalanceProxy has the current ones.
// Times are computed with the server's clock: its time at the load, plus the time that has passed since.
class PlayerProfileProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PlayerProfileProxy";

    void setPlayerProfileResult(Ref<SlotsPlayerProfileResult> result);  // announces it
    // Takes over a profile that came with the answer to another call, which was made at that moment.
    void setPlayerProfile(Ref<SlotsPlayerProfile> profile, rt::Moment requested);
    const Ref<SlotsPlayerProfileResult>& playerProfileResult() const { return _result; }
    Ref<SlotsPlayerProfile> playerProfile() const;  // null until the first load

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
    void bonusCollected(Date time, rt::Moment requested) {
        playerProfile()->LastAllocation = time;
        _bonusRequested = requested;
    }
    void resetAllocationTime() { playerProfile()->LastAllocation = serverNow(); }

    rt::Moment requested = 0;     // when the profile was last requested
    bool hasPlayedSince = false;  // the profile's level may be old

private:
    void keepNewerBonus(SlotsPlayerProfile& profile, rt::Moment requested) const;
    rt::Ms sessionDurationInMs() const;
    int daysSince(Date SlotsPlayerProfile::*moment) const;

    Ref<SlotsPlayerProfileResult> _result;
    rt::Moment _bonusRequested = 0;  // when the last bonus was collected
    rt::Ms _loaded{};                // when the result came, by rt::loop().runMs()
};

// Loads the profile and repeats the request a few times if it fails. If all fail, the player is told so and the
// sequence ends, since its later steps need the profile.
class BaseLoadPlayerProfileCommand : public PlayerStep {
protected:
    void request();
    virtual void giveUp(const Ref<Q9Error>& error);

private:
    void begin() override;
    void answered(Q9GameEvent& event);

    Ref<Q9BaseRequest> _request;
    Ref<Timeout> _pause;
    int _retries = 0;
};

class MobileLoadPlayerProfileCommand : public BaseLoadPlayerProfileCommand {
    void giveUp(const Ref<Q9Error>& error) override;
};

// Goes on asking instead. The player is told nothing.
class AwaitPlayerProfileCommand : public BaseLoadPlayerProfileCommand {
protected:
    void giveUp(const Ref<Q9Error>& error) override;

private:
    const Ref<GrowingPause> _repeat = rt::make<GrowingPause>(this, &AwaitPlayerProfileCommand::request);
};

void bindPlayerProfile(rt::Core& core);

}  // namespace kelo
