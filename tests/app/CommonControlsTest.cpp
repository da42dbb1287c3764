#include "app/CommonControls.hpp"

#include "app/Register.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Fonts.hpp"

using namespace kelo;
using rt::make;
using rt::operator""_s;

TEST(CommonControls, WearTheSkinOfEachLayout) {
    kit::World world;
    rt::Fonts fonts;
    fonts.load(kit::package() / "fonts");
    registerApp(rt::Core::get("lobby"));
    for (DeviceLayout layout : {DeviceLayout::PHONE, DeviceLayout::TABLET}) {
        kit::wearSkin(layout);
        EXPECT_EQ(ComponentSkinMap::faults(), std::vector<std::string>());

        kit::Screen screen(world, layout == DeviceLayout::PHONE ? rt::Size{1136, 640} : rt::Size{1024, 768});
        screen.stage->setClearColour(0x5A161C);
        auto pack = make<rt::Assets>();
        pack->enqueue(kit::package() / "skin" / valueOf(layout) / "x1.0" / "core");
        pack->load(pack.get(), [](double) {});
        world.run(10_s);
        auto assets = make<CompatibleAssetsManager>(pack, true);

        const CommonButtons styles;
        EXPECT_EQ(&styles.getButtonStyleById("unknown"), &styles.defaultLarge);
        double y = 40;
        for (const char* id : {"defaultLarge", "defaultSmall", "coinsLarge", "coinsSmall", "coinsTiny"}) {
            const ButtonStyle& style = styles.getButtonStyleById(id);
            auto button = screen.root().add(CompatibleDisplayFactory(*assets).getScalableButton(style, id));
            EXPECT_EQ(button->width(), style.totalWidth) << id;
            button->setPosition({60, y});
            y += button->height() + 24;
        }
        world.run(1_s);
        screen.save("buttons-" + std::string(valueOf(layout)));
    }
    setCurrentLayout({});
}
