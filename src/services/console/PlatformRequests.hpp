#pragma once
#include "services/console/Request.hpp"
#include "services/platform/PlatformProxy.hpp"

// Each asks the player's platform for a list anew, which everybody then gets from the connection.

namespace kelo {

class Q9BasePlatformRequest : public Q9BaseRequest {
public:
    void invoke(rt::Core& console) override;

protected:
    using Platform = console::PlatformProxy;
    virtual void refresh(Platform& platform, Platform::Refreshed done) const = 0;
};

class FacebookRefreshAppUserFriendsRequest final : public Q9BasePlatformRequest {
    void refresh(Platform& platform, Platform::Refreshed done) const override {
        platform.refreshAppUserFriends(std::move(done));
    }
};

class FacebookRefreshNonAppUserFriendsRequest final : public Q9BasePlatformRequest {
public:
    explicit FacebookRefreshNonAppUserFriendsRequest(std::vector<std::string> excludedIds = {})
        : _excludedIds(std::move(excludedIds)) {}

private:
    void refresh(Platform& platform, Platform::Refreshed done) const override {
        platform.refreshNonAppUserFriends(_excludedIds, std::move(done));
    }
    const std::vector<std::string> _excludedIds;
};

class FacebookRefreshAppRequests final : public Q9BasePlatformRequest {
    void refresh(Platform& platform, Platform::Refreshed done) const override {
        platform.refreshAppRequests(std::move(done));
    }
};

}  // namespace kelo
