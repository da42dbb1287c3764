#include "model/offers/MOTD.hpp"

#include <set>

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "model/app/CachedData.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/value/Json.hpp"
#include "services/loads/ContentLoad.hpp"

namespace kelo {

using rt::Value;

// ---- A message

std::string IControlMessage::getImageUrl(MessageImageSize size) const {
    const Value address = images["url"];  // only from game control, which offers any size
    if (address.isAbsent()) return images[valueOf(size)].toText();
    const double part = size == MessageImageSize::HALF_SIZE ? 0.5 : 1;
    const double longest = std::max(images["width"].toReal(), images["height"].toReal());
    return std::string(address.toText()) + "=s" + std::to_string(std::lround(longest * part));
}

std::string IControlMessage::getHash() const {
    return rt::hex(rt::digestOf<rt::Md5>(rt::asBytes(getImageUrl())));
}

// ---- Reading them

QuarryV6MOTDJsonParser::QuarryV6MOTDJsonParser(std::string_view language, bool isGameControl)
    : _language(StringTools::toLowerCase(language)), _isGameControl(isGameControl) {}

Value QuarryV6MOTDJsonParser::get(const Value& entry, std::string_view name) const {
    return entry[spelled(name, _isGameControl)];
}

ControlMessageData QuarryV6MOTDJsonParser::parse(std::string_view text) const {
    ControlMessageData data;
    try {
        Value document = rt::json::parse(text);
        if (!_isGameControl) document = document["ResponseData"];
        for (const Value& entry : get(document, "Messages").items())
            if (auto message = read(entry)) data.messages.push_back(message);
    } catch (const rt::Error& error) {
        logger<QuarryV6MOTDJsonParser>().warning(std::string("Not a document of messages: ") + error.what());
    }
    return data;
}

rt::Ref<IControlMessage> QuarryV6MOTDJsonParser::read(const Value& entry) const {
    constexpr const char* ENGLISH = "en";
    const auto place = fromValue<ControlMessageImageType>(get(entry, "Placement").printed());
    if (!place) return nullptr;
    auto message = rt::make<IControlMessage>();
    message->id = get(entry, "Id").toText();
    message->place = *place;
    message->clickType = get(entry, "ClickType").toText();
    message->clickAddress = get(entry, "ClickUrl").toText();
    message->displayFrequency = get(entry, "DisplayFrequency").toInt();
    const Value images = get(entry, "Images");
    message->images = images[images[_language].isAbsent() ? ENGLISH : _language];
    return message->getImageUrl().empty() ? nullptr : message;
}

// ---- The proxy

namespace {

// How the device keeps the counts: hash|day|times{|}hash|day|times
constexpr std::string_view BETWEEN_ENTRIES = "{|}";
constexpr char BETWEEN_FIELDS = '|';

std::string today() {
    return DateUtils::format("Ymd");
}

}  // namespace

void MOTDProxy::onRegister() {
    const std::string stored = core().proxy<MobileCachedDataProxy>().retrieve(CachedSetting::MOTD_COUNTER);
    for (const std::string& entry :
         StringTools::split(StringTools::replace(stored, BETWEEN_ENTRIES, "\n"), '\n')) {
        const auto fields = StringTools::split(entry, BETWEEN_FIELDS);
        if (fields.size() == 3) _counts[fields[0]] = {fields[1], std::atoi(fields[2].c_str())};
    }
}

int MOTDProxy::timesToday(const IControlMessage& message) const {
    auto found = _counts.find(message.getHash());
    return found == _counts.end() || found->second.day != today() ? 0 : found->second.times;
}

void MOTDProxy::countShown(const IControlMessage& message) {
    const std::string day = today();
    _counts[message.getHash()] = {day, timesToday(message) + 1};
    std::erase_if(_counts, [&](const auto& entry) { return entry.second.day != day; });
    std::string text;
    for (const auto& [hash, count] : _counts) {
        if (!text.empty()) text += BETWEEN_ENTRIES;
        text += hash + BETWEEN_FIELDS + count.day + BETWEEN_FIELDS + std::to_string(count.times);
    }
    core().proxy<MobileCachedDataProxy>().store(CachedSetting::MOTD_COUNTER, text);
}

MOTDProxy::Messages MOTDProxy::activeOf(const Messages& messages, ControlMessageImageType place) const {
    Messages active;
    std::set<std::string> known;  // several offers may contain the same message
    for (const auto& message : messages) {
        const int limit = message->displayFrequency;
        const bool isDue = limit <= 0 || timesToday(*message) < limit;
        if (message->place == place && isDue && known.insert(message->getHash()).second)
            active.push_back(message);
    }
    return active;
}

MOTDProxy::Messages MOTDProxy::getActiveMessages(ControlMessageImageType place) const {
    return activeOf(_messages, place);
}

MOTDProxy::Messages MOTDProxy::getActiveFinancialMessages(ControlMessageImageType place) const {
    return activeOf(_financialMessages, place);
}

}  // namespace kelo
