// Measures what a call to the server costs the drawing thread, compared with a plain exchange of the same bytes. The
// server runs in its own process, as it does for players.
#include <curl/curl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "common/contracts/Contracts.hpp"
#include "common/contracts/Discovery.hpp"
#include "common/contracts/Lobby.hpp"
#include "Compare.hpp"
#include "kit/FakeApp.hpp"
#include "runtime/amf/Envelope.hpp"
#include "runtime/net/Network.hpp"
#include "server/OperatorServer.hpp"
#include "services/console/ServiceDelegate.hpp"

using namespace kelo;

namespace {

class Server {
public:
    Server() {
        int ends[2];
        if (pipe(ends) != 0) std::abort();
        _process = fork();
        if (_process == 0) serve(ends[1]);
        if (read(ends[0], &_port, sizeof _port) != sizeof _port) std::abort();
    }
    ~Server() {
        kill(_process, SIGTERM);
        waitpid(_process, nullptr, 0);
    }
    std::string address() const { return "http://localhost:" + std::to_string(_port) + "/Lobby/amf"; }

private:
    [[noreturn]] static void serve(int teller) {
        rt::Loop loop;
        server::OperatorServer server({});
        server.start();
        int port = server.port();
        if (write(teller, &port, sizeof port) == sizeof port) loop.run();
        std::_Exit(1);
    }

    pid_t _process;
    int _port = 0;
};

// A call as the app makes it, from the request to the record in the answer.
template <class Answer>
Ref<Answer> call(const Ref<rt::Remoting>& service, const char* method, Ref<rt::Object> request) {
    struct Caller : rt::Object {};
    auto caller = rt::make<Caller>();
    auto call = rt::make<ServiceDelegate>(method, std::move(request));
    call->sigComplete.once(caller.get(), [] { rt::loop().quit(); });
    call->send(service);
    rt::loop().run();
    if (!call->success()) std::abort();
    return call->answer<Answer>();
}

// An HTTP request that ignores the answer.
using Exchange = std::unique_ptr<CURL, void (*)(CURL*)>;
Exchange plainExchange(const std::string& address, const rt::Bytes& body) {
    Exchange exchange(curl_easy_init(), curl_easy_cleanup);
    auto drop = +[](char*, std::size_t size, std::size_t count, void*) { return size * count; };
    curl_easy_setopt(exchange.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(exchange.get(), CURLOPT_POSTFIELDSIZE, long(body.size()));
    curl_easy_setopt(exchange.get(), CURLOPT_COPYPOSTFIELDS, body.data());
    curl_easy_setopt(exchange.get(), CURLOPT_WRITEFUNCTION, drop);
    return exchange;
}

}  // namespace

int main() {
    Server server;
    rt::Loop loop;
    rt::http::Network network(loop);
    const auto app = rt::make<kit::FakeApp>();  // a call waits while its app is in the background
    describeContracts();
    auto service = rt::make<rt::Remoting>();
    service->connect(server.address());

    auto guest = rt::make<AndroidDiscoveryRequest>();
    guest->PlatformProfileId = "device-1";
    auto request = rt::make<PlayerProfileRequest>();
    request->Session = call<DiscoverResult>(service, "DiscoverGuestAndroidGoogle", guest)->Session;

    Exchange plain = plainExchange(server.address(), rt::amf::writeCall("GetPlayerProfile", request));
    bench::compare<bench::ThreadClock>(
        "call vs plain exchange", [&] { call<PlayerProfileResult>(service, "GetPlayerProfile", request); },
        [&] { curl_easy_perform(plain.get()); }, 50, 20);
}
