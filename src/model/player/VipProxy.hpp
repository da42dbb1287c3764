#pragma once
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/LatestLoad.hpp"
#include "common/utils/Timeout.hpp"
#include "model/player/VipTiers.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The VIP tiers, the player's tier, and plus mode: a limited time in which a tier's bonuses are larger.
class VipProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "VIPProxy";

    LatestLoad latest;
    const Ref<GrowingPause> nextLoad =
        rt::make<GrowingPause>(this, [this] { send(NotesVip::LOAD_VIP_DATA); });
    void setVipData(Ref<VipData> data);  // without a profile, they are soon loaded again
    void flush();                        // after a logout

    const Ref<VipProfile>& vipProfile() const { return _data->vipProfile; }  // MISSING until it is known
    const List<VipTierModel>& vipTierModels() const { return _data->vipTierConfigs; }  // the lowest first
    // These give VipTierModel::EMPTY when there is none.
    Ref<VipTierModel> getTierByID(int id) const;
    Ref<VipTierModel> getTierByVipPoints(double points) const;
    Ref<VipTierModel> currentTierModel() const { return getTierByID(vipProfile()->tierID); }
    double multiplier(PlusModeBenefitType type) const {
        return currentTierModel()->multiplier(type, plusModeEnabled());
    }

    bool plusModeFeatureEnabled() const { return _isPlusOffered; }
    void plusModeFeatureIsDisabled();  // for the rest of this run
    bool plusModeEnabled() const { return _isPlusOffered && plusModeTimeLeft() > 0_ms; }
    rt::Ms plusModeTimeLeft() const;
    int plusModeDaysRemaining() const;  // whole days, rounded down
    bool isPlusModeRunningOut() const;  // on its last day, but not in its last minutes
    std::string plusModeTimeRemainingAsString() const;
    void tellNews();  // shows the pop-up that has waited for the end of the login

    // Set when the player opens the VIP pop-up from that of a purchase, which then shows no toast about plus mode.
    bool showPlusGrowlAfterVIPClosed = false;

private:
    void checkPlusMode(bool wasKnownWithout);
    void scheduleTick();
    void tick();
    void endPlusMode();
    void remember(bool isEnabled);
    void tell(const rt::Note<>& popUp);

    Ref<VipData> _data = rt::make<VipData>();
    bool _isPlusOffered = true;
    bool _hasWarned = false, _hasRemindedAtStart = false;  // each happens only once per run
    const rt::Note<>* _news = nullptr;
    rt::Id _timer = 0;
};

// Keeps the old data until the new ones have arrived. The command completes in any case.
class LoadVipDataCommand : public PlayerStep {
    void begin() override;
    void loaded(const Ref<VipData>& data);
    void failed(const std::string& text);
    const rt::Moment _begun = rt::nextMoment();
};

class ResetVipCommand : public rt::Simple<> {
    void run() override { core().proxy<VipProxy>().flush(); }
};

void bindVip(rt::Core& core);

}  // namespace kelo
