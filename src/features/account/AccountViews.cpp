#include "features/account/AccountViews.hpp"

#include "common/contracts/Device.hpp"
#include "common/utils/Text.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/SkinMap.hpp"

namespace kelo {

using namespace rt;
using Id = HlnTextureId;

namespace {

constexpr std::uint32_t CREAM = 0xFFF4DC, WINE = 0x2E0A10, RED = 0xD30005, GOLD = 0xFFC500,
                        GOLD_SHADE = 0xAD5E00, SKY_LIGHT = 0xB4E6FF, LEAF_LIGHT = 0xB4EA5E;
constexpr const char *REGULAR = "ProximaNova-Regular", *BOLD = "ProximaNova-Bold", *BLACK = "Lato-Black",
                     *TITLE = "LeagueSpartan-Black";
constexpr double FIELD_WIDTH = 640, FIELD_HEIGHT = 64;

TextStyle lettering(const char* family, double size, std::uint32_t colour, Align align = Align::left) {
    return {.family = family, .size = size, .colour = colour, .align = align};
}

std::uint32_t outlineOf(std::string_view button) {
    if (button == Id::HLN_FLOW_BTN_RED_LARGE || button == Id::HLN_FLOW_BTN_RED_CARD) return WINE;
    return button == Id::HLN_FLOW_BTN_BLUE_LARGE ? 0x0F2845 : 0x0B351B;
}

constexpr double HEADER_MARGIN = 14;
double headerMiddle() {
    return phoneOrTablet(42, 50);
}
double headerBottom() {
    return phoneOrTablet(88, 104);
}

bool isOneOf(char c, std::string_view others) {
    return std::isalnum(static_cast<unsigned char>(c)) || others.find(c) != others.npos;
}

}  // namespace

// ---- What the fields accept

bool FieldsChecker::isEmail(std::string_view text) {
    auto isAddressAround = [text](std::size_t at) {  // the index of an @
        std::size_t dot = at + 1;
        while (dot < text.size() && isOneOf(text[dot], "-")) ++dot;
        return at > 0 && isOneOf(text[at - 1], "!#$%&'*+/=?^_`{|}~-") && dot > at + 1 &&
               isOneOf(text[at + 1], "") && isOneOf(text[dot - 1], "") && dot + 1 < text.size() &&
               text[dot] == '.' && isOneOf(text[dot + 1], "");
    };
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '@' && isAddressAround(i)) return true;
    return false;
}

bool FieldsChecker::isPassword(std::string_view text) {
    constexpr std::size_t LEAST = 6, MOST = 20;
    return text.size() >= LEAST && text.size() <= MOST &&
           std::all_of(text.begin(), text.end(), [](char c) { return isOneOf(c, ""); });
}

ExposedTextInput::ExposedTextInput(const CompatibleAssetsManager& assets, Size size, std::string_view prompt)
    : TextInput(size, lettering(REGULAR, std::round(size.height * 0.56), WINE)),
      _box(assets.getTexture(Id::HLN_FLOW_BG_TEXT_BOX)),
      _size(size),
      _prompt(prompt) {}

void ExposedTextInput::init() {
    constexpr double MARGIN = 16, RING = 9;  // the ring's width, with its dark edge
    TextInput::init();
    setBackground(make<Image>(_box));
    setTextArea({MARGIN, 0, _size.width - 2 * MARGIN, _size.height});
    setPrompt(_prompt, lettering(REGULAR, std::round(_size.height * 0.56), GOLD_SHADE));
    auto ring = make<Image>(_box);
    ring->setColour(GOLD);
    ring->setWidth(_size.width + 2 * RING);
    ring->setHeight(_size.height + 2 * RING);
    ring->setPosition({-RING, -RING});
    ring->setVisible(false);
    addAt(*ring, 0);
    sigFocusIn.add(this, [ring = ring.get()] { ring->setVisible(true); });
    sigFocusOut.add(this, [ring = ring.get()] { ring->setVisible(false); });
}

// ---- Parts of a page

