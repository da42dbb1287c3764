#pragma once
#include "runtime/display/Assets.hpp"
#include "runtime/display/Image.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/ComponentSkins.hpp"

// What a player sees while something loads.

namespace rt {
class Tween;
}

namespace kelo {

class NoxLogo final : public rt::Container {
public:
    explicit NoxLogo(const rt::Assets& assets, double scale = 1.042);
};

// A logo at its height on a screen. The caller centres it.
rt::Ref<rt::Container> noxPositionedLogo(const rt::Assets& assets, double height, bool onLoginScreen = true);

// The one progress bar; none derives from it. Caps and middles: of the background, of the fill, and of the look when all is done, if there is one.
class BaseProgressBar final : public rt::Container {
public:
    BaseProgressBar(int width, const std::vector<rt::Texture>& textures);

    void setRatio(double ratio);
    double ratio() const { return _ratio; }
    void downloadComplete();

private:
    rt::Ref<rt::Container> _fill, _completed;
    rt::Rect _fullFill;
    double _ratio = 1;
};
std::vector<rt::Texture> splashBarTextures(const rt::Assets& assets);

// Three reels that turn out of step.
class ReelStylePreloader final : public rt::Container, public Skinned {
public:
    explicit ReelStylePreloader(const rt::Assets& assets) : _assets(assets) {}
    void init() override;

    void play();
    void stop();

    int reelSpacing = 0;

private:
    const rt::Assets& _assets;
    std::vector<rt::Ref<rt::Clip>> _reels;
};

class GenericPreloader final : public rt::Container {
public:
    explicit GenericPreloader(const rt::Assets& assets, double scale = 1);

    void play();
    void stop();

private:
    rt::Ref<rt::Image> _image;
    rt::Ref<rt::Tween> _turning;
};

// Lies over the app while it waits for a server: takes the touches and, when that lasts, says what is wrong.
class WaitingGlass final : public rt::Container, public Skinned {
public:
    WaitingGlass(const rt::Assets& assets, const rt::Rect& area) : _assets(assets), _area(area) {}
    void init() override;

    FontStyle messageStyle;

private:
    void tellWhatIsWrong();

    const rt::Assets& _assets;
    const rt::Rect _area;
};

// Covers a screen until it is ready.
class LoadingScreenView final : public rt::Container {
public:
    LoadingScreenView(const rt::Assets& assets, double width, double height);
    void setLoadProgress(int percent) { _bar->setRatio(percent / 100.); }

private:
    rt::Ref<BaseProgressBar> _bar;
};

}  // namespace kelo
