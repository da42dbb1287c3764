#include "services/console/LobbyService.hpp"

namespace kelo {

void ConsoleAMFServiceProxy::callRequest(const Ref<Q9BaseAMFRequest>& request) {
    auto call =
        rt::make<ServerCall>(_service, ServerCall::Operation{request->method, request->request}, _connection);
    call->sigEnded.once(this, [this, request](ServerCall& call) { ended(*request, call); });
    _calls.push_back(call);
    if (_calls.size() == 1) call->start();
}

void ConsoleAMFServiceProxy::onRemove() {
    for (auto& call : _calls) call->close();
}

void ConsoleAMFServiceProxy::ended(Q9BaseAMFRequest& request, ServerCall& call) {
    bool wasOnItsWay = _calls.front() == &call;
    std::erase(_calls, &call);
    if (wasOnItsWay && !_calls.empty()) _calls.front()->start();

    if (call.success())
        request.internalResponse(call.response);
    else if (call.error)
        request.internalFailure(call.error);
    else
        request.internalFailure(call.response);
    request.complete();
}

}  // namespace kelo
