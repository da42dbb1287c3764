#pragma once
#include "model/machines/LobbyMetaData.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/ConsoleProxy.hpp"

namespace kelo {

// The lobby's metadata, kept for good once there are any, and the timer that has them loaded again.
class MetaDataProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "MetaDataProxy";
    static constexpr rt::Ms SERVICE_PROBLEM_INTERVAL = 60_s;

    void setMetaData(Ref<LobbyMetaData> metaData);  // restarts the timer
    const Ref<LobbyMetaData>& metaData() const { return _metaData; }
    bool hasFlag(std::string_view label) const { return _metaData && _metaData->hasFlag(label); }
    rt::String signature() const;    // which the calls for the timed bonus and the daily spin pass along
    void pauseRefresh(bool paused);  // while nobody looks; later the whole interval runs again

private:
    rt::Ms interval();

    Ref<LobbyMetaData> _metaData;
    std::optional<rt::Timer> _refresh;
    std::size_t _invalidIntervals = 0;  // in a row
};

// A failure keeps what there is. Without anything there is no lobby: it is told, and ends the login.
class MobileLoadLobbyMetaDataCommand : public PlayerStep {
    void begin() override;
    void loaded(const Ref<LobbyMetaData>& metaData);
    void failed(const std::string& text);
};

class StartMetaDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<MetaDataProxy>().pauseRefresh(false); }
};
class StopMetaDataTimeoutCommand : public rt::Simple<> {
    void run() override { core().proxy<MetaDataProxy>().pauseRefresh(true); }
};

}  // namespace kelo
