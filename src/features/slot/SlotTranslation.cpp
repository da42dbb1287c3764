/*
 * Fetches a slot's achievement texts and looks them up by keys made of an id and a suffix.
 * loadSlotTranslations marks the slot as loading, and both success and failure end in loaded(),
 * which keeps the texts or forgets the slot and then tells the listeners.
 */
#include "features/slot/SlotTranslation.hpp"

#include "model/locale/LocaleProxy.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/CooldownURLLoader.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

AchievementTranslation SlotTranslation::getAchievment(const AchievementVO& award) const {
    const std::string id = award.AchievementType;
    // Title and description fall back separately to those of the award, so a slot may translate
    // just one of them.
    const rt::Value title = _texts[id + ".title"], description = _texts[id + ".desc"];
    return {title.isText() ? title.text() : award.Name,
            description.isText() ? description.text() : award.Description};
}

AchievementTranslation SlotTranslation::getTrophyUnlocked(const std::string& id) const {
    return {_texts[id + ".unlocked.title"].text(), _texts[id + ".unlocked.desc"].text()};
}

void TranslationLoadManager::loadSlotTranslations(const std::string& slotId) {
    // The null entry set below counts too, so a second call during a load starts no second
    // request.
    if (_translations.contains(slotId)) return;
    _translations[slotId] = nullptr;
    auto loader = rt::make<CooldownURLLoader>();
    loader->sigComplete.once(this, [this, slotId](CooldownURLLoader& loader) {
        rt::Value texts;
        try {
            texts = rt::json::parse(rt::asText(loader.data()));
        } catch (const rt::Error&) {}  // the slot is then treated as one without texts
        loaded(slotId, texts);
    });
    loader->sigFailed.once(this, [this, slotId] { loaded(slotId, {}); });
    loader->load({.address = core().proxy<MobileSessionProxy>().assetUrlResolver->slotTranslationUrl(
                      slotId, core().proxy<LocaleProxy>().primaryLocaleCode())});
}

void TranslationLoadManager::loaded(const std::string& slotId, rt::Value texts) {
    auto translation = rt::make<SlotTranslation>(slotId, texts);
    // Without texts the entry is erased before the dispatch, so a listener may ask for the slot
    // again at once.
    if (texts.size())
        _translations[slotId] = translation;
    else
        _translations.erase(slotId);
    sigTranslationLoaded.dispatch(translation);
}

rt::Ref<SlotTranslation> TranslationLoadManager::getSlotTranslations(const std::string& slotId) const {
    auto found = _translations.find(slotId);
    return found == _translations.end() ? nullptr : found->second;
}

}  // namespace kelo
