#pragma once
#include <deque>
#include <functional>

#include "runtime/core/Core.hpp"

// Pop-ups are shown one at a time. A sequence begins with the first one and ends when none is left; meanwhile dark
// glass lies under them and a running slot pauses. A pop-up's mediator is in the core only while the pop-up is shown.

namespace kelo {

class BaseSlotsOverlayMediator;

// An entry of the queue. In spite of its name it is no record but the pop-up's mediator.
using OverlayVO = rt::Ref<BaseSlotsOverlayMediator>;

struct NotesOverlay {
    static constexpr rt::Note<OverlayVO> ADD_TO_DISPLAYLIST{"NotesOverlay::ADD_TO_DISPLAYLIST"};
    static constexpr rt::Note<OverlayVO> REMOVE_FROM_DISPLAYLIST{"NotesOverlay::REMOVE_FROM_DISPLAYLIST"};
    static constexpr rt::Note<> SEQUENCE_STARTED{"NotesOverlay::SEQUENCE_STARTED"};
    static constexpr rt::Note<> SEQUENCE_COMPLETED{"NotesOverlay::SEQUENCE_COMPLETED"};
    // The closing animation of the active overlay has ended. This removes the overlay.
    static constexpr rt::Note<> OVERLAY_CLOSED{"NotesOverlay::OVERLAY_CLOSED"};
};

class OverlayProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "OverlayProxy";
    static constexpr std::size_t LAST = -1;

    // The position is an index in the queue. An overlay for a position beyond the queue's end is dropped.
    void addOverlay(const OverlayVO& overlay, std::size_t position = LAST);
    void removeActiveOverlay();
    void removeAllButTheCurrentOverlay();
    void closeAll();
    void withdraw(std::string_view name);   // takes a waiting overlay back, by the name of its mediator
    void pauseOverlayDisplay(bool paused);  // the active overlay stays, but no further one is shown
    rt::Ref<rt::Object> hold();             // no further overlay is shown while the returned object is kept

    // News are the pop-ups and growls that result from a spin. They are put aside while a game still shows what the
    // player has won.
    rt::Ref<rt::Object> gatherNews();  // whatever is added while the returned object is kept counts as news
    rt::Ref<rt::Object> holdNews();    // news are put aside while the returned object is kept
    void tellNews();                   // shows what was put aside, in spite of any hold
    // Keeps `show` for later and returns true if it is news and held back; otherwise the caller shows it at once.
    bool putAside(std::function<void()> show);

    bool isShowingOverlay() const { return bool(_active); }
    bool isSequenceOpen() const { return _isSequenceOpen; }  // also between two of its overlays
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
