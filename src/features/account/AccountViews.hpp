#pragma once
#include "features/account/AccountStates.hpp"
#include "runtime/display/TextInput.hpp"
#include "shell/widgets/BaseComponent.hpp"

// The pages of the account pop-up, where players sign in with an e-mail address.

namespace kelo {

struct HlnTextureId {
    static constexpr const char *HLN_FLOW_BTN_BLUE_LARGE = "hln-overlay/btnBlueLarge",
                                *HLN_FLOW_BTN_GREEN_LARGE = "hln-overlay/btnGreenLarge",
                                *HLN_FLOW_BTN_GREEN_SMALL = "hln-overlay/btnGreenSmall",
                                *HLN_FLOW_BTN_RED_CARD = "hln-overlay/btnRedCard",
                                *HLN_FLOW_BTN_RED_LARGE = "hln-overlay/btnRedLarge",
                                *HLN_FLOW_BTN_WHITE_BACK = "hln-overlay/btnWhiteBack",
                                *HLN_FLOW_CROSS_RED = "hln-overlay/crossRed",
                                *HLN_FLOW_LOADER_ARROW_WHITE = "hln-overlay/loaderArrowWhite",
                                *HLN_FLOW_LOGO_HN = "hln-overlay/logoHN",
                                *HLN_FLOW_BG_TEXT_BOX = "hln-overlay/textBoxBG",
                                *HLN_FLOW_TICK_BLUE = "hln-overlay/tickBlue",
                                *HLN_FLOW_TICK_BOX_SELECTED = "hln-overlay/tickBoxSelected",
                                *HLN_FLOW_TICK_BOX_UNSELECTED = "hln-overlay/tickBoxUnselected",
                                *HLN_FLOW_TICK_GREEN = "hln-overlay/tickGreen",
                                *HLN_FLOW_TICK_GREY = "hln-overlay/tickGrey",
                                *HLN_FLOW_TICK_BIG_GREY = "hln-overlay/bigTickGrey",
                                *HLN_FLOW_TILED_SIGNUP_BG = "hln-overlay/tileSignupBackground",
                                *HLN_FLOW_TILED_SIGNIN_BG = "hln-overlay/tileSigninBackground",
                                *HLN_FEEDBACK_TILED_BG = "hln-overlay/tileFeedbackBackground",
                                *HLN_HEADER_TILED_BG = "hln-overlay/tileHeaderBackground",
                                *HLN_STEP_PROGRESS_END = "hln-overlay/progressEnd",
                                *HLN_STEP_PROGRESS_TILED_BG = "hln-overlay/tileStepProgress",
                                *HLN_STEP_PROGRESS_TILED_INCOMPLETE_BG =
                                    "hln-overlay/tileProgressNotFinished";
};

namespace FieldsChecker {
bool isEmail(std::string_view text);     // contains an address
bool isPassword(std::string_view text);  // 6 to 20 letters and digits
}  // namespace FieldsChecker

// A field of these forms, with a ring round it while the player types.
class ExposedTextInput final : public rt::TextInput {
public:
    ExposedTextInput(const CompatibleAssetsManager& assets, rt::Size size, std::string_view prompt);
    void init() override;

private:
    const rt::Texture _box;
    const rt::Size _size;
    const std::string _prompt;
};

// Stands in the header of all pages.
rt::Ref<CompatibleButton> createBackButton(const CompatibleAssetsManager& assets);

// What the pages share: a header, fields that are checked during typing, and a status text.
class HlnBaseView : public BaseComponent {
public:
    HlnBaseView(const CompatibleAssetsManager& assets, rt::Size size) : BaseComponent(assets), _size(size) {}

    rt::Signal<HlnAction> sigAction;

protected:
    struct Field {
        rt::Ref<ExposedTextInput> input;
        rt::Ref<rt::Image> mark;
        bool (*check)(const HlnBaseView& page, const std::string& text);
    };

    void addHeader(std::string_view title);
    rt::Ref<rt::Text> addText(const rt::Rect& box, std::string_view text, double size,
                              rt::Align align = rt::Align::left);
    rt::Ref<CompatibleButton> addButton(const char* texture, std::string_view label, rt::Point middle);
    rt::Ref<rt::CheckBox> addTick(double middle, std::string_view label, bool isOn);

    double fieldX() const;
    rt::Ref<ExposedTextInput> addEmailField(double y, double height, const rt::String& email);
    rt::Ref<ExposedTextInput> addPasswordField(double y, double height, std::string_view prompt);
    rt::Ref<ExposedTextInput> addRepetitionField(double y, double height, std::string_view prompt);
    void leadOn();  // lets the keyboard's return key lead from each field to the next
    void checkFields();
    void setBusy(bool isBusy);              // the send button is disabled until there is an answer
    rt::Ref<CompatibleButton> _sendButton;  // enabled only while all fields are valid

    void showStatus(std::string_view text, const rt::Rect& area);  // beside a turning wheel
    void hideStatus();

    const rt::Size _size;
    std::vector<Field> _fields;

private:
    rt::Ref<ExposedTextInput> addField(double y, double height, std::string_view prompt,
                                       decltype(Field::check) check);
    void rise(const ExposedTextInput& field);  // moves the page up until the field is above the keyboard
    void sink();                               // moves the page back

    rt::Ref<rt::Container> _status;
    rt::Id _sinking = 0;
    bool _isBusy = false;
};

class HlnSplashView final : public HlnBaseView {
public:
    using HlnBaseView::HlnBaseView;
    void init() override;

private:
    void addCard(double y, const char* picture, const char* text, const char* button, const char* label,
                 rt::Ref<HlnState> leadsTo);
};

class HlnLoginView final : public HlnBaseView {
public:
    HlnLoginView(const CompatibleAssetsManager& assets, rt::Size size, bool keepsDetails)
        : HlnBaseView(assets, size), _keepsDetails(keepsDetails) {}
    void init() override;

    void updateViewForState(std::optional<HlnFeedback> feedback, const HollinLoginCredentials& credentials);
    bool keepsDetails() const { return _saveTick->isOn(); }

private:
    void showFeedback(HlnFeedback feedback);
    void signIn();

    const bool _keepsDetails;
    rt::Ref<rt::Container> _feedbackBox;
    rt::Ref<ExposedTextInput> _email, _password;
    rt::Ref<rt::CheckBox> _saveTick;
    std::vector<rt::Ref<rt::Node>> _form;  // the parts that move down to make room for the feedback
};

// Signing up, and getting a new password: a form, then the wait for a mail.
class HlnProgressView final : public HlnBaseView {
public:
    HlnProgressView(const CompatibleAssetsManager& assets, rt::Size size, rt::Ref<HlnState> state,
                    rt::String email, bool wantsOffers)
        : HlnBaseView(assets, size),
          _state(std::move(state)),
          _email(std::move(email)),
          _wantsOffers(wantsOffers) {}
    void init() override;

private:
    bool isSignUp() const { return _state->progress == HlnProgress::SIGN_UP; }
    void addSteps(int reached);
    void showRegisterForm();
    void showResetForm();
    void showCheckMail();
    void addCheckMailTexts();
    void showThatItChecks();
    void showThatItWaits();

    const rt::Ref<HlnState> _state;
    const rt::String _email;
    const bool _wantsOffers;
};

}  // namespace kelo
