#pragma once
#include "slots/canyonrush/Results.hpp"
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
    void playAnticipation() override;
    void playWin() override;
    void changeMode() override;
    void activate() override;

    void turnPage();
    void land(int reel);
    void landLast();
    void playSizeOfWin(double coins);
    void endTune();
    void softenSong();
    void bringSongBack();

    const SpinResponse_canyonrush& spin() const {
        return dynamic_cast<const SpinResponse_canyonrush&>(*data->lastSpinResult());
    }

    std::string _winSound, _tune;  // names of the sounds that played last
    rt::Ms _pageTurned = -1e6_s;
};

}  // namespace canyonrush
