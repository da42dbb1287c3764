#include "shell/widgets/BaseComponent.hpp"

#include "common/utils/Numbers.hpp"
#include "runtime/display/Tween.hpp"

namespace kelo {

using namespace rt;

Ref<Image> CompatibleDisplayFactory::getImage(std::string_view id, std::uint32_t tint) const {
    auto image = make<Image>(_assets.getTexture(id));
    image->setColour(tint);
    return image;
}

Ref<Clip> CompatibleDisplayFactory::getMovieclip(std::string_view prefix, double framesPerSecond) const {
    std::vector<Texture> frames = _assets.getTextures(prefix);
    if (frames.empty()) frames.push_back(_assets.getTexture(prefix));  // which complains
    return make<Clip>(std::move(frames), framesPerSecond);
}

Ref<TiledComponent> CompatibleDisplayFactory::getPanel(const TiledSkin& skin, Size size) const {
    return make<TiledComponent>(_assets, skin, size);
}

Ref<Text> CompatibleDisplayFactory::getTextField(Size box, const TextStyle& style,
                                                 std::string_view text) const {
    TextStyle atTop = style;
    atTop.verticalAlign = VerticalAlign::top;
    return make<Text>(box, atTop, text);
}

Ref<CompatibleButton> CompatibleDisplayFactory::getButton(const ButtonTextures& textures) const {
    CompatibleButton::Faces faces;
    int state = 0;
    for (const std::string* id :
         {&textures.up, &textures.over, &textures.down, &textures.disabled, &textures.selected}) {
        if (!id->empty()) faces[state] = getImage(*id);
        ++state;
    }
    return make<CompatibleButton>(std::move(faces), CompatibleButton::Feedback{});
}

Ref<CompatibleButton> CompatibleDisplayFactory::getScalableButton(const ButtonStyle& style,
                                                                  std::string_view text) const {
    const ButtonSkins& skins = style.skins;
    CompatibleButton::Faces faces;
    for (int state = 0; state < CompatibleButton::STATES; ++state) {
        if (skins.leftSkinIDs[state].empty()) continue;
        TiledSkin skin{.ids = {skins.leftSkinIDs[state], skins.centreSkinIDs[state]},
                       .flipLeftToRight = skins.flipLeftToRight};
        if (!skins.flipLeftToRight) skin.ids[2] = skins.rightSkinIDs[state];
        faces[state] = getPanel(skin, {double(style.totalWidth), 0});
    }
    auto button = make<CompatibleButton>(
        std::move(faces),
        CompatibleButton::Feedback{.scaleWhenDown = 1, .moveWhenDown = 3, .alphaWhenDisabled = 1});
    if (!text.empty()) button->setText(text, style.font.value_or(TextStyle()));
    return button;
}

Tween& animateNumbericText(Text& text, double from, double to, Ms duration,
                           std::function<std::string(double)> format) {
    if (!format) format = [](double number) { return formatNumber(std::floor(number)); };
    auto show = [&text, format = std::move(format)](double number) { text.setText(format(number)); };
    show(from);
    return tween(text, duration).value("number", from, to, &text, std::move(show));
}

}  // namespace kelo
