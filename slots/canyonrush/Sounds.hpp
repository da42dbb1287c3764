#pragma once
#include "slots/engine/sound/SoundMediator.hpp"

namespace canyonrush {

using rt::Ref;

struct NotesSound_canyonrush {
    static constexpr rt::Note<> BONUS_BELL{"SlotSoundNames::BONUS_BELL"};
};

class SlotSoundPlayerMediator_canyonrush final : public slots::SlotSoundPlayerMediator {
public:
    explicit SlotSoundPlayerMediator_canyonrush(Ref<slots::SlotSoundPlayer> player);

private:
    void playSpin() override;
    void playGameStart() override;
    void changeMode() override;
    void activate() override;

    void turnPage();
    void land(int reel);
    void playStampede();
    void landLast();
    void playSizeOfWin(double coins);

    std::string _winSound;  // that played last
    rt::Ms _pageTurned = -1e6_s;
};

}  // namespace canyonrush
