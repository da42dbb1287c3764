#pragma once
#include "services/console/ConsoleProxy.hpp"
#include "services/console/ServiceDelegate.hpp"

namespace kelo {

// Keeps the id of a gift whose link has opened the app, until the gift is claimed.
class OpenGiftProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "OpenGiftProxy";
    static constexpr const char* QUERY_STRING_KEY = "ogid";
    void onRegister() override;  // reads the id from the address that started the app

    void setPendingOpenGiftId(std::string id) { _pending = std::move(id); }
    std::string consumePendingOpenGiftId() { return std::exchange(_pending, {}); }

private:
    std::string _pending;
};

class CheckForOpenGiftClaimCommand : public PlayerStep {
    void begin() override;
    void claim();
    void answered(ServiceDelegate& call);
    void onClose() override;
    void openMachine(const std::string& id);

    std::string _id;
    Ref<ServiceDelegate> _call;
    const Ref<GrowingPause> _repeat = rt::make<GrowingPause>(this, &CheckForOpenGiftClaimCommand::claim);
    rt::Ref<rt::Object> _hold;  // the next start-up item waits until the gift's coins have arrived
};

void bindOpenGifts(rt::Core& core);

}  // namespace kelo
