#pragma once
#include "features/slot/GameEvents.hpp"
#include "features/slot/TesselBridge.hpp"

namespace kelo {

// A slot that is a web page: the device's web view draws it above the app.
class MobileTesselActiveSlot final : public ActiveSlot {
public:
    using ActiveSlot::ActiveSlot;
    Ref<rt::Node> initialiseSlot(const Ref<SlotLaunch>&) override { return {}; }

    Ref<MobileTesselBridge> bridge;  // set by the screen that opens the page; null if there is no web view
};

// Sends each answer to the page with the id that the page gave its request.
class TesselSlotEventStrategy final : public AbstractGameEventStrategy {
public:
    TesselSlotEventStrategy(rt::Core& core, const Ref<MobileTesselActiveSlot>& slot)
        : AbstractGameEventStrategy(core, slot), _bridge(slot->bridge) {}
    void connect() override;
    void sendToGame(const Ref<rt::Xml>& document) override;
    void resetGame() override;

private:
    void hear(const TesselMessage& message);
    void relay(const rt::Value& parameters);
    void sendAnswer(const Ref<rt::Xml>& document, const ServiceDelegate& call) override;
    void refuse(const rt::String& requestId) override;
    void respond(const rt::String& requestId, rt::Xml& document, bool willLevelUp);
    void tellSoundPreference();

    const Ref<MobileTesselBridge> _bridge;
};

void bindTesselSlot(rt::Core& core);

}  // namespace kelo
