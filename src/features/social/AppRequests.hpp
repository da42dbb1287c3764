#pragma once
#include "features/social/FriendSelector.hpp"
#include "services/console/ConsoleProxy.hpp"

// What friends get from the player through the network. Its dialog shows each request before it goes.

namespace kelo {

struct AppRequestOutcome {  // of one dialog that the player has agreed to
    std::string requestId;
    std::vector<std::string> recipientPlatformProfileIds;
    std::string uniqueRequestId(const std::string& recipient) const { return requestId + "_" + recipient; }
};

class SendAppRequestsCommand : public rt::Async<rt::Notification> {  // with the ChosenFriends
protected:
    virtual void begin() = 0;  // leads to openDialogs()

    struct Copy {
        std::string title, message;
        Value data;
    };
    void openDialogs(const Copy& copy);  // one after the other, as many as the friends need
    virtual void delivered(const AppRequestOutcome& outcome) = 0;
    virtual void cancelled() = 0;  // the player has closed one, so no more follow
    virtual void ended() = 0;      // after the last one, whatever became of it

    Friends group() const;  // those of the last dialog
    bool hasAskedAll() const { return _asked >= _chosen.friends.size(); }

    ChosenFriends _chosen;

private:
    void run(const rt::Notification& request) final;
    void playerLeft(Q9GameEvent&) { endAll(); }
    void openNextDialog();
    void answered(Q9GameEvent& event);

    Copy _copy;
    std::size_t _groupFrom = 0, _asked = 0;
};

}  // namespace kelo
