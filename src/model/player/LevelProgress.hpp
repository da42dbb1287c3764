#pragma once
#include <cmath>
#include <limits>

#include "runtime/core/Core.hpp"

namespace kelo {

// Where a player stands between two levels.
struct PlayerLevelProgressModel {
    unsigned currentLevel = 0;
    double coinBonus = 0;  // the award for reaching this level, in hundredths of a coin
    double currentXp = 0, xpRequiredForCurrentLevel = 0,
           xpRequiredForNextLevel = std::numeric_limits<double>::infinity();  // when there is no next level

    bool hasReachedLevelCap() const { return std::isinf(xpRequiredForNextLevel); }
    // False when the XP are enough for the next level. Only the server gives levels, and its table may have changed.
    bool isValid() const { return !(xpRequiredForNextLevel <= currentXp); }
    std::string toString() const;
};

struct LevelUpModel {
    PlayerLevelProgressModel oldLevel, newLevel;
};

class LevelProgressProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LevelProgressProxy";

    void updatePlayerLevelProgress(const PlayerLevelProgressModel& progress);
    const std::optional<PlayerLevelProgressModel>& levelProgress() const { return _progress; }
    void reset() { _progress.reset(); }

private:
    std::optional<PlayerLevelProgressModel> _progress;
};

class MobileInitPlayerLevelCommand : public rt::Simple<> {  // takes the level and the coins from the profile
protected:
    void run() override;
};

class ResetLevelProgressCommand : public rt::Simple<> {  // after a logout
    void run() override;
};

void bindLevelProgress(rt::Core& core);

}  // namespace kelo
