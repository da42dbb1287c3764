#include "features/account/AccountOverlay.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/account/AccountProxy.hpp"
#include "model/app/CachedData.hpp"
#include "services/loads/AppFiles.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using rt::make;
using Outcome = HollinLoginOutcome;

// ---- Pages and the core

namespace {

// Base of the pages' mediators. It passes on what the player does on the page.
class HlnBaseMediator : public rt::Mediator {
public:
    static constexpr const char* NAME = "HlnMediator";  // for every page, since only one is shown at a time

    explicit HlnBaseMediator(Ref<HlnBaseView> view) : Mediator(NAME), _view(std::move(view)) {}
    void onRegister() override {
        _view->sigAction.add(this, [this](const HlnAction& action) {
            send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
            std::visit([this](const auto& each) { act(each); }, action);
        });
    }

protected:
    virtual void act(const HlnActionLogin&) {}

private:
    void act(const HlnActionNavigate& action) { send(NotesHollin::SHOW_SCREEN, action.state); }
    void act(const HlnActionRegister& action) { send(NotesHollin::REGISTER_REQUEST, action); }
    void act(const HlnActionResetPassword& action) { send(NotesHollin::RESET_REQUEST, action); }
    void act(const HlnActionResendEmail&) { send(NotesHollin::RESEND_REGISTRATION_EMAIL); }

    const Ref<HlnBaseView> _view;
};

class HlnLoginMediator final : public HlnBaseMediator {
public:
    HlnLoginMediator(Ref<HlnLoginView> view, const HlnState& state)
        : HlnBaseMediator(view), _view(std::move(view)), _feedback(state.feedback) {
        for (const auto& [note, feedback] : REFUSALS) on(note, &HlnLoginMediator::refused);
    }
    void onRegister() override {
        HlnBaseMediator::onRegister();
        show(_feedback);
    }
    void onRemove() override { core().proxy<HollinLoginProxy>().sigFormLeft.dispatch(); }

private:
    static constexpr std::pair<rt::Note<Ref<Outcome>>, HlnFeedback> REFUSALS[] = {
        {NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL, HlnFeedback::HLN_FEEDBACK_WRONG_MAIL},
        {NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND, HlnFeedback::HLN_FEEDBACK_WRONG_MAIL},
        {NotesHollin::LOGIN_RESPONSE_WRONG_EMAIL_INVALID_MAIL, HlnFeedback::HLN_FEEDBACK_INVALID_MAIL},
        {NotesHollin::LOGIN_RESPONSE_WRONG_PASS, HlnFeedback::HLN_FEEDBACK_WRONG_PASS},
        {NotesHollin::CONNECTION_FAILURE, HlnFeedback::HLN_FEEDBACK_IO_ERROR}};

    void refused(const rt::Notification& answer) {
        for (const auto& [note, feedback] : REFUSALS)
            if (note.name == answer.name) show(feedback);
    }
    void show(std::optional<HlnFeedback> feedback) {
        _view->updateViewForState(feedback, *core().proxy<HollinLoginProxy>().credentials());
    }
    void act(const HlnActionLogin& action) override {
        core().proxy<MobileCachedDataProxy>().store(CachedSetting::HOLLIN_SAVE_CREDENTIALS,
                                                    _view->keepsDetails() ? "true" : "false");
        send(NotesHollin::HOLLIN_AUTHENTICATE, action.credentials);
    }

    const Ref<HlnLoginView> _view;
    const std::optional<HlnFeedback> _feedback;
};

// Hears the answers for its own form only. A late answer for the other one, which the player has left, would take away
// what has been typed here.
class HlnProgressMediator final : public HlnBaseMediator {
public:
    HlnProgressMediator(Ref<HlnProgressView> view, HlnProgress progress)
        : HlnBaseMediator(std::move(view)), _progress(progress) {
        on(progress == HlnProgress::SIGN_UP ? NotesHollin::REGISTER_RESPONSE_SUCCESS
                                            : NotesHollin::RESET_RESPONSE_SUCCESS,
           &HlnProgressMediator::checkMail);
        for (const auto& [note, feedback] : refusals()) on(note, &HlnProgressMediator::refused);
    }

private:
    using Refusals = std::pair<rt::Note<Ref<Outcome>>, HlnFeedback>[3];
    static constexpr Refusals REFUSALS[] = {
        {{NotesHollin::REGISTER_RESPONSE_WRONG_EMAIL_INVALID_MAIL, HlnFeedback::HLN_FEEDBACK_INVALID_MAIL},
         {NotesHollin::REGISTER_RESPONSE_WRONG_EMAIL_USER_EXIST, HlnFeedback::HLN_FEEDBACK_USER_EXIST},
         {NotesHollin::REGISTER_RESPONSE_UNEXPECTED, HlnFeedback::HLN_FEEDBACK_REGISTER_UNEXPECTED}},
        {{NotesHollin::RESET_RESPONSE_WRONG_EMAIL_INVALID_MAIL, HlnFeedback::HLN_FEEDBACK_INVALID_MAIL},
         {NotesHollin::RESET_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND, HlnFeedback::HLN_FEEDBACK_WRONG_MAIL},
         {NotesHollin::RESET_RESPONSE_UNEXPECTED, HlnFeedback::HLN_FEEDBACK_RESET_UNEXPECTED}}};
    const Refusals& refusals() const { return REFUSALS[std::size_t(_progress)]; }

    void checkMail() {
        send(NotesHollin::SHOW_SCREEN, make<HlnState>(_progress, HlnContent::HLN_CONTENT_CHECK_MAIL));
    }
    void refused(const rt::Notification& answer) {
        for (const auto& [note, feedback] : refusals())
            if (note.name == answer.name) return send(NotesHollin::SHOW_SCREEN, make<HlnState>(feedback));
    }

