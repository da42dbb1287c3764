#include "features/payments/ProcessedPurchases.hpp"

#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Text.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/awards/Rewards.hpp"
#include "model/machines/Slots.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/value/Number.hpp"
#include "services/native/BillingExtProxy.hpp"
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

// ---- The search

void PurchaseSearch::find(const Ref<IPurchaseResponse>& receipt, bool isAwaited) {
    if (!core().proxy<MobileSessionProxy>().isLoggedIn() || _credited.contains(receipt->orderId)) return;
    if (isAwaited) {
        _awaited = receipt;
        core().proxy<ApplicationStatusProxy>().setPurchaseState(
            PurchaseState::PROCESSING_PURCHASE_AFTER_PAYMENT);
    }
    _receipts.push_back(receipt);
    _answers = 0;
    _latest = rt::nextMoment();
    _pause = Timeout::after(this, 2_s, &PurchaseSearch::ask);
}

Ref<ServiceDelegate> PurchaseSearch::ask() {
    if (_call && _call->isUnderWay()) return _call;
    if (!_call) {
        _call = core().service<ServiceDelegateFactory>()->financial().processPurchaseRequest();
        _damaged = 0;
    }
    // The call may have been made before a logout.
    _call->request.as<BaseRequest>()->Session = core().proxy<MobileSessionProxy>().session();
    _call->sigComplete.once(this, &PurchaseSearch::answered);
    core().proxy<AMFServiceProxy>().invoke(_call, "", false);
    return _call;
}

void PurchaseSearch::answered(ServiceDelegate& call) {
    constexpr rt::Ms WAITS[] = {2_s, 4_s, 8_s, 8_s, 8_s};
    constexpr int DAMAGED = 10;  // an answer that never gets whole would hold up all later purchases
    const bool knowsAllReceipts = call.requested > _latest;
    if (call.outcome() == ServiceDelegate::Outcome::damaged && ++_damaged == DAMAGED) {
        _call = nullptr;
        if (_awaited && knowsAllReceipts) giveUp();
    }
    if (call.isUnresolved()) return _gap->reset();
    _gap->stop();
    _call = nullptr;
    if (auto answer = call.answer<ProcessPurchasesResponse>()) credit(*answer, call.requested);
    std::erase_if(_receipts, [&](const auto& receipt) {
        return _credited.contains(receipt->orderId) || (knowsAllReceipts && isFound(*receipt));
    });
    if (!std::ranges::count(_receipts, _awaited)) announce();
    // The profile or a receipt may name newer ones than a call that was repeated for long.
    if (std::max(core().proxy<PlayerProfileProxy>().requested, _latest) > call.requested) return void(ask());
    if (_receipts.empty()) return;
    if (_answers == std::size(WAITS)) return giveUp();
    logger<PurchaseSearch>().warning("No pending purchase available after payment. [" +
                                     std::to_string(std::size(WAITS) - _answers - 1) + "] retries left");
    _pause = Timeout::after(this, WAITS[_answers++], &PurchaseSearch::ask);
}

// The profile in the answer already counts the new purchases. They come before those of earlier answers.
void PurchaseSearch::credit(const ProcessPurchasesResponse& answer, rt::Moment requested) {
    const auto profile = answer.Profile.as<SlotsPlayerProfile>();
    auto& known = core().proxy<PlayerProfileProxy>();
    if (profile && requested > known.requested) known.setPlayerProfile(profile, requested);
    auto& balance = core().proxy<BalanceProxy>();
    std::vector<Ref<WithheldCoins>> coins;
    for (const Ref<PurchaseVO>& purchase : answer.Purchases) {
        if (!purchase->TransactionId.empty()) _credited.insert(purchase->TransactionId);
        const double quantity = boughtSlotId(*purchase) ? 0 : double(purchase->Quantity);
        coins.push_back(balance.withhold(quantity, requested));
    }
    _found->purchases.insert(_found->purchases.begin(), answer.Purchases.begin(), answer.Purchases.end());
    _found->coins.insert(_found->coins.begin(), coins.begin(), coins.end());
    balance.takeAnswer(requested, profile ? double(profile->Coins) : NAN);
}

