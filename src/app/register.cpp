#include "app/Register.hpp"
#include "app/Loading.hpp"
#include "skin/Skinnable.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(ReelStylePreloader, (), (reelSpacing))

void registerApp(rt::Core&) {
    addSkinnable<ReelStylePreloader>("com.kelo.mobile.slots.nox.view.loading::ReelStylePreloader");
}

}  // namespace kelo
