#include "features/slot/ActiveSlot.hpp"

#include "common/logger/Log.hpp"

namespace kelo {

bool isPenceBased(std::string_view slotId, const rt::Value& ownWord) {
    constexpr bool PENCE = true, DOLLARS = false, ALWAYS = true;
    constexpr struct {
        std::string_view slot;
        bool isPenceBased, isFixed = false;  // fixed: the slot's own word is ignored
    } KNOWN[] = {{"pellora", DOLLARS, ALWAYS},  {"HiddenHoard", PENCE, ALWAYS},
                 {"blackjack", PENCE, ALWAYS},  {"videopokerjacksorbetter", PENCE, ALWAYS},
                 {"quintal", DOLLARS},          {"sandmirenox", DOLLARS},
                 {"gildenhall", DOLLARS},       {"LagoaIsland", DOLLARS},
                 {"thornvaleslot", DOLLARS},    {"dustmarch", DOLLARS},
                 {"lagoatemple", DOLLARS},      {"fizzbrook", DOLLARS},
                 {"dreamhollowlite", DOLLARS},  {"coinchaser", DOLLARS},
                 {"runecaster", DOLLARS},       {"capeforce", DOLLARS},
                 {"escapade", DOLLARS},         {"blastorbit", DOLLARS},
                 {"goldwheel", DOLLARS},        {"CarnivalRide", DOLLARS},
                 {"skyloungers", DOLLARS},      {"chilisprint", DOLLARS},
                 {"deepwreck", DOLLARS},        {"whirlwyrms", DOLLARS},
                 {"elvenmill", DOLLARS},        {"anvilslot", DOLLARS},
                 {"meadowbarn", DOLLARS},       {"hivecharm", DOLLARS},
                 {"gearsandcogslite", DOLLARS}, {"corsairbay", DOLLARS}};
    const auto known = std::ranges::find(KNOWN, slotId, [](const auto& each) { return each.slot; });
    const bool isKnown = known != std::end(KNOWN);
    if (isKnown && known->isFixed) return known->isPenceBased;
    return ownWord.isAbsent() ? !isKnown || known->isPenceBased : ownWord.truthy();
}

Ref<rt::Node> ActiveSlot::initialiseSlot(const Ref<SlotLaunch>& launch) {
    auto view = _code->call("createSlotView", {launch, _assets}).as<rt::Node>();
    _details = attempt("getDetails", [this](const std::string&) {
        logger<ActiveSlot>().warning("Slot [" + id() + "] does not support the 'getDetails()' method");
    });
    return view;
}

void ActiveSlot::setCommsBridge(const Ref<ICommsBridge>& bridge) {
    _code->call("setCommsBridge", {bridge});
}

bool ActiveSlot::supports(SlotCapability capability) const {
    auto isAtLeast = [this](const char* core, const char* components) {
        return SoftwareVersion(_details[SlotDetailKeys::CORE_VERSION].text()) >= SoftwareVersion(core) &&
               SoftwareVersion(_details[SlotDetailKeys::COMPONENTS_VERSION].text()) >=
                   SoftwareVersion(components);
    };
    switch (capability) {
        case SlotCapability::UPDATE_COIN_SIZES: return isAtLeast("1.00.06", "1.03.12");
        case SlotCapability::CLOSE_PAYTABLE: return isAtLeast("1.01.04", "1.09.14");
        case SlotCapability::ACCEPTS_PAUSE_EVENT: return isAtLeast("1.01.04", "2.4.1");
        case SlotCapability::REQUIRES_PLAYER_BALANCE:
            return _details[ClientSpecificationKeys::REQUIRES_PLAYER_BALANCE].truthy();
        case SlotCapability::IS_PENCE_BASED:
            return isPenceBased(id(), _details[ClientSpecificationKeys::IS_PENCE_BASED]);
    }
    return false;
}

bool ActiveSlot::closePaytable() {
    return _code && supports(SlotCapability::CLOSE_PAYTABLE) &&
           attempt("closePaytable", [](const std::string& error) {
               logger<ActiveSlot>().warning("Unable to determine if slot paytable is open ['" + error + "']");
           }).truthy();
}

template <class F>
rt::Value ActiveSlot::attempt(const char* operation, F complain) {
    try {
        return _code->call(operation);
    } catch (const std::exception& error) { complain(error.what()); } catch (...) {
        complain("unknown");
    }
    rt::Inside::takeFault();  // the error has been handled here
    return {};
}

void ActiveSlot::onClose() {
    if (_code) {
        attempt("destroy", [this](const std::string& error) {
            logger<ActiveSlot>().error("Slot [" + id() + "] error calling 'destroy()' method: " + error);
        });
        _code->unloadAndStop();
    }
    if (_assets) _assets->close();
}

}  // namespace kelo
