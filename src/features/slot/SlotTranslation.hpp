#pragma once
#include <map>

#include "model/locale/Locale.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

struct AchievementTranslation {
    std::string title, description;
};

// A slot's own words for its achievements.
class SlotTranslation : public rt::Object {
public:
    SlotTranslation(std::string slotId, rt::Value texts)
        : slotId(std::move(slotId)), _texts(std::move(texts)) {}

    const std::string slotId;
    AchievementTranslation getAchievment(const std::string& id) const;

private:
    const rt::Value _texts;
};

// Fetches them when a slot starts or a view tells of its achievements. What could not be had is fetched anew next time.
class TranslationLoadManager : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "TranslationLoadManager";

    void loadSlotTranslations(const std::string& slotId);
    rt::Ref<SlotTranslation> getSlotTranslations(const std::string& slotId) const;  // none: not there (yet)
    rt::Signal<rt::Ref<SlotTranslation>>
        sigTranslationLoaded;  // comes after each load, without texts if need be

private:
    void loaded(const std::string& slotId, rt::Value texts);
    std::map<std::string, rt::Ref<SlotTranslation>> _translations;  // none: on its way
};

}  // namespace kelo
