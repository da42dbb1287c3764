#pragma once
#include "runtime/core/Core.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/widgets/Toggles.hpp"

// Pop-ups that explain why the app needs another permission of the social network, before the network asks for it.

namespace kelo {

struct PermissionsRequestViewModel {
    std::vector<std::string> permissions;
    std::string textKeys;                                    // completed with ".title", ".text" and ".button"
    std::optional<rt::Notification> completeNotification{};  // sent when all permissions are granted
    std::size_t insertIndex = OverlayProxy::LAST;            // in the queue of pop-ups
};

class PermissionsRequestOverlay final : public SimpleMessageOverlay {
public:
    // With `mayBeSuppressed` the pop-up has a tick box against showing it again.
    PermissionsRequestOverlay(const CompatibleAssetsManager& assets, Message message, bool mayBeSuppressed)
        : SimpleMessageOverlay(assets, std::move(message)), _mayBeSuppressed(mayBeSuppressed) {}
    void init() override;
    bool suppressChecked() const { return _tick && _tick->on(); }

    FontStyle suppressFont;

private:
    rt::Ref<CompatibleButton> createActionButton() override;

    const bool _mayBeSuppressed;
    rt::Ref<ToggleButtonComponent> _tick;
};

// Returns true if the app can't see the player's friends yet, and shows a pop-up that asks for it. Once the player
// agrees, the lists of friends and the leaderboard are loaded again, and `request` is sent again if it is a
// notification.
bool asksForFriends(rt::Core& core, const std::any& request, const std::string& textKeys);

class CheckForPublishUserActionsPromptCommand : public rt::Simple<> {  // run at each new level
    void run() override;
};

void bindPermissions(rt::Core& core);

}  // namespace kelo
