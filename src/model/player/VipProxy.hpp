#pragma once
#include "model/player/VipTiers.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The tiers, where the player stands among them, and plus mode: a time in which tiers give more.
class VipProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "VIPProxy";

    unsigned beginLoad() { return ++_loads; }
    bool isNewest(unsigned load) const { return load == _loads; }  // an older answer may come after it
    void setVipData(Ref<VipData> data);
    void flush();  // the player has gone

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
    int plusModeDaysRemaining() const;  // whole ones
    bool isPlusModeRunningOut() const;  // on its last day, but not in its last minutes
    std::string plusModeTimeRemainingAsString() const;

    bool showPlusGrowlAfterVIPClosed = false;  // a purchase has led the player here

private:
    void checkPlusMode(bool wasKnownWithout);
    void scheduleTick();
    void tick();
    void endPlusMode();
    void remember(bool isEnabled);

    Ref<VipData> _data = rt::make<VipData>();
    unsigned _loads = 0;
    bool _isLoaded = false;
    bool _isPlusOffered = true;
    bool _hasWarned = false, _hasRemindedAtStart = false;  // once a run
    rt::Id _timer = 0;
};

// The old data stay until the new ones are there. It completes in any case.
class LoadVipDataCommand : public PlayerStep {
    void begin() override;
    void loaded(const Ref<VipData>& data);
    void failed(const std::string& text);
    unsigned _load = 0;
};

class ResetVipCommand : public rt::Simple<> {
    void run() override { core().proxy<VipProxy>().flush(); }
};

void bindVip(rt::Core& core);

}  // namespace kelo
