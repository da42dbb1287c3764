#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/app/AssetsManagerProxy.hpp"
#include "shell/app/DeviceProxy.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/overlay/Register.hpp"
#include "shell/skin/Skinnable.hpp"

using namespace kelo;
using rt::make;
using rt::operator""_ms;
using rt::operator""_s;

namespace {

constexpr rt::Note<> CLOSED{"closed"}, ACTED{"acted"};

struct OverlayTest : kit::ViewTest {
    OverlayTest() {
        registerOverlay(core);
        core.add(make<OverlayProxy>());
        core.add(make<OverlayContainerMediator>(layer));
        witness->hear(CLOSED, "closed")
            .hear(ACTED, "acted")
            .hear(NotesOverlay::OVERLAY_CLOSED, "gone")
            .hear(NotesApplication::EXIT, "exit")
            .hear(notifications::NotesSound::PLAY_SFX_SOUND, [](const std::string& sound) { return sound; });
        core.add(witness);
        screen.stage->setClearColour(0x4060A0);
    }
    template <class M = BaseSlotsOverlayMediator>
    void show(const rt::Ref<BaseSlotsOverlayView>& view) {
        core.proxy<OverlayProxy>().addOverlay(
            make<M>(BaseSlotsOverlayMediator::uniqueMediatorName(), view, ACTED, CLOSED));
        world.run(500_ms);
    }
    std::string take() { return witness->take(); }

