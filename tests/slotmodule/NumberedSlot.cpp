#include "runtime/loop/Loop.hpp"
#include "runtime/module/Module.hpp"

using namespace rt;

// Each version of the module has its own counter.
inline int& ticks() {
    static int ticks = 0;
    return ticks;
}

namespace {

class NumberedSlot : public Object, public ModuleRoot {
public:
    Value call(std::string_view operation, const std::vector<Value>& arguments) override {
        if (operation == "number") return NUMBER;
        if (operation == "ticks") return ticks();
        if (operation == "start") loop().every(this, 10_ms, [] { ++ticks(); });
        if (operation == "fail") fail(7, "broken slot " + arguments.at(0).printed());
        return {};
    }
};

}  // namespace

SLOT_MODULE(NumberedSlot)
