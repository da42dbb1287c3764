/*
 * Writes log lines and masks secrets in texts meant for them. log() passes a line to `s_target`
 * or, when that is null, to printLine(). Neither masks anything, so the caller applies quoted()
 * first; it copies a text word by word and uses namesSecret() and valueBehind() to find what to
 * hide.
 */
#include "runtime/object/Log.hpp"

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>
#include <ctime>

#include "runtime/value/String.hpp"

namespace rt {

namespace {

LogTarget s_target = nullptr;

constexpr std::size_t QUOTED_LENGTH = 500;
// Whoever knows a guest's profile id can sign in as that guest. What is sent about a player contains it.
constexpr std::array<std::string_view, 12> SECRET_WORDS{"token",  "jws",        "password", "session",
                                                        "signed", "secret",     "email",    "e-mail",
                                                        "e_mail", "credential", "player",   "profileid"};

// The dot and hyphen count, so that "e-mail" is tested as one word. The cast is needed because
// isalnum() is undefined for most negative values.
bool isWordLetter(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-' || c == '.';
}

// A match anywhere in the name is enough: "accessToken" becomes "accesstoken", which contains
// "token".
bool namesSecret(std::string_view name) {
    const std::string lower = lowerCase(name);
    return std::any_of(SECRET_WORDS.begin(), SECRET_WORDS.end(),
                       [&](auto word) { return lower.find(word) != lower.npos; });
}

// The begin and end of the value in a `"name": value` or `name=value` pair whose name ends at `at`. An empty range
// means that there is no such pair.
std::pair<std::size_t, std::size_t> valueBehind(std::string_view text, std::size_t at) {
    auto skip = [&](std::string_view what) { at = std::min(text.find_first_not_of(what, at), text.size()); };
    skip("\"' ");
    if (at == text.size() || (text[at] != '=' && text[at] != ':')) return {at, at};
    ++at;
    skip(" ");
    if (at == text.size()) return {at, at};
    std::string_view end = "&,;}]) \n<#";
    // In `"token": "ab"` the name ends at 6 and the value's opening quote is at 9, so the range is
    // 10 to 12. A quoted value may contain the characters that end an unquoted one.
    if (text[at] == '"' || text[at] == '\'') end = text.substr(at++, 1);
    std::size_t stop = at;
    while (stop < text.size() && end.find(text[stop]) == end.npos) stop += text[stop] == '\\' ? 2 : 1;
    // A backslash skips the character after it, so an escaped quote doesn't end the value. As the
    // last character it leads one past the end, hence the min().
    return {at, std::min(stop, text.size())};
}

}  // namespace

std::string_view labelOf(Level level) {
    switch (level) {
        case Level::critical: return "CRITICAL";
        case Level::error: return "ERROR";
        case Level::warning: return "WARNING";
        case Level::info: return "INFO";
        case Level::debug: return "DEBUG";
    }
    return {};
}

void log(Level level, std::string_view name, std::string_view text) {
    s_target ? s_target(level, name, text) : printLine(labelOf(level), name, text);
}

void printLine(std::string_view label, std::string_view name, std::string_view text) {
    std::timespec now;
    std::timespec_get(&now, TIME_UTC);
    std::tm local;
    localtime_r(&now.tv_sec, &local);
    // strftime() also writes a null, which lands on the string's own terminator.
    std::string line(8, '\0');  // hh:mm:ss
    std::strftime(line.data(), line.size() + 1, "%T", &local);
    line.append(" ").append(label).append(" ").append(name).append(": ").append(text).append("\n");
    std::fputs(line.c_str(), stderr);
}

void setLogTarget(LogTarget target) {
    s_target = target;
}

std::string quoted(std::string_view text) {
    std::string result;
    // The limit counts the masked output. The last piece may exceed it, so the result is cut once
    // more at the end.
    for (std::size_t at = 0; at < text.size() && result.size() < QUOTED_LENGTH;) {
        if (!isWordLetter(text[at])) {
            result += text[at++];
            continue;
        }
        std::size_t end = at;
        while (end < text.size() && isWordLetter(text[end])) ++end;
        std::string_view word = text.substr(at, end - at);
        result += word;
        at = end;
        if (!namesSecret(word)) continue;
        auto [from, to] = valueBehind(text, end);
        if (from == to) continue;
        // The separator is kept: `token=abc&x=1` becomes `token=[secret]&x=1`.
        result.append(text.substr(end, from - end)).append("[secret]");
        at = to;
    }
    if (result.size() > QUOTED_LENGTH) result.resize(QUOTED_LENGTH);
    return result;
}

}  // namespace rt
