#include "model/machines/MetaDataProxy.hpp"

#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/PlayerPayload.hpp"
#include "services/loads/ContentLoad.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- MetaDataProxy

void MetaDataProxy::setMetaData(Ref<LobbyMetaData> metaData) {
    _metaData = std::move(metaData);
    _refresh = Timeout::after(this, interval(), [this] { send(NotesMetaData::LOAD_METADATA_SERVICE); });
}

// If the service keeps sending no valid interval, it is asked again after the cooldowns, then in the same interval
// as after a failed load.
rt::Ms MetaDataProxy::interval() {
    constexpr rt::Ms COOLDOWNS[] = {1_s, 2_s, 3_s};
    const rt::Ms given = _metaData->refreshInterval;
    if (given >= 1_s) {
        _invalidIntervals = 0;
        return given;
    }
    auto seconds = [](rt::Ms time) { return "'" + std::to_string(int(time / 1_s)) + "'"; };
    const std::string complaint = seconds(given) + " is not a valid RefreshInterval from MetaData. ";
    if (_invalidIntervals < std::size(COOLDOWNS)) {
        const rt::Ms next = COOLDOWNS[_invalidIntervals++];
        logger<MetaDataProxy>().warning(complaint + "Cooling down and retrying in " + seconds(next) +
                                        " seconds");
        return next;
    }
    logger<MetaDataProxy>().error("MetaData Error: " + complaint +
                                  "Finished Cooldowns, defaulting to polling every " +
                                  seconds(SERVICE_PROBLEM_INTERVAL) + " seconds");
    return SERVICE_PROBLEM_INTERVAL;
}

rt::String MetaDataProxy::signature() const {
    if (!hasFlag(FlagTypes::BONUS_ALLOCATION_SIGNATURE)) return {};
    return _metaData->getFlagValue(FlagTypes::BONUS_ALLOCATION_SIGNATURE).toText();
}

// ---- Loading

void MobileLoadLobbyMetaDataCommand::begin() {
    auto& session = core().proxy<MobileSessionProxy>();
    if (session.connection().applicationId().empty())
        return send(NotesApplication::FATAL_ERROR,
                    rt::make<Q9Error>(9020u,
                                      "No Application Id present when trying to load the users Lobby "
                                      "MetaData"));
    const bool isGameControl = session.useGameControl();
    ContentRequest request{.address = session.assetUrlResolver->getLobbyMetaDataServiceUrl(),
                           .player = playerPayload(core())->serialiseForRequest(),
                           .namesFormat = isGameControl,
                           .retries = {{5_s, {1_s, 2_s, 3_s, 4_s}}, {3_s}, {6_s}, {12_s}},
                           .log = "BaseQuarryOffersDataService -> "};
    auto load = rt::make<ContentLoad<Ref<LobbyMetaData>>>(
        std::move(request), [=](std::string_view text) { return readLobbyMetaData(text, isGameControl); });
    load->sigComplete.once(this, &MobileLoadLobbyMetaDataCommand::loaded);
    load->sigError.once(this, &MobileLoadLobbyMetaDataCommand::failed);
    load->load();
}

void MobileLoadLobbyMetaDataCommand::loaded(const Ref<LobbyMetaData>& metaData) {
    auto& proxy = core().proxy<MetaDataProxy>();
    if (!proxy.latest.isNews(_begun)) return complete();
    proxy.setMetaData(metaData);
    send(NotesMetaData::PROCESS_UPDATED_METADATA);
    complete();
}

void MobileLoadLobbyMetaDataCommand::failed(const std::string& text) {
    logger<MobileLoadLobbyMetaDataCommand>().warning("Failed to load Lobby Meta Data : " + text);
    auto& proxy = core().proxy<MetaDataProxy>();
    if (auto known = proxy.metaData()) {
        known->refreshInterval = MetaDataProxy::SERVICE_PROBLEM_INTERVAL;
        if (core().proxy<SlotsProxy>().slots().empty()) return loaded(known);  // for a new player
        proxy.setMetaData(known);
        return complete();
    }
    endAll();
    send(NotesApplication::NON_FATAL_ERROR,
         rt::make<Q9Error>(9021u, "Unable to load lobby meta data at startup"));
}

}  // namespace kelo
