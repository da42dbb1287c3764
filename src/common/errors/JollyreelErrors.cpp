/*
 * Defines the table of the app's own error codes together with their English texts. Each constant
 * is built by entry, which adds up one value from each enumeration and a serial number, so a code
 * can be read back digit by digit. The result always has five digits, from 11001 to 18999 while
 * the serial is 1 to 9, which keeps it clear of the codes in Q9Error::Code. Other code, such as
 * the choice of error messages, compares against the code of an entry, so changing an argument
 * changes what is matched there.
 */
#include "common/errors/JollyreelErrors.hpp"

namespace kelo {

namespace {

// A code is the sum of one number from each enumeration, with a serial number as its last digit.
enum Area { IN_CORE = 10000 };
// Fills the thousands digit. There is no zero value, so the smallest sum with IN_CORE is 11000. A
// ninth kind could take 9000, but a tenth would carry into the digit of the area.
enum Kind {
    INTERNAL_ERROR = 1000,
    SERVICE_INVOKING_ERROR = 2000,
    URL_REQUEST_ERROR = 3000,
    FUNCTION_RETURN = 4000,
    NOTIFICATION_OBJECT = 5000,
    NET_CONNECTION = 6000,
    UNEXPECTED_PARAMETER = 7000,
    PROPERTY_REFERENCE = 8000
};
// Fills the hundreds digit. UNKNOWN adds nothing, so a code such as 11011 shows a 0 there. The
// values 400, 500 and 800 are not in use.
enum Detail {
    UNKNOWN = 0,
    IO_OR_SECURITY_ERROR = 100,
    UNEXPECTED_VALUE = 200,
    NULL_VALUE = 300,
    NOT_POSITIVE = 600,
    PARSE_OR_SERIALIZE_ERROR = 700,
    DOES_NOT_CONTAIN_EXPECTED_INSTANCE = 900
};
// Fills the tens digit, and all ten values are taken. An eleventh feature at 100 would look like
// OF_TRACKING with IO_OR_SECURITY_ERROR, so it would need a new scheme.
enum Feature {
    OF_TRACKING = 0,
    OF_SYSTEM = 10,
    OF_DAILYSPIN = 20,
    OF_GIFTS = 30,
    OF_GAME = 40,
    OF_SOCIAL = 50,
    OF_PAYMENTS = 60,
    OF_ACHIEVEMENTS = 70,
    OF_TOURNAMENT = 80,
    OF_MAIN_UI = 90
};

// The enumerations are separate types, so swapping two of them in a call does not compile. The
// serial is a plain int and goes unchecked: it has to stay between 1 and 9, as a 10 would carry
// into the feature digit. It also has to be unique among entries with the same kind, detail and
// feature, or two errors would share a code.
constexpr CodedError entry(Kind kind, Detail detail, Feature feature, int serial, const char* text) {
    return {unsigned(IN_CORE) + kind + detail + feature + serial, text};
}

}  // namespace

using Errors = JollyreelErrors;

// 10000 + 2000 + 600 + 0 + 1 gives 12601. The 0 in the tens digit is OF_TRACKING, not a missing
// feature.
Errors::Entry Errors::DASH_BOARD_CALL_FAILED =
    entry(SERVICE_INVOKING_ERROR, NOT_POSITIVE, OF_TRACKING, 1, "Dashboard call failed");
Errors::Entry Errors::FAIL_READ_JSON_COKKIE =
    entry(INTERNAL_ERROR, UNKNOWN, OF_SYSTEM, 1, "Failed to read JSON encoded Cookie");
// Shares kind, detail and feature with the entry above, so the serial moves on to 2: 11011 is the
// failed read and 11012 the failed write.
Errors::Entry Errors::FAIL_WRITE_JSON_COKKIE =
    entry(INTERNAL_ERROR, UNKNOWN, OF_SYSTEM, 2, "Failed to write JSON encoded Cookie");
Errors::Entry Errors::INVALIDATE_SESSION_TIME =
    entry(NET_CONNECTION, UNEXPECTED_VALUE, OF_SYSTEM, 1, "Invalid Session Time!");
Errors::Entry Errors::ERROR_LOAD_SOUND =
    entry(URL_REQUEST_ERROR, IO_OR_SECURITY_ERROR, OF_SYSTEM, 1, "Error load sound");
// Continues the serials of the two cookie entries, which have the same three categories, and
// becomes 11013. Entries that share a series need not stand next to each other, so search the
// whole file before choosing a number.
Errors::Entry Errors::UNABLE_TO_RETRIEVE_SOUND_WITH_LINKAGEID =
    entry(INTERNAL_ERROR, UNKNOWN, OF_SYSTEM, 3, "Failed to retrieve loop sound linkageId");
// Serial 1 again, because the kind differs from the entry above: 12011 against 11013.
Errors::Entry Errors::RESULT_CLASS_ISNT_REGISTERED =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_SYSTEM, 1, "No Result Object supplied in ServiceDelegate!");
Errors::Entry Errors::FAIL_TO_LOAD_LOOP_SOUND =
    entry(URL_REQUEST_ERROR, IO_OR_SECURITY_ERROR, OF_SYSTEM, 2, "Failed to load loop sounds");
