#include "slots/toolkit/DisplayObjectFactory.hpp"

#include <cmath>

#include "runtime/display/Ktx.hpp"
#include "runtime/value/Number.hpp"

namespace slots {

namespace {

class GpuDisplayObjectFactory : public ICompatibleDisplayObjectFactory {
public:
    GameRenderingType getRenderType() const override { return GameRenderingType::GFX_RENDERING; }

    Ref<rt::Container> getInstanceOfSprite() override { return rt::make<rt::Container>(); }
    Ref<rt::Mask> getInstanceOfMask(const Ref<rt::Node>& shape, rt::Mask::Shows shows) override {
        const rt::Rect area = shape->bounds();
        if (area.empty())
            rt::fail(0, "Mask must have dimensions. Current dimensions are " + rt::numberText(area.width) +
                            "x" + rt::numberText(area.height) + ".");
        return rt::make<rt::Mask>(shape, shows);
    }
    Ref<rt::Image> getInstanceOfImage(const rt::Texture& texture) override {
        return rt::make<rt::Image>(texture);
    }
    Ref<rt::Clip> getInstanceOfMovieClip(const Textures& textures, double framesPerSecond) override {
        if (textures.empty()) rt::fail(0, "A movie clip needs pictures");
        auto clip = rt::make<rt::Clip>(textures);
        clip->setFrameTime(framesPerSecond > 0 ? std::floor(1000 / framesPerSecond) * 1_ms : 0_ms);
        clip->setLoop(false);
        clip->stop();
        return clip;
    }
    Ref<Canvas> getInstanceOfCanvas(rt::Size size, bool isPersistent) override {
        return rt::make<Canvas>(size, isPersistent);
    }
    Ref<rt::Button> getInstanceOfButton(const ButtonSkin& skin, bool autoSelected) override {
        return finished(rt::make<rt::Button>(skin), autoSelected);
    }
    Ref<rt::Text> getInstanceOfTextField(rt::Size box, const rt::TextStyle& style, std::string_view text,
                                         bool resizeText) override {
        auto field = rt::make<rt::Text>(box, style, text);
        field->setAutoScale(resizeText);
        return field;
    }

protected:
    static Ref<rt::Button> finished(Ref<rt::Button> button, bool autoSelected) {
        if (autoSelected)
            button->sigClick.add(button.get(),
                                 [button = button.get()] { button->setSelected(!button->isSelected()); });
        return button;
    }
};

// ---- Without GPU

class TraditionalCanvas final : public Canvas {
public:
    using Canvas::Canvas;
    void drawBundled(std::function<void()> block) override {  // only the last bundle is drawn
        if (_isDrawing) return Canvas::drawBundled(std::move(block));
        _block = std::move(block);
        changed();
    }

private:
    void draw(rt::Renderer& renderer, const rt::Matrix& matrix, double alpha) override {
        _isDrawing = true;
        if (auto block = std::exchange(_block, {})) Canvas::drawBundled(block);
        _isDrawing = false;
        Canvas::draw(renderer, matrix, alpha);
    }

    std::function<void()> _block;
    bool _isDrawing = false;
};

class TraditionalTextField final : public rt::Text {
public:
    using Text::Text;

private:
    void draw(rt::Renderer& renderer, const rt::Matrix& matrix, double alpha) override {
        fit();
        Text::draw(renderer, matrix, alpha);
    }

    void fit() {
        constexpr int MOST = 51;  // points
        const bool hasOtherSize = style().size != _fitted;
        if (std::exchange(_seen, text()) == text() && !hasOtherSize) return;
        if (hasOtherSize) _wanted = style().size;
        rt::TextStyle smaller = style();
        const double room = localBounds().width;
        for (int points = 0; points <= MOST; ++points) {
            smaller.size = std::max(_wanted - points, 1.);
            auto line = rt::make<rt::Text>(rt::Size(), smaller, text());
            line->setAutoSize(rt::AutoSize::both);
            if (line->localBounds().width <= room) break;
        }
        _fitted = smaller.size;
        if (smaller != style()) setStyle(smaller);
    }

    std::string _seen;
    double _wanted = 0, _fitted = 0;  // font sizes
};

class TraditionalButton final : public rt::Button {
public:
    using Button::Button;
    void setSelected(bool isSelected) override {
        Button::setSelected(isSelected);
        if (isSelected && !hasFace(selected) && !hasFace(down))
            rt::fail(0, "There is no selected state defined for " + (text().empty() ? "a button" : text()));
    }
};

template <class List>
void refuseCompressed(const List& pictures) {
    for (const rt::Texture& picture : pictures)
        if (dynamic_cast<const rt::CompressedPicture*>(picture.data()))
            rt::fail(0, "A compressed picture can't be shown without GPU");
}

class TraditionalDisplayObjectFactory final : public GpuDisplayObjectFactory {
public:
    GameRenderingType getRenderType() const override { return GameRenderingType::CPU_RENDERING; }
    Ref<rt::Image> getInstanceOfImage(const rt::Texture& texture) override {
        refuseCompressed(Textures{texture});
        return GpuDisplayObjectFactory::getInstanceOfImage(texture);
    }
    Ref<rt::Clip> getInstanceOfMovieClip(const Textures& textures, double framesPerSecond) override {
        refuseCompressed(textures);
        return GpuDisplayObjectFactory::getInstanceOfMovieClip(textures, framesPerSecond);
    }
    Ref<rt::Button> getInstanceOfButton(const ButtonSkin& skin, bool autoSelected) override {
        refuseCompressed(skin);
        return finished(rt::make<TraditionalButton>(skin), autoSelected);
    }
    Ref<Canvas> getInstanceOfCanvas(rt::Size size, bool isPersistent) override {
        return rt::make<TraditionalCanvas>(size, isPersistent);
    }
    Ref<rt::Text> getInstanceOfTextField(rt::Size box, const rt::TextStyle& style, std::string_view text,
                                         bool resizeText) override {
        if (resizeText) return rt::make<TraditionalTextField>(box, style, text);
        return GpuDisplayObjectFactory::getInstanceOfTextField(box, style, text, false);
    }
};

}  // namespace

Ref<ICompatibleDisplayObjectFactory> displayObjectFactoryOf(GameRenderingType type) {
    if (type == GameRenderingType::CPU_RENDERING) return rt::make<TraditionalDisplayObjectFactory>();
    return rt::make<GpuDisplayObjectFactory>();
}

}  // namespace slots
