#include "FakeConnection.hpp"
#include "kit/World.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;
using rt::make;

namespace {

struct AddressesTest : testing::Test {
    AddressesTest() {
        connection->addresses = {{"CommonStaticAssetAddress", "//static/"},
                                 {"QuarryV2Address", "//content/"},
                                 {"QuarryMetadataAddress", "https://metadata/"}};
        connection->user->platformProfileId = "77";
        connection->user->firstName = "Ann&memberId=1";
        setCurrentLayout(DeviceLayout::TABLET);
    }
    ~AddressesTest() override { setCurrentLayout({}); }

    kit::World world;
    Ref<FakeConnection> connection = make<FakeConnection>();
    Ref<MobileAssetURLResolver> addresses = make<MobileAssetURLResolver>(connection);
    const SlotRelease slot{.id = "canyon", .version = "1.2", .assetsVersion = "7", .wrapperVersion = "3"};
};

}  // namespace

TEST_F(AddressesTest, ServicesStandWhereTheLastDiscoverySays) {
    EXPECT_EQ(addresses->getMotdServiceUrl(), "https://content/v5/app/motd");
    EXPECT_EQ(addresses->getLobbyMetaDataServiceUrl(), "https://metadata/v3/app/");
    EXPECT_EQ(addresses->receiptCheckAddressPlay(), "https://content/v2/app/googleplaycallback");
    connection->parameters.set("useGameControl", "true");
    EXPECT_THROW(addresses->getMotdServiceUrl(), rt::Error);
    connection->parameters.set("gameControlServerAddress", "//control/");
    EXPECT_EQ(addresses->getMotdServiceUrl(), "https://control/messages/api/messages/");
    connection->addresses["GameControlAddress"] = "https://found/";
    EXPECT_EQ(addresses->receiptCheckAddressAmazon(), "https://found/payments/api/payment/");
    EXPECT_EQ(addresses->receiptCheckAddressApple(), "https://content/v1/app/applecallback");
}

TEST_F(AddressesTest, OnlyTheDeviceItselfIsSpokenToInTheClear) {
    const char* cases[][3] = {
        {"GameSpecificationAddress", "//spec/", "https://spec/4/GameSpecificationVO"},
        {"GameSpecificationAddress", "//localhost:8090/spec/",
         "http://localhost:8090/spec/4/GameSpecificationVO"},
        {"GameSpecificationAddress", "https://spec/whole", "https://spec/whole"},
        {"GameSpecificationAddress", "http://spec/whole", "http://spec/whole"},
        {"CommonStaticAssetAddress", "http://static/", "https://static/"},
        {"CommonStaticAssetAddress", "http://localhost:8090/", "http://localhost:8090/"},
    };
    for (auto& [key, value, expected] : cases) {
        connection->addresses[key] = value;
        bool isStatic = key == std::string("CommonStaticAssetAddress");
        EXPECT_EQ(isStatic ? addresses->staticAssetAddress() : addresses->getGameSpecificationUrl(4),
                  expected);
    }
}

TEST_F(AddressesTest, SlotsLieWhereTheirSystemWantsThem) {
    rt::Folders& device = rt::folders();
    EXPECT_EQ(addresses->getGameUrl(slot), "https://static/slots/android/slots/slot_canyon.1.2.module");
    EXPECT_EQ(addresses->slotAssetsUrl(slot),
              "https://static/slots/android/tablet/assets_canyon_tablet_etc.7.module");
    EXPECT_EQ(slot.slotFile().text(), device.storage.text() + "/slots/canyon/slot/1.2/slot.module");
    EXPECT_EQ(slot.slotAssetsFile().text(),
              device.storage.text() + "/slots/canyon/assets/7/tablet_asset.module");
    EXPECT_EQ(slot.embeddedSlotAssetsFile().text(),
              device.install.text() + "/slots/android/x1.0/assets_canyon_tablet_etc.7.module");
    EXPECT_EQ(translationsXmlFile("en").text(), device.install.text() + "/locale/EN/translations.xml");

    const auto apple = make<kit::FakeApp>(kit::APPLE);
    EXPECT_EQ(addresses->slotAssetsUrl(slot),
              "https://static/slots/android/tablet/slot-zip-assets/assets_canyon_tablet_png.7.zip");
    EXPECT_EQ(slot.slotAssetsFile().text(), device.cache.text() + "/slots/canyon/assets/7/tablet_asset.zip");
}

TEST_F(AddressesTest, NamesFromOutsideLeadNowhereElse) {
    for (const char* name : {"", ".", "..", "a/b", "a\\b", "../../x"}) {
        EXPECT_THROW(SlotRelease{.id = name}.slotRootDirectory(), rt::Error) << name;
        EXPECT_THROW((SlotRelease{.id = "canyon", .version = name}.slotFile()), rt::Error) << name;
        EXPECT_THROW(SlotRelease{.wrapperVersion = name}.getTesselWrapperByVersion(), rt::Error) << name;
    }
}

TEST_F(AddressesTest, APageIsToldOfThePlayerButNotByHisName) {
    std::string page = addresses->getTesselGameUrl(slot, false);
    EXPECT_TRUE(
        page.starts_with("http://localhost:8080/static-assets/3/social-wrapper/index.html?gameKey=canyon&"));
    EXPECT_TRUE(addresses->getTesselGameUrl({.id = "canyon"}, false)
                    .starts_with("http://localhost:8080/static-assets/social-wrapper/index.html?"));
    EXPECT_TRUE(addresses->getTesselGameUrl(slot, true).starts_with("https://static/static-assets/3/"));
    EXPECT_NE(page.find("&memberId=77&"), page.npos);
    EXPECT_NE(page.find("&memberName=Ann%26memberId%3D1&layout=tablet&cb="), page.npos) << page;
}

TEST_F(AddressesTest, TheSessionIsAskedOfTheConsoleAtEachCall) {
    connection->parameters.set("version", "2.14").set("debug", "true").set("name", "Big Red App");
    connection->parameters.set("nativeApplicationId", "com.app").set("minTesselSdkVersion", "x");
    auto session = make<MobileSessionProxy>(connection);
    EXPECT_EQ(session->appVersion.minorVersion(), 14);
    EXPECT_EQ(session->countryCode(), "EN");
    EXPECT_THROW(session->isGuestUser(), rt::Error);
    EXPECT_FALSE(session->isLoggedIn());
    connection->login = Q9PlatformType::GUEST_ANDROID_GOOGLE_PLAY;
    connection->signIn();
    EXPECT_TRUE(session->isGuestUser() && session->isLoggedIn());
    EXPECT_EQ(session->minTesselAndroidSdkVersion(), 0u);

    session->setDisableAds(true);
    EXPECT_TRUE(session->disableAds());
    connection->parameters.set("productionDeployment", "true");
    EXPECT_FALSE(session->disableAds()) << "a switch of the debug tools";

    EXPECT_EQ(session->getAppStoreUrl(Q9PaymentPlatform::GOOGLE_PLAY), "market://details?id=air.com.app");
    EXPECT_TRUE(session->getHttpStoreUrl(Q9PaymentPlatform::APPLE_IPAD).ends_with("/bigredapp"));
    EXPECT_THROW(session->getHttpStoreUrl(Q9PaymentPlatform::UNKNOWN), rt::Error);
}
