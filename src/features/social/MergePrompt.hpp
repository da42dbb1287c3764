#pragma once
#include "runtime/core/Core.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// What guests have is tied to their device. From time to time a pop-up asks them to connect an account, which saves it:
// once their coins pass another threshold, at every seventh level, and after a purchase.

namespace kelo {

struct LevelUpModel;
class PaymentsClosedModel;

class MergeAccountPromptOverlay final : public BaseSlotsOverlayView {
public:
    using BaseSlotsOverlayView::BaseSlotsOverlayView;
    void init() override;

    rt::Signal<> sigFacebookClick, sigEmailClick;  // or sigClosed, which carries on as a guest

    FontStyle btnFacebookLoginFont, topTitleFont, topSecondLineTitleFont, btnPromptFont, tfNegativeFont,
        tfContinueGuestFont, tfLearnMoreFont;
    ButtonSkins fbLoginBtn, emailLoginBtn;
    int panelYPos = 0, topTitleYOffset = 0, bottomTitleYOffset = 0;  // the ribbon, and its two lines
    int connectYPos = 0, connectYPosBelowRows = 0;                   // of the buttons
    int infoPanelsYPos = 0;                                          // the last of the benefits

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createCloseButton() override { return {}; }
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    const OverlayTransitions& transitions() const override;
    void addPitch();
    void addConnectButtons();
    void addStrip();
    void showBenefits();
    void answer(rt::Signal<>& signal);

    rt::Ref<rt::Container> createRays() const;

    rt::Ref<rt::Container> _pitch, _connect;
};

// One good reason, on a card.
class SaveProgressBenefitRow final : public BaseComponent, public Skinned {
public:
    SaveProgressBenefitRow(const CompatibleAssetsManager& assets, std::string title, std::string body)
        : BaseComponent(assets), _title(std::move(title)), _body(std::move(body)) {}
    void init() override;

    FontStyle titleFont, descriptionFont;
    int cardWidth = 0;

private:
    const std::string _title, _body;
};

// For the sequences in which a guest may have got more to lose. The last one shows the prompt.
class CheckBalanceForMergePromptCommand : public rt::Simple<> {
    void run() override;
};
class CheckLevelForMergePromptCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override;
};
class CheckForPendingMergePromptCommand : public rt::Simple<> {
    void run() override;
};

class CheckAfterPaymentForMergePromptCommand : public rt::Simple<rt::Ref<PaymentsClosedModel>> {
    void run(rt::Ref<PaymentsClosedModel> visit) override;
};

void bindMergePrompt(rt::Core& core);

}  // namespace kelo
