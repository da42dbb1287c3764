#pragma once
#include "features/social/FriendSelector.hpp"
#include "services/console/ConsoleProxy.hpp"

// A request that the social network delivers from the player to friends, such as an invitation or a gift. The network
// shows each request to the player in a dialog before it is sent.

namespace kelo {

struct AppRequest {
    struct Filter {  // a group of friends in the network's own selector
        std::string label;
        std::vector<std::string> platformProfileIds;
    };
    std::string title, message;
    Value data;  // delivered with the request
    std::vector<std::string> recipients{};
    // Without recipients the player chooses them in the network's own selector, from these groups if there are any.
    std::vector<Filter> filters{};
    std::vector<std::string> excludedIds{};
};

struct AppRequestOutcome {  // has no recipients if the player has closed the dialog
    std::string requestId{};
    std::vector<std::string> recipientPlatformProfileIds{};
    std::string uniqueRequestId(const std::string& recipient) const { return requestId + "_" + recipient; }
};

class IAppRequestSenderService : public rt::Service {
public:
    virtual void sendAppRequest(const AppRequest& request) = 0;

    rt::Signal<AppRequestOutcome> sigComplete;  // dispatched once for each request
};

// Sends a request to any number of friends. The network limits the recipients of each dialog, so there may be several.
class SendAppRequestsCommand : public rt::Async<rt::Notification> {
protected:
    virtual void begin(const rt::Notification& request) = 0;  // must end in openDialogs()

    void openDialogs(AppRequest request, ChosenFriends chosen);  // one after the other
    virtual void delivered(const AppRequestOutcome& outcome) = 0;
    virtual void cancelled() = 0;  // the player has closed a dialog; no more follow
    virtual void ended() = 0;      // called last, after success or cancellation

    Friends group() const;                              // the recipients of the latest dialog
    std::size_t batchNumber() const { return _batch; }  // the latest dialog's number, from 1
    std::size_t totalBatches() const;

private:
    void run(const rt::Notification& request) final;
    void playerLeft(Q9GameEvent&) { endAll(); }
    void openNextDialog();
    void answered(const AppRequestOutcome& outcome);

    AppRequest _request;
    Friends _friends;
    Ref<IAppRequestSenderService> _sender;
    std::size_t _batch = 0;
};

void provideAppRequests(rt::Core& core);

}  // namespace kelo
