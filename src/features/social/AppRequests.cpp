#include "features/social/AppRequests.hpp"

#include "runtime/value/Json.hpp"
#include "services/console/PlatformRequests.hpp"

namespace kelo {

void SendAppRequestsCommand::run(const rt::Notification& request) {
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &SendAppRequestsCommand::playerLeft);
    _chosen = request.read<ChosenFriends>();
    begin();
}

void SendAppRequestsCommand::openDialogs(const Copy& copy) {
    _copy = copy;
    _copy.data.set("kelo_vir1", _chosen.viralTag);
    openNextDialog();
}

Friends SendAppRequestsCommand::group() const {
    return {_chosen.friends.begin() + long(_groupFrom), _chosen.friends.begin() + long(_asked)};
}

void SendAppRequestsCommand::openNextDialog() {
    if (hasAskedAll()) return ended();
    _groupFrom = _asked;
    _asked =
        std::min(_asked + mvcplugins::PlatformProxy::getMaxFriendsPerRequest({}), _chosen.friends.size());
    FacebookRequestDialogVO dialog{
        .title = _copy.title, .message = _copy.message, .data = rt::json::write(_copy.data)};
    std::string to;
    for (const auto& known : group()) to += (to.empty() ? "" : ",") + known->platformProfileId;
    dialog.to = to;
    auto request = rt::make<FacebookRequestDialog>(dialog);
    request->events.add(Q9GameEvent::COMPLETE, this, &SendAppRequestsCommand::answered);
    core().proxy<ConsoleProxy>().invokeRequest(request);
}

void SendAppRequestsCommand::answered(Q9GameEvent& event) {
    const Value answer = dynamic_cast<Q9BaseRequest&>(*event.target).response();
    AppRequestOutcome outcome{.requestId = answer["request"].toText(), .recipientPlatformProfileIds = {}};
    for (const Value& each : answer["to"].items())
        outcome.recipientPlatformProfileIds.push_back(each.toText());
    if (outcome.requestId.empty() || outcome.recipientPlatformProfileIds.empty()) {
        cancelled();
        return ended();
    }
    delivered(outcome);
    openNextDialog();
}

}  // namespace kelo
