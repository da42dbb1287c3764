#include "slots/engine/SpinResult.hpp"

namespace slots {

Ref<WinVO> WinVoIterator::next() {
    if (_wins.empty()) return current();
    if (isLast()) reset();
    return _wins[_shown++];
}

Ref<WinVO> WinVoIterator::current() const {
    if (_wins.empty()) return rt::make<WinVO>();
    return _wins[_shown ? _shown - 1 : 0];
}

std::vector<int> WinVoIterator::getAllWinningLines() const {
    std::vector<int> lines;
    for (const auto& win : _wins)
        if (auto line = win.as<WinningLineVO>()) lines.push_back(line->betLine);
    return lines;
}

}  // namespace slots
