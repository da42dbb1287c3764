#include "services/platform/FacebookAppRequests.hpp"

#include <charconv>

#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Text.hpp"
#include "runtime/value/Json.hpp"

namespace kelo {

namespace {

// Decodes percent escapes, except those of the characters in `kept`.
std::string unescaped(std::string_view text, std::string_view kept) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned code = 0;
        const char* digits = text.data() + i + 1;
        const bool isEscape = text[i] == '%' && i + 2 < text.size() &&
                              std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2 &&
                              kept.find(char(code)) == kept.npos;
        result += isEscape ? char(code) : text[i];
        if (isEscape) i += 2;
    }
    return result;
}

Value dataOf(const std::string& text) {
    try {
        Value data = rt::json::parse(unescaped(text, ";/?:@&=+$,#"));
        if (data.isMap()) return data;
    } catch (const rt::Error&) {}
    logger<FacebookAppRequests>().warning("Failed to decode Facebook AppRequest JSON Data");
    return Value::map();
}

Date createdOf(const std::string& text) {  // 2015-03-04T12:30:00+0000
    return DateUtils::getISO8601Date(text.substr(0, text.find('+')) + "Z");
}

Ref<Q9ViralActionVO> parseRequest(const Value& request, const std::vector<std::string>& followed) {
    const String id = request["id"].toText(), sender = request["from"]["id"].toText();
    const std::string& data = request["data"].text();
    if (StringUtils::isEmpty(sender) || StringUtils::isEmpty(data)) return {};
    auto action = rt::make<Q9ViralActionVO>();
    action->requestId = id;
    action->senderPlatformId = sender;
    action->createdDate = createdOf(request["created_time"].text());
    action->status = std::count(followed.begin(), followed.end(), id.substr(0, id.find('_')))
                         ? Q9ViralActionStatus::CONVERTED
                         : Q9ViralActionStatus::CLEARED;
    action->data = dataOf(data);
    action->type = viralChannelFromString(action->data[Q9ViralActionVO::VIRAL_CHANNEL_TYPE_TAG].toText());
    return action;
}

}  // namespace

FacebookAppRequests::FacebookAppRequests(const Value& list, std::string_view followed) {
    const auto known = StringTools::split(unescaped(followed, ""), ',');
    for (const Value& request : list.items()) {
        if (auto action = parseRequest(request, known))
            readable.push_back(action);
        else if (const String id = request["id"].toText(); !id.empty())
            unreadable.push_back(id);
    }
}

}  // namespace kelo
