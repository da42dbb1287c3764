/*
 * Declares a command that receives a slot's model when it runs.
 */
#pragma once
#include "model/machines/Slots.hpp"

namespace kelo {

class GoToPlayingSlotScreenCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override;
};

}  // namespace kelo
