/*
 * Checks that a caught exception, whether from the standard library or from an empty Ref, can tell
 * the stack it was thrown from.
 */
#include "runtime/object/Error.hpp"

#include <gtest/gtest.h>

#include <optional>

#include "runtime/object/Object.hpp"

namespace {

struct Thing : rt::Object {
    int size = 0;
};

}  // namespace

TEST(ErrorTest, AnyExceptionTellsWhereItWasThrown) {
    const auto takeNothing = [] { return std::optional<int>().value(); };
    const auto useNothing = [] { return rt::Ref<Thing>()->size; };
    for (int (*mistake)() : {+takeNothing, +useNothing}) {
        try {
            mistake();
            FAIL();
        } catch (const std::exception& error) {
            EXPECT_NE(rt::stackOf(error).find("AnyExceptionTells"), std::string::npos) << rt::stackOf(error);
            // Asked while another exception is being handled, so the stack must belong to the
            // given object.
            EXPECT_EQ(rt::stackOf(std::runtime_error("never thrown")), "");
        }
    }
}