Errors::Entry Errors::DAILY_SPIN_LAST_OUT_COME =
    entry(PROPERTY_REFERENCE, NULL_VALUE, OF_DAILYSPIN, 1,
          "Expected DailySpinOutcome to be present!  I don't know what to award to the Player!");
// Differs from the entry above in the detail alone, NOT_POSITIVE in place of NULL_VALUE, so both
// can have serial 1: 18621 and 18321.
Errors::Entry Errors::LIKE_APP_FOR_LATE_FAN =
    entry(PROPERTY_REFERENCE, NOT_POSITIVE, OF_DAILYSPIN, 1,
          "LikeApplicationForLateFanBonusCommand: No DailySpin present");
Errors::Entry Errors::UNABLE_TO_PURCHASE_DAILY_SPIN =
    entry(FUNCTION_RETURN, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_DAILYSPIN, 1,
          "Player can not purchase a Daily Spin");
Errors::Entry Errors::FAIL_TO_CREATE_OPENGIFT_DETAIL =
    entry(INTERNAL_ERROR, UNKNOWN, OF_GIFTS, 1, "Failed to create OpenGiftDetails");
Errors::Entry Errors::UNABLE_TO_SAVE_OPENGIFT =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_GIFTS, 1, "Unable to save updated Open Gift Incentive states");
Errors::Entry Errors::GIFT_SLOT_DOES_NOT_EXIST =
    entry(FUNCTION_RETURN, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_GIFTS, 1, "Gifted slot does not exist");
// Second in the series of UNABLE_TO_SAVE_OPENGIFT: 12031 and 12032.
Errors::Entry Errors::UNABLE_CLAIM_GIFT_FOR_HANDSET_APP = entry(
    SERVICE_INVOKING_ERROR, UNKNOWN, OF_GIFTS, 2, "Claim the first time launch handset app gift failed");
// Second after GIFT_SLOT_DOES_NOT_EXIST, which makes 14932.
Errors::Entry Errors::FAIL_UPDATING_OPEN_GIFT_STATE =
    entry(FUNCTION_RETURN, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_GIFTS, 2,
          "Trying to update an Open Gift Incentive that does not exist");
Errors::Entry Errors::UNABLE_ENCODING_OPEN_GIFT_IN_JSON =
    entry(INTERNAL_ERROR, PARSE_OR_SERIALIZE_ERROR, OF_GIFTS, 1,
          "Unable to JSon encode the Players Open Gift Incentive States");
// The same kind and feature as the JSON entry above, but 900 in place of 700 gives 11931 instead
// of 11731.
Errors::Entry Errors::NO_DIRECT_GIFTS_AVAILABLE =
    entry(INTERNAL_ERROR, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_GIFTS, 1,
          "No DirectGifts available to be claimed");
Errors::Entry Errors::FAIL_TO_CALCULATE_WAGER_SIZE =
    entry(INTERNAL_ERROR, UNKNOWN, OF_GAME, 1, "Failed to calculate WagerSize");
Errors::Entry Errors::ERROR_MEDIA_GAME_RESULT =
    entry(INTERNAL_ERROR, UNKNOWN, OF_GAME, 2, "Error whilst delivering MediaGame result to Module");
Errors::Entry Errors::NO_MEDIA_GAME_REGISTERED = entry(FUNCTION_RETURN, DOES_NOT_CONTAIN_EXPECTED_INSTANCE,
                                                       OF_GAME, 1, "No MediaGame registered on the client");
Errors::Entry Errors::FAIL_DECODE_MEDIAGAME_PARAMS =
    entry(INTERNAL_ERROR, PARSE_OR_SERIALIZE_ERROR, OF_GAME, 1, "Failed to decode MediaGame JSON Params");
Errors::Entry Errors::NULL_LAST_SPIN_RESULT =
    entry(PROPERTY_REFERENCE, NULL_VALUE, OF_GAME, 1,
          "HandleSlotSpinComplete command was invoked but SlotModuleProxy.lastSpinResult is null!");
// The three balance entries form one series, 17241 to 17243, so the last digit alone tells a NaN
// from a negative balance and from a negative operand.
Errors::Entry Errors::ASSIGN_NAN_TO_BALLANCE =
    entry(UNEXPECTED_PARAMETER, UNEXPECTED_VALUE, OF_GAME, 1, "Refusing to set balance to Number.NaN");
Errors::Entry Errors::ASSIGN_NEGATIVE_TO_BALLANCE =
    entry(UNEXPECTED_PARAMETER, UNEXPECTED_VALUE, OF_GAME, 2, "Refusing to set balance to a negative value");
Errors::Entry Errors::OPERATE_NAGATIVE_TO_BALLANCE =
    entry(UNEXPECTED_PARAMETER, UNEXPECTED_VALUE, OF_GAME, 3,
          "Refusing to operation a negative value from the Balance");
