#pragma once
#include "common/contracts/Discovery.hpp"
#include "kit/World.hpp"
#include "runtime/amf/Envelope.hpp"
#include "server/Operator.hpp"

namespace kelo::server {

inline Ref<MetadataGameEventRequest> gameEvent(const Ref<SessionVO>& session, const char* event,
                                               int stake = 4000, const char* slot = "canyonrush") {
    auto asked = rt::make<MetadataGameEventRequest>();
    asked->Session = session;
    asked->GameSpecificationVersion = GAME_VERSION;
    asked->Parameters = {keyValue("gameSkin", slot), keyValue("event", event),
                         keyValue("coinSize", std::to_string(stake)), keyValue("numberOfCoins", "1")};
    return asked;
}

// A player's app, as far as the server sees it.
class Client {
public:
    explicit Client(Operator& server, const char* device = "device-1") : server(server), device(device) {}

    template <class Given>
    Ref<Given> call(const char* operation, const Value& asked, std::string callId = {}) {
        Answer answer = server.answer({.isPost = true,
                                       .address = "/Slots/amf",
                                       .host = "localhost:8090",
                                       .callId = std::move(callId),
                                       .body = rt::amf::writeCall(operation, asked)});
        auto result = rt::amf::readMessage(answer.body).body[0].as<Given>();
        if (!result) rt::fail(0, std::string(operation) + " gives something else");
        return result;
    }
    template <class Asked>
    Ref<Asked> request(std::initializer_list<Value::Member> members = {}) const {
        auto asked = rt::make<Asked>();
        rt::fill(*asked, Value::map(members));
        if constexpr (std::is_base_of_v<BaseRequest, Asked>) asked->Session = session;
        if constexpr (std::is_base_of_v<BaseSlotsRequest, Asked>)
            asked->GameSpecificationVersion = GAME_VERSION;
        return asked;
    }

    Ref<DiscoverResult> signIn() {
        auto result = call<DiscoverResult>("DiscoverGuestAndroidGoogle",
                                           request<AndroidDiscoveryRequest>({{"PlatformProfileId", device}}));
        session = result->Session;
        return result;
    }
    template <class Given = SpinEventResult>
    Ref<Given> play(const char* event, int stake = 4000, std::string callId = {},
                    const char* slot = "canyonrush") {
        return call<Given>("MetadataGameEvent", gameEvent(session, event, stake, slot), std::move(callId));
    }
    SlotsPlayerProfile& profile() { return *server.player("Slots|Android|" + std::string(device)).profile; }

    Operator& server;
    const char* device;
    Ref<SessionVO> session;
};

}  // namespace kelo::server
