#pragma once
#include "features/slot/CommsBridge.hpp"
#include "model/machines/Slots.hpp"

namespace kelo {

// What a running slot supports depends on the version of the engine that it was built with.
enum class SlotCapability {
    UPDATE_COIN_SIZES,
    CLOSE_PAYTABLE,
    IS_PENCE_BASED,
    ACCEPTS_PAUSE_EVENT,
    REQUIRES_PLAYER_BALANCE
};

// Whether the slot's stakes are in hundredths of a coin instead of whole coins. `ownWord` is what the slot says about
// it; absent if it says nothing.
bool isPenceBased(std::string_view slotId, const rt::Value& ownWord);

// The slot that is being played: its machine in the lobby, its code and its pictures. close() ends the slot's code
// and everything that it has created.
class ActiveSlot : public rt::Object {
public:
    explicit ActiveSlot(Ref<IMobileSlotModel> model) : slotModel(std::move(model)) {}

    const Ref<IMobileSlotModel> slotModel;
    const std::string& id() const { return slotModel->id(); }

    void setSlot(Ref<rt::Module> code) { _code = std::move(code); }
    void setSlotAssets(Ref<rt::Assets> assets) { _assets = std::move(assets); }
    bool isReady() const { return _code && _assets; }

    // These two pass on exceptions of the slot's code.
    virtual Ref<rt::Node> initialiseSlot(const Ref<SlotLaunch>& launch);
    void setCommsBridge(const Ref<ICommsBridge>& bridge);

    bool supports(SlotCapability capability) const;
    const rt::Value& getSlotDetails() const { return _details; }  // as the slot's getDetails() gave them
    bool closePaytable();                                         // returns false if none was open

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
