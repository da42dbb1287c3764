#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// An absolute place in the file system, free of "." and "..". Names from outside (slot ids, versions, what archives
// hold) join it through these two doors only, since such folders are later deleted with all they hold.
class Path {
public:
    Path() = default;
    explicit Path(std::string_view absolute);  // throws when it is not

    static std::string_view segment(std::string_view name);  // throws unless it is a plain name
    Path operator/(std::string_view name) const { return Path(*this, segment(name)); }
    std::optional<Path> below(
        std::string_view relative) const;  // "a/b c.png"; none when it might lead elsewhere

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
