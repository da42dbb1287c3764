#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "model/app/DeviceProxy.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/Register.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr rt::Note<> CLOSED{"closed"}, ACTED{"acted"};

struct OverlayTest : kit::ViewTest {
    OverlayTest() {
        registerOverlay(core);
        core.add(make<ViewStateProxy>());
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
        world.run(750_ms);
    }
    std::string take() { return witness->take(); }
    bool isOnScreen(const rt::Node& view) const {
        const rt::Rect screen{0, 0, size.width, size.height}, area = view.bounds();
        return screen.contains({area.x, area.y}) && screen.contains({area.right(), area.bottom()});
    }

    rt::Ref<OverlayContainerView> layer =
        screen.root().add(make<OverlayContainerView>(rt::Rect{0, 0, size.width, size.height}));
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
};

// An example of how a feature extends a message.
struct DownloadOverlay : SimpleMessageOverlay {
    using SimpleMessageOverlay::SimpleMessageOverlay;
    rt::Ref<CompatibleButton> createActionButton() override { return {}; }
    double heightOf(std::string_view message) {
        setMessage(message);
        return _messageField->textBounds().height;
    }
};
SKINNABLE(DownloadOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.overlay.message::SimpleMessageOverlay");

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, OverlayTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(OverlayTest, ClosesOnceAndTellsIt) {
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

TEST_P(OverlayTest, TwoFingersGiveOneAnswer) {
    auto view = make<BaseSlotsOverlayView>(*assets);
    show(view);
    take();
    const rt::Point places[] = {kit::middleOf(*view->actionButton), kit::middleOf(*view->closeButton)};
    for (auto phase : {rt::Pointer::Phase::down, rt::Pointer::Phase::up})
        for (int finger : {0, 1}) screen.window->sigPointer.dispatch({finger, phase, places[finger]});
    world.run(1_s);
    EXPECT_EQ(take(), "acted SFX_popup_disappear gone ");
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

TEST_P(OverlayTest, MessagesKeepToTheirPanel) {
    const Message CASES[] = {
        {"Update", "We have updated the game."},
        {.title = "Whoops", .text = "Please try again.", .icon = TextureId::POPUP_GFX_ICON_ERROR},
        {.title = "Unlocked", .text = "Give it a spin!", .action = "Play now", .close = "Later"},
        {.title = "Gift", .text = "Ten chips", .picture = make<rt::Image>(rt::Size{230, 230}, 0x2E8FE0)},
    };
    for (const Message& known : CASES)
        for (int length : {1, 12}) {
            Message message = known;
            for (int i = 1; i < length; ++i) message.text += " " + known.text;
            auto view = make<SimpleMessageOverlay>(*assets, message);
            show(view);
            world.run(750_ms);
            save(message.title + (length > 1 ? "-long" : ""));
            auto* text = dynamic_cast<rt::Text*>(screen.find(message.text));
            ASSERT_TRUE(text) << message.title;
            EXPECT_LE(text->y() + text->textBounds().bottom(), view->actionButton->y()) << message.title;
            EXPECT_TRUE(isOnScreen(*view)) << message.title;
            EXPECT_LT(screen.find(message.title)->width(), view->width()) << message.title;
            core.proxy<OverlayProxy>().closeAll();
        }
}

TEST_P(OverlayTest, GrowsWithoutLeavingTheScreen) {
    auto view = make<SimpleMessageOverlay>(*assets, Message{"Growing", "Letters are sharp on the way."});
    core.proxy<OverlayProxy>().addOverlay(make<BaseSlotsOverlayMediator>("growing", view));
    double widest = 0;
    for (int frame = 0; frame < 40; ++frame, world.run(16_ms)) {
        if (frame % 5 == 0) save("growing-" + std::to_string(frame));
        widest = std::max(widest, view->width());
        EXPECT_TRUE(isOnScreen(*view)) << frame;
    }
    EXPECT_GT(widest, view->width()) << "it swings";
}

TEST_P(OverlayTest, AMessageIsARowOfATable) {
    core.add(make<MobileAssetsManagerProxy>(assets, pictures()));
    constexpr rt::Note<> PLAIN{"plain"};
    constexpr rt::Note<std::string> ASKED{"asked"};
    bindMessages(core, {{.note = PLAIN.name, .message = {"_errorGameSpecOutOfDateTitle"}, .name = "once"},
                        {.note = ASKED.name,
                         .message = {.title = "_fatalErrorTitle", .action = "_ok", .close = "cancel"},
                         .action = ACTED,
                         .close = CLOSED,
                         .complete =
                             [](MessageRow& row, rt::Core&, const rt::Notification& request) {
                                 row.message.text = request.read<std::string>();
                                 row.message.close = "No";
                             },
                         .position = 0}});
    core.send(PLAIN);
    core.send(PLAIN);
    core.send(ASKED, "Sure?");
    world.run(750_ms);
    EXPECT_TRUE(screen.find("Update!"));
    screen.tap("OK");
    world.run(1.5_s);
    EXPECT_TRUE(screen.find("Sure?"));
    take();
    screen.tap("No");
    world.run(1_s);
    EXPECT_EQ(take(), "closed SFX_popup_disappear gone ");
    EXPECT_FALSE(core.proxy<OverlayProxy>().isShowingOverlay()) << "the same message twice";
}

TEST_P(OverlayTest, AMessageMayChangeAndNeedsNoButton) {
    auto view = make<DownloadOverlay>(*assets, Message{"Download", "Ready."});
    show(view);
    const double line = view->heightOf("Ready.");
    EXPECT_EQ(view->heightOf("You may play another one now."), line);
    save("changed");
}

TEST_P(OverlayTest, AnOldAppLeadsToTheStoreWithEachTap) {
    auto view = make<ApplicationOutOfDateOverlay>(*assets, Message{"old", "update"});
    auto opener = make<rt::Image>(size);
    screen.root().addAt(*opener, 0);
    onTap(*opener, opener.get(), [&] {
        core.proxy<OverlayProxy>().addOverlay(make<ApplicationOutOfDateOverlayMediator>("old", view, ACTED));
    });
    screen.tap({5, 5});
    opener->close();
    world.run(750_ms);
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
        show<ApplicationClosedOverlayMediator>(make<ApplicationClosedOverlayView>(*assets, "Back at noon."));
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

TEST_P(OverlayTest, TheVipPanelCoversAPhone) {
    for (bool isPlus : {false, true}) {
        auto panel = screen.root().add(createVipBackground(*assets, isPlus));
        world.run(20_ms);
        save(isPlus ? "vip-plus" : "vip");
        const rt::Size expected = phoneOrTablet(rt::Size{1110, 627}, {1006, 667});
        EXPECT_NEAR(panel->width(), expected.width, 0.01);
        EXPECT_NEAR(panel->height(), expected.height, 0.01);
        panel->close();
    }
}
