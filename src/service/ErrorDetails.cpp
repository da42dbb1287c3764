/*
 * Turns a caught exception into plain details: any std::exception gives its type and message,
 * rt::Error also its stack and code, and anything else nothing.
 */
#include "service/ErrorDetails.hpp"

#include "runtime/object/Error.hpp"

namespace kelo {

namespace {

ErrorDetails describe(const std::exception& error) {
    std::string type = rt::readableName(typeid(error).name());
    // "rt::Error" gets the name "Error".
    std::size_t space = type.rfind("::");
    return {
        .name = space == type.npos ? type : type.substr(space + 2), .type = type, .message = error.what()};
}

}  // namespace

// The pointer must not be null. rt::Error is caught first, because the general handler would take
// it too.
std::optional<ErrorDetails> detailsOf(const std::exception_ptr& thrown) {
    try {
        std::rethrow_exception(thrown);
    } catch (const rt::Error& error) {
        ErrorDetails details = describe(error);
        details.stack = error.stack();
        details.code = error.id;
        return details;
    } catch (const std::exception& error) { return describe(error); } catch (...) {
        return {};
    }
}

}  // namespace kelo
