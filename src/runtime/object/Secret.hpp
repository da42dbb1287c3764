#pragma once
#include <string>
#include <string_view>

namespace rt {

// A password, token or key: prints as "[secret]" and is wiped when freed. reveal() is the one way to read it.
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string_view text) : _text(text) {}
    Secret(const Secret&) = default;
    Secret(Secret&& other) noexcept;
    Secret& operator=(Secret other) noexcept;
    ~Secret() { wipe(); }

    const std::string& reveal() const { return _text; }
    bool empty() const { return _text.empty(); }
    bool operator==(const Secret& other) const;

private:
    void wipe();
    std::string _text;
};

std::ostream& operator<<(std::ostream& out, const Secret&);

}  // namespace rt
