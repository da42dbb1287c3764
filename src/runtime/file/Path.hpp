#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// An absolute path without "." and "..". Names from outside (slot ids, versions, entries of archives) can only be
// added by operator/ and below(), which refuse names that lead elsewhere. This matters because whole folders are
// later deleted by such paths.
class Path {
public:
    Path() = default;
    explicit Path(std::string_view absolute);  // throws when the path is relative

    static std::string_view segment(std::string_view name);  // throws unless it is a plain file name
    Path operator/(std::string_view name) const { return Path(*this, segment(name)); }
    // Adds a relative path such as "a/b c.png". None when it could lead out of this folder.
    std::optional<Path> below(std::string_view relative) const;

    const std::string& text() const { return _text; }
    const char* c_str() const { return _text.c_str(); }
    std::string_view name() const;
    Path parent() const;
    Path neighbour(std::string_view ending) const { return Path(_text + std::string(ending)); }
    bool isBelow(const Path& folder) const;

    auto operator<=>(const Path&) const = default;

private:
    Path(const Path& folder, std::string_view relative);

    std::string _text;
};

}  // namespace rt
