#include "kit/Trail.hpp"

#include <regex>

#include "common/contracts/Q9Error.hpp"
#include "model/machines/Slots.hpp"
#include "runtime/record/Types.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/screen/ViewState.hpp"

namespace kit {

using namespace rt;

namespace {

std::string nameOf(const std::type_info& type) {
    static const std::regex noise(R"(\(anonymous namespace\)::|\b(kelo|rt|std)::|, std::allocator<.*> )");
    return std::regex_replace(readableName(type.name()), noise, "");
}

std::string textOf(const Value& value) {
    return inspect(value);
}
template <class T>
std::string textOf(const std::optional<T>& value) {
    return value ? textOf(*value) : "none";
}
std::string textOf(kelo::GameState state) {
    return std::string(valueOf(state));
}
std::string textOf(const Ref<kelo::IMobileSlotModel>& machine) {
    return machine ? machine->id() : "null";
}
std::string textOf(const Ref<kelo::Q9Error>& error) {
    return error ? error->text() : "null";
}
std::string textOf(const Ref<kelo::BaseSlotsOverlayMediator>& popUp) {
    return nameOf(typeid(*popUp->view));
}
std::string textOf(const Ref<kelo::BaseGrowlMediator>& toast) {
    return nameOf(typeid(*toast->view));
}

template <class... T>
std::string textOfOneOf(const std::any& body) {
    std::string text = nameOf(body.type());  // of any other type
    const auto read = [&](const auto* value) {
        if (value) text = textOf(*value);
    };
    (read(std::any_cast<T>(&body)), ...);
    return text;
}

std::string textOfBody(const std::any& body) {
    return textOfOneOf<bool, int, unsigned, double, std::string, std::optional<std::string>, Value,
                       kelo::GameState, Ref<kelo::IMobileSlotModel>, Ref<kelo::Q9Error>,
                       Ref<kelo::BaseSlotsOverlayMediator>, Ref<kelo::BaseGrowlMediator>>(body);
}

}  // namespace

Trail::Trail(std::ostream& out) : _out(out) {
    Core::s_watcher = [this](const Notification& notification, const Notifier* sender, const Object* hearer) {
        _out << std::string(2 * _running.size(), ' ');
        if (hearer) {
            _macros[hearer] = sender ? " of " + nameOf(*sender) : "";
            _out << kit::nameOf(typeid(*hearer));
        } else {
            _out << notification.name;
            if (notification.body.has_value()) _out << "(" << textOfBody(notification.body) << ")";
        }
        if (sender && (_running.empty() || _running.back() != sender))
            _out << (hearer ? " of " : " from ") << nameOf(*sender);
        _out << "\n";
        _running.push_back(hearer);
        return std::shared_ptr<void>(nullptr, [this](void*) { _running.pop_back(); });
    };
}

std::string Trail::nameOf(const Object& object) const {
    auto macro = _macros.find(&object);
    return kit::nameOf(typeid(object)) + (macro == _macros.end() ? "" : macro->second);
}

}  // namespace kit
