#pragma once
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

// Base of the commands that show an overlay.
class AbstractOverlayCommand : public rt::Simple<rt::Notification> {
protected:
    virtual OverlayVO createOverlayVO(const rt::Notification& request) = 0;  // null: nothing to show
    virtual std::size_t getInsertIndex() const { return OverlayProxy::LAST; }
    // The mediator name of an overlay that must not appear twice: while it is shown or waits, no other is created.
    virtual const char* singleOverlay() const { return nullptr; }
    const CompatibleAssetsManager& assets() const;

private:
    void run(const rt::Notification& request) final;
};

// A pop-up that only shows a message, and the notifications that its buttons send:
//
//     constexpr auto ERROR = TextureId::POPUP_GFX_ICON_ERROR;
//     bindMessages(core, {
//         {Notes::SHOW_NO_MORE_GIFTS_OVERLAY.name, {"_noMoreGiftsTitle", "_noMoreGifts"}},
//         {Notes::SHOW_FATAL_ERROR_OVERLAY.name, {"_fatalErrorTitle", .icon = ERROR}, EXIT, EXIT, &sayRequest},
//     });
struct MessageRow {
    using Answer = BaseSlotsOverlayMediator::Answer;

    std::string_view note;  // the notification that opens this pop-up
    Message message;        // with keys of assets/texts in place of the texts
    Answer action = {}, close = {};

    // Fills in what is known only when the pop-up opens. The texts have been looked up by then.
    void (*complete)(MessageRow& row, rt::Core& core, const rt::Notification& request) = nullptr;

    std::string name = {};  // the mediator's name, for a pop-up that must not appear twice
    std::size_t position = OverlayProxy::LAST;
    bool mustBeAnswered = false;  // there is no close button
    bool outlivesPlayer = false;
};
void bindMessages(rt::Core& core, const std::vector<MessageRow>& rows);

}  // namespace kelo
