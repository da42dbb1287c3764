#include "features/achievements/AwardPicture.hpp"

#include "runtime/display/Effect.hpp"
#include "shell/screen/Loading.hpp"

namespace kelo {

using namespace rt;

static Ref<Node> spinnerWithin(const CompatibleAssetsManager& assets, double size) {
    constexpr double PART = 0.5;
    auto place = make<Container>();
    auto spinner = place->add(make<GenericPreloader>(*assets.assetPack));
    spinner->setScale(PART * size / spinner->width());
    centre(*spinner, {0, 0, size, size});
    spinner->sigAdded.add(spinner.get(), &GenericPreloader::play);
    spinner->sigRemoved.add(spinner.get(), &GenericPreloader::stop);
    return place;
}

AwardPicture::AwardPicture(const CompatibleAssetsManager& assets, double size)
    : _picture(add(make<LatePicture>(Size{size, size}, spinnerWithin(assets, size)))) {
    setTouchable(false);
}

void AwardPicture::show(const PictureSource& source, bool isGrey) {
    _picture->show(source);
    _picture->setEffect(isGrey ? make<ColourEffect>(greyscale()).as<Effect>() : nullptr);
}

}  // namespace kelo
