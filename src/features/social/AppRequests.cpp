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

void SendAppRequestsCommand::openNextDialog() {
    const std::size_t group = mvcplugins::PlatformProxy::getMaxFriendsPerRequest({});
    if (hasAskedAll()) return ended();
    FacebookRequestDialogVO dialog{
        .title = _copy.title, .message = _copy.message, .data = rt::json::write(_copy.data)};
    std::string to;
    for (std::size_t end = std::min(_asked + group, _chosen.friends.size()); _asked < end; ++_asked)
        to += (to.empty() ? "" : ",") + _chosen.friends[_asked]->platformProfileId;
    dialog.to = to;
    auto request = rt::make<FacebookRequestDialog>(dialog);
    request->events.add(Q9GameEvent::COMPLETE, this, &SendAppRequestsCommand::answered);
    core().proxy<ConsoleProxy>().invokeRequest(request);
}

void SendAppRequestsCommand::answered(Q9GameEvent& event) {
    const Value answer = dynamic_cast<Q9BaseRequest&>(*event.target).response();
    const std::string id = answer["request"].toText();
    std::vector<std::string> recipients;
    for (const Value& each : answer["to"].items()) recipients.push_back(each.toText());
    if (id.empty() || recipients.empty()) return ended();
    delivered(id, recipients);
    openNextDialog();
}

}  // namespace kelo
