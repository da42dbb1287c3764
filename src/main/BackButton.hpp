#pragma once
#include "runtime/core/Core.hpp"

namespace rt {
struct Event;
}

namespace kelo {

// The Back key closes what lies on top. If nothing does, pressing it twice leaves the app. The system handles the key
// unless this command calls preventDefault().
class AndroidBackButtonTouchedCommand : public rt::Simple<rt::Ref<rt::Event>> {
    void run(rt::Ref<rt::Event> key) override;
    bool closeWhatLiesOnTop();  // whether there was anything that can be closed
    bool closeOverlay();
    void leaveSlot();
};

}  // namespace kelo
