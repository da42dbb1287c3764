#include "slots/toolkit/DisplayObjectFactory.hpp"

namespace slots {

namespace {

class GpuDisplayObjectFactory final : public ICompatibleDisplayObjectFactory {
public:
    GameRenderingType getRenderType() const override { return GameRenderingType::GFX_RENDERING; }

    Ref<rt::Container> getInstanceOfSprite() override { return rt::make<rt::Container>(); }
    Ref<rt::Image> getInstanceOfImage(const rt::Texture& texture) override {
        return rt::make<rt::Image>(texture);
    }
    Ref<rt::Clip> getInstanceOfMovieClip(const Textures& textures, int framesPerSecond) override {
        auto clip = rt::make<rt::Clip>(textures);
        clip->setFrameTime(1000 / framesPerSecond / 1000.);  // whole milliseconds
        clip->setLoop(false);
        clip->stop();
        return clip;
    }
    Ref<Canvas> getInstanceOfCanvas(rt::Size size, bool isPersistent) override {
        return rt::make<Canvas>(size, isPersistent);
    }
    Ref<rt::Button> getInstanceOfButton(const ButtonSkin& skin) override {
        return rt::make<rt::Button>(skin);
    }
    Ref<rt::Text> getInstanceOfTextField(rt::Size box, const rt::TextStyle& style, std::string_view text,
                                         bool resizeText) override {
        auto field = rt::make<rt::Text>(box, style, text);
        field->setAutoScale(resizeText);
        return field;
    }
};

}  // namespace

Ref<ICompatibleDisplayObjectFactory> displayObjectFactoryOf(GameRenderingType) {
    return rt::make<GpuDisplayObjectFactory>();
}

}  // namespace slots
