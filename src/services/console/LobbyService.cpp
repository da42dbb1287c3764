#include "services/console/LobbyService.hpp"

namespace kelo {

void ConsoleAMFServiceProxy::callRequest(const Ref<Q9BaseAMFRequest>& request) {
    if (auto inPlayersName = request->request.as<BaseRequest>())
        inPlayersName->Session = _connection->session();
    auto call = rt::make<ServiceDelegate>(request->method, request->request);
    call->sigComplete.once(this, [this, request](ServiceDelegate& call) { ended(*request, call); });
    _calls.push_back(call);
    if (_calls.size() == 1) sendFirst();
}

void ConsoleAMFServiceProxy::onRemove() {
    for (auto& call : _calls) call->close();
}

void ConsoleAMFServiceProxy::ended(Q9BaseAMFRequest& request, ServiceDelegate& call) {
    _calls.pop_front();
    if (!_calls.empty()) sendFirst();

    call.success() ? request.internalResponse(call.result()) : request.internalFailure(call.result());
}

}  // namespace kelo