Ref<CompatibleButton> createBackButton(const CompatibleAssetsManager& assets) {
    auto back = CompatibleDisplayFactory(assets).getButton({.up = Id::HLN_FLOW_BTN_WHITE_BACK});
    back->name = "back";
    back->setText(gettext("_hlnLogin_btn_back"), lettering(BLACK, 28, RED, Align::center));
    back->setLabelArea({40, 0, back->width() - 50, back->height() - 8});
    back->setX(HEADER_MARGIN);
    centreY(*back, {0, 0, 0, 2 * headerMiddle()});
    return back;
}

void HlnBaseView::addHeader(std::string_view title) {
    constexpr double BACK_BUTTON = 160;
    const double size = phoneOrTablet(44, 56);
    auto bar = add(getImage(Id::HLN_HEADER_TILED_BG));
    bar->setWidth(_size.width);
    auto logo = add(getImage(Id::HLN_FLOW_LOGO_HN));
    logo->setX(_size.width - logo->width() - HEADER_MARGIN);
    centreY(*logo, {0, 0, 0, 2 * headerMiddle()});

    TextStyle style = lettering(TITLE, size, 0xFFFFFF, Align::center);
    style.outline = WINE;
    auto text = add(make<Text>(Size{_size.width - 2 * BACK_BUTTON, 2 * headerMiddle()}, style, title));
    text->setAutoScale(true);
    text->setX(BACK_BUTTON);
}

Ref<Text> HlnBaseView::addText(const Rect& box, std::string_view text, double size, Align align) {
    return BaseComponent::addText(box, lettering(REGULAR, size, CREAM, align), text);
}

Ref<CompatibleButton> HlnBaseView::addButton(const char* texture, std::string_view label, Point middle) {
    auto button = add(getButton({.up = texture}));
    TextStyle style = lettering(TITLE, 36, 0xFFFFFF, Align::center);
    style.outline = outlineOf(texture);
    button->setText(label, style);
    button->setLabelArea({15, 4, button->width() - 30, button->height() - 16});
    button->setPosition({std::round(middle.x - button->width() / 2), middle.y - button->height() / 2});
    return button;
}

Ref<CheckBox> HlnBaseView::addTick(double middle, std::string_view label, bool isOn) {
    constexpr double GAP = 10, HEIGHT = 48;
    auto box = add(getCheckBox(Id::HLN_FLOW_TICK_BOX_UNSELECTED, Id::HLN_FLOW_TICK_BOX_SELECTED, isOn));
    box->name = "tick";
    box->setX(fieldX());
    centreY(*box, {0, middle, 0, 0});
    const double x = fieldX() + box->width() + GAP;
    addText({x, middle - HEIGHT / 2, FIELD_WIDTH / 2 - box->width() - GAP, HEIGHT}, label, 25);
    return box;
}

void HlnBaseView::showStatus(std::string_view text, const Rect& area) {
    constexpr double GAP = 18;
    hideStatus();
    _status = add(make<Container>());
    _status->setPosition({area.x, area.y});
    auto wheel = _status->add(getImage(Id::HLN_FLOW_LOADER_ARROW_WHITE));
    const double radius = wheel->width() / 2;
    wheel->setPivot({radius, radius});
    wheel->setPosition({radius, area.height / 2});
    tween(*wheel, 0.8_s).to(Prop::rotation, 2 * M_PI).ease(ease::linear).repeat(-1);
    const double x = 2 * radius + GAP;
    auto words =
        _status->add(make<Text>(Size{area.width - x, area.height}, lettering(REGULAR, 26, CREAM), text));
    words->setX(x);
}

void HlnBaseView::hideStatus() {
    if (auto status = std::exchange(_status, nullptr)) status->close();
}

// ---- Forms

double HlnBaseView::fieldX() const {
    return (_size.width - FIELD_WIDTH) / 2;
}

