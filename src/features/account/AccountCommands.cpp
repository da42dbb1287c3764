#include "features/account/AccountCommands.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/DeviceProxy.hpp"
#include "runtime/app/App.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformDetails.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/screen/GameScreen.hpp"

namespace kelo {

using rt::make;
using Outcome = HollinLoginOutcome;

namespace {

struct Answer {
    unsigned code;
    rt::Note<Ref<Outcome>> note;
};

void tell(rt::Core& core, const Ref<Outcome>& outcome, std::initializer_list<Answer> answers,
          const rt::Note<Ref<Outcome>>& otherwise) {
    auto answer = std::find_if(answers.begin(), answers.end(),
                               [&](const Answer& each) { return each.code == outcome->code(); });
    const auto& note = answer == answers.end() ? otherwise : answer->note;
    if (outcome->error)
        logger<HollinLoginService>().warning("Error [" + std::string(note.name) + "] " +
                                             outcome->error->toString());
    core.send(note, outcome);
}

bool isOverlayShown(rt::Core& core) {
    return core.mediator(SlotsMediatorName::HOLLIN_LOGIN_VIEW);
}

}  // namespace

void tellWhySignInFailed(rt::Core& core, const Ref<Outcome>& outcome) {
    tell(core, outcome,
         {{Outcome::ERROR_CODE_EMAIL_NOT_FOUND, NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND},
          {Outcome::ERROR_CODE_EMAIL_INVALID, NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL_INVALID_MAIL},
          {Outcome::ERROR_CODE_PASSWORD, NotesHollin::LOGIN_RESPONSE_WRONG_PASS},
          {Outcome::ERROR_CODE_PASSWORD_INVALID, NotesHollin::LOGIN_RESPONSE_WRONG_PASS},
          {Outcome::ERROR_CODE_PASSWORD_MISMATCH, NotesHollin::LOGIN_RESPONSE_WRONG_PASS},
          {Outcome::ERROR_CODE_IO, NotesHollin::CONNECTION_FAILURE}},
         NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL);
}

// ---- Signing in

void HollinPlatformLoginCommand::login(const rt::Notification& request) {
    _credentials = request.read<Ref<HollinLoginCredentials>>();
    auto& console = core().proxy<ConsoleProxy>();
    auto details = make<HollinMobilePlatformDetails>();
    populateBasePlatformDetails(*details);
    details->platformType =
        getDiscoveryPlatform(LoginPlatformType::HOLLIN, *core().proxy<DeviceProxy>().paymentPlatform);
    details->serverRootURL = core().proxy<MobileSessionProxy>().assetUrlResolver->hollinMobiAuthServiceUrl();
    details->applicationId = console.getExternalParameter("hollinAppId");
    details->apiKey = console.getExternalParameter("hollinApiKey");
    details->email = details->userId = _credentials->email;
    details->password = _credentials->password;
    details->accessToken = _credentials->accessToken;
    details->jws = _credentials->jws;
    initialisePlatform(details);
}

void HollinPlatformLoginCommand::platformReady() {
    onLoginComplete(LoginPlatformType::HOLLIN);
    core().proxy<HollinLoginProxy>().updateCredentials(_credentials, true);
    send(NotesHollin::HOLLIN_LOGIN_COMPLETE, _credentials->email);
}

void HollinAuthenticateCommand::login(const rt::Notification& request) {
    auto& player = core().proxy<HollinLoginProxy>();
    auto* given = request.find<std::optional<Ref<HollinLoginCredentials>>>();
    if (given && *given) player.updateCredentials(**given, false);
    _credentials = player.credentials();
    if (!_credentials->canLogin()) {
        finish();
        return send(NotesShowSlotsOverlay::SHOW_HOLLIN_LOGIN_OVERLAY);
    }
    send(NotesViewState::SET_LOGIN_SCREEN_LOADING, LoginPlatformType::HOLLIN);
    if (!_credentials->jws.empty()) {
        send(NotesHollin::HOLLIN_PLATFORM_LOGIN, _credentials);
        return complete();
    }
    player.sigFormLeft.add(this, &HollinAuthenticateCommand::finish);
    _service = core().service<HollinLoginService>();
    _service->sigComplete.add(this, &HollinAuthenticateCommand::answered);
    signIn();
}

void HollinAuthenticateCommand::signIn() {
    _service->login(_credentials->email, _credentials->password);
}

void HollinAuthenticateCommand::answered(const Ref<Outcome>& outcome) {
    if (outcome->success()) {
        complete();
        return send(NotesHollin::HOLLIN_PLATFORM_LOGIN, _credentials->signedIn(*outcome));
    }
    constexpr rt::Ms DELAYS[] = {1_s, 2_s, 4_s};
    const bool isUnconfirmed = outcome->code() == Outcome::ERROR_CODE_EMAIL_NOT_VERIFIED;
    if (rt::app().wasAwaySince(_began)) _began = rt::loop().runMs();
    if (outcome->code() == Outcome::ERROR_CODE_IO && rt::loop().runMs() - _began < LOGIN_TERMS.gap)
        _pause = Timeout::after(this, 1_s, &HollinAuthenticateCommand::signIn);
    else if (isUnconfirmed && _retries < int(std::size(DELAYS)))  // the mail's link may just have been used
        _pause = Timeout::after(this, DELAYS[_retries++], &HollinAuthenticateCommand::signIn);
    else
        isUnconfirmed ? askForConfirmation() : refused(outcome);
}

void HollinAuthenticateCommand::askForConfirmation() {
    finish();
    if (isOverlayShown(core())) {
        core().proxy<HollinLoginProxy>().startPollingEmailVerificationStatus();
        return send(NotesHollin::SHOW_SCREEN,
                    make<HlnState>(HlnProgress::SIGN_UP, HlnContent::HLN_CONTENT_CHECK_MAIL));
    }
    auto message = make<NonFatalErrorVO>("_hlnLogin_nonfatal_accountNotVerified_message");
    message->titleLocaleKey = "_hlnLogin_nonfatal_accountNotVerified_title";
    message->onCloseNotificationName = NotesShowSlotsOverlay::SHOW_HOLLIN_LOGIN_OVERLAY.name;
    send(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, message);
}

void HollinAuthenticateCommand::refused(const Ref<Outcome>& outcome) {
    core().proxy<HollinLoginProxy>().forgetPassword();  // or it would be tried again at each start
    finish();
    tellWhySignInFailed(core(), outcome);
    if (!isOverlayShown(core())) send(NotesShowSlotsOverlay::SHOW_HOLLIN_LOGIN_OVERLAY);
}

void HollinAuthenticateCommand::finish() {  // nobody is signed in
    core().proxy<ApplicationStatusProxy>().setBootstrapState(BootstrapState::NOT_BOOTSTRAPPING);
    complete();
}

namespace {

class SlotsHollinLoginService final : public HollinLoginService {
    std::string serverRootUrl() const override {
        return core().proxy<MobileSessionProxy>().assetUrlResolver->hollinMobiAuthServiceUrl();
    }
};

class CloseHollinOverlayCommand : public rt::Simple<> {
    void run() override { send(NotesHollin::CLOSE_HOLLIN_LOGIN_VIEW); }
};

class HollinLoginMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<CloseHollinOverlayCommand, HollinPlatformLoginCommand, GetGameSessionCommand,
              GetGameSessionCompleteCommand>();
    }
};

