#pragma once
#include "features/slot/CommsBridge.hpp"
#include "model/machines/Slots.hpp"

namespace kelo {

// What the lobby may ask of a running slot depends on the engine that it was built with.
enum class SlotCapability {
    UPDATE_COIN_SIZES,
    CLOSE_PAYTABLE,
    IS_PENCE_BASED,
    ACCEPTS_PAUSE_EVENT,
    REQUIRES_PLAYER_BALANCE
};

// Whether its stakes are in hundredths of a coin, not in whole ones. Its own word: none, if it says nothing.
bool isPenceBased(std::string_view slotId, const rt::Value& ownWord);

// The slot that is being played: its machine in the lobby, its code and its pictures. Whoever closes it ends all that
// the slot has made.
class ActiveSlot : public rt::Object {
public:
    explicit ActiveSlot(Ref<IMobileSlotModel> model) : slotModel(std::move(model)) {}

    const Ref<IMobileSlotModel> slotModel;
    const std::string& id() const { return slotModel->id(); }

    void setSlot(Ref<rt::Module> code) { _code = std::move(code); }
    void setSlotAssets(Ref<rt::Assets> assets) { _assets = std::move(assets); }
    bool isReady() const { return _code && _assets; }

    // These two let the errors of the slot's code through.
    virtual Ref<rt::Node> initialiseSlot(const Ref<SlotLaunch>& launch);
    void setCommsBridge(const Ref<ICommsBridge>& bridge);

    bool supports(SlotCapability capability) const;
    const rt::Value& getSlotDetails() const { return _details; }  // what it says of itself
    bool closePaytable();                                         // false: none was open

protected:
    void onClose() override;

private:
    template <class F>
    rt::Value attempt(const char* operation, F complain);

    Ref<rt::Module> _code;
    Ref<rt::Assets> _assets;
    rt::Value _details;
};

}  // namespace kelo
