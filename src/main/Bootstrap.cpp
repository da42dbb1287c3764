#include "main/Bootstrap.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/advertising/Advertising.hpp"
#include "features/comps/Comps.hpp"
#include "features/gifts/ReceivedGifts.hpp"
#include "features/messages/MOTDOverlay.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "features/payments/StorePurchase.hpp"
#include "features/welcome/NewUserWelcome.hpp"
#include "main/AppVersion.hpp"
#include "main/LoadGameSpecification.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/awards/Achievements.hpp"
#include "model/awards/Leaderboards.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotCache.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/value/Json.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/LobbyRequests.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/CookiesProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "shell/screen/StartupItems.hpp"

// The steps run one after the other; those of a group start together. A step that fails shows a message and never
// completes, which stops the sequence. The message leads to the login screen, where a new login starts it anew.

namespace kelo {

namespace {

class OpenAMFConnectionCommand : public rt::Simple<> {
    void run() override {
        IQ9Connection& connection = core().proxy<MobileSessionProxy>().connection();
        core().proxy<AMFServiceProxy>().connect(connection.serverProtocol() + connection.server() +
                                                "/Slots/amf");
    }
};

// ---- The player's data

class LoadCookiesCommand : public PlayerStep {
    void begin() override {
        auto request = rt::make<GetAllCookies>();
        request->events.add(Q9GameEvent::COMPLETE, this, &LoadCookiesCommand::answered);
        core().proxy<ConsoleProxy>().invokeRequest(request);
    }
    void answered(Q9GameEvent& event) {
        auto& request = dynamic_cast<Q9BaseRequest&>(*event.target);
        if (request.success()) {
            core().proxy<CookiesProxy>().setCookies(request.response());
            return complete();
        }
        const auto& error = request.error();
        endAll();
        send(NotesApplication::NON_FATAL_ERROR,
             rt::make<Q9Error>(error ? error->code() : 0,
                               "Failed to fetch cookies, " + (error ? error->text() : "no error supplied")));
    }
};

class BootstrapProxiesCommand : public rt::Group {
    void init() override {
        steps<StoreLastFullProfileSyncCommand, MobileLoadPlayerProfileCommand, LoadCookiesCommand,
              FetchFriendsLeaderboardCommand>();
    }
};

// ---- Preparing the lobby

class ConfigureNumberFormatterCommand : public rt::Simple<> {
    void run() override {
        std::string language = core().proxy<LocaleProxy>().primaryLocaleCode();
        NumberFormatterBuilder builder;
        if (language == "DE" || language == "ES" || language == "IT" || language == "FR")
            builder.withUnitSeperator(language == "FR" ? " " : ".")
                .withDecimalSeperator(",")
                .withDefaultOrdinalSuffix(".");
        else
            builder.useEnglishDefaults();
        NUMBER_FORMATTER_INSTANCE = builder.build();
    }
};

class InitServiceDelegateFactoryCommand : public rt::Simple<> {
    void run() override {
        core().provide<ServiceDelegateFactory>(
            rt::make<ServiceDelegateFactory>(core().proxy<ConsoleProxy>().getPlayerSession(),
                                             core().proxy<MobileGameSpecificationProxy>().version()));
    }
};

class SyncPlayerProfileCommand : public rt::Simple<> {
    void run() override {
        auto user = core().proxy<mvcplugins::PlatformProxy>().currentUser();
        auto& profile = core().proxy<PlayerProfileProxy>();
        rt::String email = user->email.empty() ? profile.playerProfile()->Email : user->email;
        core().proxy<ConsoleProxy>().invokeRequest(
            rt::make<UpdatePlayerProfile>(user->firstName, user->picSquare, email,
                                          user->permissions.hasPermission(UserPermissions::PUBLISH_ACTIONS)));
    }
};

class BootstrapAppStateCommand : public rt::Group {
    void init() override {
        steps<ConfigureNumberFormatterCommand, ConfigurePaymentServicesCommand,
              MobileLoadLobbyMetaDataCommand, MobileLoadPaymentsDataCommand, ProcessAppRequestsCommand,
              InitServiceDelegateFactoryCommand, MobileLoadMOTDDataCommand, InitAdvertisersCommand,
              SyncPlayerProfileCommand, MobileInitPlayerLevelCommand, StartAppVersionTimeoutCommand,
              StartPaymentsDataTimeoutCommand>();
    }
};

class MobileInitCookiesCommand : public rt::Simple<> {
    void run() override {
        auto& cookies = core().proxy<CookiesProxy>();
        if (cookies.readCookie(CookieKeys::IS_PLUS_ENABLED).isNone())
            cookies.writeCookie(CookieKeys::IS_PLUS_ENABLED, "false");
        countSessions(cookies);
        constexpr const char* DAY = CookieKeys::DATE_OF_LEVEL_UP_SUPRESSION;
        if (cookies.hasCookie(DAY) && !cookies.suppressLevelUpOverlays())
            cookies.writeCookieAsJSON(DAY, "-1");
    }
    void countSessions(CookiesProxy& cookies) const {
        constexpr unsigned PLUS_LEVEL = 10;
        if (core().proxy<PlayerProfileProxy>().playerProfile()->Level < PLUS_LEVEL) return;
        constexpr const char* COUNT = CookieKeys::SESSIONS_SINCE_PLUS_MODE_INFO;
        int sessions = cookies.hasCookie(COUNT) ? cookies.readCookieAsJSON(COUNT).toInt() + 1 : 0;
        cookies.writeCookieAsJSON(COUNT, sessions);
    }
};

// ---- The last steps

class WaitOneFrameCommand : public PlayerStep {
    void begin() override {
        rt::loop().nextFrame(this, [this] { complete(); });
    }
};

class NotifyBootstrapCompleteCommand : public rt::Simple<> {
    void run() override {
        core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
        send(NotesApplication::BOOTSTRAP_COMPLETE);
    }
};

class ApplicationBootstrapCommand : public rt::AsyncMacro {
    void init() override {
        steps<OpenAMFConnectionCommand, BootstrapProxiesCommand, CheckIfDailyActiveUserCommand,
              LoadGameSpecificationCommand, LoadVipDataCommand, BootstrapAppStateCommand,
              MobileProcessPurchasesDelayedCommand, InitAchievementsCommand, CacheManagementCommand,
              MobileInitCookiesCommand, ConfigureStartupProcedureProxyForMobileCommand,
              CheckIfNotNewUserOnStartupCommand, CheckForCompGiftsCommand, WaitOneFrameCommand,
              NotifyBootstrapCompleteCommand, LoadNewUserAssetsCommand, ShowNextStartupItemCommand>();
    }
};

}  // namespace

void StoreLastFullProfileSyncCommand::run() {
    core().proxy<ApplicationStatusProxy>().storeLastProfileSyncronizationTime();
}

void CheckIfDailyActiveUserCommand::run() {
    auto& data = core().proxy<MobileCachedDataProxy>();
    auto& profile = core().proxy<PlayerProfileProxy>();
    std::string record = rt::json::write(rt::Value::map(
        {{"tpid", profile.playerProfile()->ThirdPartyId}, {"days", profile.daysSinceProfileCreated()}}));
    if (data.retrieve(CachedSetting::DAYS_SINCE_PROFILE_CREATED) == record) return;
    send(NotesApplication::DAILY_ACTIVE_USER);
    data.store(CachedSetting::DAYS_SINCE_PROFILE_CREATED, record);
}

void bindBootstrap(rt::Core& core) {
    core.bind<ApplicationBootstrapCommand>(NotesApplication::BOOTSTRAP_APPLICATION);
}

}  // namespace kelo
