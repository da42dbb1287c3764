#include "slots/canyonrush/SpinForcer.hpp"

#include "tests/slots/GameTest.hpp"

using namespace slots;

namespace {

class SpinForcers : public GameTest {
protected:
    SpinForcers() {
        context->symbolsRollingOrder.assign(5, {"A", "K", "Q", "J", "T"});
        registerSpinForcer(*parts);
        parts->registerComponent<SpinForcerPresetsPanel, SpinForcerPresetsPanel,
                                 canyonrush::SpinForcerPresetsPanelSkin_canyonrush>();
        auto forcer = parts->getComponentInstanceOf<SpinForcer>();
        show(*forcer);
        core.add(rt::make<SpinForcerMediator>(forcer).as<rt::Mediator>());
        begin();
        events();
        screen.tap("force spins");
    }
    // Spins, and returns the top row that the request asks for. Like automatic free spins, it doesn't wait until the
    // previous spin is complete.
    std::string spin() {
        core.send(NotesComponent::SPIN_CLICKED);
        const auto rows = kelo::server::rowsOf(requests.back()["result"].text());
        core.send(NotesComponent::FINAL_REEL_SPIN_HIT_BOTTOM);
        return rows.empty() ? "" : rows.front();
    }
};
INSTANTIATE_TEST_SUITE_P(Layouts, SpinForcers,
                         testing::Values(kelo::DeviceLayout::PHONE, kelo::DeviceLayout::TABLET),
                         [](const auto& test) { return std::string(kelo::valueOf(test.param)); });

}  // namespace

TEST_P(SpinForcers, TheNextSpinsShowWhatATesterHasQueued) {
    screen.tap("add");
    screen.tap("pick S");
    screen.tap("cell 1");  // of the last reel
    screen.tap("add");
    screen.tap("presets");
    save("spin-forcer-presets");
    screen.tap("buggy");
    screen.tap("add");
    EXPECT_TRUE(screen.find("queue: 3 / 3"));
    EXPECT_FALSE(isEnabled("next"));
    save("spin-forcer");
    screen.tap("close");
    EXPECT_EQ(spin(), "Q Q Q Q Q");
    EXPECT_TRUE(screen.find("2 / 3"));
    EXPECT_EQ(spin(), "Q Q Q Q S");
    EXPECT_EQ(spin(), "P1 S Q N P1");
    EXPECT_EQ(spin(), "");
    EXPECT_FALSE(screen.find("0 / 3"));
}

TEST_P(SpinForcers, TheQueueCanBeEditedAndShortened) {
    screen.tap("add");
    screen.tap("pick W");
    screen.tap("cell 1");
    screen.tap("add");
    screen.tap("close");
    EXPECT_EQ(spin(), "Q Q Q Q Q");
    screen.tap("force spins");
    screen.tap("previous");
    screen.tap("remove");
    EXPECT_TRUE(screen.find("queue: 1 / 1"));
    EXPECT_EQ(spin(), "Q Q Q Q W");
    EXPECT_EQ(spin(), "") << "there is no second one any more";
    screen.tap("clear");
    EXPECT_FALSE(isEnabled("remove") || isEnabled("modify"));
    screen.tap("close");
    EXPECT_EQ(spin(), "");
}
