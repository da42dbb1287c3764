#include "slots/engine/skin/Component.hpp"

#include "common/utils/Numbers.hpp"
#include "runtime/display/Layout.hpp"

namespace slots {

ViewComponentFactory::ViewComponentFactory(Ref<ICompatibleDisplayObjectFactory> displayObjectFactory,
                                           Ref<IOSAssetsPack> assets, const SlotContext& slotContext)
    : displayObjectFactory(std::move(displayObjectFactory)),
      assets(std::move(assets)),
      locale(rt::make<SlotGameLocale>(this->assets->translationXML(), slotContext.language)),
      slotContext(slotContext) {}

Ref<AbstractSlotComponent> ViewComponentFactory::make(std::string_view interface) {
    const auto found = _parts.find(interface);
    if (found == _parts.end())
        rt::fail(0, "Can not retrieve class for interface class:" + std::string(interface));
    Part& part = found->second;
    if (part.makeSkin && !part.skin) {
        auto skin = part.makeSkin(slotContext);
        assets->fill(*skin, interface);
        skin->complete(slotContext);
        part.skin = std::move(skin);
    }
    return part.make(*this, part.skin);
}

Ref<rt::Image> AbstractSlotComponent::getImage(const rt::Texture& texture) const {
    return texture ? displayObjectFactory().getInstanceOfImage(texture) : nullptr;
}

Ref<rt::Image> AbstractSlotComponent::getScene(const rt::Texture& texture) const {
    auto scene = getImage(texture);
    scene->setWidth(std::max(texture.width(), slotContext.viewBounds.width));
    rt::centreX(*scene, slotContext.gameBounds);
    return scene;
}

void AbstractSlotComponent::spread(rt::Node& part) const {
    part.setWidth(slotContext.viewBounds.width);
    part.setX(slotContext.viewBounds.x);
}

Ref<rt::Button> AbstractSlotComponent::getButton(const ButtonSkin& skin, bool autoSelected) const {
    if (std::none_of(skin.begin(), skin.end(), [](const rt::Texture& state) { return bool(state); }))
        return {};
    if (!skin[rt::Button::up])
        rt::fail(0, "No defaut state set for button in " + rt::readableName(typeid(*this).name()));
    return displayObjectFactory().getInstanceOfButton(skin, autoSelected);
}

std::string getFormatedString(double amount, bool compact) {
    const bool isWhole = compact && amount >= 100 && amount == std::floor(amount);
    return kelo::formatNumber(amount, isWhole ? 0 : 2);
}

std::string shortAmount(double amount) {
    const long hundredths = std::lround(100 * amount);
    return kelo::formatNumber(amount, hundredths % 10 ? 2 : hundredths % 100 ? 1 : 0);
}

rt::TextStyle goldenLetters(double size, std::string family) {
    return {.family = std::move(family),
            .size = size,
            .colour = 0xFFC500,
            .outline = 0x2E0A10,
            .metal = rt::TextMetal{0xFFF7C8, 0xFFE07A, 0xFFC500, 0xD98A00}};
}

rt::Tween& countUp(rt::Text& text, rt::TextStyle style, double sum, double width, rt::Ms time,
                   std::function<std::string(double)> format) {
    auto show = [&text, whole = format(sum), format = std::move(format)](double number) {
        const std::string shown = format(number);
        text.setText(whole.substr(whole.size() - std::min(shown.size(), whole.size())));
        const rt::Rect place = text.localBounds();
        text.setPivot({place.width / 2, place.height / 2});
        text.setText(shown);
    };
    text.setStyle(style);
    text.setAutoSize(rt::AutoSize::horizontal);
    show(sum);
    style.size *= std::min(width / text.localBounds().width, 1.);
    text.setStyle(style);
    show(0);
    return rt::tween(text, time).value("number", 0, sum, &text, std::move(show));
}

Ref<rt::Tween> getTween(rt::Object& target, rt::Ms duration) {
    auto tween = rt::make<rt::Tween>(target, duration);
    tween->ease(rt::ease::cubicOut);
    return tween;
}

}  // namespace slots
