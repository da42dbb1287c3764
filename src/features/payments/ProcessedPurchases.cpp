#include "features/payments/ProcessedPurchases.hpp"

#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Text.hpp"
#include "common/utils/Timeout.hpp"
#include "features/payments/StorePurchase.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/awards/Rewards.hpp"
#include "model/machines/Slots.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/value/Number.hpp"
#include "services/native/GoogleAnalytics.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

std::optional<std::string> boughtSlotId(const PurchaseVO& purchase) {
    const std::string type = purchase.ItemType;
    if (StringTools::toLowerCase(type).find(valueOf(CompType::SLOT)) == std::string::npos) return {};
    const auto parts = StringTools::split(type, '|');
    return parts.size() > 1 ? parts[1] : "";
}

namespace {

double coinsOf(const PurchaseVO& purchase) {
    return boughtSlotId(purchase) ? 0 : double(purchase.Quantity);
}

// Collects the purchases that the server has credited, from one or several answers.
class ProcessedPurchases {
public:
    explicit ProcessedPurchases(rt::Core& core) : _core(core) {}

    // Returns false if the answer has no new purchases. The profile in the answer already counts them.
    bool add(ServiceDelegate& call) {
        if (call.isUnresolved()) _core.proxy<PurchaseProxy>().unanswered = Ref(&call);
        auto answer = call.answer<ProcessPurchasesResponse>();
        if (!answer) return false;
        auto profile = answer->Profile.as<SlotsPlayerProfile>();
        auto& known = _core.proxy<PlayerProfileProxy>();
        if (profile && call.requested > known.requested) known.setPlayerProfile(profile, call.requested);
        if (answer->Purchases.empty()) return false;
        auto& balance = _core.proxy<BalanceProxy>();
        std::vector<Ref<WithheldCoins>> coins;
        for (const Ref<PurchaseVO>& purchase : answer->Purchases)
            coins.push_back(balance.withhold(coinsOf(*purchase), call.requested));
        balance.takeAnswer(call.requested, profile ? double(profile->Coins) : NAN);
        _all.insert(_all.begin(), answer->Purchases.begin(), answer->Purchases.end());
        _coins.insert(_coins.begin(), coins.begin(), coins.end());
        return true;
    }

    bool empty() const { return _all.empty(); }
    bool contain(const IPurchaseResponse& receipt) const {
        // The server knows Amazon's orders by other ids, and Apple's receipts have none.
        if (receipt.orderId.empty() ||
            _core.proxy<DeviceProxy>().paymentPlatform == Q9PaymentPlatform::AMAZON_APP_STORE)
            return !empty();
        return std::any_of(_all.begin(), _all.end(), [&](const Ref<PurchaseVO>& purchase) {
            return purchase->IsTest || purchase->TransactionId == receipt.orderId;
        });
    }

    void announce(Ref<IPurchaseResponse> receipt = {}) {
        auto& known = _core.proxy<PurchaseProxy>();
        for (const Ref<PurchaseVO>& purchase : _all) known.announced(purchase->TransactionId);
        if (receipt) known.announced(receipt->orderId);
        auto model = rt::make<PurchaseCompleteModel>();
        model->purchases = std::move(_all);
        model->purchaseReceipt = std::move(receipt);
        model->coins = std::move(_coins);
        _core.send(NotesPayment::SYNC_AFTER_PURCHASES_PROCESSED, model);
    }

private:
    rt::Core& _core;
    List<PurchaseVO> _all;                   // the newest first
    std::vector<Ref<WithheldCoins>> _coins;  // one for each of them
};

// Asks the server to process waiting purchases. It credits and reports each purchase only once. So a request that got no
// answer is repeated first: the server recognises it by the call's id.
template <class Command>
void processPurchases(Command& command, void (Command::*answered)(ServiceDelegate&)) {
    rt::Core& core = command.core();
    Ref<ServiceDelegate> call = std::exchange(core.proxy<PurchaseProxy>().unanswered, nullptr);
    if (!call) call = core.service<ServiceDelegateFactory>()->financial().processPurchaseRequest();
    call->sigComplete.once(&command, answered);
    core.proxy<AMFServiceProxy>().invoke(call, "", false);
}

// Asks the server until it has credited the purchase of a receipt, which may reach the server later than the app. Without
// a network it goes on asking. If the purchase never appears, a player who has just paid (`isAwaited`) gets an error
// message. Otherwise nothing is shown, and the player gets the coins at the next login.
class ProcessPurchasesAfterPaymentCommand : public rt::Async<Ref<IPurchaseResponse>> {
public:
    explicit ProcessPurchasesAfterPaymentCommand(bool isAwaited) : _isAwaited(isAwaited) {}

private:
    void run(Ref<IPurchaseResponse> receipt) override {
        if (!core().proxy<MobileSessionProxy>().isLoggedIn()) return complete();
        core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                         &ProcessPurchasesAfterPaymentCommand::playerLeft);
        core().proxy<ApplicationStatusProxy>().setPurchaseState(
            PurchaseState::PROCESSING_PURCHASE_AFTER_PAYMENT);
        _receipt = std::move(receipt);
        _processed.emplace(core());
        askLater(2_s);
    }
    void playerLeft(Q9GameEvent&) { endAll(); }

