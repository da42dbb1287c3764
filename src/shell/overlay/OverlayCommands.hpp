#pragma once
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

// Base of the commands that show an overlay.
class AbstractOverlayCommand : public rt::Simple<rt::Notification> {
protected:
    virtual OverlayVO createOverlayVO(const rt::Notification& request) = 0;  // none: there is nothing to show
    virtual std::size_t getInsertIndex() const { return OverlayProxy::LAST; }
    // Of one that the player needs only once: while it is shown or waits, no other is made.
    virtual const char* singleOverlay() const { return nullptr; }
    const CompatibleAssetsManager& assets() const;

private:
    void run(const rt::Notification& request) final;
};

// A pop-up that only says something, and what its answers send:
//
//     constexpr auto ERROR = TextureId::POPUP_GFX_ICON_ERROR;
//     bindMessages(core, {
//         {Notes::SHOW_NO_MORE_GIFTS_OVERLAY.name, {"_noMoreGiftsTitle", "_noMoreGifts"}},
//         {Notes::SHOW_FATAL_ERROR_OVERLAY.name, {"_fatalErrorTitle", .icon = ERROR}, EXIT, EXIT, &sayRequest},
//     });
struct MessageRow {
    using Answer = BaseSlotsOverlayMediator::Answer;

    std::string_view note;  // that asks for it
    Message message;        // by the keys of its texts
    Answer action = {}, close = {};

    // Adds what only the request or the moment tells. By then the texts are no keys any more.
    void (*complete)(MessageRow& row, rt::Core& core, const rt::Notification& request) = nullptr;

    std::string name = {};  // of one that the player needs only once
    std::size_t position = OverlayProxy::LAST;
    bool mustBeAnswered = false;  // it has no cross
    bool outlivesPlayer = false;
};
void bindMessages(rt::Core& core, const std::vector<MessageRow>& rows);

}  // namespace kelo
