/*
 * Builds the standard parts of views, such as images, clips, panels, texts, buttons and check
 * boxes, from texture ids and plain style data. The factory methods look pictures up in the shared
 * assets manager and return parts that aren't on screen yet; only addText() also adds its part to
 * the view. Buttons and check boxes get the least touch size here, so their callers needn't set
 * it.
 */
#include "shell/widgets/BaseComponent.hpp"

#include "common/contracts/Device.hpp"
#include "common/utils/Numbers.hpp"
#include "runtime/display/Tween.hpp"

namespace kelo {

using namespace rt;

namespace {

// A button without a picture for its pressed state sinks and darkens as much as the pressed pictures of the others.
constexpr CompatibleButton::Feedback LIKE_THE_OTHERS{
    .scaleWhenDown = 1, .moveWhenDown = 4, .shadeWhenDown = 0.12, .alphaWhenDisabled = 0.5};

// The area for the label: the button's front, without the lower edge and the shadow that its picture shows.
Rect faceOf(const CompatibleButton& button) {
    // A button of 200 by 100 gets a label area at 10, 3 that is 180 wide and 80 high.
    constexpr double MARGIN = 0.05, TOP = 0.03, HEIGHT = 0.8;  // of its width and height
    const double width = button.width(), height = button.height();
    return {MARGIN * width, TOP * height, (1 - 2 * MARGIN) * width, HEIGHT * height};
}

}  // namespace

Ref<Text> BaseComponent::addText(const Rect& area, const TextStyle& style, std::string_view text) {
    auto field = add(make<Text>(Size{area.width, area.height}, style, text));
    field->setAutoScale(true);
    field->setTouchable(false);
    field->setPosition({area.x, area.y});
    return field;
}

// A phone's layout has two units to a point, so 44 points are 88 there.
Size leastTouch() {
    return phoneOrTablet(Size{88, 88}, Size{44, 44});
}

Ref<Image> CompatibleDisplayFactory::getImage(std::string_view id, std::uint32_t tint) const {
    auto image = make<Image>(_assets.getTexture(id));
    image->setColour(tint);
    return image;
}

Ref<Clip> CompatibleDisplayFactory::getMovieclip(std::string_view prefix, double framesPerSecond) const {
    std::vector<Texture> frames = _assets.getTextures(prefix);
    // A clip thus has at least one frame, even if no texture matches the prefix.
    if (frames.empty()) frames.push_back(_assets.getTexture(prefix));  // reports the missing picture
    return make<Clip>(std::move(frames), framesPerSecond);
}

Ref<TiledComponent> CompatibleDisplayFactory::getPanel(const TiledSkin& skin, Size size) const {
    return make<TiledComponent>(_assets, skin, size);
}

Ref<Text> CompatibleDisplayFactory::getTextField(Size box, const TextStyle& style,
                                                 std::string_view text) const {
    // The caller's style is shared and constant, so the alignment is changed in a copy.
    TextStyle atTop = style;
    atTop.verticalAlign = VerticalAlign::top;
    return make<Text>(box, atTop, text);
}

Ref<CompatibleButton> CompatibleDisplayFactory::getButton(const ButtonTextures& textures) const {
    // An empty id means that the state has no picture. It mustn't reach getTexture(), which would
    // report it as missing.
    auto picture = [&](const std::string& id) { return id.empty() ? Texture() : _assets.getTexture(id); };
    auto button = make<CompatibleButton>(
        CompatibleButton::Pictures{picture(textures.up), picture(textures.over), picture(textures.down),
                                   picture(textures.disabled), picture(textures.selected)});
    button->feedback = LIKE_THE_OTHERS;
    button->setTouchSize(leastTouch());
    return button;
}

Ref<CompatibleButton> CompatibleDisplayFactory::getScalableButton(const ButtonStyle& style,
                                                                  std::string_view text) const {
    const ButtonSkins& skins = style.skins;
    CompatibleButton::Faces faces;
    for (int state = 0; state < CompatibleButton::STATES; ++state) {
        // The left id decides: without it the state gets no face, whatever the other two ids say.
        if (skins.leftSkinIDs[state].empty()) continue;
        TiledSkin skin{.ids = {skins.leftSkinIDs[state], skins.centreSkinIDs[state]},
                       .flipLeftToRight = skins.flipLeftToRight};
        // When the skin is mirrored, the third id stays empty and the right ids are ignored.
        if (!skins.flipLeftToRight) skin.ids[2] = skins.rightSkinIDs[state];
        // A height of 0 lets the pictures set the height of the face.
        faces[state] = getPanel(skin, {double(style.totalWidth), 0});
    }
    auto button = make<CompatibleButton>(std::move(faces), LIKE_THE_OTHERS);
    // Undoes the fading of LIKE_THE_OTHERS: a scalable button stays opaque when it is disabled.
    button->feedback.alphaWhenDisabled = 1;
    button->setTouchSize(leastTouch());
    button->setLabelArea(faceOf(*button));
    if (text.empty()) return button;
    TextStyle font = style.font.value_or(TextStyle());
    // The skin's outline only fills a gap; one in the style's own font wins.
    if (!font.outline) font.outline = skins.outline;
    button->setText(text, font);
    return button;
}

Ref<CheckBox> CompatibleDisplayFactory::getCheckBox(std::string_view off, std::string_view on,
                                                    bool isOn) const {
    auto box = make<CheckBox>(_assets.getTexture(off), _assets.getTexture(on), isOn);
    box->setTouchSize(leastTouch());
    return box;
}

Tween& animateNumbericText(Text& text, double from, double to, Ms duration) {
    // Rounding down shows a number only once the count has reached it: 3.7 still reads as 3.
    return count(text, from, to, duration, [](double number) { return formatNumber(std::floor(number)); });
}

}  // namespace kelo