// ---- New players, and new passwords

class AccountRequest : public rt::Async<rt::Notification> {
protected:
    rt::String gameId() const { return core().proxy<ConsoleProxy>().getExternalParameter("htmllink.appId"); }
    template <class Command>
    Ref<HollinLoginService> ask(Command* command, void (Command::*answered)(const Ref<Outcome>&)) {
        // Who has signed in another way by then must not be signed in anew once the address is confirmed.
        core().proxy<ApplicationStatusProxy>().sigLoginBegins.add(command, [command] { command->endAll(); });
        auto service = core().service<HollinLoginService>();
        service->sigComplete.once(command, answered);
        return service;
    }
};

class HollinRegisterCommand : public AccountRequest {
protected:
    virtual HlnActionRegister getRegistrationDetails(const rt::Notification& request) const {
        return request.read<HlnActionRegister>();
    }

private:
    void run(const rt::Notification& request) final {
        _details = getRegistrationDetails(request);
        auto& player = core().proxy<HollinLoginProxy>();
        player.lastRegistrationDetails = _details;
        player.updateCredentials(make<HollinLoginCredentials>(_details.email), false);  // for the next form
        ask(this, &HollinRegisterCommand::answered)
            ->registerAccount(_details.email, _details.password, _details.passwordConfirmation,
                              _details.subscribe, gameId());
    }
    void answered(const Ref<Outcome>& outcome) {
        if (outcome->success()) {
            auto& player = core().proxy<HollinLoginProxy>();
            player.updateCredentials(make<HollinLoginCredentials>(_details.email, _details.password), false);
            player.startPollingEmailVerificationStatus();
        }
        complete();
        tell(core(), outcome,
             {{0, NotesHollin::REGISTER_RESPONSE_SUCCESS},
              {Outcome::ERROR_CODE_EMAIL_ALREADY_REGISTERED,
               NotesHollin::REGISTER_RESPONSE_WRONG_EMAIL_USER_EXIST},
              {Outcome::ERROR_CODE_EMAIL_INVALID, NotesHollin::REGISTER_RESPONSE_WRONG_EMAIL_INVALID_MAIL}},
             NotesHollin::REGISTER_RESPONSE_UNEXPECTED);
    }
    HlnActionRegister _details;
};

