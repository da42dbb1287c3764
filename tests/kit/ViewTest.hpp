#pragma once
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"
#include "shell/widgets/CompatibleAssetsManager.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kit {

// For tests that show views as a player sees them: with the shipped skin, pictures, fonts and texts, on a phone and
// on a tablet.
class ViewTest : public testing::TestWithParam<kelo::DeviceLayout> {
protected:
    ViewTest() {
        wearSkin(GetParam());
        fonts.load(package() / "fonts");
        readTexts();
    }
    ~ViewTest() override {
        kelo::Locale::getInstance().clear();
        kelo::setCurrentLayout({});
    }
    static rt::Path pictures() { return package() / "skin" / kelo::valueOf(GetParam()) / "x1.0"; }
    rt::Ref<rt::Assets> load(const char* set) {
        auto assets = rt::make<rt::Assets>();
        assets->enqueue(pictures() / set);
        bool isLoaded = false;
        assets->load(assets.get(), [&](double part) { isLoaded = part == 1; });
        while (!isLoaded) world.run(20_ms);
        return assets;
    }
    void save(const std::string& name) { screen.save(name + "-" + std::string(kelo::valueOf(GetParam()))); }

    const rt::Size size = GetParam() == kelo::DeviceLayout::PHONE ? rt::Size{1136, 640} : rt::Size{1024, 768};
    World world;
    rt::Fonts fonts;
    Screen screen{world, size};
    rt::Ref<kelo::Pictures> service = rt::make<kelo::Pictures>();
    rt::Core& core = rt::Core::get("lobby");
    rt::Ref<kelo::CompatibleAssetsManager> assets =
        rt::make<kelo::CompatibleAssetsManager>(load("core"), true);
};

// Runs the tests of a suite on both: INSTANTIATE_TEST_SUITE_P(Layouts, Overlays, kit::LAYOUTS, kit::nameOfLayout);
inline const auto LAYOUTS = testing::Values(kelo::DeviceLayout::PHONE, kelo::DeviceLayout::TABLET);
inline std::string nameOfLayout(const testing::TestParamInfo<kelo::DeviceLayout>& test) {
    return std::string(kelo::valueOf(test.param));
}

}  // namespace kit
