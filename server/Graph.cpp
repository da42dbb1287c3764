/*
 * Plays the part of a social network for the app. A request's token leads through userOf to one of
 * the friends, and graph() answers for this user: profile, friends, and the app requests received,
 * which can also be deleted. Two local addresses take what the dialogs send and store permissions
 * and requests in self.state, where later calls of graph() find them. What isGranted says decides
 * whether friends are shown at all. If there are no gifts yet, addGraph also stores some, with
 * requests that point to them.
 */
#include "common/utils/Text.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/value/Json.hpp"
#include "server/Operator.hpp"

// The simulated social network: who its users are, their friends, and the requests that they send one another.

namespace kelo::server {

namespace {

constexpr std::string_view GRAPH = "/graph/v2.4/";

// The refusal is a document like any other, with an error member in place of the data.
Answer tokenUnknown() {
    return page(Value::map(
        {{"error",
          Value::map(
              {{"code", 190}, {"error_subcode", 463}, {"message", "Token unknown"}, {"type", "Token"}})}}));
}

Value person(const Operator& self, const Friend& known) {
    // The picture is only linked here; the address leads back to picture() below.
    Value picture = Value::map({{"data", Value::map({{"url", portraitOf(self, known.id)}})}});
    return Value::map({{"id", known.id},
                       {"first_name", known.firstName},
                       {"last_name", known.lastName},
                       {"name", known.firstName + " " + known.lastName},
                       {"gender", known.gender},
                       {"picture", picture}});
}

// ---- Permissions: all that the login asks for is granted, except by one user, who doesn't share friends at first.

constexpr std::string_view FRIENDS = "user_friends";
constexpr std::string_view KEEPS_FRIENDS = "1002";

// The first three cases need no stored record. Anything else, such as "publish_actions", or the
// friends of the user in KEEPS_FRIENDS, counts as granted once grant() has stored it for this
// user.
bool isGranted(const Operator& self, const Friend& user, std::string_view permission) {
    return permission == "email" || permission == "user_birthday" ||
           (permission == FRIENDS && user.id != KEEPS_FRIENDS) ||
           self.state.permissions.count("user = ? AND name = ?", {user.id, permission});
}

Value permissionsOf(const Operator& self, const Friend& user) {
    Value all = Value::list();
    // Permissions that aren't granted are listed too, as declined, instead of being left out.
    for (std::string_view name : {std::string_view("email"), std::string_view("user_birthday"), FRIENDS,
                                  std::string_view("publish_actions")})
        all.add(Value::map(
            {{"permission", name}, {"status", isGranted(self, user, name) ? "granted" : "declined"}}));
    return all;
}

// Receives what the network's dialog sends when a player has agreed.
Answer grant(Operator& self, const Request& request) {
    const Value document = parsed(request.body);
    const Friend* user = userOf(document["access_token"].text());
    if (!user) return tokenUnknown();
    for (const Value& name : document["permissions"].items()) {
        // Keeps a permission from being stored twice. As add() inserts the row at once, this also
        // holds for a name that occurs twice in the same request.
        if (isGranted(self, *user, name.text())) continue;
        auto permission = rt::make<Permission>();
        permission->user = user->id;
        permission->name = name.text();
        self.state.permissions.add(permission);
    }
    return page(true);
}

// ---- People

Value me(const Operator& self, const Friend& user) {
    // Starts from the same members that friends get to see of this user, and adds those that only
    // the user asks for.
    Value all = person(self, user);
    all.set("birthday", "02/15/1990");
    all.set("email", StringTools::toLowerCase(user.firstName) + "@example.test");
    all.set("permissions", Value::map({{"data", permissionsOf(self, user)}}));
    all.set("currency", Value::map({{"user_currency", "USD"}, {"usd_exchange_inverse", 1}}));
    all.set("token_for_business", "tfb-" + user.id);
    return all;
}

Value friendsOf(const Operator& self, const Friend& user) {
    Value all = Value::list();
    // Without the permission the list is empty, not an error, so the app sees a user without
    // friends.
    if (!isGranted(self, user, FRIENDS)) return all;
    // The list contains friends who can't sign in as well; only the user is left out.
    for (const Friend& known : friends())
        if (known.id != user.id) all.add(person(self, known).set("installed", true));
    return all;
}

Value invitableFriends(const Operator& self, const Friend& user) {
    Value all = Value::list();
    if (!isGranted(self, user, FRIENDS)) return all;
    // These come from a list of their own, and unlike the friends above they aren't marked as
    // installed.
    for (const Friend& known : strangers()) all.add(person(self, known));
    return all;
}

std::vector<Ref<AppRequest>> requestsTo(const Operator& self, const Friend& user) {
    // The order can stand in the condition because the condition ends the SQL statement. Requests
    // come in the order of their row numbers.
    return self.state.requests.where("receiver = ? ORDER BY number", {user.id});
}

Value listed(const std::vector<Ref<AppRequest>>& requests) {
    Value all = Value::list();
    for (const Ref<AppRequest>& request : requests) {
        std::string created = DateUtils::createISO8601Date(request->created);
        // Swaps the last character, the Z for UTC, for the numeric form: "2020-01-01T00:00:00Z"
        // becomes "2020-01-01T00:00:00+0000". A date that ended in anything longer than one
        // character would be garbled.
        created.replace(created.size() - 1, 1, "+0000");
        all.add(Value::map({{"id", request->id},
                            {"from", Value::map({{"id", request->from}})},
                            {"data", request->data},
                            {"created_time", created}}));
    }
    return all;
}

Answer graph(Operator& self, const Request& request) {
    // The token is checked before the path, so even an unknown path gets the token's error first.
    const Friend* user = userOf(parameter(request, "access_token"));
    if (!user) return tokenUnknown();
    // What remains between the prefix and the query: "/graph/v2.4/me/friends?access_token=x" gives
    // "me/friends".
    std::string path = request.address.substr(GRAPH.size(), request.address.find('?') - GRAPH.size());
    if (request.isDelete) {
        // When deleting, the whole path is the request's id, and it is still encoded as in the
        // address.
        const std::string id = rt::http::percentDecoded(path);
        // Counted before the removal, which doesn't tell whether it found anything. Deleting the
        // same request again answers false. The receiver in the condition keeps users from
        // deleting the requests of others.
        const bool isThere = self.state.requests.count("receiver = ? AND id = ?", {user->id, id});
        self.state.requests.remove("receiver = ? AND id = ?", {user->id, id});
        return page(isThere);
    }
    if (path == "me") return page(me(self, *user));
    if (path == "me/friends") return page(Value::map({{"data", friendsOf(self, *user)}}));
    if (path == "me/invitable_friends") return page(Value::map({{"data", invitableFriends(self, *user)}}));
    if (path == "me/apprequests") return page(Value::map({{"data", listed(requestsTo(self, *user))}}));
    return {.status = 404};
}

// ---- Pictures

// The portraits are drawn for initials.
Answer picture(const Operator& self, const Request& request) {
    // The slash after the id matters: without it, the id "100" would also match the address of
    // "1002". No token is needed. "Ann Lee" gets "portraits/AL.png", so people with equal initials
    // share a picture. The initials are single bytes, which suits only names that begin with ASCII
    // letters.
    for (const auto* people : {&friends(), &strangers(), &champions()})
        for (const Friend& known : *people)
            if (request.address.starts_with("/graph/" + known.id + "/picture"))
                return staticFile(
                    self, "portraits/" + known.firstName.substr(0, 1) + known.lastName.substr(0, 1) + ".png");
    return {.status = 404};
}

// ---- Requests

void addRequest(Operator& self, const std::string& name, std::string_view from, std::string_view to,
                std::string_view data) {
    auto request = rt::make<AppRequest>();
    // One sending can go to several people, so the receiver is part of the id: "R1" sent to "1002"
    // is "R1_1002". This is the id by which graph() deletes it.
    request->id = name + "_" + std::string(to);
    request->from = from;
    request->to = to;
    request->data = data;
    request->created = self.now();
    self.state.requests.add(request);
}

// Receives what the network's dialog sends when a player has chosen friends.
Answer depositRequest(Operator& self, const Request& request) {
    constexpr std::size_t MOST_FRIENDS = 50, LONGEST_DATA = 1000;
    const Value document = parsed(request.body);
    Value chosen = document["to"];
    // Size and form are checked before the token, so an oversized document gets a 400 whoever
    // sends it.
    if (document.isAbsent() || chosen.size() > MOST_FRIENDS || document["data"].text().size() > LONGEST_DATA)
        return {.status = 400};
    const Friend* user = userOf(document["access_token"].text());
    if (!user) return tokenUnknown();
    // All requests of this sending share the name, and the answer returns it along with the
    // receivers.
    std::string name = "R" + rt::newId();
    // If the app names no recipients, users would choose them in the network's own selector. Here the first friend is
    // taken.
    if (!chosen.size())
        chosen = Value::list({std::ranges::find_if(friends(), [user](const Friend& known) {
                                  // The result is used directly, so friends() must contain
                                  // somebody besides the user.
                                  return known.id != user->id;
                              })->id});
    for (const Value& to : chosen.items())
        addRequest(self, name, user->id, to.text(), document["data"].text());
    // Returns the receivers actually used, including the one taken when the app named none.
    return page(Value::map({{"request", name}, {"to", chosen}}));
}

// Some friends who exist only as data send gifts, so that a single tester can try everything.
void addFirstGifts(Operator& self) {
    std::size_t number = 0;
    for (const Friend& sender : friends()) {
        // Only friends who can't sign in become senders, at most SENDERS of them. Each gets one
        // gift, and each friend who can sign in gets a request for it.
        if (sender.canSignIn) continue;
        if (number == SENDERS) return;
        const std::string name = std::to_string(++number);
        auto gift = rt::make<Gift>();
        gift->token = "seed-gift-" + name;
        gift->type = "COINS";
        // The gift names its sender by profile id, whereas the requests below carry the network's
        // plain id.
        gift->sender = profileId(NETWORK, sender.id);
        self.state.gifts.add(gift);
        // The token under "t" is what ties the request to the stored gift. The map is written as
        // JSON below, because a request's data is text.
        Value data = Value::map({{"cat", "CAT_COINS"},
                                 {"i", "COINS"},
                                 {"q", 0},
                                 {"t", gift->token},
                                 {"type", "GIFT"},
                                 {"kelo_vir1", ""}});
        for (const Friend& to : friends())
            if (to.canSignIn) addRequest(self, "R" + name, sender.id, to.id, rt::json::write(data));
    }
}

}  // namespace

// The token is simply built from the id: "local-token-1002" belongs to the user "1002", provided
// that this friend can sign in. Returns null for any other token, also for an empty one. The
// pointer leads into the list of friends(), so it is valid only as long as that list stays
// unchanged.
const Friend* userOf(std::string_view token) {
    for (const Friend& known : friends())
        if (known.canSignIn && token == "local-token-" + known.id) return &known;
    return nullptr;
}

// The query plays no part in the answer: picture() compares only the start of the address.
std::string portraitOf(const Operator& self, std::string_view userId) {
    return "http://" + self.host + "/graph/" + std::string(userId) + "/picture?type=square";
}

void addGraph(Operator& self) {
    // data() is a proper C string here only because GRAPH views a whole literal, which ends in a
    // zero; a part of a string would not do.
    self.onPage(GRAPH.data(), graph);
    self.onPage("/graph/", picture);
    self.onPage("/local/app-requests", depositRequest);
    self.onPage("/local/permissions", grant);
    // Restarting with stored gifts adds none. Once the table is empty, the next start fills it
    // again.
    if (!self.state.gifts.last()) addFirstGifts(self);
}

}  // namespace kelo::server
