#include "shell/overlay/OverlayProxy.hpp"

#include <algorithm>

#include "shell/overlay/BaseSlotsOverlay.hpp"

namespace kelo {

void OverlayProxy::addOverlay(const OverlayVO& overlay, std::size_t position) {
    if (putAside([=, this] { addOverlay(overlay, position); })) return;
    const std::size_t end = _waiting.size();
    if (position > end && position != LAST) return;
    _waiting.insert(_waiting.begin() + std::ptrdiff_t(std::min(position, end)), overlay);
    showNext();
}

void OverlayProxy::removeActiveOverlay() {
    // _active is cleared first, because the leaving overlay's onRemove() may add the next one.
    const OverlayVO leaving = std::exchange(_active, nullptr);
    if (!leaving) return;
    send(NotesOverlay::REMOVE_FROM_DISPLAYLIST, leaving);
    core().removeMediator(leaving->name());
    showNext();
}

void OverlayProxy::removeAllButTheCurrentOverlay() {
    _waiting.clear();
    _news.clear();
    showNext();
}

void OverlayProxy::closeAll() {
    removeAllButTheCurrentOverlay();
    removeActiveOverlay();
}

void OverlayProxy::withdraw(std::string_view name) {
    std::erase_if(_waiting, [&](const OverlayVO& overlay) { return overlay->name() == name; });
}

void OverlayProxy::pauseOverlayDisplay(bool paused) {
    _isPaused = paused;
    showNext();
}

template <class F>
rt::Ref<rt::Object> OverlayProxy::countIn(int& holds, F whenOver) {
    auto hold = rt::make<rt::Hold>();
    ++holds;
    hold->sigOver.once(this, [this, &holds, whenOver] {
        if (--holds == 0) whenOver();
    });
    return hold;
}

rt::Ref<rt::Object> OverlayProxy::hold() {
    return countIn(_holds, [this] { showNext(); });
}

// ---- News

rt::Ref<rt::Object> OverlayProxy::gatherNews() {
    return countIn(_gatherings, [] {});
}

// After the last hold the news wait for another frame, because the game may begin to show its next win at once.
rt::Ref<rt::Object> OverlayProxy::holdNews() {
    return countIn(_newsHolds, [this] {
        rt::loop().nextFrame(this, [this] {
            if (!_newsHolds) tellNews();
        });
    });
}

bool OverlayProxy::putAside(std::function<void()> show) {
    const bool isHeld = _gatherings && _newsHolds;
    if (isHeld) _news.push_back(std::move(show));
    return isHeld;
}

void OverlayProxy::tellNews() {
    for (const auto& show : std::exchange(_news, {})) show();
}

bool OverlayProxy::containsOverlay(std::string_view mediatorName) const {
    auto isNamed = [&](const OverlayVO& overlay) { return overlay->name() == mediatorName; };
    return (_active && isNamed(_active)) || std::ranges::any_of(_waiting, isNamed);
}

// A receiver of SEQUENCE_STARTED may change the queue, so the function starts over after sending it.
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