// Follows NULL_LAST_SPIN_RESULT, 18341, in the same series although the balance entries stand
// between them, hence serial 2 and code 18342.
Errors::Entry Errors::FAIL_TO_GET_ACTIVE_SLOT_ERROR =
    entry(PROPERTY_REFERENCE, NULL_VALUE, OF_GAME, 2, "Active slot is null when being referenced");
// The only entry of kind NOTIFICATION_OBJECT: 10000 + 5000 + 900 + 50 + 1 is 15951.
Errors::Entry Errors::CHAT_PLAYERPROFILE_NO_ID_CONTAINS =
    entry(NOTIFICATION_OBJECT, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_SOCIAL, 1,
          "ChatPlayerProfile has no corvaneProfileId");
Errors::Entry Errors::FAIL_TO_SEND_COINS =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_SOCIAL, 1, "Failed to send coins");
Errors::Entry Errors::FAIL_TO_SEND_OPEN_GIFTS =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_SOCIAL, 2, "Failed to send open gift");
Errors::Entry Errors::FAIL_TO_SEND_SLOT_TOKEN_GIFT =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_SOCIAL, 3, "Failed to send SlotTokenGift");
Errors::Entry Errors::FAIL_LOADING_CHAT_CLIENT =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_SOCIAL, 4, "Failed to load chat client");
// Begins a new series at 12151, since the detail is no longer UNKNOWN as in the four entries
// above, which run from 12051 to 12054.
Errors::Entry Errors::CHAT_SOCKET_IO_ERROR =
    entry(SERVICE_INVOKING_ERROR, IO_OR_SECURITY_ERROR, OF_SOCIAL, 1, "ChatSocket IOError");
Errors::Entry Errors::CHAT_SOCKET_SECURITY_ERROR =
    entry(SERVICE_INVOKING_ERROR, IO_OR_SECURITY_ERROR, OF_SOCIAL, 2, "ChatSocket SecurityError");
Errors::Entry Errors::UNABLE_LOAD_PAYMENTDATA =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_PAYMENTS, 1,
          "Unable to load primary PaymentsData and failed to load fallback PaymentsData");
Errors::Entry Errors::UNABLE_RETRIEVE_PAYMENT_OFFER =
    entry(INTERNAL_ERROR, UNKNOWN, OF_PAYMENTS, 1, "Unable to retrieve PaymentOption");
// MobileErrorMessages::getKeyForError tests for this code, 12261, to show the payment message. It
// reads the code from this entry, so the two stay in step when the categories change.
Errors::Entry Errors::PROFILE_NOT_UPDATED_AFTER_PURCHASE =
    entry(SERVICE_INVOKING_ERROR, UNEXPECTED_VALUE, OF_PAYMENTS, 1,
          "Profile has not updated to reflect users purchase");
Errors::Entry Errors::FAIL_TO_LOOK_UP_ACHIEVEMENT_BY_ID =
    entry(FUNCTION_RETURN, DOES_NOT_CONTAIN_EXPECTED_INSTANCE, OF_ACHIEVEMENTS, 1,
          "Failed to lookup AchievementId");
Errors::Entry Errors::GAME_MODE_ISNT_TOURNAMENT =
    entry(PROPERTY_REFERENCE, UNEXPECTED_VALUE, OF_TOURNAMENT, 1,
          "SlotEngine expected to be in tournament mode but not.");
Errors::Entry Errors::FAIL_TO_SERIALIZE_TOURNAMENT_RESULT_MAP = entry(
    INTERNAL_ERROR, PARSE_OR_SERIALIZE_ERROR, OF_TOURNAMENT, 1, "Failed to serialize TournamentResultsMap");
// Follows the serialising entry in one series, 11781 and 11782, as the detail covers both parsing
// and serialising.
Errors::Entry Errors::FAIL_TO_DESERIALIZE_ENTER_TOURNAMENT_DETAILS =
    entry(INTERNAL_ERROR, PARSE_OR_SERIALIZE_ERROR, OF_TOURNAMENT, 2,
          "Failed to deserialzied EnteredTournamentDetails");
Errors::Entry Errors::INVALIDATE_ASSIGNMENT_OF_TOUNAMENT_PLAYER_STATE =
    entry(UNEXPECTED_PARAMETER, UNEXPECTED_VALUE, OF_TOURNAMENT, 1,
          "Refusing to assign invalidate value to attribute.");
Errors::Entry Errors::FAIL_FETCHING_TOURNAMENT_RESULT =
    entry(SERVICE_INVOKING_ERROR, UNKNOWN, OF_TOURNAMENT, 1, "Failed to fetch TournamentResult");
Errors::Entry Errors::REFUSE_REREGISTER_TOURNAMENT =
    entry(FUNCTION_RETURN, UNEXPECTED_VALUE, OF_TOURNAMENT, 1,
          "TournamentState is already registered - Refusing to re-register");
// 10000 + 1000 + 0 + 90 + 1 is 11091, with UNKNOWN as the zero in the hundreds digit.
Errors::Entry Errors::CANT_CREATE_LEADERBOARD_BITMAP =
    entry(INTERNAL_ERROR, UNKNOWN, OF_MAIN_UI, 1, "Failed to create Leaderboard Bitmap");

}  // namespace kelo
