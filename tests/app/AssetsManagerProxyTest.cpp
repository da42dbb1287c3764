#include "app/AssetsManagerProxy.hpp"

#include "app/notifications/OverlayNotes.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;
using rt::operator""_s;

namespace {

constexpr auto &FIRST = NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT,
               &SECOND = NotesShowSlotsOverlay::SHOW_RATE_ME_OVERLAY;

struct Witness : rt::Mediator {
    Witness() : Mediator("witness") {
        on(FIRST, &Witness::note);
        on(SECOND, &Witness::note);
    }
    void note(const rt::Notification& notification) { heard.push_back(notification.name); }
    std::vector<std::string_view> heard;
};

}  // namespace

TEST(AssetsManagerProxy, ShowsAgainWhatAskedForPicturesTooEarly) {
    kit::World world;
    kit::Screen screen(world);
    kit::install();
    rt::Core& core = rt::Core::get("lobby");
    auto witness = make<Witness>();
    auto proxy = make<MobileAssetsManagerProxy>(make<CompatibleAssetsManager>(make<rt::Assets>()),
                                                kit::package() / "skin" / "phone" / "x1.0");
    core.add(witness);
    core.add(proxy);

    proxy->sendWhenLoaded(AssetSet::overlaysV2, FIRST);
    proxy->sendWhenLoaded(AssetSet::overlaysV2, SECOND);
    EXPECT_FALSE(proxy->find(AssetSet::overlaysV2));
    world.run(5_s);
    EXPECT_EQ(witness->heard, (std::vector{FIRST.name, SECOND.name}));
    EXPECT_TRUE(proxy->find(AssetSet::overlaysV2)->texture(TextureId::SDK_REQUIRED_UPDATE_OVERLAY));
    EXPECT_FALSE(proxy->find(AssetSet::newUser)) << "nobody wanted it";

    proxy->load(AssetSet::newUser);
    world.run(5_s);
    EXPECT_TRUE(proxy->find(AssetSet::newUser)->texture(TextureId::NEW_USER_WELCOME_BACKGROUND));
    EXPECT_EQ(witness->heard.size(), 2);
}
