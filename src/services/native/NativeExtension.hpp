#pragma once
#include "common/contracts/Envelope.hpp"
#include "runtime/native/NativeContext.hpp"

// The app's side of the device's extensions. A wrapper says each operation in one line: the function, its arguments in
// their order, and how the answer is read. What the device reports comes as an event, by a table of the wrapper's.

namespace kelo {

class NativeExtension : public rt::Object {
public:
    void init() override;

    rt::Events events;  // what the device reports

protected:
    explicit NativeExtension(std::string_view id) : NativeExtension(id, id) {}
    NativeExtension(std::string_view id, std::string_view type);

    // Absent when the device has no such extension, so that every answer reads as none, 0 or false.
    Value call(std::string_view function, std::vector<Value> arguments = {}) const;
    bool isTrue(std::string_view function, std::vector<Value> arguments = {}) const;

    virtual Ref<rt::Event> eventOf(const rt::StatusEvent&) const { return {}; }

    const Ref<rt::NativeContext> _context;  // none: the device has no such extension
    bool _isVerbose = false;                // names each call and event in the debug output

private:
    void hear(rt::StatusEvent& status);
};

// An event of an extension. Its parameter is the code that the device sent, unless the type says otherwise.
template <class S>
struct ExtensionEvent : rt::Event {
    using Subtype = S;
    ExtensionEvent(std::string_view type, Subtype subtype, Value extraparam = {})
        : Event(std::string(type)), subtype(subtype), extraparam(std::move(extraparam)) {}

    const Subtype subtype;
    const Value extraparam;
};

// The words of a device begin with the name of their family. Tables leave it out.
std::string_view withoutFamily(std::string_view word, std::string_view family);

// What a status means to the app.
template <class E>
struct StatusRow {
    std::string_view level, type;
    std::optional<typename E::Subtype> subtype = {};  // none: the code tells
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
