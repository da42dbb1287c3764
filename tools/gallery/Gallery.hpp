#pragma once
#include "gallery/Page.hpp"
#include "runtime/display/Assets.hpp"

// Everything that the display engine draws, on one screen and moving: a card for each kind of node, effect and control.

namespace gallery {

class Gallery final : public Page {
public:
    static constexpr rt::Size SIZE{1136, 640};

    explicit Gallery(rt::Ref<rt::Assets> assets);
    void init() override;

private:
    using Exhibit = void (Gallery::*)(Container& card);

    void showPictures(Container& card);
    void showClips(Container& card);
    void showText(Container& card);
    void showMarkup(Container& card);
    void showCounter(Container& card);
    void showClipping(Container& card);
    void showMasks(Container& card);
    void showEffects(Container& card);
    void showCanvas(Container& card);
    void showEasings(Container& card);
    void showPaths(Container& card);
    void showScrolling(Container& card);
    void showList(Container& card);
    void showForm(Container& card);

    rt::Ref<rt::Container> coin() const;  // a turning coin, with its pivot in the middle

    rt::Ref<rt::Assets> _assets;
};

}  // namespace gallery
