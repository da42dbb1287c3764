#include "slots/engine/SpinResult.hpp"

namespace slots {

Ref<WinVO> WinVoIterator::next() {
    if (_wins.empty()) return current();
    if (!hasNext()) rt::fail(0, "Tried to call WinVoIterator.next() when no more items available");
    if (isLast()) reset();
    return _wins[_shown++];
}

Ref<WinVO> WinVoIterator::current() const {
    if (_wins.empty()) return rt::make<WinVO>();
    return _wins[_shown ? _shown - 1 : 0];
}

const Ref<WinVO>& WinVoIterator::getWinByIndex(std::size_t index) const {
    if (index >= _wins.size())
        rt::fail(0, "Requested index (" + std::to_string(index) +
                        ") is greter than the total available WinVOs (" + std::to_string(_wins.size()) +
                        ").");
    return _wins[index];
}

std::vector<int> WinVoIterator::getAllWinningLines() const {
    std::vector<int> lines;
    for (const auto& win : _wins)
        if (auto line = win.as<WinningLineVO>()) lines.push_back(line->betLine);
    return lines;
}

}  // namespace slots
