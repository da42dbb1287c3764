#include "features/posts/StreamPosts.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Random.hpp"
#include "common/utils/Text.hpp"
#include "model/awards/Achievements.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/file/File.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"
#include "runtime/value/Xml.hpp"
#include "services/console/Analytics.hpp"
#include "services/console/PlatformRequests.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"

namespace kelo {

namespace {

// ---- The texts

// The templates in the player's language, or in English if there are none.
rt::Ref<rt::Xml> readTemplates(const rt::Core& core) {
    for (const std::string& code :
         {core.proxy<LocaleProxy>().primaryLocaleCode(), std::string(LocaleProxy::DEFAULT_LOCALE_CODE)})
        if (auto file = streamPostsXmlFile(code); rt::file::exists(file))
            return rt::make<rt::Xml>(rt::asText(*rt::file::read(file)));
    rt::fail(0, "There are no texts for posts");
}

FacebookFeedDialogVO dialogOf(const rt::Core& core, const StreamPost& post, const std::string& link = {}) {
    const auto templates = readTemplates(core);
    for (const rt::Xml::Node& stream : templates->root().children()) {
        if (stream.attribute("id") != post.templateId) continue;
        auto textOf = [&](const char* part) {
            std::string text = stream.child(part).text();
            for (const auto& [name, value] : post.tokens)
                for (const std::string& place : {"{" + name + "}", "{*" + name + "*}"})
                    text = StringTools::replace(text, place, value);
            return text;
        };
        FacebookFeedDialogVO dialog{.name = textOf("name"),
                                    .caption = textOf("caption"),
                                    .description = textOf("description"),
                                    .link = link};
        if (const std::string action = textOf("action_link"); !action.empty())
            dialog.actions = rt::json::write(Value::list({Value::map({{"name", action}, {"link", link}})}));
        return dialog;
    }
    rt::fail(0, "No template found with templateId: '" + post.templateId + "'");
}

// ---- The gift

std::string newGiftId() {
    constexpr std::size_t CHANCE = 19;  // random digits, so that nobody can guess an id
    return std::to_string(std::int64_t(DateUtils::now().ms / 1_ms)) + rt::newId().substr(0, CHANCE);
}

// A hash by which the server sees that the request belongs to the player's session.
std::string hashOf(const SessionVO& session, const std::string& giftId) {
    std::string text;
    for (const Value& byte : session.Bytes) text += std::to_string(byte.toInt());
    return rt::hex(rt::digestOf<rt::Md5>(rt::asBytes(text + giftId)));
}

void addParameter(std::string& link, const std::string& name, const std::string& value) {
    link += (link.find('?') == link.npos ? "?" : "&") + name + "=" + value;
}

}  // namespace

// ---- Posting

void BaseStreamPostCommand::run(const rt::Notification& request) {
    if (!core().proxy<MobileSessionProxy>().isFacebookUser()) {
        complete();
        return send(NotesShowSlotsOverlay::SHOW_FACEBOOK_REQUIRED_OVERLAY);
    }
    const auto& console = core().proxy<ConsoleProxy>().console;
    console->events.add(Q9GameEvent::SESSION_RESET, this, &BaseStreamPostCommand::playerLeft);
    _post = createStreamPost(request);
    _post.tokens.push_back({"actor", core().proxy<mvcplugins::PlatformProxy>().currentUser()->firstName});
    _link = console->platformApplicationURL();
    try {
        dialogOf(core(), _post);  // throws if the template is missing, before a gift is created
        _post.openGift.empty() ? openDialog() : createGift();
    } catch (const rt::Error& error) {
        logger<BaseStreamPostCommand>().error(
            JollyreelErrors::FAIL_TO_CREATE_OPENGIFT_DETAIL.raise(error.what())->toString());
        complete();
        send(NotesApplication::NON_FATAL_ERROR, rt::make<NonFatalErrorVO>());
    }
}

void BaseStreamPostCommand::createGift() {
    const auto gift = core().proxy<MobileGameSpecificationProxy>().getOpenGiftSpecOrNull(_post.openGift);
    if (!gift) rt::fail(0, "Invalid OpenGiftName supplied: " + _post.openGift);
    _post.tokens.push_back({"coins", formatCoins(gift->CoinsAmount)});
    _post.tokens.push_back({"numRecipients", rt::numberText(gift->MaxOpenGiftUniqueClaimants)});
    const std::string id = newGiftId();
    addParameter(_link, "ogid", id);
    auto call = core().service<ServiceDelegateFactory>()->social().createOpenGiftRequest(
        id, hashOf(*core().proxy<ConsoleProxy>().getPlayerSession(), id), _post.openGift);
    call->sigComplete.once(this, [this, id](ServiceDelegate& call) {
        constexpr int MAX_GIFT_COUNT_REACHED = 1107;
        if (call.success()) {
            openDialog();
            return send(NotesOpenGifts::OPEN_GIFT_PUBLISHED, id);
        }
        complete();
        if (call.outcome() != ServiceDelegate::Outcome::answered) return;  // the player has already been told
        send(NotesApplication::NON_FATAL_ERROR,
             call.result()->ErrorCode == MAX_GIFT_COUNT_REACHED
                 ? rt::make<NonFatalErrorVO>("openGift.create.dailyLimitReached")
                 : rt::make<NonFatalErrorVO>());
    });
    core().proxy<AMFServiceProxy>().invoke(call, "Failed to Publish OpenGift: ");
}

void BaseStreamPostCommand::openDialog() {
    _trackingId = generateUTT();
    addParameter(_link, "kelo_utt", _trackingId);
    FacebookFeedDialogVO dialog = dialogOf(core(), _post, _link);
    const bool hasNoProtocol = _post.picture.starts_with("//");
    dialog.picture =
        (hasNoProtocol ? core().proxy<ConsoleProxy>().console->protocol() + ":" : "") + _post.picture;
    auto request = rt::make<FacebookFeedDialog>(dialog);
    request->events.add(Q9GameEvent::COMPLETE, this, &BaseStreamPostCommand::answered);
    core().proxy<ConsoleProxy>().invokeRequest(request);
}

void BaseStreamPostCommand::answered(Q9GameEvent& event) {
    const Value answer = dynamic_cast<Q9BaseRequest&>(*event.target).response();
    complete();
    if (answer["post_id"].toText().empty()) return;
    send(NotesTune::TRACK_ADVERTISING_SHARE);
    auto contract = rt::make<TrackSessionEventRequest>();
    contract->Event = newTrackedEvent(
        "Viral", "InviteSent",
        {_trackingId, PlatformId::platformIdToKeloProfileId(
                          core().proxy<mvcplugins::PlatformProxy>().currentUser()->platformProfileId)});
    send(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, contract);
}

std::string BaseStreamPostCommand::streamIcon(const char* name) const {
    return core().proxy<MobileSessionProxy>().assetUrlResolver->getGenericStreamIconDirectory() + name;
}

// ---- The posts

namespace {

class AskForCoinsCommand : public BaseStreamPostCommand {
    StreamPost createStreamPost(const rt::Notification&) override {
        return {.templateId = "askForCoins", .tokens = {}, .picture = streamIcon("180x180CoinRequest.png")};
    }
};

class PublishLevelUpOpenGiftCommand : public BaseStreamPostCommand {
    StreamPost createStreamPost(const rt::Notification& request) override {
        const unsigned cleared = request.read<PlayerLevelProgressModel>().currentLevel - 1;
        return {.templateId = "levelUp",
                .tokens = {{"level", std::to_string(cleared)}},
                .picture = streamIcon("180x180LevelUp.png"),
                .openGift = "LevelUp"};
    }
};

class PublishAchievementOpenGiftCommand : public BaseStreamPostCommand {
    StreamPost createStreamPost(const rt::Notification& request) override {
        const auto& post = request.read<AchievementPost>();
        const bool isTrophy = post.achievement->type() == AchievementType::TROPHY;
        return {.templateId = "achievement",
                .tokens = {{"achievementName", post.title}},
                .picture = iconOf(core(), *post.achievement),
                .openGift = isTrophy ? "TrophyUnlocked" : "BadgeUnlocked"};
    }
};

class PublishDailySpinResultsCommand : public BaseStreamPostCommand {
    StreamPost createStreamPost(const rt::Notification& request) override {
        return {.templateId = "shareDailySpinResult",
                .tokens = {{"amountWon", formatCoins(request.read<double>())}},
                .picture = streamIcon("180x180DailySpin.png"),
                .openGift = "DailySpin"};
    }
};

}  // namespace

void shareWithFriends(rt::Core& core, const rt::Notification& post) {
    const auto& session = core.proxy<MobileSessionProxy>();
    if (session.isFacebookUser())
        core.send(post);
    else if (session.isGuestUser())
        core.send(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY, {});
}

void bindStreamPosts(rt::Core& core) {
    core.bind<AskForCoinsCommand>(NotesSocial::ASK_FOR_COINS);
    core.bind<PublishLevelUpOpenGiftCommand>(NotesSocial::PUBLISH_LEVEL_UP);
    core.bind<PublishAchievementOpenGiftCommand>(NotesSocial::PUBLISH_ACHIEVEMENT);
    core.bind<PublishDailySpinResultsCommand>(NotesSocial::PUBLISH_DAILY_SPIN_RESULTS);
}

}  // namespace kelo
