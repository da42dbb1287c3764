#include "runtime/file/Path.hpp"

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "runtime/object/Error.hpp"

namespace rt {

namespace {

constexpr std::size_t LONGEST_NAME = 100;

bool isPlain(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '-' || c == '_';
}

bool isDots(std::string_view name) {
    return name == "." || name == "..";
}

}  // namespace

Path::Path(std::string_view absolute) {
    std::filesystem::path path = std::filesystem::path(absolute).lexically_normal();
    if (!path.is_absolute()) fail(0, "Not an absolute path: " + std::string(absolute));
    _text = path.string();
    if (_text.size() > 1 && _text.ends_with('/')) _text.pop_back();
}

Path::Path(const Path& folder, std::string_view relative)
    : _text(folder._text + '/' + std::string(relative)) {}

std::string_view Path::segment(std::string_view name) {
    if (name.empty() || name.size() > LONGEST_NAME || isDots(name) ||
        !std::all_of(name.begin(), name.end(), isPlain))
        fail(0, "Not a name for a file: " + std::string(name.substr(0, LONGEST_NAME)));
    return name;
}

std::optional<Path> Path::below(std::string_view relative) const {
    if (relative.find_first_of(std::string_view("\\\0", 2)) != relative.npos) return {};
    if (relative.size() > 1 && relative[1] == ':') return {};  // a drive, as in "C:"
    for (std::size_t at = 0; at <= relative.size();) {
        std::size_t end = std::min(relative.find('/', at), relative.size());
        std::string_view name = relative.substr(at, end - at);
        if (name.empty() || isDots(name)) return {};
        at = end + 1;
    }
    return Path(*this, relative);
}

std::string_view Path::name() const {
    return std::string_view(_text).substr(_text.rfind('/') + 1);
}

Path Path::parent() const {
    return Path(_text.substr(0, std::max<std::size_t>(_text.rfind('/'), 1)));
}

bool Path::isBelow(const Path& folder) const {
    return _text.size() > folder._text.size() && _text.starts_with(folder._text) &&
           _text[folder._text.size()] == '/';
}

}  // namespace rt