Ref<ExposedTextInput> HlnBaseView::addField(double y, double height, std::string_view prompt,
                                            decltype(Field::check) check) {
    constexpr double MARK = 40;  // from the field to the middle of the mark
    auto input = add(make<ExposedTextInput>(_assets, Size{FIELD_WIDTH, height}, prompt));
    input->setPosition({fieldX(), y});
    auto mark = add(getImage(Id::HLN_FLOW_TICK_GREY));
    mark->setPosition({std::round(fieldX() + FIELD_WIDTH + MARK - mark->width() / 2),
                       std::round(y + (height - mark->height()) / 2)});
    input->sigChanged.add(this, [this, input = input.get()] {
        input->setText(StringTools::remove(input->text(), " "));
        checkFields();
    });
    input->sigKeyboardOpened.add(this, [this, input = input.get()] { rise(*input); });
    input->sigKeyboardClosed.add(this, &HlnBaseView::sink);
    _fields.push_back({input, mark, check});
    return input;
}

Ref<ExposedTextInput> HlnBaseView::addEmailField(double y, double height, const String& email) {
    auto input =
        addField(y, height, gettext("_hlnLogin_field_email"),
                 [](const HlnBaseView&, const std::string& text) { return FieldsChecker::isEmail(text); });
    input->name = "e-mail";
    input->setKeyboard(SoftKeyboard::email);
    input->setText(email);
    return input;
}

Ref<ExposedTextInput> HlnBaseView::addPasswordField(double y, double height, std::string_view prompt) {
    auto input = addField(y, height, prompt, [](const HlnBaseView&, const std::string& text) {
        return FieldsChecker::isPassword(text);
    });
    input->name = "password";
    input->setMasked(true);
    return input;
}

Ref<ExposedTextInput> HlnBaseView::addRepetitionField(double y, double height, std::string_view prompt) {
    auto input = addField(y, height, prompt, [](const HlnBaseView& page, const std::string& text) {
        return FieldsChecker::isPassword(text) && text == page._fields[page._fields.size() - 2].input->text();
    });
    input->name = "repetition";
    input->setMasked(true);
    return input;
}

void HlnBaseView::leadOn() {
    for (std::size_t i = 1; i < _fields.size(); ++i) {
        ExposedTextInput& before = *_fields[i - 1].input;
        before.setReturnKey(ReturnKey::next);
        before.sigNext.add(this, [this, i] { _fields[i].input->focus(); });
    }
}

void HlnBaseView::checkFields() {
    bool areAllFieldsOk = true;
    for (const Field& field : _fields) {
        const std::string& text = field.input->text();
        const bool isOk = field.check(*this, text);
        field.mark->setTexture(_assets.getTexture(isOk           ? Id::HLN_FLOW_TICK_GREEN
                                                  : text.empty() ? Id::HLN_FLOW_TICK_GREY
                                                                 : Id::HLN_FLOW_CROSS_RED));
        areAllFieldsOk &= isOk;
    }
    if (_sendButton) _sendButton->setEnabled(areAllFieldsOk && !_isBusy);
}

void HlnBaseView::setBusy(bool isBusy) {
    _isBusy = isBusy;
    checkFields();
}

void HlnBaseView::rise(const ExposedTextInput& field) {
    constexpr double GAP = 12;
    end(std::exchange(_sinking, 0));
    const Rect keyboard = stage().keyboardRect();
    const double edge = parent()->fromStage({keyboard.x, keyboard.y}).y;
    const double hidden = field.y() + field.childAt(1).height() + GAP - edge;
    setY(-std::clamp(hidden, 0., field.y()));
}

void HlnBaseView::sink() {  // after a delay, in which the player may go on to the next field
    constexpr Ms DELAY = 200_ms;
    _sinking = loop().after(this, DELAY, [this] { setY(0); });
}

// ---- The first page

void HlnSplashView::init() {
    constexpr double CARD = 228, GAP = 24, TABLET_CARD = 276, TABLET_GAP = 32;
    addHeader("");
    const double top = phoneOrTablet(122, 147), step = phoneOrTablet(CARD + GAP, TABLET_CARD + TABLET_GAP);
    addCard(top, Id::HLN_FLOW_TILED_SIGNUP_BG, "_hlnLogin_signIn_info", Id::HLN_FLOW_BTN_GREEN_LARGE,
            "_hlnLogin_signUp_btn", make<HlnState>(HlnProgress::SIGN_UP));
    addCard(top + step, Id::HLN_FLOW_TILED_SIGNIN_BG, "_hlnLogin_signIn_info2", Id::HLN_FLOW_BTN_RED_CARD,
            "_hlnLogin_signIn_btn", make<HlnState>(std::nullopt));
}

