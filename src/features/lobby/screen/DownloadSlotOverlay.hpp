#pragma once
#include "features/lobby/screen/Tiles.hpp"
#include "shell/overlay/MessageOverlays.hpp"

namespace kelo {

struct SlotLoadFailure;

// Asks the player before a download that may cost money, waits until it is complete and then offers to play.
class DownloadSlotOverlay final : public SimpleMessageOverlay {
public:
    enum class State { asking, downloadingMobile, downloadingWifi, ready };
    DownloadSlotOverlay(const CompatibleAssetsManager& assets, Ref<SlotLobbyItemModel> machine);
    void init() override;

    State state() const { return _state; }
    void show(State state);
    using SimpleMessageOverlay::show;

    rt::Signal<> sigCrossed;  // the player has closed the overlay without an answer

    FontStyle mobileDownloadFontStyle, headingStyle;

private:
    void disableButtons() override {}  // the first answer only leads to the next question
    void showQuestion(const rt::Rect& area);

    const Ref<SlotLobbyItemModel> _machine;
    State _state = State::asking;
    rt::Ref<SlotLobbyListRenderer> _tile;
    rt::Ref<rt::Container> _question;
    rt::Ref<rt::Text> _heading;
    rt::Rect _area;  // the text's area, beside the machine
};

class DownloadSlotOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    DownloadSlotOverlayMediator(Ref<DownloadSlotOverlay> view, Ref<IMobileSlotModel> slot);
    void onRegister() override;
    void onRemove() override;

private:
    void update(const Ref<ILobbyItemModel>& tile);
    void followNetwork();
    void failed(const SlotLoadFailure& failure);
    void onSigClose() override;
    void onSigAction() override;

    const Ref<DownloadSlotOverlay> _view;
    const Ref<IMobileSlotModel> _slot;
    bool _willPlay = false;  // the machine starts once the overlay has closed
};

}  // namespace kelo
