#include "shell/screen/AssetsManagerProxy.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "kit/Screen.hpp"
#include "kit/Skin.hpp"
#include "kit/Witness.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;

TEST(AssetsManagerProxy, ShowsAgainWhatAskedForPicturesTooEarly) {
    kit::World world;
    kit::Screen screen(world);
    kit::install();
    rt::Core& core = rt::Core::get("lobby");
    constexpr auto &FIRST = NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT,
                   &SECOND = NotesShowSlotsOverlay::SHOW_RATE_ME_OVERLAY;
    auto witness = make<kit::Witness>();
    witness->hear(FIRST, "first").hear(SECOND, "second");
    auto proxy = make<MobileAssetsManagerProxy>(make<CompatibleAssetsManager>(make<rt::Assets>()),
                                                kit::package() / "skin" / "phone" / "x1.0");
    core.add(witness);
    core.add(proxy);

    proxy->sendWhenLoaded(AssetSet::overlaysV2, FIRST);
    proxy->sendWhenLoaded(AssetSet::overlaysV2, SECOND);
    EXPECT_FALSE(proxy->find(AssetSet::overlaysV2));
    world.run(5_s);
    EXPECT_EQ(witness->take(), "first second ");
    EXPECT_TRUE(proxy->find(AssetSet::overlaysV2)->texture(TextureId::SDK_REQUIRED_UPDATE_OVERLAY));
    EXPECT_FALSE(proxy->find(AssetSet::newUser)) << "nobody wanted it";
    proxy->sendWhenLoaded(AssetSet::overlaysV2, FIRST);
    EXPECT_EQ(witness->take(), "first ");

    proxy->load(AssetSet::newUser);
    world.run(5_s);
    EXPECT_TRUE(proxy->find(AssetSet::newUser)->texture(TextureId::NEW_USER_WELCOME_BACKGROUND));
    EXPECT_EQ(witness->take(), "") << "each asks once";
}