void HlnSplashView::addCard(double y, const char* picture, const char* text, const char* button,
                            const char* label, Ref<HlnState> leadsTo) {
    constexpr double MARGIN = 42, GAP = 36;
    const double textX = phoneOrTablet(240, 271), size = phoneOrTablet(34, 32);
    auto card = add(getImage(picture));
    card->setY(y);
    centreX(*card, {0, 0, _size.width, 0});
    const Rect area = card->bounds();
    auto choice = addButton(button, gettext(label), {});
    choice->setX(area.right() - MARGIN - choice->width());
    centreY(*choice, area);
    choice->sigClick.add(this, [this, leadsTo] { sigAction.dispatch(HlnActionNavigate{leadsTo}); });
    auto words =
        addText({area.x + textX, y, choice->x() - GAP - area.x - textX, area.height}, gettext(text), size);
    words->setStyle(lettering(BOLD, size, CREAM));
}

// ---- Signing in

void HlnLoginView::init() {
    const double top = phoneOrTablet(202, 250), step = phoneOrTablet(88, 92),
                 ticks = top + 2 * step + phoneOrTablet(24, 26), button = phoneOrTablet(486, 554);
    addHeader(gettext("_hlnLogin_signIn_title"));
    const std::size_t headerParts = children().size();
    _email = addEmailField(top, FIELD_HEIGHT, {});
    _password = addPasswordField(top + step, FIELD_HEIGHT, gettext("_hlnLogin_signUpStart_field_password"));
    leadOn();
    _saveTick = addTick(ticks, gettext("_hlnLogin_signIn_text_saveLoginDetails"), _keepsDetails);

    TextStyle style = lettering(BOLD, 25, GOLD, Align::right);
    style.underline = true;
    auto link =
        add(make<Text>(Size{FIELD_WIDTH / 2, 48}, style, gettext("_hlnLogin_signIn_text_forgottenPassword")));
    link->setPosition({fieldX() + FIELD_WIDTH / 2, ticks - 24});
    onTap(*link, this, [this] { sigAction.dispatch(HlnActionNavigate{make<HlnState>(HlnProgress::RESET)}); });

    _sendButton =
        addButton(Id::HLN_FLOW_BTN_RED_LARGE, gettext("_hlnLogin_signIn_btn"), {_size.width / 2, button});
    _sendButton->name = "send";
    _sendButton->sigClick.add(this, &HlnLoginView::signIn);
    _form.assign(children().begin() + std::ptrdiff_t(headerParts), children().end());
    checkFields();
}

void HlnLoginView::signIn() {
    constexpr double WIDTH = 250, HEIGHT = 88, GAP = 16;
    setBusy(true);
    showStatus(gettext("_hlnLogin_signUpStart_check"),
               {_sendButton->x() - GAP - WIDTH, _sendButton->y(), WIDTH, HEIGHT});
    sigAction.dispatch(
        HlnActionLogin{make<HollinLoginCredentials>(_email->text(), Secret(_password->text()))});
}

void HlnLoginView::updateViewForState(std::optional<HlnFeedback> feedback,
                                      const HollinLoginCredentials& credentials) {
    hideStatus();
    if (!credentials.email.empty()) _email->setText(credentials.email);
    if (!credentials.password.empty()) _password->setText(credentials.password.reveal());
    setBusy(false);
    if (feedback) showFeedback(*feedback);
}

