#include "shell/screen/Loading.hpp"

#include <numbers>

#include "common/contracts/Device.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Text.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The logo

NoxLogo::NoxLogo(const Assets& assets, double scale) {
    auto picture = add(make<Image>(assets.texture(TextureId::LOADING_SPLASH_LOGO)));
    picture->setScale(scale);
    picture->setY(-1);
}

Ref<Container> noxPositionedLogo(const Assets& assets, double height, bool onLoginScreen) {
    auto place = make<Container>();
    auto logo = place->add(make<NoxLogo>(assets, onLoginScreen ? phoneOrTablet(0.8, 1) : 1));
    logo->setY(onLoginScreen ? phoneOrTablet(0, 30)
                             : std::floor(height / 2) - logo->height() - phoneOrTablet(0, 10));
    return place;
}

// ---- The bar

// The right cap is the left one mirrored, so that the bar ends exactly at `right`.
static void addParts(Container& bar, const Texture& cap, const Texture& middle, const Rect& middleArea,
                     double right) {
    bar.add(make<Image>(cap));
    auto stretched = bar.add(make<Image>(middle));
    stretched->setX(middleArea.x);
    stretched->setWidth(middleArea.width);
    auto mirrored = bar.add(make<Image>(cap));
    mirrored->setScaleX(-1);
    mirrored->setX(right);
}

BaseProgressBar::BaseProgressBar(int width, const std::vector<Texture>& textures) {
    auto middleBetween = [width](const Texture& cap) {
        return Rect{cap.width(), 0, width - 2 * cap.width(), 0};
    };
    auto background = add(make<Container>());
    addParts(*background, textures[0], textures[1], middleBetween(textures[0]), width);
    _fill = add(make<Container>());
    addParts(*_fill, textures[2], textures[3], middleBetween(textures[0]), width);
    _fullFill = _fill->localBounds();
    setRatio(0);
    if (textures.size() < 6) return;
    _completed = add(make<Container>());
    addParts(*_completed, textures[4], textures[5], middleBetween(textures[4]), width);
    _completed->setVisible(false);
}

void BaseProgressBar::setRatio(double ratio) {
    _ratio = std::max(ratio, 0.);
    Rect shown = _fullFill;
    shown.width *= _ratio;
    _fill->setClip(shown);
}

void BaseProgressBar::downloadComplete() {
    _fill->setVisible(false);
    _completed->setVisible(true);
}

std::vector<Texture> splashBarTextures(const Assets& assets) {
    return {assets.texture(TextureId::PROGRESS_BAR_LEFT_BG),
            assets.texture(TextureId::PROGRESS_BAR_MIDDLE_BG),
            assets.texture(TextureId::PROGRESS_BAR_LEFT_FILL),
            assets.texture(TextureId::PROGRESS_BAR_MIDDLE_FILL)};
}

// ---- Animations

SKINNABLE(ReelStylePreloader, Skinned, "com.kelo.mobile.slots.nox.view.loading::ReelStylePreloader",
          reelSpacing);

void ReelStylePreloader::init() {
    constexpr int REELS = 3, FRAMES_BETWEEN = 6;
    constexpr double FRAMES_A_SECOND = 24;
    constexpr Ms REST = 1.4_s;
    applyComponentSkin(*this);
    std::vector<Texture> frames = _assets.textures(TextureId::LOBBY_LOADING_ANIMATION);
    auto frame = add(make<Image>(_assets.texture(TextureId::LOBBY_LOADING_ANIMATION_BG)));
    for (int i = 0; i < REELS; ++i) {
        auto reel = _reels.emplace_back(add(make<Clip>(frames, FRAMES_A_SECOND)));
        reel->pause();
        reel->setFrameTime(frames.size() - 1, REST);
        reel->setFrame(std::size_t((REELS - 1 - i) * FRAMES_BETWEEN));
    }
    row({_reels[0].get(), _reels[1].get(), _reels[2].get()}, frame->bounds(), reelSpacing);
}

void ReelStylePreloader::play() {
    for (auto& reel : _reels) reel->play();
}

void ReelStylePreloader::stop() {
    for (auto& reel : _reels) reel->pause();
}

GenericPreloader::GenericPreloader(const Assets& assets, double scale)
    : _image(add(make<Image>(assets.texture(TextureId::GENERIC_LOADER)))) {
    Size half{std::floor(_image->width() / 2), std::floor(_image->height() / 2)};
    _image->setPivot({half.width + 1, half.height + 1});
    _image->setPosition({half.width * scale, half.height * scale});
    _image->setScale(scale);
}

void GenericPreloader::play() {
    if (_turning) return;
    _turning = Ref<Tween>(
        &tween(*_image, 1_s).to(Prop::rotation, 2 * std::numbers::pi).ease(ease::linear).repeat(-1));
}

void GenericPreloader::stop() {
    if (_turning) std::exchange(_turning, nullptr)->close();
}

// ---- Waiting for a server

SKINNABLE(WaitingGlass, Skinned, "com.kelo.mobile.slots.nox.view.loading::WaitingGlass", messageStyle);

void WaitingGlass::init() {
    applyComponentSkin(*this);
    add(make<BackgroundGlass>(_area));
    auto spinner = add(make<GenericPreloader>(_assets));
    centre(*spinner, _area);
    spinner->play();
    setAlpha(0);  // fades in, so that the glass doesn't flash when the answer is quick
    tween(*this, 300_ms).to(Prop::alpha, 1);
    loop().after(this, 6_s, &WaitingGlass::tellWhatIsWrong);
}

void WaitingGlass::tellWhatIsWrong() {
    constexpr double HEIGHT = 120, GAP = 40;  // below the spinner's middle
    auto message =
        add(make<Text>(Size{_area.width, HEIGHT}, messageStyle, gettext("_fatalErrorServiceConnection")));
    message->setPosition({_area.x, _area.y + _area.height / 2 + GAP});
    message->setAlpha(0);
    tween(*message, 300_ms).to(Prop::alpha, 1);
}

// ---- The cover

LoadingScreenView::LoadingScreenView(const Assets& assets, double width, double height) {
    constexpr int BAR_WIDTH = 460;
    auto logo = add(noxPositionedLogo(assets, height, false));
    const Rect screen{0, 0, width, height};
    centreX(*logo, screen);
    _bar = add(make<BaseProgressBar>(BAR_WIDTH, splashBarTextures(assets)));
    _bar->setY(phoneOrTablet(335, 390));
    centreX(*_bar, screen);
    auto reels = add(make<ReelStylePreloader>(assets));
    reels->setY(std::floor(height / 2) + phoneOrTablet(65, 80));
    centreX(*reels, screen);
    reels->play();
}

}  // namespace kelo
