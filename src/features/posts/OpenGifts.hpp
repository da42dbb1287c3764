#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

// A gift whose link has brought the player here, until it is claimed.
class OpenGiftProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "OpenGiftProxy";
    static constexpr const char* QUERY_STRING_KEY = "ogid";
    void onRegister() override;  // the app may have been started with it

    void setPendingOpenGiftId(std::string id) { _pending = std::move(id); }
    std::string consumePendingOpenGiftId() { return std::exchange(_pending, {}); }

private:
    std::string _pending;
};

class CheckForOpenGiftClaimCommand : public PlayerStep {
    void begin() override;
    void answered(ServiceDelegate& call);
    void openMachine(const std::string& id);

    rt::Ref<rt::Object> _hold;  // what greets the player next waits for the coins
};

void bindOpenGifts(rt::Core& core);

}  // namespace kelo