void HlnLoginView::showFeedback(HlnFeedback feedback) {
    static constexpr struct {
        HlnFeedback feedback;
        const char *header, *line, *button;  // null: no button, since the player can only wait
        HlnProgress leadsTo = HlnProgress::SIGN_UP;
    } FEEDBACKS[] = {
        {HlnFeedback::HLN_FEEDBACK_WRONG_MAIL, "_hlnLogin_feedback_wrongEmail_header",
         "_hlnLogin_feedback_wrongEmail_feedback", "_hlnLogin_feedback_wrongEmail_btn"},
        {HlnFeedback::HLN_FEEDBACK_WRONG_PASS, "_hlnLogin_feedback_wrongPassword_header", nullptr,
         "_hlnLogin_feedback_wrongPassword_btn", HlnProgress::RESET},
        {HlnFeedback::HLN_FEEDBACK_FORGET_PASS, "_hlnLogin_feedback_forgottenPassword_header", nullptr,
         "_hlnLogin_feedback_forgottenPassword_btn", HlnProgress::RESET},
        {HlnFeedback::HLN_FEEDBACK_USER_EXIST, "_hlnLogin_feedback_userExists_header",
         "_hlnLogin_feedback_userExists_feedback", "_hlnLogin_feedback_userExists_btn"},
        {HlnFeedback::HLN_FEEDBACK_INVALID_MAIL, "_hlnLogin_feedback_invalidEmail_header",
         "_hlnLogin_feedback_invalidEmail_feedback", "_hlnLogin_feedback_invalidEmail_btn"},
        {HlnFeedback::HLN_FEEDBACK_IO_ERROR, "_fatalErrorServiceConnection", nullptr, nullptr},
        {HlnFeedback::HLN_FEEDBACK_REGISTER_UNEXPECTED, "_hlnLogin_feedback_registrationUnexpected_header",
         "_hlnLogin_feedback_registrationUnexpected_feedback",
         "_hlnLogin_feedback_registrationUnexpected_btn"},
        {HlnFeedback::HLN_FEEDBACK_RESET_UNEXPECTED, "_hlnLogin_feedback_resetUnexpected_header",
         "_hlnLogin_feedback_regsetUnexpected_feedback", "_hlnLogin_feedback_resetUnexpected_btn",
         HlnProgress::RESET},
    };
    constexpr double MARGIN = 28, BUTTON = 156, HEIGHT = 144, LINE = 48, TOP = 12;
    const auto& shown = *std::ranges::find(FEEDBACKS, feedback, [](auto& each) { return each.feedback; });
    const bool leadsToReset = shown.leadsTo == HlnProgress::RESET;

    if (_feedbackBox)
        _feedbackBox->close();
    else
        for (const Ref<Node>& part : _form) part->setY(part->y() + phoneOrTablet(80, 86));
    _feedbackBox = add(make<Container>());
    auto box = _feedbackBox->add(getImage(Id::HLN_FEEDBACK_TILED_BG));
    box->setColour(leadsToReset ? 0xE3F2FD : 0xDAF5EB);
    _feedbackBox->setPosition({(_size.width - box->width()) / 2, headerBottom() + phoneOrTablet(20, 32)});

    double width = box->width() - 2 * MARGIN;
    if (shown.button) {
        auto button = addButton(leadsToReset ? Id::HLN_FLOW_BTN_BLUE_LARGE : Id::HLN_FLOW_BTN_GREEN_LARGE,
                                gettext(shown.button), {box->width() - BUTTON - MARGIN / 2, HEIGHT / 2 + 2});
        _feedbackBox->add(*button);
        button->sigClick.add(this, [this, progress = shown.leadsTo] {
            sigAction.dispatch(HlnActionNavigate{make<HlnState>(progress)});
        });
        width = button->x() - 2 * MARGIN;
    }
    auto header = _feedbackBox->add(make<Text>(Size{width, HEIGHT - (shown.line ? LINE + MARGIN : 0)},
                                               lettering(BLACK, 34, WINE), gettext(shown.header)));
    header->setAutoScale(true);
    header->setPosition({MARGIN, shown.line ? TOP : 0});
    if (!shown.line) return;
    auto line =
        _feedbackBox->add(make<Text>(Size{width, LINE}, lettering(REGULAR, 26, WINE), gettext(shown.line)));
    line->setAutoScale(true);
    line->setPosition({MARGIN, TOP + HEIGHT - LINE - MARGIN});
}

// ---- Signing up, and new passwords

void HlnProgressView::init() {
    const bool isForm = _state->currentContent == HlnContent::HLN_CONTENT_FIELD;
    const char* title = isSignUp() ? (isForm ? "_hlnLogin_signUpStart_title" : "_hlnLogin_signUpMiddle_title")
                                   : (isForm ? "_hlnLogin_signStart_title" : "_hlnLogin_resetMiddle_title");
    addHeader(gettext(title));
    addSteps(isForm ? 1 : 2);
    if (!isForm) return showCheckMail();
    isSignUp() ? showRegisterForm() : showResetForm();
    _sendButton->name = "send";
    checkFields();
}

