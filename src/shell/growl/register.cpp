#include "shell/growl/Register.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

namespace {

class RemoveGrowlCommand : public rt::Simple<GrowlVO> {
    void run(GrowlVO growl) override { core().proxy<GrowlProxy>().removeGrowl(growl); }
};

}  // namespace

BOOST_DESCRIBE_STRUCT(BaseSlotsGrowlView, (), (bgDimension, reach))

void registerGrowl(rt::Core& core) {
    core.bind<RemoveGrowlCommand>(NotesGrowl::GROWL_CLOSED);
    addSkinnable<BaseSlotsGrowlView>("com.kelo.mobile.slots.nox.view.growl::BaseSlotsGrowlView");
}

}  // namespace kelo
