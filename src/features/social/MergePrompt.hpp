#pragma once
#include "runtime/core/Core.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

// A guest's progress is tied to the device. A pop-up asks guests from time to time to connect an account, which saves
// the progress: when their coins pass another threshold, at every seventh level, and after a purchase.

namespace kelo {

struct LevelUpModel;
class PaymentsClosedModel;

class MergeAccountPromptOverlay final : public BaseSlotsOverlayView {
public:
    using BaseSlotsOverlayView::BaseSlotsOverlayView;
    void init() override;

    rt::Signal<> sigFacebookClick, sigEmailClick;  // sigClosed means to go on as a guest

    FontStyle btnFacebookLoginFont, topTitleFont, topSecondLineTitleFont, btnPromptFont, tfNegativeFont,
        tfContinueGuestFont, tfLearnMoreFont;
    ButtonSkins fbLoginBtn, emailLoginBtn;
    int panelYPos = 0, topTitleYOffset = 0, bottomTitleYOffset = 0;  // the ribbon and its two lines of text
    int connectYPos = 0, connectYPosBelowRows = 0;                   // where the buttons stand
    int infoPanelsYPos = 0;                                          // the lowest row of the benefits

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

    rt::Ref<rt::Container> _pitch, _connect;
};

// A card with one reason to connect an account.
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

// Steps for sequences in which a guest may have gained something. The first two only note that a prompt is due; the
// others show it.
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
