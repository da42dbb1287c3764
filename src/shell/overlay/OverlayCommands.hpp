#pragma once
#include "shell/overlay/OverlayProxy.hpp"

namespace kelo {

class CompatibleAssetsManager;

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

void bindOverlays(rt::Core& core);

}  // namespace kelo
