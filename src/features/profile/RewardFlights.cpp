/*
 * Makes rewards fly to the place where the player's balance or collection is shown. A command
 * looks up the profile bar, lets the overlay proxy put it aside if need be, and otherwise builds
 * an animation, hands it to show() and starts it. The sound follows once the first picture takes
 * off. What keeps the bar lit and the next pop-up waiting is owned by a pointer tracker, which
 * lives as long as the animation's completion handler.
 */
#include "features/profile/RewardFlights.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/profile/ProfileBar.hpp"
#include "model/awards/Rewards.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/widgets/RewardAnimations.hpp"

namespace kelo {

using namespace rt;

namespace {

// Passed to both animations as their count, whatever the size of the reward.
constexpr int COUNT = 5;

// Shows the animation above all layers until it is complete. Until then the next pop-up waits and `light` is kept. But a
// player who taps something after the last pop-up doesn't have to wait.
template <class Animation>
void show(Core& core, ProfileBarMediator& bar, const Ref<Animation>& animation, const Ref<Object>& light) {
    // The tracker's handler owns the light and the hold on the overlays. The bar isn't touchable
    // while it is lit above pop-ups, so taps made during that time release nothing.
    auto taps = make<PointerTracker>(stage().root());
    taps->sigReleased.add(&bar,
                          [&bar, kept = std::array{light, core.proxy<OverlayProxy>().hold()}]() mutable {
                              if (bar.isTouchable()) kept = {};
                          });
    bar.layers().add(*animation);
    animation->setTouchable(false);
    // The handler keeps `taps` alive, and with it the light and the hold. It takes the animation
    // as a plain pointer, because a Ref stored in the animation's own signal would keep the
    // animation alive in a circle.
    animation->sigComplete.once(animation.get(), [animation = animation.get(), taps] { animation->close(); });
}

// Does nothing while there is no profile bar.
template <class Reward>
class FlightCommand : public Simple<Reward> {
    void run(Reward reward) override {
        Core& core = this->core();
        auto* bar = dynamic_cast<ProfileBarMediator*>(core.mediator(ProfileBarMediator::NAME));
        if (!bar) return;
        // If the command is put aside, the callback goes through run() from the start, so the bar
        // is looked up again and not remembered. The Ref keeps this command alive until then.
        if (core.proxy<OverlayProxy>().putAside([self = Ref(this), reward] { self->run(reward); })) return;
        // start() is evaluated first, so the flight is under way at once and only the sound waits
        // for the returned time.
        loop().after(&core, start(*bar, reward), [&core] {
            core.send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::COINS_ADDING_TO_TOP_BAR);
        });
    }
    // Returns the time until the first picture takes off.
    virtual Ms start(ProfileBarMediator& bar, const Reward& reward) = 0;
};

class DoCoinToBalanceAnimationCommand : public FlightCommand<CoinToBalanceAnimationModel> {
    Ms start(ProfileBarMediator& bar, const CoinToBalanceAnimationModel& reward) override {
        auto flight = make<CoinToBalanceAnimation>(*core().proxy<MobileAssetsManagerProxy>().assetManager,
                                                   CoinToBalanceSkin().valueFont);
        const auto* store = balanceOfStore();
        // With the store open the coins land on the store's own balance, so the bar needs no
        // light.
        show(core(), bar, flight, store ? nullptr : bar.light());
        // The award stays open until the coins have landed. Rewards without an award are allowed.
        flight->sigLanded.once(flight.get(), [award = reward.award] {
            if (award) award->close();
        });
        // Without an origin of their own the coins take off from the bar's star.
        flight->start(reward.globalOrigin.value_or(bar.starPosition()),
                      store ? store->globalAnimationPosition() : bar.landingPlace(CollectionType::COINS),
                      COUNT, reward.coins, reward.wait);
        return reward.wait;
    }
    // Null if the store is closed, so that the balance in the profile bar is visible.
    const BalanceView* balanceOfStore() {
        // A mediator alone isn't enough: its view must also be on the stage, or the coins would
        // fly to a balance that nobody sees.
        auto* store =
            dynamic_cast<BalanceViewMediator*>(core().mediator(BalanceViewMediator::BALANCE_MEDIATOR_NAME));
        return store && store->view()->onStage() ? store->view().get() : nullptr;
    }
};

class DoCollectionAnimationCommand : public FlightCommand<CollectionAnimationVO> {
    Ms start(ProfileBarMediator& bar, const CollectionAnimationVO& reward) override {
        auto flight = make<CollectionAnimation>(*core().proxy<MobileAssetsManagerProxy>().assetManager);
        show(core(), bar, flight, bar.light());
        flight->doAnimation({.iconId = reward.iconId,
                             .from = reward.globalOrigin,
                             .to = bar.landingPlace(reward.type),
                             .isPlusEnabled = core().proxy<VipProxy>().plusModeEnabled(),
                             .count = COUNT,
                             .interval = 100_ms});
        // This reward has no wait of its own, so the sound is timed by the animation's constant.
        return CollectionAnimation::BURST;
    }
};

}  // namespace

void bindRewardFlights(Core& core) {
    core.bind<DoCoinToBalanceAnimationCommand>(NotesAnimation::DO_COINS_TO_BALANCE);
    core.bind<DoCollectionAnimationCommand>(NotesBonus::DO_COLLECTION_ANIMATION);
}

}  // namespace kelo
