#pragma once
#include "services/console/ConsoleProxy.hpp"

// Posts in the social network's feed: a text, a picture and a link to the app. Most posts carry a gift: coins for the
// first friends who follow the link.

namespace kelo {

struct StreamPost {
    std::string templateId;
    std::vector<std::pair<std::string, std::string>> tokens;
    std::string picture;     // the picture's address
    std::string openGift{};  // the kind of gift; empty if the post has none
};

// Creates the gift on the server if the post has one, then opens the network's dialog. A logout ends the command.
class BaseStreamPostCommand : public rt::Async<rt::Notification> {
protected:
    virtual StreamPost createStreamPost(const rt::Notification& request) = 0;
    std::string streamIcon(const char* name) const;

private:
    void run(const rt::Notification& request) final;
    void playerLeft(Q9GameEvent&) { endAll(); }
    void createGift();
    void openDialog();
    void answered(Q9GameEvent& event);

    StreamPost _post;
    std::string _link;
    std::string _trackingId;
};

// Sends the notification `post` if the player has signed in with Facebook. Guests are asked to sign in instead; for
// players with another account nothing happens.
void shareWithFriends(rt::Core& core, const rt::Notification& post);

void bindStreamPosts(rt::Core& core);

}  // namespace kelo
