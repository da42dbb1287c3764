#include "services/network/ErrorDetails.hpp"

#include "runtime/object/Error.hpp"

namespace kelo {

namespace {

ErrorDetails describe(const std::exception& error) {
    std::string type = rt::readableName(typeid(error).name());
    std::size_t colons = type.rfind("::");
    return {.name = colons == type.npos ? type : type.substr(colons + 2),
            .type = type,
            .message = error.what(),
            .stack = rt::stackOf(error)};
}

}  // namespace

std::optional<ErrorDetails> detailsOf(const std::exception_ptr& thrown) {
    try {
        std::rethrow_exception(thrown);
    } catch (const rt::Error& error) {
        ErrorDetails details = describe(error);
        details.code = error.id;
        return details;
    } catch (const std::exception& error) { return describe(error); } catch (...) {
        return {};
    }
}

}  // namespace kelo
