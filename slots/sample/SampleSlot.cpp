#include "common/utils/Numbers.hpp"
#include "runtime/display/Atlas.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/loop/Loop.hpp"
#include "slots/engine/SlotContext.hpp"
#include "slots/engine/SlotRequestService.hpp"

using namespace rt;

namespace {

// The shortest slot there can be: a picture, a button, and a line that tells what the spin has brought.
class SampleSlot final : public kelo::ISlotGame {
public:
    Ref<Node> createSlotView(const Ref<kelo::SlotLaunch>& launch, const Ref<Assets>& assets) override {
        constexpr double LINE = 60, MARGIN = 24;
        const auto context = make<slots::SlotContext>(*launch);
        auto view = make<Container>();
        auto scene = view->add(make<Image>(picture(*assets, "all_uncompressed_0")));
        _line = view->add(make<Text>(
            Size{scene->width(), LINE},
            TextStyle{.family = "LeagueSpartan-Black", .size = 42, .colour = 0xFFF3C4, .outline = 0x3A0A12}));
        _button = view->add(
            make<Button>(Button::Pictures{picture(*assets, context->layout + "_control_bar_assets")}));
        _button->name = "spin";
        _button->setClickSound(assets->sound("Sound_spin"));
        _button->sigClick.add(this, &SampleSlot::spin);
        _button->setY(context->gameBounds.height - _button->height() - MARGIN);
        _line->setY(_button->y() - LINE - MARGIN);
        centreX(*_button, scene->bounds());

        _service->sigHandShakeResponse.add(this, &SampleSlot::begin);
        _service->sigSpinResponse.add(this, &SampleSlot::turn);
        _service->sigAppReset.add(this, [this] { _button->setEnabled(false); });
        _service->setApplicationInitialized();
        return view;
    }

    void setCommsBridge(const Ref<kelo::ICommsBridge>& bridge) override { _service->setCommsBridge(bridge); }

private:
    static Texture picture(const Assets& assets, const std::string& atlas) {
        return readAtlas(assets.xml("AtlasXml_" + atlas)->root(), assets.texture("AtlasTexture_" + atlas))
            .at(0)
            .picture;
    }

    void begin(const Ref<slots::HandshakeResponseVO>& handshake) {
        _coinSize = handshake->coinSizes->selectedCoinSize;
        rest(handshake->freeSpins);
    }

    void spin() {
        _button->setEnabled(false);
        _line->setText("Good luck!");
        _service->sendSpinRequest({.isFreeSpin = _freeSpins > 0, .coinSize = _coinSize});
    }

    void turn(const Ref<slots::SpinResponseVO>& spin) {
        _service->sendBalanceUpdateRequest();
        loop().after(this, 1_s, [this, spin] { show(*spin); });
    }

    void show(const slots::SpinResponseVO& spin) {
        if (spin.grossWin > 0) _service->sendCountUpWinningsRequest();
        _line->setText(spin.grossWin > 0 ? "You win " + kelo::formatNumber(spin.grossWin)
                                         : "No luck this time");
        _service->sendSpinCompleteUpdateRequest();
        rest(spin.freeSpins);
    }

    void rest(const slots::FreeSpinsVO& round) {
        _freeSpins = round.freeSpinsRemaining;
        if (_freeSpins) _line->setText(std::to_string(_freeSpins) + " free spins");
        _button->setEnabled(true);
    }

    const Ref<slots::SlotRequestService> _service = make<slots::SlotRequestService>("sample");
    Ref<Text> _line;
    Ref<Button> _button;
    double _coinSize = 0;
    int _freeSpins = 0;
};

}  // namespace

SLOT_MODULE(SampleSlot)
