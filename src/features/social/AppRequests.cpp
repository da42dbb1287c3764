/*
 * Sends app requests to friends in batches, one dialog after the other. The service turns a
 * request into a platform dialog and reports its answer by sigComplete. The command cuts the
 * chosen friends into groups; an answer with recipients leads on to the next group, while an empty
 * one ends the series.
 */
#include "features/social/AppRequests.hpp"

#include "runtime/value/Json.hpp"
#include "services/console/PlatformRequests.hpp"

namespace kelo {

// ---- One request

namespace {

Value listOf(const std::vector<std::string>& texts) {
    return Value::list({texts.begin(), texts.end()});
}

class FacebookAppRequestSenderService final : public IAppRequestSenderService {
    void sendAppRequest(const AppRequest& request) override {
        FacebookRequestDialogVO dialog{
            .title = request.title, .message = request.message, .data = rt::json::write(request.data)};
        std::string to;
        for (const std::string& id : request.recipients) to += (to.empty() ? "" : ",") + id;
        dialog.to = to;
        // Filters and excluded ids are set only if there are some, so the fields otherwise keep
        // their defaults.
        if (!request.filters.empty()) dialog.filters = Value::list();
        for (const auto& [label, ids] : request.filters)
            dialog.filters.add(Value::map({{"name", label}, {"user_ids", listOf(ids)}}));
        if (!request.excludedIds.empty()) dialog.exclude_ids = listOf(request.excludedIds);
        auto question = rt::make<FacebookRequestDialog>(dialog);
        question->events.add(Q9GameEvent::COMPLETE, this, &FacebookAppRequestSenderService::answered);
        core().proxy<ConsoleProxy>().invokeRequest(question);
    }
    void answered(Q9GameEvent& event) {
        const Value answer = dynamic_cast<Q9BaseRequest&>(*event.target).response();
        // An answer without a request id leaves the recipients empty, which the command takes as a
        // cancelled dialog.
        AppRequestOutcome outcome{.requestId = answer["request"].toText()};
        if (!outcome.requestId.empty())
            for (const Value& each : answer["to"].items())
                outcome.recipientPlatformProfileIds.push_back(each.toText());
        sigComplete.dispatch(outcome);
    }
};

}  // namespace

void provideAppRequests(rt::Core& core) {
    core.provide<IAppRequestSenderService, FacebookAppRequestSenderService>();
}

// ---- A request to many friends

static std::size_t batchSize() {
    return mvcplugins::PlatformProxy::getMaxFriendsPerRequest({});
}

void SendAppRequestsCommand::run(const rt::Notification& request) {
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &SendAppRequestsCommand::playerLeft);
    begin(request);
}

void SendAppRequestsCommand::openDialogs(AppRequest request, ChosenFriends chosen) {
    _request = std::move(request);
    if (!chosen.viralTag.empty()) _request.data.set("kelo_vir1", chosen.viralTag);
    _friends = std::move(chosen.friends);
    _sender = core().service<IAppRequestSenderService>();
    _sender->sigComplete.add(this, &SendAppRequestsCommand::answered);
    openNextDialog();
}

// _batch counts from 1 and must have been raised first, as 0 - 1 would wrap around. With 120
// friends and batches of 50, batch 3 runs from 100 to min(150, 120) = 120.
Friends SendAppRequestsCommand::group() const {
    const std::size_t from = (_batch - 1) * batchSize(), to = std::min(from + batchSize(), _friends.size());
    return {_friends.begin() + long(from), _friends.begin() + long(to)};
}

// Rounds up: 120 friends in batches of 50 give 169 / 50 = 3. No friends still give one batch,
// whose empty group then ends the command as cancelled.
std::size_t SendAppRequestsCommand::totalBatches() const {
    return std::max<std::size_t>((_friends.size() + batchSize() - 1) / batchSize(), 1);
}

void SendAppRequestsCommand::openNextDialog() {
    if (_batch == totalBatches()) return ended();
    ++_batch;
    _request.recipients.clear();
    for (const auto& known : group()) _request.recipients.push_back(known->platformProfileId);
    // Without recipients the network's dialog would offer its own choice of friends, so it isn't opened at all.
    _request.recipients.empty() ? answered({}) : _sender->sendAppRequest(_request);
}

// A dialog cancelled at batch 2 of 3 also skips the third, while batch 1 has already been passed
// to delivered().
void SendAppRequestsCommand::answered(const AppRequestOutcome& outcome) {
    if (outcome.recipientPlatformProfileIds.empty()) {
        cancelled();
        return ended();
    }
    delivered(outcome);
    openNextDialog();
}

}  // namespace kelo
