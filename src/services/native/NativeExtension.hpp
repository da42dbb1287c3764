#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/native/NativeContext.hpp"

// The app's side of the device's native extensions. Each extension has a wrapper, a subclass of NativeExtension,
// whose functions call() the native ones by name. What the device reports later (a status) becomes an event, which
// most wrappers look up in a table of StatusRows.

namespace kelo {

class NativeExtension : public rt::Object {
public:
    void init() override;

    rt::Events events;  // what the device reports

protected:
    explicit NativeExtension(std::string_view id) : NativeExtension(id, id) {}
    NativeExtension(std::string_view id, std::string_view type);

    // When the device has no such extension, the answer is absent and reads as none, 0 or false.
    Value call(std::string_view function, std::vector<Value> arguments = {}) const;
    bool isTrue(std::string_view function, std::vector<Value> arguments = {}) const;

    // The event for a status of the device, or null to ignore it.
    virtual Ref<rt::Event> eventOf(const rt::StatusEvent&) const { return {}; }
    // Doesn't use the app's log, since one of its targets writes through an extension.
    static void trace(const std::string& line);

    const Ref<rt::NativeContext> _context;  // null when the device has no such extension
    bool _isVerbose = false;                // prints the name of each call and event

private:
    void hear(rt::StatusEvent& status);
};

// An event of an extension. `extraparam` is the code that the device sent, unless its type says otherwise.
template <class S>
struct ExtensionEvent : rt::Event {
    using Subtype = S;
    ExtensionEvent(std::string_view type, Subtype subtype, Value extraparam = {})
        : Event(std::string(type)), subtype(subtype), extraparam(std::move(extraparam)) {}

    const Subtype subtype;
    const Value extraparam;
};

// All levels and codes of an extension begin with the same text, its family, which the tables leave out. Without
// that beginning the result is empty.
std::string_view withoutFamily(std::string_view word, std::string_view family);

// A status with this level and code becomes an event with this type and subtype.
template <class E>
struct StatusRow {
    std::string_view level, type;
    std::optional<typename E::Subtype> subtype = {};  // none: subtypeOf() the code
    std::string_view code = {};                       // empty: any
};

template <class E>
typename E::Subtype subtypeOf(std::string_view code) {
    if constexpr (requires { E::SUBTYPE_ERROR_NOT_ALLOWED; })
        if (code.find("ERROR_NOT_ALLOWED") != code.npos) return E::SUBTYPE_ERROR_NOT_ALLOWED;
    if (code.find("ERROR") != code.npos) return E::SUBTYPE_ERROR;
    return code.find("PROGRESS") != code.npos ? E::SUBTYPE_PROGRESS : E::SUBTYPE_SUCCESS;
}

template <class E, std::size_t N>
Ref<E> translated(const StatusRow<E> (&rows)[N], std::string_view family, const rt::StatusEvent& status) {
    const std::string_view level = withoutFamily(status.level, family),
                           code = withoutFamily(status.code, family);
    for (const StatusRow<E>& row : rows)
        if (row.level == level && (row.code.empty() || row.code == code))
            return rt::make<E>(row.type, row.subtype ? *row.subtype : subtypeOf<E>(status.code), status.code);
    return {};
}

}  // namespace kelo
