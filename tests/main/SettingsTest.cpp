#include "kit/WholeApp.hpp"

using SettingsTest = kit::WholeApp;

TEST_P(SettingsTest, ThoseThatAreBrokenAreSetAsideAndTheAppStarts) {
    const rt::Path file = rt::folders().storage / "settings";
    ASSERT_FALSE(rt::file::write(file, rt::asBytes("broken")));
    reachLobby();
    EXPECT_EQ(rt::asText(*rt::file::read(file.neighbour(".broken"))), "broken");
}

INSTANTIATE_TEST_SUITE_P(Phone, SettingsTest, testing::Values(kelo::DeviceLayout::PHONE));