    void askLater(rt::Ms delay) {
        _pause = Timeout::after(this, delay, &ProcessPurchasesAfterPaymentCommand::ask);
    }
    void ask() {
        if (core().proxy<PurchaseProxy>().isAnnounced(_receipt->orderId)) return finish();
        processPurchases(*this, &ProcessPurchasesAfterPaymentCommand::answered);
    }

    void answered(ServiceDelegate& call) {
        constexpr rt::Ms WAITS[] = {2_s, 4_s, 8_s, 8_s, 8_s};
        if (_processed->add(call) && _processed->contain(*_receipt)) {
            _processed->announce(_receipt);
            return complete();
        }
        if (call.outcome() == ServiceDelegate::Outcome::lost) return askLater(WAITS[0]);
        if (_asked == std::size(WAITS)) {
            if (call.outcome() == ServiceDelegate::Outcome::damaged)  // it would hold up all later purchases
                core().proxy<PurchaseProxy>().unanswered = nullptr;
            return finish();
        }
        logger<ProcessPurchasesAfterPaymentCommand>().warning(
            "No pending purchase available after payment. [" + std::to_string(std::size(WAITS) - _asked - 1) +
            "] retries left");
        askLater(WAITS[_asked++]);
    }

    // Ends the search without the receipt's purchase. Other purchases that were found are still announced.
    void finish() {
        if (!_processed->empty()) {
            _processed->announce();
            return complete();
        }
        core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE);
        core().proxy<BalanceProxy>().askServer();  // another device may have received the purchase
        send(NotesVip::LOAD_VIP_DATA);
        if (_isAwaited && !core().proxy<PurchaseProxy>().isAnnounced(_receipt->orderId))
            send(NotesApplication::NON_FATAL_ERROR,
                 JollyreelErrors::PROFILE_NOT_UPDATED_AFTER_PURCHASE.raise());
        complete();
    }

    const bool _isAwaited;
    Ref<IPurchaseResponse> _receipt;
    std::optional<ProcessedPurchases> _processed;
    Ref<Timeout> _pause;
    std::size_t _asked = 0;
};

// ---- After the purchases are processed

class TrackPaymentCommand : public rt::Simple<Ref<PurchaseCompleteModel>> {
    void run(Ref<PurchaseCompleteModel> model) override {
        const auto& receipt = model->purchaseReceipt;
        if (!receipt || !receipt->item) return;
        const IPurchasableItem& item = *receipt->item;
        const std::string price = rt::numberText(item.nominalValue);
        auto& analytics = core().proxy<GoogleAnalyticsExtProxy>();
        analytics.sendTransaction(receipt->orderId,
                                  core().proxy<PlayerProfileProxy>().playerProfile()->AffiliateId, price, "0",
                                  "0", item.currencySymbol);
        analytics.sendItemPurchase(receipt->orderId, item.itemName, item.sku, "Coins", price, "1",
                                   item.currencySymbol);
    }
};

