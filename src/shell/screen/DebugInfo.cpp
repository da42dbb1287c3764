#include "shell/screen/DebugInfo.hpp"

#include "common/utils/Text.hpp"
#include "runtime/display/Image.hpp"

namespace kelo {

using namespace rt;

DebugInfoView::DebugInfoView() {
    constexpr std::uint32_t BLACK = 0, WHITE = 0xFFFFFF;
    setTouchable(false);
    add(make<Image>(Size{180, 44}, BLACK));
    _text = add(make<Text>(Size{170, 44}, TextStyle{.size = 9, .colour = WHITE, .align = Align::left}));
    _text->setX(5);
    _text->name = "running slot";
}

void DebugInfoView::updatePlatformURL(std::string_view address) {
    for (const std::string& part : StringTools::split(address, '/'))
        if (part.size() > 2) _environment = StringTools::toUpperCase(part);
}

void DebugInfoView::updateSlot(std::string_view id, std::string_view version,
                               std::string_view skinAssetVersion) {
    _text->setText(StringTools::toUpperCase("SKIN: " + std::string(id)) +
                   "\nSLOT V: " + std::string(version) + "\nASSET V: " + std::string(skinAssetVersion) +
                   "\nENV: " + _environment);
}

}  // namespace kelo
