#pragma once
#include "model/awards/Achievements.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

struct TrophyTexts {
    std::string title, unlockMessage;
    std::string shareMessage;  // empty: the player can't share
};

// Celebrates a trophy and its bonus, which the player may share.
class TrophyUnlockedOverlay final : public SimpleMessageOverlay {
public:
    TrophyUnlockedOverlay(const CompatibleAssetsManager& assets, Ref<AchievementModel> achievement,
                          PictureSource icon, const TrophyTexts& texts);
    void init() override;
    void show() override;
    void placeWithin(const rt::Rect& stage) override;

    const Ref<AchievementModel> achievement;
    const TrophyTexts texts;

    int medalY = 0, medalSize = 0, unlockMessageY = 0, bonusY = 0, shareMessageY = 0;  // upper edges
    FontStyle unlockMessageStyle, bonusLabelStyle, bonusAmountStyle, shareMessageStyle;

private:
    rt::Ref<rt::Container> createBackground() override;
    void addMedal();
    void addBonus(double top);
    void addLine(std::string_view text, const FontStyle& style, double top);

    const PictureSource _icon;
    rt::Ref<rt::Container> _medal;
    rt::Ref<rt::Node> _rays;
    rt::Ref<rt::Text> _amount;
};

void bindTrophyUnlocked(rt::Core& core);

}  // namespace kelo
