#pragma once
#include "common/contracts/Discovery.hpp"
#include "common/contracts/Q9Error.hpp"
#include "kit/World.hpp"
#include "services/console/Console.hpp"
#include "services/console/Request.hpp"
#include "services/platform/Guest.hpp"

namespace kelo {

using rt::make;

// The console, with stand-ins for the operator's servers and for the lobby. The servers only accept the newest
// session, and record what they have done for which player: "ada:SetCookie ".
struct ConsoleTest : testing::Test {
    ConsoleTest() {
        for (const char* type : {Q9GameEvent::ERROR.data(), Q9GameEvent::SESSION_REFRESHED.data(),
                                 Q9GameEvent::SESSION_RESET.data()})
            connection->events.add(type, lobby.get(), &Lobby::hear);
        server.onCall("DiscoverGuestAndroidGoogle", [this](const Value& request) -> Value {
            ++discoveries;
            return discover(*request.as<SimpleDiscoveryRequest>());
        });
    }

    // ---- The servers
    std::function<Ref<BaseResponse>(const SimpleDiscoveryRequest&)> discover =
        [this](const SimpleDiscoveryRequest& request) { return openSession(request.PlatformProfileId); };

    Ref<DiscoverResult> openSession(const std::string& player) {
        auto result = make<DiscoverResult>();
        result->Status = "Success";
        result->AssetUrls = {make<KeyValue>()};
        result->AssetUrls[0]->Key = "CommonStaticAssetAddress";
        result->AssetUrls[0]->Value = "https://static/";
        result->Session = make<SessionVO>();
        result->Session->Bytes = {player, ++accepted};
        return result;
    }
    static Ref<BaseResponse> refusal(int code) {
        auto response = make<BaseResponse>();
        response->Status = "Failure";
        response->ErrorCode = code;
        return response;
    }
    void serve(const std::string& operation) {
        server.onCall(operation, [this, operation](const Value& request) -> Value {
            auto session = request.as<BaseRequest>() ? request.as<BaseRequest>()->Session : nullptr;
            if (!session) return refusal(1);
            if (session->Bytes[1].toInt() != accepted) return refusal(Q9Error::SESSION_EXPIRED);
            done += session->Bytes[0].toText() + ":" + operation + " ";
            auto response = make<BaseResponse>();
            response->Status = "Success";
            return response;
        });
    }
    void expireSessions() { ++accepted; }

    // ---- The lobby
    void ask(Ref<Q9BaseRequest> request) {
        request->events.add(Q9GameEvent::COMPLETE, lobby.get(), &Lobby::hear);
        connection->invokeRequest(request);
    }
    void signIn(const std::string& name) {
        connection->initialisePlatformAPI(guest(name));
        ask(make<RefreshSession>());
        world.run(50_ms);
    }
    void logOut() {
        connection->resetPlatformAPI();
        connection->resetSession();
    }
    std::string heard() { return std::exchange(lobby->heard, {}); }

    struct Lobby : rt::Object {
        void hear(Q9GameEvent& event) {
            heard += event.type + (event.success ? " " : "-not ");
            if (auto error = event.data.as<Q9Error>()) {
                heard += std::to_string(error->code()) + " ";
                errors += error->toString() + "\n";
            }
        }
        std::string heard, errors;
    };

    kit::World world;
    kit::FakeServer& server = world.server;
    Ref<Lobby> lobby = make<Lobby>();
    Value settings = Value::map({{"server", "server"}, {"id_prefix", "Slots"}, {"version", "2.14.0"}});
    Ref<IQ9MobileConnection> connection = console::start(settings);
    int accepted = 0, discoveries = 0;
    std::string done;
};

}  // namespace kelo
