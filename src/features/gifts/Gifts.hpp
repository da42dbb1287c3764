#pragma once
#include <functional>

#include "common/contracts/Platform.hpp"
#include "common/utils/Enumeration.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"
#include "services/platform/PlatformAPI.hpp"

// Gifts from one player to another travel as requests of the social network. Each request holds a token of the game
// service, which pays the gift out once.

namespace kelo {

enum class GiftGroup { UNKNOWN, COINS, DAILY_SPIN, SLOT_TOKEN };
constexpr auto textsOf(GiftGroup) {
    return Texts{"UNKNOWN", "CAT_COINS", "CAT_DS", "CAT_ST"};
}

struct DirectGift {
    static constexpr const char* COINS = "COINS";  // the game service's name for coins

    GiftGroup group = GiftGroup::COINS;
    String item = COINS;
    double quantity = 0;
    String token = {};

    Value serialised() const;  // for the data of a request
    // Reads the data of a request. Older requests hold less; they count as coins if there is a fallback token.
    static std::optional<DirectGift> read(const Value& data, const String& fallbackToken);
};

struct PendingDirectGift : rt::Object {
    PendingDirectGift(Ref<Q9ViralActionVO> request, DirectGift gift)
        : request(std::move(request)), gift(std::move(gift)) {}
    const Ref<Q9ViralActionVO> request;
    const DirectGift gift;
};

// The gifts that the player has received but not claimed yet.
class PendingDirectGiftsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PendingDirectGiftsProxy";
    using Gifts = std::vector<Ref<PendingDirectGift>>;

    Gifts getPendingGiftRequests(GiftGroup group) const;
    void addPendingGiftRequest(const Ref<PendingDirectGift>& gift);  // ignores one that waits already
    void clearPendingGiftRequests(const Gifts& gifts);

    bool isClaiming = false;  // only one claim runs at a time, since each would pay

private:
    Gifts _gifts;
};

// Knows to which friends the player has sent a gift today.
class DirectGiftStatusProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "DirectGiftProxy";

    void updateGiftExclusionList(const SentGifteeGroup& group);  // those who have had a gift today
    bool canSendGiftToPlayer(GiftGroup group, const std::string& platformId) const;

private:
    double today() const;                                       // by the server's clock
    std::map<std::pair<GiftGroup, std::string>, double> _sent;  // the day of each friend's latest gift
};

// Each loaded profile tells which friends have had a gift, and which machines the player has been given. This mediator
// passes it on.
class GiftStatusMediator final : public rt::Mediator {
public:
    GiftStatusMediator();

private:
    void profileLoaded();
};

// Sends a request to the game service, and repeats it when the service refuses, up to the number of tries. `answered`
// is called only while the owner lives. If the connection has failed, the player has been told by then.
void askGiftService(rt::Core& core, rt::Object* owner, const std::string& method,
                    const Ref<BaseRequest>& request, std::function<void(ServiceDelegate&)> answered,
                    int tries = 3);

}  // namespace kelo