// Registers with the same details once more, which makes the server send its mail again.
class HollinResendRegistrationEmailCommand : public HollinRegisterCommand {
    HlnActionRegister getRegistrationDetails(const rt::Notification&) const override {
        auto& player = core().proxy<HollinLoginProxy>();
        const HollinLoginCredentials& current = *player.credentials();
        if (auto& last = player.lastRegistrationDetails; last && last->email == current.email) return *last;
        return {current.email, current.password, current.password, true};
    }
};

class HollinResetPasswordCommand : public AccountRequest {
    void run(const rt::Notification& request) override {
        const rt::String email = request.read<HlnActionResetPassword>().email;
        core().proxy<HollinLoginProxy>().updateCredentials(make<HollinLoginCredentials>(email), false);
        ask(this, &HollinResetPasswordCommand::answered)->reset(email, gameId());
    }
    void answered(const Ref<Outcome>& outcome) {
        complete();
        tell(core(), outcome,
             {{0, NotesHollin::RESET_RESPONSE_SUCCESS},
              {Outcome::ERROR_CODE_EMAIL_NOT_FOUND, NotesHollin::RESET_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND},
              {Outcome::ERROR_CODE_EMAIL_INVALID, NotesHollin::RESET_RESPONSE_WRONG_EMAIL_INVALID_MAIL}},
             NotesHollin::RESET_RESPONSE_UNEXPECTED);
    }
};

// ---- Signing out

// The device keeps the address, for the next form.
class HollinLogoutCommand : public rt::Simple<> {
    void run() override { core().proxy<HollinLoginProxy>().forgetPassword(); }
};

class HollinLogoutMacroCommand : public rt::Macro {
    void init() override {
        steps<HollinLogoutCommand, ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand>();
    }
};

class SignInAgainCommand : public rt::Simple<> {
    void run() override {
        send(NotesHollin::HOLLIN_AUTHENTICATE, core().proxy<HollinLoginProxy>().credentials());
    }
};

// The player goes on, also with a password that the device may not keep.
class HollinRestartMacroCommand : public rt::Macro {
    void init() override {
        steps<ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand, SignInAgainCommand>();
    }
};

// The servers know the guest by the device, so the player loses nothing.
class HollinConnectFromGuestMacroCommand : public rt::AsyncMacro {
    void init() override {
        steps<ResetStateOnLogoutMacroCommand, ShowLoginScreenCommand, HollinAuthenticateCommand>();
    }
};

}  // namespace

void bindAccount(rt::Core& core) {
    core.provide<HollinLoginService, SlotsHollinLoginService>();
    core.provide<HollinEmailVerificationStatusService, HollinEmailVerificationStatusService>();
    core.bind<HollinAuthenticateCommand>(NotesHollin::HOLLIN_AUTHENTICATE);
    core.bind<HollinLoginMacroCommand>(NotesHollin::HOLLIN_PLATFORM_LOGIN);
    core.bind<HollinRegisterCommand>(NotesHollin::REGISTER_REQUEST);
    core.bind<HollinResendRegistrationEmailCommand>(NotesHollin::RESEND_REGISTRATION_EMAIL);
    core.bind<HollinResetPasswordCommand>(NotesHollin::RESET_REQUEST);
    core.bind<HollinLogoutMacroCommand>(NotesHollin::HOLLIN_LOGOUT);
    core.bind<HollinRestartMacroCommand>(NotesHollin::HOLLIN_RESTART);
    core.bind<HollinConnectFromGuestMacroCommand>(NotesHollin::HOLLIN_CONNECT_FROM_GUEST);
}

}  // namespace kelo
