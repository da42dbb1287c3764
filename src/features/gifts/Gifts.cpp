#include "features/gifts/Gifts.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Addresses.hpp"
#include "common/utils/Dates.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

namespace {

constexpr const char *CATEGORY = "cat", *ITEM = "i", *QUANTITY = "q", *TOKEN = "t", *GAME_SKIN = "g";

GiftGroup groupOf(std::string_view text) {
    return fromValue<GiftGroup>(text).value_or(GiftGroup::UNKNOWN);
}

}  // namespace

Value DirectGift::serialised() const {
    return Value::map({{CATEGORY, valueOf(group)}, {ITEM, item}, {QUANTITY, quantity}, {TOKEN, token}});
}

std::optional<DirectGift> DirectGift::read(const Value& data, const String& fallbackToken) {
    bool isComplete = true;
    for (const char* key : {CATEGORY, ITEM, QUANTITY, TOKEN}) isComplete &= !data[key].isAbsent();
    const GiftGroup group = isComplete ? groupOf(data[CATEGORY].text()) : GiftGroup::UNKNOWN;
    if (group != GiftGroup::UNKNOWN) {
        const double quantity = data[QUANTITY].toReal();
        return DirectGift{group, data[ITEM].toText(), std::isnan(quantity) ? 0 : quantity,
                          data[TOKEN].toText()};
    }
    if (data[TOKEN].truthy() && data[GAME_SKIN].truthy())
        return DirectGift{GiftGroup::SLOT_TOKEN, "", 1, data[TOKEN].toText()};
    if (fallbackToken.empty()) return {};
    return DirectGift{.quantity = -1, .token = fallbackToken};
}

// ---- Received gifts that wait

PendingDirectGiftsProxy::Gifts PendingDirectGiftsProxy::getPendingGiftRequests(GiftGroup group) const {
    Gifts found;
    std::copy_if(_gifts.begin(), _gifts.end(), std::back_inserter(found),
                 [group](const Ref<PendingDirectGift>& each) { return each->gift.group == group; });
    return found;
}

void PendingDirectGiftsProxy::addPendingGiftRequest(const Ref<PendingDirectGift>& gift) {
    for (const Ref<PendingDirectGift>& each : _gifts)
        if (each->request->requestId == gift->request->requestId) return;
    _gifts.push_back(gift);
}

void PendingDirectGiftsProxy::clearPendingGiftRequests(const Gifts& gifts) {
    std::erase_if(_gifts, [&](const Ref<PendingDirectGift>& each) {
        return std::find(gifts.begin(), gifts.end(), each) != gifts.end();
    });
}

// ---- Gifts that were sent

double DirectGiftStatusProxy::today() const {
    return std::floor(core().proxy<PlayerProfileProxy>().serverNow().ms / DateUtils::MILLISECONDS_IN_A_DAY);
}

void DirectGiftStatusProxy::updateGiftExclusionList(const SentGifteeGroup& group) {
    const GiftGroup known = groupOf(group.GiftGroup);
    if (known == GiftGroup::UNKNOWN)
        return logger<DirectGiftStatusProxy>().warning("Unknown GiftGroup in SentGiftees: " +
                                                       group.GiftGroup);
    for (const String& id : group.SentGiftees) _sent[{known, keloProfileIdToPlatformId(id)}] = today();
}

bool DirectGiftStatusProxy::canSendGiftToPlayer(GiftGroup group, const std::string& platformId) const {
    auto sent = _sent.find({group, platformId});
    return sent == _sent.end() || sent->second != today();
}

GiftStatusMediator::GiftStatusMediator() : Mediator("GiftStatusMediator") {
    on(NotesApplication::PLAYER_PROFILE_LOADED, &GiftStatusMediator::profileLoaded);
}

void GiftStatusMediator::profileLoaded() {
    auto& profile = core().proxy<PlayerProfileProxy>();
    for (const Ref<SentGifteeGroup>& group : profile.getGiftExclusionLists())
        core().proxy<DirectGiftStatusProxy>().updateGiftExclusionList(*group);
    auto& slots = core().proxy<SlotsProxy>();
    const List<String>& unlocked = profile.unlockedSlots();
    const std::vector<std::string> gifted(unlocked.begin(), unlocked.end());
    const bool isNew = std::exchange(slots.giftedSlotIds, gifted) != gifted;
    if (isNew && !slots.slots().empty()) send(NotesLobby::REBUILD_LOBBY_ICONS);
}

// ---- The game service

void askGiftService(rt::Core& core, rt::Object* owner, const std::string& method,
                    const Ref<BaseRequest>& request, std::function<void(ServiceDelegate&)> answered,
                    int tries) {
    auto call = core.service<ServiceDelegateFactory>()->createDelegate(method, request);
    call->sigComplete.once(owner, [=, &core](ServiceDelegate& call) {
        const bool isRefused = call.outcome() == ServiceDelegate::Outcome::answered && !call.success();
        if (isRefused && tries > 1) return askGiftService(core, owner, method, request, answered, tries - 1);
        answered(call);
    });
    core.proxy<AMFServiceProxy>().invoke(call);
}

}  // namespace kelo
