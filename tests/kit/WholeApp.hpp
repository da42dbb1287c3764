#pragma once
#include <fstream>

#include "kit/OperatorRules.hpp"
#include "kit/ViewTest.hpp"
#include "main/ConfigurationFile.hpp"
#include "main/Start.hpp"
#include "runtime/amf/Envelope.hpp"
#include "shell/screen/ViewState.hpp"

// For tests of the whole app. It runs on the world's clock, so that waiting takes no time, and the rules of the
// operator's server answer its requests. Programs that use this must link the targets `start` and `server`.

namespace kit {

class WholeApp : public testing::TestWithParam<kelo::DeviceLayout> {
protected:
    static const rt::DeviceProfile& usualDevice() {
        return GetParam() == kelo::DeviceLayout::PHONE ? rt::DeviceProfile::PHONE : rt::DeviceProfile::TABLET;
    }
    explicit WholeApp(const rt::DeviceProfile& device = usualDevice()) : app(rt::make<FakeApp>(device)) {
        world.loop.setFrameRate(1_s / FRAME);  // few frames, because drawing takes most of the time
        install();
        // Pretends to be on mobile data, where the app doesn't load machines in advance.
        world.native.tools->answer("misc.network.signal.strength", {},
                                   {{"com.hollin.android.ext.tools.LEVEL_SIGNAL_STRENGTH_GSM", "4"}});
        world.server.on("", [this](auto& request) { return answerBy(*rules, request); });
    }
    ~WholeApp() override {
        kelo::endApp();
        world.run(1_s);  // lets the last requests end
    }

    void start() {
        rt::Value all = kelo::readConfiguration(rt::folders().install);
        for (const auto& [key, value] : settings.members()) all.set(key, value);
        kelo::startApp(all);
    }
    void damage(const std::string& file) {  // one file of the installation
        const std::filesystem::path installed = rt::folders().install.text();
        std::filesystem::remove_all(installed);
        std::filesystem::copy(package().text(), installed, std::filesystem::copy_options::recursive);
        std::filesystem::remove(installed / file);
        std::ofstream(installed / file) << "damaged";
    }
    void reachLogin() {
        start();
        awaitScreen(kelo::GameState::LOGIN);
    }
    void reachLobby() {
        reachLogin();
        screen.tap("guest");
        awaitScreen(kelo::GameState::LOBBY);
    }
    template <class Condition>
    void await(const char* what, Condition condition) {
        constexpr int PATIENCE = 100;  // frames
        for (int i = 0; i < PATIENCE && !condition(); ++i) world.run(FRAME);
        ASSERT_TRUE(condition()) << "never came: " << what;
        world.run(1_s);  // lets animations end
    }
    void awaitSight(std::string_view nameOrText) {
        await(std::string(nameOrText).c_str(), [&] { return screen.find(nameOrText); });
    }
    void awaitScreen(kelo::GameState state) {
        await(std::string(kelo::valueOf(state)).c_str(), [&] { return isIn(state); });
    }
    static bool isIn(kelo::GameState state) {
        return kelo::lobby().proxy<kelo::ViewStateProxy>().gameState() == state;
    }
    void save(const std::string& name) { screen.save(std::string(kelo::valueOf(GetParam())) + "-" + name); }

    // The server carries out the next call of an operation, but the answer takes its time.
    void delayAnswer(const std::string& operation, rt::Ms time = 3600_s) {
        world.server.on("/Slots/amf", [=, this, isNext = true](auto& request) mutable {
            if (isNext && rt::amf::readMessage(request.body).target == operation) {
                isNext = false;
                world.server.delay("/Slots/amf", time);
            }
            return answerBy(*rules, request);
        });
    }

    static constexpr rt::Ms FRAME = 250_ms;
    rt::Value settings = rt::Value::map();  // replace those of the package
    const bool isPhone = GetParam() == kelo::DeviceLayout::PHONE;
    World world;
    rt::Ref<FakeApp> app;
    rt::Fonts fonts;
    Screen screen{world, app->device.size};
    // The server has no static files here, because pictures of machines take time and few tests look at them.
    rt::Ref<kelo::server::Operator> rules = rt::make<kelo::server::Operator>(kelo::server::Operator::Options{
        .files = rt::folders().temp / "no-files", .welcomesPlayers = false, .hashMemory = 1 << 16});
};

}  // namespace kit
