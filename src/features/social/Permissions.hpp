#pragma once
#include "runtime/core/Core.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/widgets/Toggles.hpp"

// Before the app asks the social network for more than the player allowed at the login, a pop-up says what for.

namespace kelo {

struct PermissionsRequestViewModel {
    std::vector<std::string> permissions;
    std::string textKeys;                                    // ".title", ".text" and ".button" follow
    std::optional<rt::Notification> completeNotification{};  // when all are granted
    std::size_t insertIndex = OverlayProxy::LAST;            // in the queue
};

class PermissionsRequestOverlay final : public SimpleMessageOverlay {
public:
    // The player may want to hear no more of posts in their name.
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

// Whether the player's friends are still to be shown to the app. Then a pop-up asks for it. Once it is allowed, their
// lists and their leaderboard are loaded anew, and the request, a notification if there is one, comes again.
bool asksForFriends(rt::Core& core, const std::any& request, const std::string& textKeys);

class CheckForPublishUserActionsPromptCommand : public rt::Simple<> {  // at a new level
    void run() override;
};

void bindPermissions(rt::Core& core);

}  // namespace kelo
