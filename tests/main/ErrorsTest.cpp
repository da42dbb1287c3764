#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "kit/LogLines.hpp"
#include "kit/WholeApp.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/Slots.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"

using namespace kelo;
using rt::make;

namespace {

struct Errors : kit::WholeApp {
    struct Ear : rt::Object {
        bool hasExited = false;
    };
    Errors() {
        app->sigExiting.add(ear.get(), [this] { ear->hasExited = true; });
    }
    static std::exception_ptr thrown(const char* text) {
        return std::make_exception_ptr(std::runtime_error(text));
    }
    rt::Ref<Ear> ear = make<Ear>();
};

}  // namespace

TEST_P(Errors, AreToldAndTheAppGoesOn) {
    struct Case {
        rt::Notification error;
        std::string text;
        bool canBeClosed = true;
    };
    reachLobby();
    auto own = make<NonFatalErrorVO>("_fatalErrorInGameMessage");
    own->error = 7;
    for (const auto& [error, text, canBeClosed] :
         {Case{{NotesApplication::NON_FATAL_ERROR, {}}, kelo::gettext("_errorTryAgain")},
          {{NotesApplication::NON_FATAL_ERROR, make<Q9Error>(5u, "x")},
           kelo::gettext("_errorTryAgain") + " [5]"},
          {{NotesApplication::NON_FATAL_ERROR, own}, kelo::gettext("_fatalErrorInGameMessage") + " [7]"},
          {{NotesApplication::UNCAUGHT_ERROR_FROM_SLOT, thrown("x")},
           kelo::gettext("_fatalErrorInGameMessage")},
          {{NotesAMFService::FATAL_SERVICE_ERROR, make<Q9Error>(9102u, "x")},
           kelo::gettext("_fatalErrorService"),
           false}}) {
        lobby().send(error);
        awaitSight(text);
        auto& overlay = lobby().proxy<OverlayProxy>().activeOverlay();
        EXPECT_EQ(bool(overlay->view->closeButton), canBeClosed) << text;
        screen.tap("OK");
        world.run(1_s);
        EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay()) << text;
        EXPECT_TRUE(isIn(GameState::LOBBY)) << text;
    }
    EXPECT_FALSE(ear->hasExited);
}

TEST_P(Errors, TellASlotsAuthorWhereToLook) {
    const std::string row =
        "elements.tsv, IControlBar ButtonSkinSpinButton: Cannot find texture SpnBtn in any atlas";
    settings = rt::Value::map({{"debug", "true"}});
    reachLobby();
    lobby().send(NotesApplication::UNCAUGHT_ERROR_FROM_SLOT,
                 std::make_exception_ptr(rt::Error(0, row + "\nand more")));
    awaitSight(row);
    save("slot-error");
}

TEST_P(Errors, AreLoggedWithTheRunningMachine) {
    reachLobby();
    auto& slots = lobby().proxy<MobileActiveSlotModuleProxy>();
    for (const auto& [error, line] :
         {std::pair{rt::Notification(NotesApplication::UNCAUGHT_ERROR_FROM_SLOT, thrown("x")),
                    "[#10001]: [UncaughtErrorEvent Slot: canyonrush] x "},
          {rt::Notification(NotesApplication::UNCAUGHT_ERROR, thrown("x")),
           "[#10001][ActiveSlot: canyonrush]: [UncaughtErrorEvent] x "}}) {
        slots.registerSlotLoadStart(make<ActiveSlot>(lobby().proxy<SlotsProxy>().getSlotById("canyonrush")));
        kit::LogLines log;
        lobby().send(error);
        EXPECT_NE(log.take().find(line), std::string::npos) << line;
    }
}

TEST_P(Errors, OnlyCloseOnTheLoginScreen) {
    reachLogin();
    lobby().send(NotesApplication::NON_FATAL_ERROR, make<Q9Error>(5u, "late"));
    awaitSight("OK");
    screen.tap("OK");
    world.run(1_s);
    EXPECT_FALSE(screen.find("OK"));
    EXPECT_TRUE(screen.find("guest"));
}

TEST_P(Errors, EndTheAppWhenNobodyHasCaughtThem) {
    reachLobby();
    world.expectError("a fault");
    rt::loop().after(ear.get(), 0_ms, [] { throw std::runtime_error("a fault"); });
    awaitSight(kelo::gettext("_fatalErrorMessage") + "  [#10001]");
    save("fatal");
    lobby().send(NotesApplication::FATAL_ERROR, nullptr);
    EXPECT_FALSE(ear->hasExited);
    screen.tap("OK");
    world.run(1_s);
    EXPECT_TRUE(ear->hasExited);
    EXPECT_FALSE(lobby().proxy<OverlayProxy>().isShowingOverlay()) << "one message is enough";
}

INSTANTIATE_TEST_SUITE_P(Layouts, Errors, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);
