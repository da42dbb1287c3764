#include "model/Register.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "model/awards/Achievements.hpp"
#include "model/awards/Leaderboards.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"

namespace kelo {

void registerModel(rt::Core& core) {
    core.bind<MobileLoadPaymentsDataCommand>(NotesPayment::REFRESH_PAYMENT_OFFERS);
    core.bind<MobileLoadLobbyMetaDataCommand>(NotesMetaData::LOAD_METADATA_SERVICE);
    core.bind<ProcessSlotModelsCommand>(NotesSlots::PROCESS_SLOT_MODELS);
    for (auto bind : {bindPlayerProfile, bindBalance, bindLevelProgress, bindVip, bindSlotLoads,
                      bindAchievements, bindLeaderboards})
        bind(core);
}

}  // namespace kelo
