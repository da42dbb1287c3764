#include "shell/overlay/OverlayProxy.hpp"

#include <algorithm>

#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

struct OverlayProxy::Hold final : rt::Object {
    rt::Signal<> sigOver;
    void onClose() override { sigOver.dispatch(); }
};

void OverlayProxy::addOverlay(const OverlayVO& overlay, std::size_t position) {
    const std::size_t end = _waiting.size();
    if (position > end && position != LAST) return;
    _waiting.insert(_waiting.begin() + std::ptrdiff_t(std::min(position, end)), overlay);
    showNext();
}

void OverlayProxy::removeActiveOverlay() {
    const OverlayVO leaving = std::exchange(_active, nullptr);  // who hears of it may open the next one
    if (!leaving) return;
    send(NotesOverlay::REMOVE_FROM_DISPLAYLIST, leaving);
    core().removeMediator(leaving->name());
    showNext();
}

void OverlayProxy::removeAllButTheCurrentOverlay() {
    _waiting.clear();
    showNext();
}

void OverlayProxy::closeAll() {
    removeAllButTheCurrentOverlay();
    removeActiveOverlay();
}

void OverlayProxy::pauseOverlayDisplay(bool paused) {
    _isPaused = paused;
    showNext();
}

rt::Ref<rt::Object> OverlayProxy::hold() {
    auto hold = rt::make<Hold>();
    ++_holds;
    hold->sigOver.once(this, [this] {
        --_holds;
        showNext();
    });
    return hold;
}

bool OverlayProxy::containsOverlay(std::string_view mediatorName) const {
    auto isNamed = [&](const OverlayVO& overlay) { return overlay->name() == mediatorName; };
    return (_active && isNamed(_active)) || std::ranges::any_of(_waiting, isNamed);
}

// A receiver of the sequence's news may change the queue, so that it is looked at anew after each.
void OverlayProxy::showNext() {
    if (_active) return;
    if (_waiting.empty()) {
        if (std::exchange(_isSequenceOpen, false)) send(NotesOverlay::SEQUENCE_COMPLETED);
    } else if (_isPaused || _holds) {
        return;
    } else if (!std::exchange(_isSequenceOpen, true)) {
        send(NotesOverlay::SEQUENCE_STARTED);
        showNext();
    } else {
        OverlayVO next = _active = _waiting.front();
        _waiting.pop_front();
        core().add(next);
        if (_active == next) send(NotesOverlay::ADD_TO_DISPLAYLIST, next);
    }
}

}  // namespace kelo
