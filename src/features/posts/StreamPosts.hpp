#pragma once
#include "services/console/ConsoleProxy.hpp"

// What players tell their friends in the network's feed: a text of the app's, a picture and a link to it. Most posts
// bring a gift, coins for the first friends who follow the link.

namespace kelo {

struct StreamPost {
    std::string templateId;
    std::vector<std::pair<std::string, std::string>> tokens;
    std::string picture;     // its address
    std::string openGift{};  // the kind of the gift; none: the post is for itself
};

// Posts once the game service knows of the gift. A logout ends it.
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

// Posts for who has signed in with friends. Guests are asked to do so.
void shareWithFriends(rt::Core& core, const rt::Notification& post);

void bindStreamPosts(rt::Core& core);

}  // namespace kelo
