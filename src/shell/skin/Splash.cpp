#include "shell/skin/Splash.hpp"

#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr const char* SPLASH_TEXTURES[] = {
    TextureId::BACKGROUND_DARK_GRADIENT,
    TextureId::BACKGROUND_GREYSCALE_GRADIENT,
    TextureId::BACKGROUND_TILE,
    TextureId::LOADING_SPLASH_LOGO,
    TextureId::PROGRESS_BAR_LEFT_BG,
    TextureId::PROGRESS_BAR_MIDDLE_BG,
    TextureId::PROGRESS_BAR_LEFT_FILL,
    TextureId::PROGRESS_BAR_MIDDLE_FILL,
    TextureId::BACKGROUND_GREYSCALE_GRADIENT_BOTTOM,
    TextureId::LOGO_SLOGAN,
    TextureId::SPLASH_SCREEN_BACKGROUND,
};

Texture load(std::string_view id, DeviceLayout layout) {
    Path file = folders().install / "skin" / valueOf(layout) / "embedded" / (std::string(id) + ".png");
    return Texture::load([file] { return *file::read(file); }, {.repeats = id == TextureId::BACKGROUND_TILE});
}

}  // namespace

Ref<Node> getSplashBackground(DeviceLayout layout, Size application) {
    auto screen = make<Container>();
    auto logo = screen->add(make<Image>(load(TextureId::LOADING_SPLASH_LOGO, layout)));
    centre(*logo, {0, -LOGO_RISE, application.width, application.height});
    return screen;
}

void registerSplashTextures(Assets& core, DeviceLayout layout) {
    for (const char* id : SPLASH_TEXTURES) core.add(id, load(id, layout));
}

}  // namespace kelo