bool PurchaseSearch::isFound(const IPurchaseResponse& receipt) const {
    // The server knows Amazon's orders by other ids, and Apple's receipts have none.
    const auto store = core().proxy<DeviceProxy>().paymentPlatform;
    const bool isNameless = receipt.orderId.empty() || store == Q9PaymentPlatform::AMAZON_APP_STORE;
    return std::ranges::any_of(_found->purchases, [&](const Ref<PurchaseVO>& purchase) {
        return isNameless || purchase->IsTest || purchase->TransactionId == receipt.orderId;
    });
}

void PurchaseSearch::announce() {
    if (_found->purchases.empty()) return;
    if (!_awaited)
        core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::PROCESSING_PURCHASE_DELAYED);
    _found->purchaseReceipt = std::exchange(_awaited, nullptr);
    send(NotesPayment::SYNC_AFTER_PURCHASES_PROCESSED,
         std::exchange(_found, rt::make<PurchaseCompleteModel>()));
}

// The server doesn't know the other receipts.
void PurchaseSearch::giveUp() {
    _receipts.clear();
    const bool wasAwaited = bool(std::exchange(_awaited, nullptr));
    if (!_found->purchases.empty()) return announce();
    send(NotesVip::LOAD_VIP_DATA);  // another device may have received the purchase
    if (!wasAwaited) return;
    core().proxy<ApplicationStatusProxy>().setPurchaseState(PurchaseState::NONE);
    send(NotesApplication::NON_FATAL_ERROR, JollyreelErrors::PROFILE_NOT_UPDATED_AFTER_PURCHASE.raise());
}

namespace {

class ProcessPurchasesAfterPaymentCommand : public rt::Simple<Ref<IPurchaseResponse>> {
    void run(Ref<IPurchaseResponse> receipt) override { core().proxy<PurchaseSearch>().find(receipt, true); }
};

class DelayedPurchaseResponseCommand : public rt::Simple<Ref<IPurchaseResponse>> {
    void run(Ref<IPurchaseResponse> receipt) override { core().proxy<PurchaseSearch>().find(receipt, false); }
};

// ---- After the purchases are processed

class TrackPaymentCommand : public rt::Simple<Ref<PurchaseCompleteModel>> {
    void run(Ref<PurchaseCompleteModel> model) override {
        const auto& receipt = model->purchaseReceipt;
        if (!receipt) return;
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
        if (const auto& receipt = model.purchaseReceipt) {
            unlocked.tierName = receipt->item->vipInfo.profileNow->tierName;
            unlocked.vipPoints = receipt->item->vipTierPointsAwardForPurchase;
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
    auto& search = core().proxy<PurchaseSearch>();
    const bool isNeeded =
        core().proxy<PlayerProfileProxy>().playerProfile()->HasPurchases || search.lacksAnswer();
    // A purchase that is being made asks by itself.
    if (!isNeeded || core().proxy<ApplicationStatusProxy>().purchaseState() != PurchaseState::NONE)
        return complete();
    // After a logout there is no player for the next steps.
    search.ask()->sigComplete.once(this, [this](ServiceDelegate& call) {
        if (call.outcome() != ServiceDelegate::Outcome::abandoned) complete();
    });
}

void bindProcessedPurchases(rt::Core& core) {
    core.bind<ProcessPurchasesAfterPaymentCommand>(NotesPayment::PAYMENT_COMPLETE);
    core.bind<DelayedPurchaseResponseCommand>(NotesBillingExt::DELAYED_PURCHASE_RESPONSE);
    core.bind<SyncAfterPurchasesProcessedAsyncMacroCommand>(NotesPayment::SYNC_AFTER_PURCHASES_PROCESSED);
}

}  // namespace kelo
