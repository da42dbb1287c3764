#include "features/lobby/data/MetaDataProxy.hpp"

#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/profile/PlayerPayload.hpp"
#include "services/network/ContentLoad.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- MetaDataProxy

void MetaDataProxy::setMetaData(Ref<LobbyMetaData> metaData) {
    _metaData = std::move(metaData);
    _refresh.emplace(this, rt::Ms{interval() * 1000.}, 1,
                     [this] { send(NotesMetaData::LOAD_METADATA_SERVICE); });
    _refresh->start();
}

// A service that gives none is asked again soon, then as seldom as one in trouble.
int MetaDataProxy::interval() {
    constexpr int COOLDOWNS[] = {1, 2, 3};
    const int given = _metaData->refreshInterval;
    if (given >= 1) {
        _invalidIntervals = 0;
        return given;
    }
    const std::string complaint =
        "'" + std::to_string(given) + "' is not a valid RefreshInterval from MetaData. ";
    if (_invalidIntervals < std::size(COOLDOWNS)) {
        int next = COOLDOWNS[_invalidIntervals++];
        logger<MetaDataProxy>().warning(complaint + "Cooling down and retrying in '" + std::to_string(next) +
                                        "' seconds");
        return next;
    }
    logger<MetaDataProxy>().error("MetaData Error: " + complaint +
                                  "Finished Cooldowns, defaulting to polling every '" +
                                  std::to_string(SERVICE_PROBLEM_INTERVAL_SECONDS) + "' seconds");
    return SERVICE_PROBLEM_INTERVAL_SECONDS;
}

rt::String MetaDataProxy::signature() const {
    if (!hasFlag(FlagTypes::BONUS_ALLOCATION_SIGNATURE)) return {};
    return _metaData->getFlagValue(FlagTypes::BONUS_ALLOCATION_SIGNATURE).toText();
}

void MetaDataProxy::pauseRefresh(bool paused) {
    if (!_refresh) return;
    if (paused) return _refresh->stop();
    _refresh->reset();
    _refresh->start();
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
                           .isGameControl = isGameControl,
                           .patience = {{5000}, {3000}, {6000}, {12000}},
                           .cooldowns = {{1000}, {2000}, {3000}, {4000}}};
    auto load = rt::make<ContentLoad<Ref<LobbyMetaData>>>(
        std::move(request), [=](std::string_view text) { return readLobbyMetaData(text, isGameControl); });
    load->sigComplete.once(this, &MobileLoadLobbyMetaDataCommand::loaded);
    load->sigError.once(this, &MobileLoadLobbyMetaDataCommand::failed);
    load->load();
}

void MobileLoadLobbyMetaDataCommand::loaded(const Ref<LobbyMetaData>& metaData) {
    core().proxy<MetaDataProxy>().setMetaData(metaData);
    send(NotesMetaData::PROCESS_UPDATED_METADATA);
    complete();
}

void MobileLoadLobbyMetaDataCommand::failed(const std::string& text) {
    logger<MobileLoadLobbyMetaDataCommand>().warning("Failed to load Lobby Meta Data : " + text);
    auto& proxy = core().proxy<MetaDataProxy>();
    if (auto known = proxy.metaData()) {
        known->refreshInterval = MetaDataProxy::SERVICE_PROBLEM_INTERVAL_SECONDS;
        proxy.setMetaData(known);
        return complete();
    }
    endAll();
    send(NotesApplication::NON_FATAL_ERROR,
         rt::make<Q9Error>(9021u, "Unable to load lobby meta data at startup"));
}

}  // namespace kelo