    const HlnProgress _progress;
};

Ref<rt::Mediator> mediatorOf(HollinLoginOverlay& overlay, const Ref<HlnState>& state, rt::Core& core) {
    const rt::Size size = BaseSlotsOverlayView::stageDimensions;
    auto shown = [&](auto view) {
        overlay.showView(view);
        return view;
    };
    switch (state->screen) {
        case HlnScreen::SPLASH:
            return make<HlnBaseMediator>(shown(make<HlnSplashView>(overlay.assets(), size)));
        case HlnScreen::LOGIN: {
            const bool keepsDetails = core.proxy<MobileCachedDataProxy>().retrieve(
                                          CachedSetting::HOLLIN_SAVE_CREDENTIALS) != "false";
            return make<HlnLoginMediator>(shown(make<HlnLoginView>(overlay.assets(), size, keepsDetails)),
                                          *state);
        }
        case HlnScreen::PROGRESS: break;
    }
    const auto& player = core.proxy<HollinLoginProxy>();
    const bool wantsOffers = !player.lastRegistrationDetails || player.lastRegistrationDetails->subscribe;
    return make<HlnProgressMediator>(
        shown(make<HlnProgressView>(overlay.assets(), size, state, player.credentials()->email, wantsOffers)),
        state->progress);
}

}  // namespace

// ---- The pop-up

SKINNABLE(HollinLoginOverlay, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.login::HollinLoginOverlay");

HollinLoginOverlay::HollinLoginOverlay(const CompatibleAssetsManager& assets, rt::Path pictures)
    : BaseSlotsOverlayView(assets),
      _folder(std::move(pictures)),
      _pictures(make<CompatibleAssetsManager>(make<rt::Assets>())) {}

void HollinLoginOverlay::init() {
    BaseSlotsOverlayView::init();
    _pages = add(make<rt::Container>());
    _shown = _pages->add(make<rt::Text>(
        stageDimensions, rt::TextStyle{.family = "ProximaNova-Regular", .size = 30, .colour = 0xFFF4DC},
        "Loading..."));
}

void HollinLoginOverlay::show() {
    _pictures->assetPack->enqueue(_folder);
    _pictures->assetPack->load(this, [this](double part) {
        if (part < 1) return;
        _back = add(createBackButton(assets()));
        _back->sigClick.add(this, [this] { sigBack.dispatch(); });
        sigLoaded.dispatch();
    });
}

Ref<rt::Container> HollinLoginOverlay::createBackground() {
    auto background = make<rt::Container>();
    auto tile = background->add(getImage(TextureId::HNLOGIN_TILED_BG));
    tile->setWidth(stageDimensions.width);
    tile->setHeight(stageDimensions.height);
    return background;
}

void HollinLoginOverlay::showView(Ref<HlnBaseView> view) {
    std::exchange(_shown, view)->close();
    _pages->add(*view);
}

void HollinLoginOverlay::onClose() {
    BaseSlotsOverlayView::onClose();
    _pictures->assetPack->purge();
}

HollinLoginOverlayMediator::HollinLoginOverlayMediator(Ref<HollinLoginOverlay> overlay)
    : BaseSlotsOverlayMediator(SlotsMediatorName::HOLLIN_LOGIN_VIEW, overlay), _overlay(std::move(overlay)) {
    outlivesPlayer = true;
    on(NotesHollin::SHOW_SCREEN, &HollinLoginOverlayMediator::showScreen);
    on(NotesHollin::ANDROID_BACK_BUTTON, &HollinLoginOverlayMediator::goBack);
    on(NotesHollin::CLOSE_HOLLIN_LOGIN_VIEW, &HollinLoginOverlayMediator::leave);
}

void HollinLoginOverlayMediator::onRegister() {
    _overlay->sigLoaded.once(this,
                             [this] { send(NotesHollin::SHOW_SCREEN, make<HlnState>(HlnScreen::SPLASH)); });
    _overlay->sigBack.add(this, [this] {
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
        goBack();
    });
    BaseSlotsOverlayMediator::onRegister();
}

void HollinLoginOverlayMediator::onRemove() {
    core().removeMediator(HlnBaseMediator::NAME);
    BaseSlotsOverlayMediator::onRemove();
}

void HollinLoginOverlayMediator::showScreen(const Ref<HlnState>& state) {
    const bool isMailSentAgain = !_history.empty() &&
                                 state->currentContent == HlnContent::HLN_CONTENT_CHECK_MAIL &&
                                 _history.back()->currentContent == state->currentContent;
    if (!isMailSentAgain) _history.push_back(state);
    core().removeMediator(HlnBaseMediator::NAME);
    core().add(mediatorOf(*_overlay, state, core()));
}

void HollinLoginOverlayMediator::goBack() {
    if (_history.size() < 2) return leave();
    _history.pop_back();
    auto last = _history.back();
    _history.pop_back();  // SHOW_SCREEN adds it again
    send(NotesHollin::SHOW_SCREEN, last);
}

void HollinLoginOverlayMediator::leave() {
    dismissOverlay(false);
    send(NotesViewState::GO_TO_LOGIN_SCREEN);
}

namespace {

class ShowHollinLoginOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification&) override {
        return make<HollinLoginOverlayMediator>(
            make<HollinLoginOverlay>(assets(), embeddedAssetsDirectory() / "hlnlogin"));
    }
    const char* singleOverlay() const override { return SlotsMediatorName::HOLLIN_LOGIN_VIEW; }
};

}  // namespace

void bindAccountOverlay(rt::Core& core) {
    core.bind<ShowHollinLoginOverlayCommand>(NotesShowSlotsOverlay::SHOW_HOLLIN_LOGIN_OVERLAY);
}

}  // namespace kelo
