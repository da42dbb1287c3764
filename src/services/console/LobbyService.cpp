#include "services/console/LobbyService.hpp"

namespace kelo {

void ConsoleAMFServiceProxy::callRequest(const Ref<Q9BaseAMFRequest>& request) {
    if (auto inPlayersName = request->request.as<BaseRequest>())
        inPlayersName->Session = _connection->session();
    _requests.push_back(request);
    if (_requests.size() == 1) sendFirst();
}

void ConsoleAMFServiceProxy::sendFirst() {
    const Q9BaseAMFRequest& first = *_requests.front();
    _call = rt::make<ServiceDelegate>(first.method, first.request);
    _call->sigComplete.once(this, &ConsoleAMFServiceProxy::ended);
    _call->send(_service, _connection, first.terms);
}

void ConsoleAMFServiceProxy::onRemove() {
    if (_call) _call->close();
}

void ConsoleAMFServiceProxy::ended(ServiceDelegate& call) {
    const auto request = std::move(_requests.front());
    _requests.pop_front();
    if (!_requests.empty()) sendFirst();
    call.success() ? request->internalResponse(call.result()) : request->internalFailure(call.result());
}

}  // namespace kelo
