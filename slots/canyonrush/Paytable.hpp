#pragma once
#include "slots/engine/paytable/Paytable.hpp"

namespace canyonrush {

struct PaytableSkin_canyonrush : slots::PaytableSkin {
    rt::Texture TexturesMask;  // darkens the game some more

    PaytableSkin_canyonrush() { name({{"TexturesMask", &TexturesMask}}); }
};

class MobilePaytable_canyonrush final : public slots::MobilePaytable {
public:
    using MobilePaytable::MobilePaytable;
    void init() override;

private:
    void layout() override;
};

}  // namespace canyonrush