    rt::Ref<OverlayContainerView> layer =
        screen.root().add(make<OverlayContainerView>(rt::Rect{0, 0, size.width, size.height}));
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
};

// As a feature extends it.
struct DownloadOverlay : SimpleMessageOverlay {
    using SimpleMessageOverlay::SimpleMessageOverlay;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    double heightOf(std::string_view message) {
        setMessage(message);
        return _messageField->textBounds().height;
    }
};
BOOST_DESCRIBE_STRUCT(DownloadOverlay, (SimpleMessageOverlay), ())

template <class T>
rt::Ref<BaseSlotsOverlayView> made(const CompatibleAssetsManager& assets, std::string title,
                                   std::string message) {
    return make<T>(assets, title, message, kelo::gettext("_ok"));
}

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, OverlayTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(OverlayTest, ClosesOnceAndTellsIt) {
    EXPECT_EQ(ComponentSkinMap::faults(), std::vector<std::string>());
    for (bool acts : {false, true}) {
        auto view = make<BaseSlotsOverlayView>(*assets);
        show(view);
        save("base");
        EXPECT_EQ(take(), "SFX_popup_appear ");
        for (int taps = 2; taps; --taps)
            screen.tap(kit::middleOf(*(acts ? view->actionButton : view->closeButton)));
        world.run(1_s);
        EXPECT_EQ(take(), std::string(acts ? "acted" : "closed") + " SFX_popup_disappear gone ");
        EXPECT_FALSE(view->onStage());
    }
}

TEST_P(OverlayTest, ALayerThatComesLaterShowsWhatIsOpen) {
    core.removeMediator(OverlayContainerMediator::NAME);
    auto view = make<BaseSlotsOverlayView>(*assets);
    show(view);
    EXPECT_FALSE(view->onStage());
    core.add(make<OverlayContainerMediator>(layer));
    EXPECT_TRUE(view->onStage());
    EXPECT_TRUE(layer->childAt(0).visible()) << "the glass";
}

TEST_P(OverlayTest, MessagesEndAboveTheButton) {
    using Maker = rt::Ref<BaseSlotsOverlayView> (*)(const CompatibleAssetsManager&, std::string title,
                                                    std::string message);
    struct Case {
        const char* name;
        Maker make;
        std::string title, message;
    };
    for (const Case& test :
         {Case{"simple", made<SimpleMessageOverlay>, "_errorGameSpecOutOfDateTitle",
               "_errorGameSpecOutOfDateMessage"},
          Case{"emphasised", made<EmphasisedSimpleMessageOverlay>, "errorFatalNoConnectivity",
               "errorFatalNoConnectivityDescription"},
          Case{"informative", made<InformativeMessageOverlay>, "_errorGameOutOfDateTitle",
               "_errorGameOutOfDateMessage"},
          Case{"error", made<ErrorMessageOverlay>, "_fatalErrorTitle", "_fatalErrorMessage"},
          Case{"disabled", made<DisabledConfirmationOverlay>, "LevelUpDisabledTitle",
               "LevelUpDisabledBody"}}) {
        const std::string message = kelo::gettext(test.message);
        for (bool isLong : {false, true}) {
            const std::string shown = isLong ? message + " " + message + " " + message : message;
            auto view = test.make(*assets, kelo::gettext(test.title), shown);
            show(view);
            save(std::string(test.name) + (isLong ? "-long" : ""));
            EXPECT_TRUE(screen.find(kelo::gettext(test.title))) << test.name;
            auto* text = dynamic_cast<rt::Text*>(screen.find(shown));
            ASSERT_TRUE(text) << test.name;
            EXPECT_LE(text->y() + text->textBounds().bottom(), view->actionButton->y()) << test.name;
            core.proxy<OverlayProxy>().closeAll();
        }
    }
}

TEST_P(OverlayTest, AMessageMayChangeAndNeedsNoButton) {
    addSkinnable<DownloadOverlay>("com.kelo.mobile.slots.nox.view.overlay.message::SimpleMessageOverlay");
    auto view = make<DownloadOverlay>(*assets, "Download", "Ready.");
    show(view);
    const double line = view->heightOf("Ready.");
    EXPECT_EQ(view->heightOf("You may play another one now."), line);
    save("changed");
}

TEST_P(OverlayTest, AnOldAppLeadsToTheStoreWithEachTap) {
    auto view = make<ApplicationOutOfDateOverlay>(*assets, "old", "update", "OK");
    auto opener = make<rt::Image>(size);
    screen.root().addAt(*opener, 0);
    onTap(*opener, opener.get(), [&] {
        core.proxy<OverlayProxy>().addOverlay(make<ApplicationOutOfDateOverlayMediator>("old", view, ACTED));
    });
    screen.tap({5, 5});
    opener->close();
    world.run(500_ms);
    EXPECT_EQ(take(), "SFX_popup_appear ") << "the tap that asked for it is no answer";
    for (rt::Point at :
         {kit::middleOf(*view->actionButton), rt::Point{5, 5}, kit::middleOf(*view->actionButton)}) {
        screen.tap(at);
        EXPECT_EQ(take(), "acted ");
    }
    world.run(1_s);
    EXPECT_TRUE(view->onStage());
    core.proxy<OverlayProxy>().closeAll();
    screen.tap({5, 5});
    EXPECT_EQ(take(), "");
}

TEST_P(OverlayTest, AClosedAppLeadsToTheOtherOneAndExits) {
    kit::install();
    auto connection = make<FakeConnection>();
    connection->parameters = rt::Value::map({{"version", "1.0.0"},
                                             {"sunfableGooglePlayAddress", "https://google/app?id=1"},
                                             {"sunfableAmazonAddress", "https://amazon/app"}});
    core.add(make<DeviceProxy>());
    core.add(make<MobileSessionProxy>(connection));
    for (auto [store, address] : {std::pair{Q9PaymentPlatform::GOOGLE_PLAY, "https://google/app?id=1&"},
                                  {Q9PaymentPlatform::UNKNOWN, "https://amazon/app?"}}) {
        core.proxy<DeviceProxy>().paymentPlatform = store;
        show<ApplicationClosedOverlayMediator>(make<ApplicationClosedOverlayView>(*assets));
        save("closed");
        EXPECT_NE(screen.colourAt({size.width / 2, size.height / 2}), 0u) << "no picture";
        take();
        screen.tap({size.width - 5, size.height - 5});
        EXPECT_EQ(take(), "exit ");
        EXPECT_EQ(world.app.opened.back(), address + std::string("utm_campaign=XS-BC&utm_medium=MOTD"));
        core.proxy<OverlayProxy>().closeAll();
    }
}

TEST_P(OverlayTest, AnOldSystemIsToldOfOnceThePictureIsThere) {
    core.add(make<MobileAssetsManagerProxy>(assets, pictures()));
    core.send(NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
    EXPECT_EQ(take(), "");
    world.run(1_s);
    save("sdk");
    EXPECT_EQ(take(), "SFX_popup_appear ");
    auto view = core.proxy<OverlayProxy>().activeOverlay()->view;
    screen.tap(kit::middleOf(*view->closeButton));
    world.run(1_s);
    EXPECT_FALSE(view->onStage());
}

TEST_P(OverlayTest, PanelsCoverAPhone) {
    struct Case {
        const char* name;
        rt::Ref<rt::Container> panel;
        rt::Size onTablet;
    };
    for (const Case& test : {Case{"settings", SettingsBackgroundFactory.create(*assets, size), {1000, 620}},
                             Case{"vip", createVipBackground(*assets, size, false), {1000, 640}},
                             Case{"vip-plus", createVipBackground(*assets, size, true), {1000, 640}}}) {
        screen.root().add(*test.panel);
        world.run(20_ms);
        save(test.name);
        rt::Size expected = phoneOrTablet(size, test.onTablet);
        EXPECT_NEAR(test.panel->width(), expected.width, 0.01) << test.name;
        EXPECT_NEAR(test.panel->height(), expected.height, 0.01) << test.name;
        test.panel->close();
    }
}
