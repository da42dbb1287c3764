#include "Skin.hpp"

namespace assetc {

Json forLayout(const Json& value, const std::string& layout) {
    if (value.is_object() && value.size() == 2 && value.contains("phone") && value.contains("tablet")) {
        return forLayout(value.at(layout), layout);
    }
    Json result = value;
    if (value.is_structured()) {
        for (auto& [key, member] : result.items()) member = forLayout(member, layout);
    }
    return result;
}

}  // namespace assetc
