#pragma once
#include <deque>

#include "services/console/Request.hpp"
#include "services/console/ServiceDelegate.hpp"

// The console's calls of the lobby service.

namespace kelo {

// A request that calls one operation of the service.
class Q9BaseAMFRequest : public Q9BaseRequest {
public:
    Q9BaseAMFRequest(std::string method, Ref<rt::Object> request, CallTerms terms = {})
        : method(std::move(method)), request(std::move(request)), terms(terms) {}
    const std::string method;
    const Ref<rt::Object> request;
    const CallTerms terms;
};

// Sends the requests one at a time, in the order in which they came.
class ConsoleAMFServiceProxy : public rt::Proxy {
public:
    ConsoleAMFServiceProxy(Ref<rt::Remoting> service, Ref<IQ9Connection> connection)
        : _connection(std::move(connection)), _service(std::move(service)) {}
    void callRequest(const Ref<Q9BaseAMFRequest>& request);
    void onRemove() override;

protected:
    const Ref<IQ9Connection> _connection;

private:
    void sendFirst();
    void ended(ServiceDelegate& call);

    const Ref<rt::Remoting> _service;
    std::deque<Ref<Q9BaseAMFRequest>> _requests;
    Ref<ServiceDelegate> _call;  // the first request, on its way
};

class LobbyServiceProxy final : public ConsoleAMFServiceProxy {
public:
    static constexpr std::string_view NAME = "LobbyServiceProxy";
    using ConsoleAMFServiceProxy::ConsoleAMFServiceProxy;
};

}  // namespace kelo
