#include "shell/Register.hpp"
#include "shell/growl/GrowlView.hpp"

namespace kelo {

namespace {

class RemoveGrowlCommand : public rt::Simple<GrowlVO> {
    void run(GrowlVO growl) override { core().proxy<GrowlProxy>().removeGrowl(growl); }
};

}  // namespace

void registerGrowl(rt::Core& core) {
    core.bind<RemoveGrowlCommand>(NotesGrowl::GROWL_CLOSED);
}

}  // namespace kelo