void HlnProgressView::addSteps(int reached) {
    static const std::vector<const char*> SIGN_UP{"_hlnLogin_signUp_step1", "_hlnLogin_signUp_step2",
                                                  "_hlnLogin_signUp_step3"},
        RESET{"_hlnLogin_bc_step1", "_hlnLogin_bc_step2", "_hlnLogin_bc_step3", "_hlnLogin_bc_final"};
    constexpr double HEIGHT = 20, LABEL = 36, GAP = 26;
    const auto& steps = isSignUp() ? SIGN_UP : RESET;
    const double x = phoneOrTablet(90, 81), middle = phoneOrTablet(166, 200), size = phoneOrTablet(24, 22),
                 step = (_size.width - 2 * x) / double(steps.size());
    for (auto [picture, width] : {std::pair{Id::HLN_STEP_PROGRESS_TILED_BG, _size.width - 2 * x},
                                  {Id::HLN_STEP_PROGRESS_TILED_INCOMPLETE_BG, step * reached}}) {
        auto bar = add(getImage(picture));
        bar->setWidth(width);
        bar->setHeight(HEIGHT);
        bar->setPosition({x, middle - HEIGHT / 2});
    }
    auto roundEnd = add(getImage(Id::HLN_STEP_PROGRESS_END));
    roundEnd->setPosition({x - roundEnd->width(), middle - HEIGHT / 2});
    for (int i = 0; i < int(steps.size()); ++i) {
        const bool isReached = i < reached, isStar = isSignUp() && i + 1 == int(steps.size());
        auto mark = add(getImage(isStar       ? Id::HLN_FLOW_TICK_BIG_GREY
                                 : !isReached ? Id::HLN_FLOW_TICK_GREY
                                 : isSignUp() ? Id::HLN_FLOW_TICK_GREEN
                                              : Id::HLN_FLOW_TICK_BLUE));
        const double end = x + (i + 1) * step, right = end + mark->width() / 2;
        centre(*mark, {end, middle, 0, 0});
        auto label = addText({right - step - x, middle - GAP - LABEL, step + x, LABEL},
                             gettext(steps[std::size_t(i)]), size, Align::right);
        if (isReached) label->setStyle(lettering(BOLD, size, SKY_LIGHT, Align::right));
    }
}

void HlnProgressView::showRegisterForm() {
    const double top = phoneOrTablet(281, 337), height = phoneOrTablet(60, 64), step = phoneOrTablet(72, 92),
                 row = phoneOrTablet(546, 668), intro = 68;
    addText({fieldX(), top - intro - 8, FIELD_WIDTH + 20, intro}, gettext("_hlnLogin_signUpStart_info"), 25);
    auto email = addEmailField(top, height, _email);
    auto password = addPasswordField(top + step, height, gettext("_hlnLogin_signIn_field_password"));
    auto repetition =
        addRepetitionField(top + 2 * step, height, gettext("_hlnLogin_signUpStart_field_reEnterPassword"));
    leadOn();
    auto offers = addTick(row, gettext("_hlnLogin_signUpStart_text_offers"), _wantsOffers);
    const Ref<Node> label = children().back();
    _sendButton = addButton(Id::HLN_FLOW_BTN_GREEN_LARGE, gettext("_hlnLogin_signUp_btn"),
                            {fieldX() + FIELD_WIDTH - 150, row});
    _sendButton->sigClick.add(this, [=, this] {
        setBusy(true);
        offers->setVisible(false);
        label->setVisible(false);
        showStatus(gettext("_hlnLogin_progress"), {fieldX(), row - 44, FIELD_WIDTH / 2, 88});
        sigAction.dispatch(HlnActionRegister{email->text(), Secret(password->text()),
                                             Secret(repetition->text()), offers->isOn()});
    });
}

