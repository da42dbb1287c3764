#include "model/player/VipTiers.hpp"

#include <algorithm>
#include <cmath>

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/value/Json.hpp"

namespace kelo {

const Ref<VipTierModel> VipTierModel::EMPTY = rt::make<VipTierModel>();

double VipTierModel::multiplier(PlusModeBenefitType type, bool isInPlusMode) const {
    const TierBonus& its = bonus(type);
    if (isInPlusMode && its.plusMultiplier > 0) return its.plusMultiplier;
    return std::isnan(double(its.multiplier)) ? 1 : double(its.multiplier);
}

TierProgress progressBetween(const VipTierModel& tier, const VipTierModel& next, double points) {
    const double way = double(next.qtp) - tier.qtp, left = std::max(0., next.qtp - points);
    return {way > 0 ? std::clamp((points - tier.qtp) / way, 0., 1.) : left > 0 ? 0. : 1., left};
}

namespace {

// The names in the document, as each of the two services spells them.
struct Names {
    const char *profile, *tiers, *expiry, *id, *name, *points, *threshold, *qtp, *benefits, *key, *value,
        *displayName, *benefitDisplay, *display, *plus, *inTable, *elseInTable;
};
constexpr Names CONTENT{"VipProfile",
                        "VipConfig",
                        "VipPlusExpiresOn",
                        "TierID",
                        "TierName",
                        "TierPoints",
                        "VipPlusThreshold",
                        "QTP",
                        "Benefits",
                        "Key",
                        "Value",
                        "DisplayName",
                        "BenefitDisplayValue",
                        "DisplayValue",
                        "VipPlus",
                        "BenefitDisplayValue",
                        "DisplayValue"};
constexpr Names GAME_CONTROL{"vip_profile",
                             "vip_config",
                             "vip_plus_expires_on",
                             "tier_id",
                             "tier_name",
                             "tier_points",
                             "",
                             "qtp",
                             "benefits",
                             "key",
                             "value",
                             "display_name",
                             "benefit_display_value",
                             "display_value",
                             "vip_plus",
                             "display_value",
                             "display_name"};

constexpr std::pair<const char*, PlusModeBenefitType> BONUSES[] = {
    {"COINS_PURCHASE_MULTIPLIER", PlusModeBenefitType::COIN_PURCHASES},
    {"DAILY_SPIN_BONUS_MULTIPLIER", PlusModeBenefitType::DAILY_BONUS},
    {"COLLECTION_BONUS_MULTIPLIER", PlusModeBenefitType::HOURLY_BONUS}};

Ref<VipProfile> readProfile(const Value& content, const Names& names) {
    const Value profile = content[names.profile];
    if (!profile.truthy()) {
        logger<VipData>().error("No VipProfile property on VIP data.");
        return VipProfile::EMPTY;
    }
    auto read = rt::make<VipProfile>(profile[names.id].toInt(), profile[names.name].toText(),
                                     unsigned(profile[names.points].toInt()),
                                     unsigned(profile[names.threshold].toInt()));
    if (const Value expiry = content[names.expiry]; expiry.isText())
        read->vipPlusExpiresOn = DateFormatConverter::parseGameControlFormat(
            DateFormatConverter::convertToNxFormat(expiry.text()));
    else if (expiry.truthy())
        read->vipPlusExpiresOn = Date{expiry.toReal() * 1_s};
    return read;
}

void readBenefit(const Value& benefit, const Names& names, VipTierModel& tier) {
    auto text = [&](const char* name, const char* otherwise) {
        const Value value = benefit[name].truthy() ? benefit[name] : benefit[otherwise];
        return value.truthy() ? std::string(value.toText()) : "";
    };
    const std::string key(benefit[names.key].toText());
    tier.benefits.push_back(
        {key, std::string(benefit[names.displayName].toText()), text(names.inTable, names.elseInTable)});
    for (auto [name, type] : BONUSES) {
        if (key != name) continue;
        const Value plus = benefit[names.plus];
        tier.bonus(type) = {
            .multiplier = benefit[names.value].toReal(),
            .plusMultiplier = plus[names.value].truthy() ? plus[names.value].toReal() : 0,
            .display = text(names.benefitDisplay, names.display),
            .plusDisplay = plus[names.display].truthy() ? std::string(plus[names.display].toText()) : ""};
    }
}

List<VipTierModel> readTiers(const Value& all, const Names& names) {
    if (!all.truthy()) {
        logger<VipData>().error("No VipConfig property on VIP data.");
        return {VipTierModel::EMPTY};
    }
    List<VipTierModel> tiers;
    for (const Value& entry : all.items()) {
        if (entry[names.benefits].isNone()) continue;
        auto tier = rt::make<VipTierModel>();
        tier->tierID = entry[names.id].toInt();
        tier->tierName = entry[names.name].toText();
        tier->qtp = unsigned(entry[names.qtp].toInt());
        for (const Value& benefit : entry[names.benefits].items()) readBenefit(benefit, names, *tier);
        tiers.push_back(tier);
    }
    return tiers;
}

}  // namespace

Ref<VipData> readVipData(std::string_view document, bool isGameControl) {
    Value content = rt::json::parse(document);
    if (!isGameControl) content = content["ResponseData"];
    if (!content.isMap()) rt::fail(0, "Failed to load VIP Data: there are none in the answer");
    const Names& names = isGameControl ? GAME_CONTROL : CONTENT;
    auto data = rt::make<VipData>();
    data->vipProfile = readProfile(content, names);
    data->vipTierConfigs = readTiers(content[names.tiers], names);
    return data;
}

}  // namespace kelo
