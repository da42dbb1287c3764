#pragma once
#include <map>

#include "common/contracts/GameData.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

struct AchievementTranslation {
    std::string title, description;
};

// A slot's own titles and descriptions of its achievements.
class SlotTranslation : public rt::Object {
public:
    SlotTranslation(std::string slotId, rt::Value texts)
        : slotId(std::move(slotId)), _texts(std::move(texts)) {}

    const std::string slotId;
    AchievementTranslation getAchievment(const AchievementVO& award) const;  // a new one may have no text yet
    // What the player reads on winning this trophy. Empty where the slot has no text.
    AchievementTranslation getTrophyUnlocked(const std::string& id) const;

private:
    const rt::Value _texts;
};

// Fetches these texts when a slot starts or a view shows its achievements. After a failure they are fetched again the
// next time.
class TranslationLoadManager : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "TranslationLoadManager";

    void loadSlotTranslations(const std::string& slotId);
    // Null until they have arrived.
    rt::Ref<SlotTranslation> getSlotTranslations(const std::string& slotId) const;
    // Dispatched after each load, with an empty translation if it has failed.
    rt::Signal<rt::Ref<SlotTranslation>> sigTranslationLoaded;

private:
    void loaded(const std::string& slotId, rt::Value texts);
    std::map<std::string, rt::Ref<SlotTranslation>> _translations;  // by slot id; null while loading
};

}  // namespace kelo
