#pragma once
#include "features/social/FriendSelector.hpp"
#include "services/console/ConsoleProxy.hpp"

// What friends get from the player through the network. Its dialog shows each request before it goes.

namespace kelo {

struct AppRequest {
    struct Filter {  // a group of friends in the network's own selector
        std::string label;
        std::vector<std::string> platformProfileIds;
    };
    std::string title, message;
    Value data;  // comes with it
    std::vector<std::string> recipients{};
    // Without recipients the player picks them in the network's own selector: of these groups, if there are any.
    std::vector<Filter> filters{};
    std::vector<std::string> excludedIds{};
};

struct AppRequestOutcome {  // without recipients the player has closed the dialog
    std::string requestId{};
    std::vector<std::string> recipientPlatformProfileIds{};
    std::string uniqueRequestId(const std::string& recipient) const { return requestId + "_" + recipient; }
};

class IAppRequestSenderService : public rt::Service {
public:
    virtual void sendAppRequest(const AppRequest& request) = 0;

    rt::Signal<AppRequestOutcome> sigComplete;  // once for each
};

// Sends one to many friends, in as many dialogs as they need.
class SendAppRequestsCommand : public rt::Async<rt::Notification> {
protected:
    virtual void begin(const rt::Notification& request) = 0;  // leads to openDialogs()

    void openDialogs(AppRequest request, ChosenFriends chosen);  // one after the other
    virtual void delivered(const AppRequestOutcome& outcome) = 0;
    virtual void cancelled() = 0;  // the player has closed one, so no more follow
    virtual void ended() = 0;      // after the last one, whatever became of it

    Friends group() const;                              // those of the last dialog
    std::size_t batchNumber() const { return _batch; }  // its own, from 1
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
