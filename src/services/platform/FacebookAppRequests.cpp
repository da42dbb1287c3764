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

// Complaints name the request. Its data may hold the token of a gift.
Value dataOf(const Value& request) {
    std::string fault = "no map";
    try {
        Value data = rt::json::parse(unescaped(request["data"].text(), ";/?:@&=+$,#"));
        if (data.isMap()) return data;
    } catch (const rt::Error& error) { fault = error.what(); }
    logger<FacebookAppRequests>().warning(
        "Failed to decode Facebook AppRequest JSON Data: " + request["id"].toText() + " :: " + fault);
    return Value::map();
}

Date createdOf(const std::string& text) {  // 2015-03-04T12:30:00+0000
    return DateUtils::getISO8601Date(text.substr(0, text.find('+')) + "Z");
}

const char* faultIn(const Value& request) {
    if (request["from"].isAbsent()) return "Missing `from` property";
    if (StringUtils::isEmpty(request["from"]["id"].toText())) return "Empty `from.id` property";
    return StringUtils::isEmpty(request["data"].text()) ? "Empty `data` property" : nullptr;
}

Ref<Q9ViralActionVO> parseRequest(const Value& request, const std::vector<std::string>& followed) {
    const String id = request["id"].toText();
    auto action = rt::make<Q9ViralActionVO>();
    action->requestId = id;
    action->senderPlatformId = request["from"]["id"].toText();
    action->createdDate = createdOf(request["created_time"].text());
    action->status = std::count(followed.begin(), followed.end(), id.substr(0, id.find('_')))
                         ? Q9ViralActionStatus::CONVERTED
                         : Q9ViralActionStatus::CLEARED;
    action->data = dataOf(request);
    action->type = viralChannelFromString(action->data[Q9ViralActionVO::VIRAL_CHANNEL_TYPE_TAG].toText());
    return action;
}

}  // namespace

FacebookAppRequests::FacebookAppRequests(const Value& list, std::string_view followed) {
    const auto known = StringTools::split(unescaped(followed, ""), ',');
    for (const Value& request : list.items()) {
        const char* fault = faultIn(request);
        if (!fault) {
            readable.push_back(parseRequest(request, known));
            continue;
        }
        const String id = request["id"].toText();
        logger<FacebookAppRequests>().warning("Failed to parse AppRequest: " + (fault + (" -- " + id)));
        if (!id.empty()) unreadable.push_back(id);
    }
}

}  // namespace kelo
