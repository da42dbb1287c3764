#pragma once
#include <functional>

#include "common/contracts/Platform.hpp"
#include "common/utils/Enumeration.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"
#include "services/platform/PlatformAPI.hpp"

// Gifts from one player to another travel as requests of the social network. Each holds a token of the game service,
// which pays for it once.

namespace kelo {

enum class GiftGroup { UNKNOWN, COINS, DAILY_SPIN, SLOT_TOKEN };
constexpr auto textsOf(GiftGroup) {
    return Texts{"UNKNOWN", "CAT_COINS", "CAT_DS", "CAT_ST"};
}

struct DirectGift {
    static constexpr const char* COINS = "COINS";  // as the game service calls them

    GiftGroup group = GiftGroup::COINS;
    String item = COINS;
    double quantity = 0;
    String token = {};

    Value serialised() const;  // in the data of a request
    // Older ones say less. They count as coins when there is a token for them.
    static std::optional<DirectGift> read(const Value& data, const String& fallbackToken);
};

struct PendingDirectGift : rt::Object {
    PendingDirectGift(Ref<Q9ViralActionVO> request, DirectGift gift)
        : request(std::move(request)), gift(std::move(gift)) {}
    const Ref<Q9ViralActionVO> request;
    const DirectGift gift;
};

// What the player has been given and may claim.
class PendingDirectGiftsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PendingDirectGiftsProxy";
    using Gifts = std::vector<Ref<PendingDirectGift>>;
    void onRegister() override;

    Gifts getPendingGiftRequests(GiftGroup group) const;
    void addPendingGiftRequest(const Ref<PendingDirectGift>& gift);  // unless it waits already
    void clearPendingGiftRequests(const Gifts& gifts);

    bool isClaiming = false;  // one claim at a time, or each would pay

private:
    void playerLeft(Q9GameEvent&);
    Gifts _gifts;
};

// To whom the player has given something today.
class DirectGiftStatusProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "DirectGiftProxy";
    void onRegister() override;

    void replaceGiftExclusionLists(const List<SentGifteeGroup>& groups);
    void updateGiftExclusionList(const SentGifteeGroup& group);
    bool canSendGiftToPlayer(GiftGroup group, const std::string& platformId) const;
    bool isOfToday() const;  // or the lists are of a day that is over

private:
    void playerLeft(Q9GameEvent&) { _sent.clear(); }
    double today() const;  // by the server's clock
    std::map<GiftGroup, std::set<std::string>> _sent;
    double _day = 0;
};

// Each profile brings anew who has had a gift, and which machines are open to the player.
class GiftStatusMediator final : public rt::Mediator {
public:
    GiftStatusMediator();

private:
    void profileLoaded();
};

// Asks the game service while the owner lives, and again when it refuses, three times in all. What was lost on the way
// has told the player.
void askGiftService(rt::Core& core, rt::Object* owner, const std::string& method,
                    const Ref<BaseRequest>& request, std::function<void(ServiceDelegate&)> answered,
                    int tries = 3);

}  // namespace kelo
