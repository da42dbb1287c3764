#pragma once
#include <bitset>

#include "runtime/core/Core.hpp"

namespace kelo {

enum class Feature { CHAT, TOURNAMENTS, TUNE, PLUS_MODE, FAVOURITES };

// Which optional features are on. A feature that was never set is off. The app sets these switches, but nothing
// reads them yet, since it has no chat and no tournaments.
class FeaturesProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "FeaturesProxy";
    void setEnabled(Feature feature, bool on) { _enabled.set(std::size_t(feature), on); }
    bool getEnabled(Feature feature) const { return _enabled.test(std::size_t(feature)); }

private:
    std::bitset<8> _enabled;
};

}  // namespace kelo
