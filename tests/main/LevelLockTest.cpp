#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "kit/WholeApp.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/offers/OfferLoads.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;

namespace {

struct LevelLock : kit::WholeApp {
    static bool isLocked() {
        return SlotPlayableStatus(lobby()).isLevelLocked(
            *lobby().proxy<SlotsProxy>().getSlotById("dragonbakery"));
    }
    std::string showPrice() {
        lobby().send(NotesLobby::SLOT_ICON_SELECTED,
                     lobby().proxy<LobbyIconsProxy>().getSlotItem("dragonbakery"));
        world.run(1_s);
        return lobby().proxy<PaymentsProxy>().slotKey()->nominalValueAsString;
    }
    rt::StoreStandIn& store = *world.native.store;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LevelLock, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(LevelLock, HasNoPriceInGameControlsOffers) {
    reachLobby();
    for (Ref<PurchaseOffer>& offer : lobby().proxy<PaymentsProxy>().paymentsData()->purchaseOffers)
        if (offer->type == SlotsPurchaseOfferTypes::PURCHASABLE_SLOT)
            offer = rt::make<PurchaseOffer>(std::string(SlotsPurchaseOfferTypes::CONTROL_PURCHASABLE_SLOT),
                                            offer->options());
    const std::string price = showPrice();
    EXPECT_TRUE(screen.find("OK"));
    EXPECT_FALSE(screen.find(price));

    for (const Ref<PurchaseOffer>& offer : lobby().proxy<PaymentsProxy>().paymentsData()->purchaseOffers)
        offer->keepOptions([](auto&) { return false; });
    EXPECT_FALSE(lobby().proxy<PaymentsProxy>().slotKey()) << "the device's store doesn't sell it";
}

TEST_P(LevelLock, CanBeBoughtOffWhereItsPopUpSaysSo) {
    reachLobby();
    const std::string price = showPrice();
    lobby().send(NotesPayment::REFRESH_PAYMENT_OFFERS);
    world.run(1_s);
    lobby().proxy<PaymentsProxy>().slotKey()->vipTierPointsAwardForPurchase = {};
    store.purchases = rt::StoreStandIn::Purchases::areCancelled;
    screen.tap(price);
    world.run(2_s);
    EXPECT_TRUE(isLocked());

    store.purchases = rt::StoreStandIn::Purchases::wait;
    screen.tap(price);
    world.run(1_s);
    EXPECT_TRUE(screen.find(price));
    store.finishWaiting();
    awaitSight("Processing your purchase");
    await("the machine", [] { return !isLocked(); });
    EXPECT_FALSE(screen.find("Processing your purchase"));
    EXPECT_FALSE(screen.find("+NaN VIP points"));

    // The download may have begun by itself.
    world.server.staySilent(".module");
    const auto machine = lobby().proxy<SlotsProxy>().getSlotById("dragonbakery");
    lobby().send(NotesSlots::DOWNLOAD_SLOT_AND_REBUILD_ICONS, machine);
    screen.tap("PLAY NOW");
    world.run(1_s);
    EXPECT_TRUE(lobby().proxy<SlotLoadManagerProxy>().containsLoadForSlot(*machine));
}

TEST_P(LevelLock, MakesWayForTheErrorOfItsPurchase) {
    reachLobby();
    const std::string price = showPrice(), error = kelo::gettext("_errorPaymentMessage") + " [12261]";
    rules->failNext("ProcessPurchases", 1, 6);
    screen.tap(price);
    awaitSight("Processing your purchase");
    world.run(30_s);
    awaitSight(error);
}
