#include "kit/ViewTest.hpp"
#include "slots/Table.hpp"

namespace {

class CanyonRush : public testing::TestWithParam<kelo::DeviceLayout> {
protected:
    Table table{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(Layouts, CanyonRush, kit::LAYOUTS, kit::nameOfLayout);

}  // namespace

TEST_P(CanyonRush, PlaysARoundOfFreeSpins) {
    table.save("rest");
    table.spin({"A N A K T", "N A W T Q", "P4 Q W J N", "K J T P3 P4"});
    table.world.run(rt::Ms{250});
    table.save("start");
    table.world.run(rt::Ms{400});
    table.save("rolling");
    table.untilRest();
    table.save("landed");
    table.world.run(rt::Ms{700});
    table.save("win");
    table.world.run(rt::Ms{4000});
    table.spin({"P1 P1 P1 P1 P1", "P1 P1 P1 P1 P1", "K Q N T J", "K Q N T J"});
    table.untilRest();
    table.world.run(rt::Ms{1800});
    table.save("bigwin");
    table.spin({"A S A K T", "N A S T Q", "P4 Q W S N", "K J T P3 P4"});
    table.world.run(rt::Ms{1900});
    table.save("stampede-1");
    table.world.run(rt::Ms{300});
    table.save("stampede-2");
    table.untilRest();
    table.world.run(rt::Ms{6000});
    table.save("dialog-won");
}
