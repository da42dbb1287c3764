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

}  // namespace slots