class NotifyAppPurchaseCompleteCommand : public rt::Simple<Ref<PurchaseCompleteModel>> {
    void run(Ref<PurchaseCompleteModel> model) override {
        bool hasCoins = false;
        for (const Ref<PurchaseVO>& purchase : model->purchases)
            if (auto slotId = boughtSlotId(*purchase))
                unlock(*slotId, *purchase, *model);
            else
                hasCoins = true;
        if (hasCoins) send(NotesShowSlotsOverlay::SHOW_PURCHASE_COMPLETE_OVERLAY, model);
        send(NotesPayment::CLOSE_PAYMENT_OFFERS);
    }

    void unlock(const std::string& slotId, const PurchaseVO& purchase, const PurchaseCompleteModel& model) {
        if (slotId.empty())
            return logger<NotifyAppPurchaseCompleteCommand>().error(
                "NotifyAppPurchaseCompleteCommand ==> Invalid slot item type: " + purchase.ItemType);
        auto& slots = core().proxy<SlotsProxy>();
        if (!slots.containsSlot(slotId)) return;
        core().proxy<PlayerProfileProxy>().unlockedSlots().push_back(slotId);
        slots.giftedSlotIds.push_back(slotId);
        SlotPurchaseCompleteVO unlocked{slotId};
        const auto item = model.purchaseReceipt ? model.purchaseReceipt->item : nullptr;
        if (item && item->vipInfo) {
            unlocked.tierName = item->vipInfo->profileNow->tierName;
            unlocked.vipPoints = item->vipTierPointsAwardForPurchase;
        }
        send(NotesShowSlotsOverlay::SHOW_SLOT_PURCHASE_COMPLETE_OVERLAY, unlocked);
    }
};

class ReloadLobbyMetadataCommand : public rt::Simple<> {
    void run() override { send(NotesMetaData::LOAD_METADATA_SERVICE); }
};

class ResetPurchaseStateCommand : public rt::Simple<> {
    void run() override { core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE); }
};

class IncreaseNumberOfDepositsAfterPurchaseCommand : public rt::Simple<> {
    void run() override {
        auto& deposits = core().proxy<PlayerProfileProxy>().playerProfile()->NumberOfDeposits;
        deposits = deposits + 1;
    }
};

class SyncAfterPurchasesProcessedAsyncMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<TrackPaymentCommand, NotifyAppPurchaseCompleteCommand, ReloadLobbyMetadataCommand,
              LoadVipDataCommand, MobileLoadPaymentsDataCommand, ResetPurchaseStateCommand,
              IncreaseNumberOfDepositsAfterPurchaseCommand>();
    }
};

}  // namespace

void MobileProcessPurchasesDelayedCommand::begin() {
    // A purchase that is being made asks by itself.
    if (core().proxy<ApplicationStatusProxy>().purchaseState() != PurchaseState::NONE) return complete();
    if (!core().proxy<PlayerProfileProxy>().playerProfile()->HasPurchases &&
        !core().proxy<PurchaseProxy>().unanswered)
        return complete();
    processPurchases(*this, &MobileProcessPurchasesDelayedCommand::answered);
}

void MobileProcessPurchasesDelayedCommand::answered(ServiceDelegate& call) {
    ProcessedPurchases processed(core());
    if (processed.add(call)) {
        core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::PROCESSING_PURCHASE_DELAYED);
        processed.announce();
    } else if (call.isUnresolved())  // it may have told of purchases, so the search goes on
        send(NotesBillingExt::DELAYED_PURCHASE_RESPONSE, rt::make<IPurchaseResponse>());
    complete();
}

void bindProcessedPurchases(rt::Core& core) {
    core.bind<ProcessPurchasesAfterPaymentCommand>(NotesPayment::PAYMENT_COMPLETE, true);
    core.bind<ProcessPurchasesAfterPaymentCommand>(NotesBillingExt::DELAYED_PURCHASE_RESPONSE, false);
    core.bind<SyncAfterPurchasesProcessedAsyncMacroCommand>(NotesPayment::SYNC_AFTER_PURCHASES_PROCESSED);
}

}  // namespace kelo
