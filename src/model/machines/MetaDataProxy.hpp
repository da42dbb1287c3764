#pragma once
#include "common/utils/LatestLoad.hpp"
#include "common/utils/Timeout.hpp"
#include "model/machines/LobbyMetaData.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// Keeps the lobby's metadata, and has them loaded again at regular intervals. They stay until newer ones arrive.
class MetaDataProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MetaDataProxy";
    static constexpr rt::Ms SERVICE_PROBLEM_INTERVAL = 60_s;

    LatestLoad latest;
    void setMetaData(Ref<LobbyMetaData> metaData);  // restarts the timer
    const Ref<LobbyMetaData>& metaData() const { return _metaData; }
    bool hasFlag(std::string_view label) const { return _metaData && _metaData->hasFlag(label); }
    rt::String signature() const;  // sent to the server with the calls for the timed bonus and the daily spin
    void stopRefresh() { _refresh = nullptr; }  // after a logout

private:
    rt::Ms interval();

    Ref<LobbyMetaData> _metaData;
    Ref<Timeout> _refresh;
    std::size_t _invalidIntervals = 0;  // how many came in a row
};

// If the load fails, the old metadata stay, also for the next player. Without any there is no lobby, so the player is
// told and the login ends.
class MobileLoadLobbyMetaDataCommand : public PlayerStep {
    void begin() override;
    void loaded(const Ref<LobbyMetaData>& metaData);
    void failed(const std::string& text);

    const rt::Moment _begun = rt::nextMoment();
};

class StopMetaDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<MetaDataProxy>().stopRefresh(); }
};

}  // namespace kelo
