/*
 * Checks which text key an error leads to on each system, and what an error says about itself. The
 * key depends on the code and on the class of the error. The constants in JollyreelErrors serve as
 * templates: raise makes a separate error from them each time, dated by the clock of the World.
 */
#include "common/errors/ErrorMessages.hpp"

#include "common/errors/JollyreelErrors.hpp"
#include "kit/World.hpp"

using namespace kelo;
using rt::make;
using rt::Ref;

TEST(ErrorMessages, AreChosenByCode) {
    kit::World world;
    struct Case {
        Ref<Q9Error> error;
        std::string_view android, ios;
    };
    // No error and an unknown code such as 5 share the general key. Only the last case differs
    // between the systems: for 460 Android names the changed password, while iOS points to the
    // settings.
    const Case cases[] = {
        {nullptr, "_errorTryAgain", "_errorTryAgain"},
        {make<Q9Error>(5u), "_errorTryAgain", "_errorTryAgain"},
        {make<Q9Error>(9103u, "late"), "_fatalErrorService", "_fatalErrorService"},
        {make<Q9Error>(2032u, "no network"), "_fatalErrorServiceConnection", "_fatalErrorServiceConnection"},
        {make<Q9Error>(12261u), "_errorPaymentMessage", "_errorPaymentMessage"},
        {make<Q9Error>(1018u), "_errorMaxGuestModeMergesReached", "_errorMaxGuestModeMergesReached"},
        {make<FacebookGraphError>(1u), "_facebookErrorTemporaryIssue", "_facebookErrorTemporaryIssue"},
        {make<FacebookGraphError>(190u), "_facebookErrorGenericIssue", "_facebookErrorGenericIssue"},
        {make<FacebookGraphError>(460u), "_facebookErrorPasswordChanged", "_facebookAuthoriseInSettings"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(MobileErrorMessages::getKeyForError(each.error.get(), DeviceOS::ANDROID), each.android);
        EXPECT_EQ(MobileErrorMessages::getKeyForError(each.error.get(), DeviceOS::IOS), each.ios);
    }
}

TEST(Errors, EachRaiseHasItsOwnDetailsAndDate) {
    kit::World world;
    const auto& gone = JollyreelErrors::GIFT_SLOT_DOES_NOT_EXIST;
    const auto first = gone.raise("first");
    // Moves the clock by exactly the second that the dates must differ by.
    world.run(1_s);
    const auto second = gone.raise("second");
    // Read only after the second raise, so details kept in the shared constant would show up here
    // as "second".
    EXPECT_EQ(first->toString(), "[#14931]: Gifted slot does not exist || first");
    EXPECT_EQ(second->toString(), "[#14931]: Gifted slot does not exist || second");
    EXPECT_EQ(second->date(), first->date() + 1_s);
    // Without details the separator is left out as well.
    EXPECT_EQ(gone.raise()->toString(), "[#14931]: Gifted slot does not exist");
    // A missing response still gives an error object, with code 0.
    EXPECT_EQ(Q9Error::fromResponse(nullptr)->toString(), "[#0]: Null Response");
}