void HlnProgressView::showResetForm() {
    const double top = phoneOrTablet(344, 400), row = phoneOrTablet(484, 535), intro = 80;
    const std::string text = StringTools::replace(gettext("_hlnLogin_reset_1st_header"), "{SEND_BUTTON}",
                                                  gettext("_hlnLogin_reset_1st_btn"));
    addText({fieldX(), top - intro - 38, FIELD_WIDTH + 60, intro}, text, 28);
    auto email = addEmailField(top, FIELD_HEIGHT, _email);
    _sendButton = addButton(Id::HLN_FLOW_BTN_GREEN_SMALL, gettext("_hlnLogin_reset_1st_btn"),
                            {fieldX() + FIELD_WIDTH - 156, row});
    _sendButton->sigClick.add(this, [=, this] {
        setBusy(true);
        showStatus(gettext("_hlnLogin_progress"), {fieldX(), row - 44, FIELD_WIDTH / 2, 88});
        sigAction.dispatch(HlnActionResetPassword{email->text()});
    });
}

void HlnProgressView::showCheckMail() {
    constexpr double SIGN_IN = 220, SEND = 220;  // from the middle of the page to that of the button
    addCheckMailTexts();
    const double middle = _size.width / 2, row = phoneOrTablet(567, isSignUp() ? 602 : 639);
    auto send = addButton(Id::HLN_FLOW_BTN_GREEN_SMALL, gettext("_hlnLogin_reset_2nd_btn_send"),
                          {middle + phoneOrTablet(SEND, 200), row});
    Ref<CompatibleButton> signIn;
    if (!isSignUp()) {
        signIn = addButton(Id::HLN_FLOW_BTN_RED_LARGE, gettext("_hlnLogin_signIn_btn"),
                           {middle - phoneOrTablet(SIGN_IN, 200), row});
        signIn->sigClick.add(this,
                             [this] { sigAction.dispatch(HlnActionNavigate{make<HlnState>(std::nullopt)}); });
    }
    send->sigClick.add(this, [this, send, signIn] {
        send->setEnabled(false);
        if (signIn) signIn->setVisible(false);
        if (isSignUp())
            sigAction.dispatch(HlnActionResendEmail{});
        else
            sigAction.dispatch(HlnActionResetPassword{_email});
    });
    if (isSignUp()) showThatItChecks();
}

void HlnProgressView::addCheckMailTexts() {
    constexpr double LINE = 60;
    const double size = phoneOrTablet(30, 28);
    auto addLine = [&](double middle, std::string_view text) {
        return addText({0, middle - LINE / 2, _size.width, LINE}, text, size, Align::center);
    };
    TextStyle title = SkinMap::getFontStyle("Gold");
    title.size = 44;
    addLine(phoneOrTablet(254, 306), gettext("_hlnLogin_reset_2nd_header"))->setStyle(title);
    addLine(phoneOrTablet(306, 391), gettext("_hlnLogin_reset_2nd_info1_1"));
    addLine(phoneOrTablet(348, 431), _email)->setStyle(lettering(BLACK, 32, LEAF_LIGHT, Align::center));
    if (!isSignUp()) addLine(phoneOrTablet(390, 474), gettext("_hlnLogin_reset_2nd_info1_2"));
    addLine(isSignUp() ? phoneOrTablet(417, 498) : phoneOrTablet(428, 534),
            gettext("_hlnLogin_reset_2nd_info2"));
}

static Rect besideSendAgain() {
    return {phoneOrTablet(191., 154), phoneOrTablet(523., 558), 400, 88};
}

// This text and that of showThatItWaits() take turns for as long as the player waits for the mail.
void HlnProgressView::showThatItChecks() {
    constexpr Ms TIME = 30.4_s;
    showStatus(gettext("_hlnLogin_signUpMiddle_autoCheck"), besideSendAgain());
    loop().after(this, TIME, &HlnProgressView::showThatItWaits);
}

void HlnProgressView::showThatItWaits() {
    constexpr Ms TIME = 7.2_s;
    hideStatus();
    auto text = addText(besideSendAgain(), gettext("_hlnLogin_signUpMiddle_check"), 26);
    loop().after(this, TIME, [this, text] {
        text->close();
        showThatItChecks();
    });
}

}  // namespace kelo
