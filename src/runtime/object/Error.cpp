#include "runtime/object/Error.hpp"

#include <boost/core/demangle.hpp>
#include <boost/stacktrace.hpp>

namespace rt {

Error::Error(int id, const std::string& text) : std::runtime_error(text), id(id) {
    boost::stacktrace::safe_dump_to(_frames.data(), sizeof _frames);
}

std::string Error::stack() const {
    return to_string(boost::stacktrace::stacktrace::from_dump(_frames.data(), sizeof _frames));
}

void fail(int id, std::string_view text) {
    throw Error(id, std::string(text));
}

void failNull() {
    fail(error::NULL_REFERENCE, "null reference");
}

std::string readableName(const char* typeName) {
    return boost::core::demangle(typeName);
}

}  // namespace rt
