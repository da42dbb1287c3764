#include "model/machines/Slots.hpp"

#include <deque>

#include "common/notes/LobbyNotes.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "runtime/file/File.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- A machine

bool IMobileSlotModel::isTableGame() const {
    return id() == "blackjack" || id() == "videopokerjacksorbetter" || id() == "roulette";
}

rt::Path IMobileSlotModel::slotFile() const {
    rt::Path carried = release().embeddedSlotFile();
    return rt::file::exists(carried) ? carried : release().slotFile();
}

rt::Path IMobileSlotModel::assetsFile() const {
    rt::Path carried = release().embeddedSlotAssetsFile();
    return rt::file::exists(carried) ? carried : release().slotAssetsFile();
}

bool AndroidSlotModel::isDownloaded() const {
    return rt::file::exists(assetsFile()) && rt::file::exists(slotFile());
}

bool TesselSlotModel::isDownloaded() const {
    return !wrapperVersion().empty() && rt::file::exists(release().getTesselGameByVersion()) &&
           rt::file::exists(release().getTesselWrapperByVersion());
}

bool IosSlotModel::isDownloaded() const {
    return rt::file::exists(assetsFile());
}

// ---- All of them

void SlotsProxy::setSlots(List<IMobileSlotModel> slots) {
    _slots = std::move(slots);
    _byId.clear();
    for (const auto& slot : _slots) _byId[slot->id()] = slot;
}

Ref<IMobileSlotModel> SlotsProxy::getSlotById(std::string_view id) const {
    auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

Ref<IMobileSlotModel> SlotsProxy::getSlotByLevel(unsigned level) const {
    auto slots = getSlotsByLevel(level);
    return slots.empty() ? nullptr : slots.front();
}

static List<IMobileSlotModel> those(const List<IMobileSlotModel>& slots, auto condition) {
    List<IMobileSlotModel> found;
    for (const auto& slot : slots)
        if (condition(*slot)) found.push_back(slot);
    return found;
}

List<IMobileSlotModel> SlotsProxy::getSlotsByLevel(unsigned level) const {
    return those(_slots, [=](auto& slot) { return slot.requiredLevel() == level; });
}

List<IMobileSlotModel> SlotsProxy::getRecentlyUnlockedSlots() const {
    return those(_slots, [](auto& slot) { return slot.isRecentlyUnlocked; });
}

bool SlotsProxy::hasTesselSlots() const {
    return std::any_of(_slots.begin(), _slots.end(), [](auto& slot) { return slot->isTessel(); });
}

List<IMobileSlotModel> sortSlotIcons(const List<IMobileSlotModel>& slots) {
    List<IMobileSlotModel> sorted;
    std::deque<Ref<IMobileSlotModel>> waiting;
    bool isColumnBegun = false;
    auto place = [&](const Ref<IMobileSlotModel>& slot) {
        if (slot->metaDataObject->size() == LobbySkinStyleSize::SQUARE)
            isColumnBegun = !isColumnBegun;
        else if (isColumnBegun)
            return waiting.push_back(slot);
        sorted.push_back(slot);
    };
    for (const auto& slot : slots) {
        place(slot);
        for (; !isColumnBegun && !waiting.empty(); waiting.pop_front()) sorted.push_back(waiting.front());
    }
    sorted.insert(sorted.end(), waiting.begin(), waiting.end());
    return sorted;
}

// ---- Making them

namespace {

struct Promotion {
    std::string_view everywhere, label;
};
constexpr Promotion PROMOTIONS[] = {{FlagTypes::DOUBLE_XP_GLOBAL, FlagTypes::DOUBLE_XP},
                                    {FlagTypes::DOUBLE_BETS_GLOBAL, FlagTypes::DOUBLE_BETS},
                                    {FlagTypes::PURCHASABLE_GLOBAL, FlagTypes::PURCHASABLE}};

template <class T>
Ref<IMobileSlotModel> renewed(const Ref<IMobileSlotModel>& old, const Ref<LobbyMetaDataSlotSkin>& skin,
                              const Ref<MobileAssetURLResolver>& resolver) {
    if (!old.as<T>()) return rt::make<T>(skin, resolver);
    old->metaDataObject = skin;
    return old;
}

Ref<IMobileSlotModel> modelOf(const Ref<LobbyMetaDataSlotSkin>& skin, const Ref<IMobileSlotModel>& old,
                              Q9PaymentPlatform store, const Ref<MobileAssetURLResolver>& resolver) {
    switch (store) {
        case Q9PaymentPlatform::GOOGLE_PLAY:
        case Q9PaymentPlatform::AMAZON_APP_STORE:
            return skin->isTessel ? renewed<TesselSlotModel>(old, skin, resolver)
                                  : renewed<AndroidSlotModel>(old, skin, resolver);
        case Q9PaymentPlatform::APPLE_IPAD:
        case Q9PaymentPlatform::APPLE_IPHONE: return renewed<IosSlotModel>(old, skin, resolver);
        default: rt::fail(0, "Unknown SlotVO type");
    }
}

}  // namespace

void ProcessSlotModelsCommand::run() {
    auto& catalogue = core().proxy<SlotsProxy>();
    const auto store = core().proxy<DeviceProxy>().paymentPlatform.value_or(Q9PaymentPlatform::UNKNOWN);
    const auto& resolver = core().proxy<MobileSessionProxy>().assetUrlResolver;
    const LobbyMetaData& lobby = *core().proxy<MetaDataProxy>().metaData();
    List<IMobileSlotModel> slots;
    for (const auto& skin : lobby.skins) {
        for (auto [everywhere, label] : PROMOTIONS)
            if (lobby.hasFlag(everywhere) || lobby.hasFlag(label)) skin->addFlag(label);
        slots.push_back(modelOf(skin, catalogue.getSlotById(skin->skinID), store, resolver));
    }
    catalogue.setSlots(sortSlotIcons(slots));
    send(NotesLobby::REBUILD_LOBBY_ICONS);
}

}  // namespace kelo
