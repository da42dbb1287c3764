#include <unordered_set>

#include "common/utils/Addresses.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "server/Operator.hpp"

// Leaderboards and gifts between players.

namespace kelo::server {

namespace {

// The id by which others know a player. A guest's own id is a secret: whoever knows it can sign in as that guest.
const String& publicId(const SlotsPlayerProfile& profile) {
    return profile.Platform == NETWORK ? profile.PlatformProfileId : profile.ThirdPartyId;
}

// ---- Leaderboards

Ref<Leader> leader(std::string_view platform, std::string_view platformId) {
    auto entry = rt::make<Leader>();
    entry->CorvaneProfileId = profileId(platform, platformId);
    entry->PlatformUserId = platformId;
    entry->PlatformName = platform;
    entry->ImageUrl = entry->Custom = "";
    entry->Achievements = std::vector<Value>();
    entry->PlayerAchievements = std::vector<int>();
    return entry;
}

Ref<Leader> leader(const Operator& self, const Player& player) {
    const SlotsPlayerProfile& profile = *player.profile;
    auto entry = leader(profile.Platform, publicId(profile));
    entry->Score = profile.AllTimeScore;
    entry->FirstName = profile.FirstName;
    entry->Level = profile.Level;
    if (profile.Platform == NETWORK) entry->ImageUrl = portraitOf(self, profile.PlatformProfileId);
    return entry;
}

Ref<Leader> leader(const Operator& self, const Friend& known) {
    auto entry = leader(NETWORK, known.id);
    entry->Score = known.won;
    entry->FirstName = known.firstName;
    entry->Level = levelAt(known.won / 100);
    entry->ImageUrl = portraitOf(self, known.id);
    return entry;
}

// Equal scores keep their order, which is the same for each page.
std::vector<Ref<Leader>> ranked(std::vector<Ref<Leader>> leaders, int before = 0) {
    std::stable_sort(leaders.begin(), leaders.end(),
                     [](const Ref<Leader>& a, const Ref<Leader>& b) { return a->Score > b->Score; });
    for (const Ref<Leader>& leader : leaders) leader->Rank = ++before;
    return leaders;
}

Ref<GetLeaderBoardResult> board(std::vector<Ref<Leader>> leaders) {
    auto result = rt::make<GetLeaderBoardResult>();
    result->Leaders = std::move(leaders);
    return result;
}

Ref<GetLeaderBoardResult> worldBoard(const Operator& self, const Player&,
                                     const LeaderboardPeriodPagedRequest& request) {
    constexpr int LONGEST = 1000;
    const long from = std::max(request.Index, 0), end = from + std::clamp(request.Count, 0, LONGEST);
    // The board also has people who exist only as data. They move players down by at most their own number, so the
    // players' list has to be read from that much further up.
    const long left = std::max(from - long(friends().size() + champions().size()), 0L);
    std::vector<Ref<Leader>> leaders;
    // Equal scores aren't ordered by id, since their order would tell something of the guests' ids.
    for (const Ref<Player>& player :
         self.state.players.where("true ORDER BY score DESC, number LIMIT ? OFFSET ?", {end - left, left}))
        leaders.push_back(leader(self, *player));
    for (const auto* people : {&friends(), &champions()})
        for (const Friend& known : *people)
            if (!known.canSignIn) leaders.push_back(leader(self, known));
    leaders = ranked(std::move(leaders), int(left));
    std::erase_if(leaders,
                  [&](const Ref<Leader>& leader) { return leader->Rank <= from || leader->Rank > end; });
    return board(std::move(leaders));
}

Ref<GetLeaderBoardResult> friendsBoard(const Operator& self, const Player& player,
                                       const LeaderboardFriendsPeriodRequest& request) {
    std::vector<Ref<Leader>> leaders{leader(self, player)};
    for (const String& id : request.FriendIds) {
        if (auto known = self.find(profileId(NETWORK, id)); known && known != &player)
            leaders.push_back(leader(self, *known));
        for (const Friend& known : friends())
            if (known.id == id && !known.canSignIn) leaders.push_back(leader(self, known));
    }
    return board(ranked(std::move(leaders)));
}

// ---- Gifts of coins

Ref<GenerateGiftTokenResult> generateToken(Operator& self, Player& player,
                                           const GenerateGiftTokenRequest& request) {
    auto gift = rt::make<Gift>();
    gift->token = rt::newId();
    gift->type = request.GiftType;
    gift->sender = profileId(player.profile->Platform, publicId(*player.profile));
    gift->madeOn = self.today();
    self.state.gifts.add(gift);
    auto result = rt::make<GenerateGiftTokenResult>();
    result->GiftToken = gift->token;
    return result;
}

Ref<SendTokenGiftsResult> sendGifts(Operator& self, Player& player, const SendTokenGiftsRequest& request) {
    auto result = rt::make<SendTokenGiftsResult>();
    result->SentTo = std::vector<String>();
    Ref<SentGifteeGroup> group = gifteesToday(self, player);
    std::unordered_set<std::string> known(group->SentGiftees.begin(), group->SentGiftees.end());
    for (const Ref<KeyValue>& target : request.TargetRequests) {
        String id = profileId(player.profile->Platform, target->Key);
        if (!known.insert(id).second) continue;
        group->SentGiftees.push_back(id);
        result->SentTo.push_back(id);
        player.untoldGifts = player.untoldGifts + 1;
    }
    player.giftees = group->SentGiftees;
    player.gifteesOn = self.today();
    result->SentGifteesGroup = group;
    return result;
}

// Whether a gift's record names this player, by the profile id or by the lasting one.
bool isNamed(const SlotsPlayerProfile& profile, const String& id) {
    return id == profile.CorvaneProfileId || keloProfileIdToPlatformId(id) == profile.ThirdPartyId;
}

// Whether a gift brings coins. A player gets one gift a day from each sender.
bool isGood(const Operator& self, const Player& player, const std::string& type,
            const ClaimTokenGiftRequest& claim) {
    Ref<Gift> gift = self.state.gifts.find(claim.Token);
    return gift && gift->type == type && !isNamed(*player.profile, gift->sender) &&
           keloProfileIdToPlatformId(gift->sender) == keloProfileIdToPlatformId(claim.Sender) &&
           !self.state.claims.count(
               "owner = ? AND EXISTS (SELECT 1 FROM gifts WHERE id = gift"
               " AND record ->> 'sender' = ? AND ifnull(record ->> 'madeOn', 0) = ?)",
               {player.profile->ThirdPartyId, gift->sender, gift->madeOn});
}

Ref<ClaimCoinsTokenGiftsResult> claimGifts(Operator& self, Player& player,
                                           const ClaimTokenGiftsRequest& request) {
    auto result = rt::make<ClaimCoinsTokenGiftsResult>();
    result->ValidSenders = std::vector<String>();
    result->AwardedCoins = 0;
    for (const Ref<ClaimTokenGiftRequest>& claim : request.Gifts) {
        if (!isGood(self, player, request.Type, *claim)) continue;
        auto entry = rt::make<GiftClaim>();
        entry->owner = player.profile->ThirdPartyId;
        entry->gift = claim->Token;  // the claim's own id can't be trusted
        self.state.claims.add(entry);
        result->ValidSenders.push_back(
            profileId(player.profile->Platform, keloProfileIdToPlatformId(claim->Sender)));
        result->AwardedCoins = result->AwardedCoins + GIFT_COINS;
    }
    addCoins(*player.profile, result->AwardedCoins);
    countUntold(player);
    if (!result->ValidSenders.empty())
        count(*player.profile, Count::giftsClaimed, double(result->ValidSenders.size()));
    result->NewCoins = player.profile->Coins;
    result->NewPlayerAchievements = player.profile->PlayerAchievements;
    return result;
}

// ---- Open gifts, for the first friends who follow a link

enum OpenGiftRefusal {
    OWN_GIFT = 1101,
    CLAIMED_BEFORE = 1102,
    EXPIRED = 1103,
    ALL_CLAIMED = 1106,
    TOO_MANY_TODAY = 1107,
    WRONG_HASH = 2004,
    UNKNOWN_NAME = 7103,
    UNKNOWN_GIFT = 99002,
    KNOWN_GIFT = 99006
};

Ref<OpenGiftSpecificationVO> openGiftSpecification(const Operator& self, std::string_view name) {
    for (const Ref<OpenGiftSpecificationVO>& known : self.specification->OpenGiftSpecifications)
        if (known->OpenGiftName == name) return known;
    throw Refusal{UNKNOWN_NAME, "There is no such kind of gift."};
}

std::string openGiftHash(const SessionVO& session, const std::string& id) {
    std::string text;
    for (const Value& byte : session.Bytes) text += std::to_string(byte.toInt());
    return rt::hex(rt::digestOf<rt::Md5>(rt::asBytes(text + id)));
}

Ref<CreateOpenGiftResult> createOpenGift(Operator& self, Player& player,
                                         const CreateOpenGiftRequest& request) {
    checkSpecification(request);
    if (request.Hash != openGiftHash(*request.Session, request.GiftId))
        throw Refusal{WRONG_HASH, "The hash is wrong."};
    auto specification = openGiftSpecification(self, request.OpenGiftName);
    if (self.state.openGifts.find(request.GiftId)) throw Refusal{KNOWN_GIFT, "The gift exists already."};
    const int today = self.state.openGifts.count(
        "sender = ? AND created >= ?",
        {player.profile->ThirdPartyId, rt::Date{self.today() * DateUtils::MILLISECONDS_IN_A_DAY}});
    if (today >= specification->MaxDailyOpenGiftCount) throw Refusal{TOO_MANY_TODAY, "No more gifts today."};

    auto gift = rt::make<OpenGift>();
    gift->id = request.GiftId;
    gift->name = request.OpenGiftName;
    gift->sender = player.profile->ThirdPartyId;
    gift->created = self.now();
    self.state.openGifts.add(gift);
    return rt::make<CreateOpenGiftResult>();
}

Ref<ClaimOpenGiftResult> claimOpenGift(Operator& self, Player& player, const ClaimOpenGiftRequest& request) {
    checkSpecification(request);
    Ref<OpenGift> gift = self.state.openGifts.find(request.GiftId);
    if (!gift) throw Refusal{UNKNOWN_GIFT, "There is no such gift."};
    auto specification = openGiftSpecification(self, gift->name);
    auto isPlayer = [&](const String& id) { return isNamed(*player.profile, id); };
    auto& claimants = gift->claimants;
    if (isPlayer(gift->sender)) throw Refusal{OWN_GIFT, "This is the player's own gift."};
    if (std::any_of(claimants.begin(), claimants.end(), isPlayer))
        throw Refusal{CLAIMED_BEFORE, "The gift was claimed before."};
    if (self.now() > gift->created + rt::Ms(specification->OpenGiftExpiry))
        throw Refusal{EXPIRED, "The gift has expired."};
    if (double(claimants.size()) >= specification->MaxOpenGiftUniqueClaimants)
        throw Refusal{ALL_CLAIMED, "The gift is used up."};

    claimants.push_back(player.profile->ThirdPartyId);
    addCoins(*player.profile, specification->CoinsAmount);
    auto result = rt::make<ClaimOpenGiftResult>();
    result->GiftId = gift->id;
    result->AwardedCoins = specification->CoinsAmount;
    result->NewCoins = player.profile->Coins;
    result->GameSkin = specification->GameSkin;
    result->NewPlayerAchievements = player.profile->PlayerAchievements;
    return result;
}

}  // namespace

bool isOnTop(const Operator& self, const Player& player) {
    const double score = player.profile->AllTimeScore;
    return std::ranges::max(champions(), {}, &Friend::won).won <= score &&
           !self.state.players.count("score > ? LIMIT 1", {score});
}

Ref<SentGifteeGroup> gifteesToday(const Operator& self, const Player& player) {
    auto group = rt::make<SentGifteeGroup>();
    group->GiftGroup = "CAT_COINS";
    group->SentGiftees = player.gifteesOn == self.today() ? player.giftees : List<String>();
    if (group->SentGiftees.isNone()) group->SentGiftees = std::vector<String>();
    return group;
}

void addSocial(Operator& self) {
    self.onCall({"GetLeaderBoardWorldPage"}, worldBoard);
    self.onCall({"GetLeaderBoardFriends"}, friendsBoard);
    self.onCall({"GenerateGiftToken"}, generateToken);
    self.onCall({"SendTokenGifts"}, sendGifts);
    self.onCall({"ClaimTokenGifts"}, claimGifts);
    self.onCall({"CreateOpenGift"}, createOpenGift);
    self.onCall({"ClaimOpenGift"}, claimOpenGift);
}

}  // namespace kelo::server
