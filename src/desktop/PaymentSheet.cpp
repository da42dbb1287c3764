#include "desktop/PaymentSheet.hpp"

#include "runtime/app/App.hpp"
#include "runtime/display/Button.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"

namespace kelo {

using namespace rt;

void askToPay(const std::string& price, std::function<void(bool pays)> answered) {
    constexpr double WIDTH = 900, HEIGHT = 250, MARGIN = 26;
    constexpr Size BUTTON{260, 72};
    constexpr std::uint32_t WHITE = 0xFFFFFF, INK = 0x202124, GREEN = 0x01875F, GREY = 0x5F6368;
    auto letters = [](double size, std::uint32_t colour) {
        return TextStyle{"ProximaNova-Regular", size, colour};
    };
    const Size screen = stage().size();
    auto sheet = stage().top().add(make<Container>());
    sheet->add(make<Image>(screen, 0))->setAlpha(0.5);  // takes the taps beside the panel
    auto panel = sheet->add(make<Container>());
    panel->add(make<Image>(Size{WIDTH, HEIGHT}, WHITE));
    auto addLine = [&](double y, const TextStyle& style, const std::string& text) {
        panel->add(make<Text>(Size{WIDTH, style.size * 1.5}, style, text))->setY(y);
    };
    addLine(20, letters(40, INK), "Pay " + price + "?");
    addLine(84, letters(22, GREY), "This is a stand-in for the store: it takes no real money.");
    auto answer = [sheet = sheet.get(), answered](bool pays) {
        app().backAbove = {};
        sheet->close();
        stage().touches().awaitGlance();
        answered(pays);
    };
    app().backAbove = {sheet.get(), [answer] { answer(false); }};
    auto addButton = [&](const char* label, std::uint32_t colour, double x, bool pays) {
        auto button =
            panel->add(make<Button>(Button::Faces{make<Image>(BUTTON, colour)}, Button::Feedback{}));
        button->setPosition({x, HEIGHT - MARGIN - BUTTON.height});
        button->setText(label, letters(28, WHITE));
        button->sigClick.add(button.get(), [answer, pays] { answer(pays); });
    };
    addButton("PAY", GREEN, MARGIN, true);  // where no pop-up has its price
    addButton("CANCEL", GREY, WIDTH - MARGIN - BUTTON.width, false);
    panel->setX(std::floor((screen.width - WIDTH) / 2));
    panel->setY(screen.height);
    tween(*panel, 0.25_s).to(Prop::y, screen.height - HEIGHT);
    stage().touches().awaitGlance();
}

}  // namespace kelo
