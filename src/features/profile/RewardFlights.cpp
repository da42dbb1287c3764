#include "features/profile/RewardFlights.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/profile/ProfileBar.hpp"
#include "features/profile/Rewards.hpp"
#include "features/vip/VipProxy.hpp"
#include "shell/app/AssetsManagerProxy.hpp"
#include "shell/app/CommonControls.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/widgets/RewardAnimations.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr int COUNT = 5;

// Above all layers until it is complete; the next pop-up waits for that.
template <class Animation>
void show(Core& core, ProfileBarMediator& bar, const Ref<Animation>& animation) {
    bar.layers().add(*animation);
    animation->setTouchable(false);
    animation->sigComplete.once(animation.get(),
                                [animation = animation.get(), light = bar.light(),
                                 turn = core.proxy<OverlayProxy>().hold()] { animation->close(); });
}

// Before there is a profile bar nobody can see one.
template <class Reward>
class FlightCommand : public Simple<Reward> {
    void run(Reward reward) override {
        auto* bar = dynamic_cast<ProfileBarMediator*>(this->core().mediator(ProfileBarMediator::NAME));
        if (!bar) return;
        this->send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::COINS_ADDING_TO_TOP_BAR);
        start(*bar, reward);
    }
    virtual void start(ProfileBarMediator& bar, const Reward& reward) = 0;
};

class DoCoinToBalanceAnimationCommand : public FlightCommand<CoinToBalanceAnimationModel> {
    void start(ProfileBarMediator& bar, const CoinToBalanceAnimationModel& reward) override {
        auto flight = make<CoinToBalanceAnimation>(*core().proxy<MobileAssetsManagerProxy>().assetManager,
                                                   CoinToBalanceSkin().valueFont);
        show(core(), bar, flight);
        flight->start(reward.globalOrigin, balanceInSight(bar), COUNT, reward.coins);
    }
    // The store's own, where it has one.
    Point balanceInSight(const ProfileBarMediator& bar) {
        auto* store =
            dynamic_cast<BalanceViewMediator*>(core().mediator(BalanceViewMediator::BALANCE_MEDIATOR_NAME));
        if (store && store->view()->onStage()) return store->view()->globalAnimationPosition();
        return bar.landingPlace(CollectionType::COINS);
    }
};

class DoCollectionAnimationCommand : public FlightCommand<CollectionAnimationVO> {
    void start(ProfileBarMediator& bar, const CollectionAnimationVO& reward) override {
        auto flight = make<CollectionAnimation>(*core().proxy<MobileAssetsManagerProxy>().assetManager);
        show(core(), bar, flight);
        flight->doAnimation({.iconId = reward.iconId,
                             .from = reward.globalOrigin,
                             .to = bar.landingPlace(reward.type),
                             .isPlusEnabled = core().proxy<VipProxy>().plusModeEnabled(),
                             .count = COUNT,
                             .interval = 100_ms});
    }
};

}  // namespace

void bindRewardFlights(Core& core) {
    core.bind<DoCoinToBalanceAnimationCommand>(NotesAnimation::DO_COINS_TO_BALANCE);
    core.bind<DoCollectionAnimationCommand>(NotesBonus::DO_COLLECTION_ANIMATION);
}

}  // namespace kelo
