// Measures a frame in which all reels of Canyon Rush spin, compared with the same quads in plain OpenGL. The target
// is small, because the driver's painting would hide all other costs.
#include "Bare.hpp"
#include "common/contracts/Device.hpp"
#include "desktop/Desktop.hpp"
#include "desktop/DesktopWindow.hpp"
#include "features/slot/CommsBridge.hpp"
#include "kit/FakeApp.hpp"
#include "kit/Search.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/Archive.hpp"
#include "runtime/sound/Sound.hpp"
#include "server/Rules.hpp"

extern "C" void slotRoot(rt::Ref<rt::ModuleRoot>& root);

using namespace bench;

namespace {

constexpr Size STAGE{1136, 640};

// The game without the app, on a phone. Its spin is never answered, so that the reels go on spinning.
class Game final : public Contestant {
public:
    Game() {
        remember();
        _fonts.load(kelo::besideProgram("package") / "fonts");
        auto files = make<Assets>();
        files->enqueue(std::make_shared<Archive>(kelo::besideProgram("slots") / "canyonrush" / "phone.zip"));
        files->load(files.get(), [this](double part) { _isLoaded = part == 1; });
        while (!_isLoaded) pass();

        const double header = kelo::headerHeight(kelo::DeviceLayout::PHONE);
        auto launch = make<kelo::SlotLaunch>();
        launch->layout = "phone";
        launch->viewBounds = launch->scaledViewBounds = {0, 0, STAGE.width, STAGE.height - header};
        Ref<ModuleRoot> root;
        slotRoot(root);
        _game = root.as<kelo::ISlotGame>();
        Ref<Node> view = _game->createSlotView(launch, files);
        view->setY(header);
        _stage->root().add(*view);
        _stage->start();

        _bridge->sender.add(_bridge.get(), [this](const Value& request) {
            if (request["event"].text() != kelo::SlotEventTypes::HANDSHAKE) return;
            _loop.after(_bridge.get(), 50_ms, [this] {
                _bridge->responder.dispatch(
                    make<Xml>(kelo::server::CANYON_RUSH.handshakeDocument(STAKE, {})));
            });
        });
        _game->setCommsBridge(_bridge);
        for (int i = 0; i < SETTLING; ++i) pass();
        const Point middle = kit::middleOf(*kit::find(_stage->root(), "reels"));
        for (auto phase : {Pointer::Phase::down, Pointer::Phase::up}) {
            _window->sigPointer.dispatch({0, phase, middle});
            pass();
        }
        _stage->root().setScale(TARGET / STAGE.width);
        for (int i = 0; i < SETTLING; ++i) pass();
    }
    ~Game() override {
        select();
        _game->destroy();
        _stage->close();
    }
    void frame(int) override {
        pass();
        glFinish();
    }
    int draws() const { return _stage->renderer().draws(); }

private:
    static constexpr double STAKE = 4000;  // in hundredths of a coin
    static constexpr int SETTLING = 60;    // number of frames until all reels are at full speed

    void pass() { _loop.run(1_s / 60); }

    Loop _loop{Loop::Clock::byHand};
    Mixer _mixer{Mixer::Output::none};
    Folders _folders = Folders::ofUser(kelo::besideProgram("package"), "bench");
    Ref<kit::FakeApp> _app = make<kit::FakeApp>();
    Ref<DesktopWindow> _window = make<DesktopWindow>(DesktopWindow::Look{"", PHONE, true});
    Ref<Stage> _stage = make<Stage>(*_window);
    Fonts _fonts;
    Ref<kelo::ISlotGame> _game;
    Ref<kelo::ICommsBridge> _bridge = make<kelo::ICommsBridge>();
    bool _isLoaded = false;
};

}  // namespace

int main() {
    constexpr int ATLAS = 1024;           // pixels per side
    setenv("LP_NUM_THREADS", "0", true);  // the software driver paints on this thread, which is less noisy
    Game game;
    compareWithBare("reels vs bare", game, game.draws(), ATLAS);
}
