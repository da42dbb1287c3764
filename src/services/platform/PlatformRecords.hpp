#pragma once
#include <set>

#include "common/contracts/Envelope.hpp"
#include "common/utils/Enumeration.hpp"

// People and what they send each other, as the login platform knows them. Console and lobby share the same objects.

namespace kelo {

enum class Q9GenderType { MALE, FEMALE, UNKNOWN };
constexpr auto textsOf(Q9GenderType) {  // as the servers write them
    return Texts{"M", "F", "-"};
}
Q9GenderType genderFromChar(std::string_view text);  // nothing in the app reads one yet

struct Currency {
    static const Currency& getCurrency(std::string_view code);  // the US dollar when the code is unknown

    std::string_view code, symbol;
    bool before = false;  // the symbol stands before the amount

    std::string_view isoCode() const { return code.substr(0, 2); }  // the country's code
    std::string format(double amount) const;
};

struct UsersCurrency : Currency {
    double usdExchange = 1;  // the price of one US dollar in this currency
};

class UserPermissions {
public:
    static constexpr std::string_view INSTALLED = "installed", PUBLIC_PROFILE = "public_profile",
                                      USER_FRIENDS = "user_friends", USER_BIRTHDAY = "user_birthday",
                                      EMAIL = "email", PUBLISH_ACTIONS = "publish_actions";

    static UserPermissions fromGraphResponse(const Value& response);
    static UserPermissions fromPermissionsArray(const std::vector<std::string>& names);
    bool hasPermission(std::string_view name) const { return _granted.contains(name); }

private:
    std::set<std::string, std::less<>> _granted;
};

struct Q9PlatformFriendVO : rt::Object {
    String firstName, lastName;
    String picSquare;  // an address
    String platform;
    String platformProfileId;
    std::optional<Q9GenderType> gender;
};

struct Q9PlatformInvitableFriendVO : Q9PlatformFriendVO {
    String inviteToken;
};

struct Q9PlatformCurrentUserVO : Q9PlatformFriendVO {
    Date birthdayDate;
    String picBig, pic, picSmall;
    String thirdPartyId;  // from the servers
    String email;
    String tokenForBusiness;  // identifies the player in all apps of the company
    UserPermissions permissions;
    std::optional<UsersCurrency> currency;
    bool isFan = false;
};

enum class Q9ViralActionStatus { UNDEFINED, OPEN, CLOSED, CONVERTED, CLEARED };  // sent by number

enum class Q9ViralChannelType { GIFT, INVITE, STREAM, OTHER_REQUEST, NONE };
constexpr auto textsOf(Q9ViralChannelType) {
    return Texts{"GIFT", "INVITE", "STREAM", "OTHER_REQUEST", "NULL"};
}
Q9ViralChannelType viralChannelFromString(const String& text);

// What one player sent another through the platform.
struct Q9ViralActionVO : rt::Object {
    static constexpr std::string_view VIRAL_CHANNEL_TYPE_TAG = "type";  // the key of the type in `data`

    String requestId, senderPlatformId;
    Date createdDate;
    Q9ViralActionStatus status = Q9ViralActionStatus::UNDEFINED;
    Q9ViralChannelType type = Q9ViralChannelType::NONE;
    Value data;  // a map that the sender's app has added
};

enum class Q9PeriodType { WEEK, MONTH, ALL };  // of leaderboards
constexpr auto textsOf(Q9PeriodType) {
    return Texts{"Week", "Month", "All"};
}

}  // namespace kelo
