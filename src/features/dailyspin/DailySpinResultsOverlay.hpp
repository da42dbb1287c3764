#pragma once
#include "features/dailyspin/DailySpin.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

// Shows the prize on the left, its parts on the right, and below them an invitation to get more the next time.
class DailySpinResultsOverlay final : public BaseSlotsOverlayView {
public:
    enum class Invitation { NONE, CONNECT, SHOW_FRIENDS };  // friends make the bonus larger
    DailySpinResultsOverlay(const CompatibleAssetsManager& assets, DailySpinPrizeDetails prize,
                            Invitation invitation, bool canShare)
        : BaseSlotsOverlayView(assets),
          _prize(std::move(prize)),
          _invitation(invitation),
          _canShare(canShare) {}
    void init() override;
    void show() override;

    bool willShare() const { return _share && _share->isOn(); }
    rt::Signal<Invitation> sigInvited;

    int prizeX = 0, coinsY = 0, totalY = 0;  // the middles of the prize, its picture and its total
    rt::Rect partsBox, invitationBox;
    FontStyle totalStyle, reasonStyle, coinsStyle, invitationStyle;
    ButtonStyle connectButtonStyle, friendsButtonStyle;

private:
    rt::Ref<rt::Container> createBackground() override;
    rt::Ref<CompatibleButton> createActionButton() override;
    void addPrize();
    void addParts();
    rt::Ref<rt::Container> addLine(const rt::Rect& area, std::string_view reason, std::string_view value);
    void inviteToConnect();
    void inviteToShowFriends();
    void addShareRow();
    rt::Ref<CompatibleButton> addInvitation(const ButtonStyle& style, std::string_view text);

    const DailySpinPrizeDetails _prize;
    const Invitation _invitation;
    const bool _canShare;
    rt::Ref<rt::Text> _total;
    rt::Ref<rt::CheckBox> _share;
    std::vector<rt::Ref<rt::Container>> _lines;
};

class DailySpinResultsOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    DailySpinResultsOverlayMediator(rt::Ref<DailySpinResultsOverlay> view, DailySpinPrize prize)
        : BaseSlotsOverlayMediator("DailySpinResultsOverlayMediator", view),
          _view(std::move(view)),
          _prize(std::move(prize)) {}
    void onRegister() override;
    void onRemove() override;

private:
    void onSigAction() override;
    void accept(DailySpinResultsOverlay::Invitation invitation);

    const rt::Ref<DailySpinResultsOverlay> _view;
    DailySpinPrize _prize;
};

}  // namespace kelo
