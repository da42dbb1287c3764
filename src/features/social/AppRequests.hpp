#pragma once
#include "features/social/FriendSelector.hpp"
#include "services/console/ConsoleProxy.hpp"

// What friends get from the player through the network. Its dialog shows each request before it goes.

namespace kelo {

class SendAppRequestsCommand : public rt::Async<rt::Notification> {  // with the ChosenFriends
protected:
    virtual void begin() = 0;  // leads to openDialogs()

    struct Copy {
        std::string title, message;
        Value data;
    };
    void openDialogs(const Copy& copy);  // one after the other, as many as the friends need
    virtual void delivered(const std::string& requestId, const std::vector<std::string>& recipients) = 0;
    virtual void ended() = 0;  // all dialogs have been answered, or one was closed

    bool hasAskedAll() const { return _asked >= _chosen.friends.size(); }

    ChosenFriends _chosen;

private:
    void run(const rt::Notification& request) final;
    void playerLeft(Q9GameEvent&) { endAll(); }
    void openNextDialog();
    void answered(Q9GameEvent& event);

    Copy _copy;
    std::size_t _asked = 0;
};

}  // namespace kelo
