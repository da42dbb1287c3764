#include "common/utils/Numbers.hpp"
#include "features/slot/CommsBridge.hpp"
#include "runtime/display/Atlas.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/loop/Loop.hpp"
#include "slots/engine/SpinProtocol.hpp"

using namespace rt;

namespace {

// The shortest slot there can be: a picture, a button, and a line that tells what the spin has brought.
class SampleSlot final : public kelo::ISlotGame {
public:
    Ref<Node> createSlotView(const Ref<kelo::SlotLaunch>& launch, const Ref<Assets>& assets) override {
        constexpr double LINE = 60, MARGIN = 24;
        const bool isPhone = launch->layout == "phone";
        auto view = make<Container>();
        auto scene = view->add(make<Image>(picture(*assets, "all_uncompressed_0")));
        _line = view->add(make<Text>(
            Size{scene->width(), LINE},
            TextStyle{.family = "LeagueSpartan-Black", .size = 42, .colour = 0xFFF3C4, .outline = 0x3A0A12}));
        _button = view->add(make<Button>(Button::Pictures{
            picture(*assets, isPhone ? "phone_control_bar_assets" : "tablet_control_bar_assets")}));
        _button->name = "spin";
        _button->setClickSound(assets->sound("Sound_spin"));
        _button->sigClick.add(this, &SampleSlot::spin);
        const double bottom = launch->viewBounds.height;
        _button->setY(bottom - _button->height() - MARGIN);
        _line->setY(_button->y() - LINE - MARGIN);
        centreX(*_button, scene->bounds());
        return view;
    }

    void setCommsBridge(const Ref<kelo::ICommsBridge>& bridge) override {
        _bridge = bridge;
        _bridge->responder.add(this, &SampleSlot::read);
        _bridge->resetGame.add(this, &SampleSlot::begin);
        begin();
    }

private:
    static Texture picture(const Assets& assets, const std::string& atlas) {
        return readAtlas(assets.xml("AtlasXml_" + atlas)->root(), assets.texture("AtlasTexture_" + atlas))
            .at(0)
            .picture;
    }

    void begin() {
        _button->setEnabled(false);
        _bridge->sender.dispatch(slots::handshakeRequest(ID));
    }

    void spin() {
        _button->setEnabled(false);
        _line->setText("Good luck!");
        _bridge->sender.dispatch(
            slots::spinRequest(ID, {.isFreeSpin = _freeSpins > 0, .coinSize = _coinSize}));
    }

    void read(const Ref<Xml>& document) {
        const Xml::Node answer = document->root();
        if (answer.name() == "Handshake") {
            auto handshake = _reader.readHandshake(answer);
            _coinSize = handshake->coinSizes->selectedCoinSize;
            ready(handshake->freeSpins);
        } else if (answer.name() == "SpinResult") {
            _bridge->updateBalance.dispatch();
            loop().after(this, 1_s, [this, spin = _reader.readSpin(answer)] { show(*spin); });
        }
    }

    void show(const slots::SpinResponseVO& spin) {
        if (spin.grossWin > 0) _bridge->countUpWinnings.dispatch();
        _line->setText(spin.grossWin > 0 ? "You win " + kelo::formatNumber(spin.grossWin)
                                         : "No luck this time");
        _bridge->spinComplete.dispatch();
        ready(spin.freeSpins);
    }

    void ready(const slots::FreeSpinsVO& round) {
        _freeSpins = round.freeSpinsRemaining;
        if (_freeSpins) _line->setText(std::to_string(_freeSpins) + " free spins");
        _button->setEnabled(true);
    }

    static constexpr const char* ID = "sample";
    const slots::ResponseReader _reader;
    Ref<kelo::ICommsBridge> _bridge;
    Ref<Text> _line;
    Ref<Button> _button;
    double _coinSize = 0;
    int _freeSpins = 0;
};

}  // namespace

SLOT_MODULE(SampleSlot)
