#pragma once
#include <deque>
#include <functional>

#include "runtime/core/Core.hpp"

// Pop-ups are shown one at a time. While any are there, a sequence is open: glass lies under them and a running slot
// pauses. A pop-up's mediator belongs to the core only while the pop-up is on the screen.

namespace kelo {

class BaseSlotsOverlayMediator;

// A pop-up of the queue: no record, in spite of its name, but the pop-up's mediator. None: there is nothing to show.
using OverlayVO = rt::Ref<BaseSlotsOverlayMediator>;

struct NotesOverlay {
    static constexpr rt::Note<OverlayVO> ADD_TO_DISPLAYLIST{"NotesOverlay::ADD_TO_DISPLAYLIST"};
    static constexpr rt::Note<OverlayVO> REMOVE_FROM_DISPLAYLIST{"NotesOverlay::REMOVE_FROM_DISPLAYLIST"};
    static constexpr rt::Note<> SEQUENCE_STARTED{"NotesOverlay::SEQUENCE_STARTED"};
    static constexpr rt::Note<> SEQUENCE_COMPLETED{"NotesOverlay::SEQUENCE_COMPLETED"};
    static constexpr rt::Note<> OVERLAY_CLOSED{
        "NotesOverlay::OVERLAY_CLOSED"};  // by the player, its view is gone
};

class OverlayProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "OverlayProxy";
    static constexpr std::size_t LAST = -1;

    // At a position among those that wait; one beyond their end is refused.
    void addOverlay(const OverlayVO& overlay, std::size_t position = LAST);
    void removeActiveOverlay();
    void removeAllButTheCurrentOverlay();
    void closeAll();
    void pauseOverlayDisplay(bool paused);  // what is shown stays
    rt::Ref<rt::Object> hold();             // the next one waits for as long as anybody keeps one of these

    // What a spin brings is news: pop-ups and growls that nobody has asked for. They are put aside while a game shows
    // what has been won.
    rt::Ref<rt::Object> gatherNews();           // what is queued while this is kept is news
    rt::Ref<rt::Object> holdNews();             // it waits for as long as anybody keeps one of these
    void tellNews();                            // at once, whoever holds it
    bool putAside(std::function<void()> show);  // false: it is no news, or nobody holds it

    bool isShowingOverlay() const { return bool(_active); }
    const OverlayVO& activeOverlay() const { return _active; }
    bool containsOverlay(std::string_view mediatorName) const;  // shown or waiting

private:
    template <class F>
    rt::Ref<rt::Object> countIn(int& holds, F whenOver);
    void showNext();

    OverlayVO _active;
    std::deque<OverlayVO> _waiting;
    std::vector<std::function<void()>> _news;
    int _holds = 0, _newsHolds = 0, _gatherings = 0;
    bool _isPaused = false, _isSequenceOpen = false;
};

}  // namespace kelo
