#pragma once
#include <map>

#include "runtime/core/Core.hpp"
#include "runtime/value/String.hpp"

namespace kelo {

// What the device has reported about the link that started the app: its text, its parameters for the discovery, the
// deep link and the advertising campaign. Each is kept until it has been used.
class LaunchInfoProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LaunchInfoProxy";
    using Parameters = std::map<std::string, std::string>;  // with names in lower case

    void stashTuneAdvertiserLaunchInfo(rt::String source) { _source = std::move(source); }
    const rt::String& getTuneAdvertiserLaunchInfo() const { return _source; }
    void resetTuneAdvertiserLaunchInfo() { _source = {}; }

    void stashDiscoveryLaunchInfo(Parameters parameters) { _discovery = std::move(parameters); }
    const std::optional<Parameters>& getDiscoveryLaunchInfo() const { return _discovery; }
    void resetDiscoveryLaunchInfo() { _discovery.reset(); }
    bool forceRediscoveryForLaunchInfo() const;  // the servers must learn from the link who sent the player

    void stashDeepLinkLaunchInfo(rt::String link) { _deepLink = std::move(link); }
    bool hasDeepLinkLaunchInfo() const { return !_deepLink.isNone(); }
    rt::String consumeDeepLinkLaunchInfo() { return std::exchange(_deepLink, {}); }
    // With the debug tools, a deep link leads straight to its place: a guest signs in, and nothing greets the player.
    bool isShortcut() const;

    struct Campaign {
        rt::String source, name, medium, content;
    };
    Campaign utm;
    bool hasUtmData() const;
    void resetUtmData() { utm = {}; }

private:
    rt::String _source, _deepLink;
    std::optional<Parameters> _discovery;
};

// Words of a deep link: an action and a parameter, joined by a slash.
namespace DeepLink {
inline constexpr std::string_view ACTION_HOME = "home", ACTION_LOBBY = "lobby", ACTION_SETTINGS = "settings",
                                  ACTION_SLOT = "slot", ACTION_GAME = "game", ACTION_CART = "cart",
                                  ACTION_COIN_CART = "coincart", PARAM_CART_COINS = "coins",
                                  ACTION_PURCHASE = "purchase", ACTION_GIFTS = "gifts",
                                  PARAM_GIFTS_COINS = "coins", ACTION_INVITES = "invites",
                                  PARAM_INVITES_FACEBOOK = "facebook", PARAM_INVITES_EMAIL = "email",
                                  ACTION_VIP = "vip", PARAM_VIP_OVERVIEW = "overview",
                                  PARAM_VIP_BENEFITS = "benefits", PARAM_VIP_FAQ = "faq",
                                  ACTION_TROPHIES = "trophies", ACTION_BADGES = "badges",
                                  ACTION_LEADERBOARD = "leaderboard", PARAM_LEADERBOARD_FRIENDS = "friends",
                                  PARAM_LEADERBOARD_WORLD = "world";
}  // namespace DeepLink

}  // namespace kelo
