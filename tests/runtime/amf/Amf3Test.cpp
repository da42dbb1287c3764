/*
 * Checks how values and records turn into AMF3 bytes and back, and how envelopes carry them. The
 * fixture registers two record types, and the helpers build samples of them. Some tests write a
 * value and read the result, others give the reader bytes spelled out by hand. Broken or greedy
 * input has to end in an Error.
 */
#include "runtime/amf/Amf3.hpp"

#include <random>

#include "kit/World.hpp"
#include "runtime/amf/Envelope.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/record/Describe.hpp"

namespace shop {

using namespace rt;

struct Label : Object {
    String Key, Value;
};
struct Order : Object {
    int Number = 0;
    unsigned Count = 0;
    Real Price;
    bool Paid = false;
    Date Due;
    Secret Token;
    Ref<Label> First;
    List<Label> Labels;
    List<String> Notes;
    rt::Value Extra;
};
BOOST_DESCRIBE_STRUCT(Label, (), (Key, Value))
BOOST_DESCRIBE_STRUCT(Order, (), (Number, Count, Price, Paid, Due, Token, First, Labels, Notes, Extra))

}  // namespace shop

using namespace rt;
using shop::Label;
using shop::Order;

namespace {

struct Amf3Test : testing::Test {
    Amf3Test() {
        types().add<Label>();
        types().add<Order>();
        // Label travels as KeyValue, so that is the class name in the bytes below. Order gets no
        // other name and is found as Order.
        aliases().add<Label>("KeyValue");
        aliases().add<Order>();
    }
    kit::World world;
};

Ref<Label> label(const char* key, const char* value) {
    auto label = make<Label>();
    label->Key = key;
    label->Value = value;
    return label;
}

// Picks values at the edges: Count is too large for an int, First is the same record as Labels[0],
// and Notes holds both a missing text and an empty one, which must stay different.
Ref<Order> order() {
    auto order = make<Order>();
    order->Number = -1;
    order->Count = 3'000'000'000;
    order->Price = 0.5;
    order->Paid = true;
    order->Due = {1e9_s};
    order->Token = Secret("sesame");
    order->First = label("colour", "red");
    order->Labels = {order->First, label("colour", "blue"), nullptr};
    order->Notes = {"a", "b", nullptr, ""};
    order->Extra = Value::map({{"list", Value::list({1, 2.5, "x", Value()})}, {"none", nullptr}});
    return order;
}

}  // namespace

// In the first case 0x23 announces a class with two fixed fields (0x23 >> 4), and 0x11 a name of 8
// bytes (0x11 >> 1). Integers have 29 bits with sign, so (1 << 28) - 1 is the last one written as
// such and 1 << 28 becomes a double. The second "ab" is a reference to text 0, while the empty
// text is written out.
TEST_F(Amf3Test, GoldenBytes) {
    const std::pair<Value, const char*> cases[] = {
        {label("a", "b"),
         "0a23114b657956616c7565074b65790b56616c756506036106"
         "0362"},
        {Value::map(), "0a0b0101"},
        {Value::list(), "090101"},
        {-1, "04ffffffff"},
        {1 << 28, "0541b0000000000000"},
        {(1 << 28) - 1, "04bfffffff"},
        {127, "047f"},
        {128, "048100"},
        {16384, "04818000"},
        {2097152, "0480c08000"},
        {Value::list({"ab", "ab", ""}), "0907010605616206000601"},
        {Value(), "00"},
        {nullptr, "01"},
        {true, "03"},
        {Date{0_ms}, "08010000000000000000"},
        {Bytes{1, 2}, "0c050102"},
    };
    for (const auto& [value, bytes] : cases) {
        EXPECT_EQ(hex(amf3::write(value)), bytes);
        // Objects are compared only as bytes here; the next test reads records back field by
        // field.
        if (value.kind() == Value::Kind::object) continue;
        EXPECT_EQ(amf3::read(*fromHex(bytes)), value) << bytes;
    }
}

TEST_F(Amf3Test, RecordsComeBackEqual) {
    auto sent = order();
    auto read = amf3::read(amf3::write(sent)).as<Order>();
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Number, -1);
    EXPECT_EQ(read->Count, 3'000'000'000);
    EXPECT_EQ(read->Price, 0.5);
    EXPECT_TRUE(read->Paid);
    EXPECT_EQ(read->Due, sent->Due);
    EXPECT_EQ(read->Token.reveal(), "sesame");
    EXPECT_EQ(read->First, read->Labels[0]) << "one record, named twice";
    EXPECT_EQ(read->Labels[1]->Value, "blue");
    EXPECT_FALSE(read->Labels[2]);
    EXPECT_TRUE(read->Notes[2].isNone() && !read->Notes[3].isNone());
    EXPECT_EQ(read->Extra, sent->Extra);
}

TEST_F(Amf3Test, UnknownClassesAndFieldsDoNoHarm) {
    Value stranger = Value::map({{"Key", "k"}, {"Colour", "red"}});
    stranger.setClassName("Stranger");
    Value read = amf3::read(amf3::write(stranger));
    EXPECT_EQ(read.className(), "Stranger");
    EXPECT_EQ(read["Colour"], "red");

    // Under a registered name the same fields fill a Label: Colour has no place there and is
    // dropped, and Value, which was not sent, stays none.
    stranger.setClassName("KeyValue");
    auto known = amf3::read(amf3::write(stranger)).as<Label>();
    ASSERT_TRUE(known);
    EXPECT_EQ(known->Key, "k");
    EXPECT_TRUE(known->Value.isNone());
}

// The list of "09ffffffff01" claims 268435455 items. In the last case the class name is text 0 and
// Key is text 1, so the 02 that follows names Key a second time.
TEST_F(Amf3Test, DamagedDataEndInAnError) {
    const char* cases[] = {
        "",                                      // nothing
        "06",                                    // cut
        "0605",                                  // a text longer than the data
        "0600",                                  // a reference to a text that doesn't exist
        "0900",                                  // the same with a list
        "09ffffffff01",                          // more items than bytes
        "0affffffff",                            // more fields than bytes
        "0a07",                                  // a class that writes itself
        "12",                                    // an unknown marker
        "0a23114b657956616c7565",                // cut off in the class
        "0a23114b657956616c7565074b6579020101",  // a field given twice
    };
    for (const char* bytes : cases) EXPECT_THROW(amf3::read(*fromHex(bytes)), Error) << bytes;

    // Each 09 03 01 opens a list of one item, so 200 lists are nested around a single null. The
    // bytes are well formed; only the depth is refused.
    Bytes deep;
    for (int i = 0; i < 200; ++i) deep.insert(deep.end(), {0x09, 0x03, 0x01});
    deep.push_back(0x01);
    EXPECT_THROW(amf3::read(deep), Error);

    // The fixed seed gives the same damage in every run. Each round overwrites one to three bytes
    // and cuts off up to four; an exception other than Error would fail the test.
    std::mt19937 random(7);
    Bytes good = amf3::write(order());
    for (int i = 0; i < 3000; ++i) {  // the result must be a value or an error
        Bytes bad = good;
        for (int changes = int(random() % 3) + 1; changes--;)
            bad[random() % bad.size()] = std::uint8_t(random());
        bad.resize(bad.size() - random() % 5);
        try {
            amf3::read(bad);
        } catch (const Error&) {}
        Object::freeClosed();
    }
}

TEST_F(Amf3Test, SharedListsReachTheFieldsThatNameThem) {
    // Order { Notes: [], Labels: the same list, Extra: the same }, as a server sends it that uses one empty list for
    // everything.
    Value read = amf3::read(*fromHex("0a330b4f726465720b4e6f7465730d4c6162656c730b457874726109010109020902"));
    // The Order itself is object 0 and the empty list is object 1, so both later 09 02 (2 >> 1 =
    // 1) mean that list, although the fields have different types.
    auto order = read.as<Order>();
    ASSERT_TRUE(order);
    EXPECT_FALSE(order->Notes.isNone());
    EXPECT_FALSE(order->Labels.isNone());
    EXPECT_EQ(order->Extra, Value::list());
}

TEST_F(Amf3Test, FewBytesCannotFillTheMemory) {
    // The list announces 20001 items, the text and 20000 references of two bytes each. About 105
    // KB of input would grow to 1.3 GB if each reference became a copy.
    Bytes text{0x09, 0x82, 0xB8, 0x43, 0x01, 0x06, 0x87, 0xFF, 0x7F};  // a text of 65535 bytes, ...
    text.insert(text.end(), 65535, 'x');
    for (int i = 0; i < 20000; ++i) text.insert(text.end(), {0x06, 0x00});  // ... again and again
    EXPECT_THROW(amf3::read(text), Error);

    // The outer list is object 0 and the empty one object 1, so i << 1 refers to the list made
    // just before. Written out in full, the last list would hold the first 2^39 times, from 279
    // bytes.
    Bytes doubled{0x09, 0x51, 0x01, 0x09, 0x01, 0x01};  // each list holds the one before it twice
    for (std::uint8_t i = 1; i < 40; ++i)
        doubled.insert(doubled.end(),
                       {0x09, 0x05, 0x01, 0x09, std::uint8_t(i << 1), 0x09, std::uint8_t(i << 1)});
    EXPECT_THROW(amf3::read(doubled), Error);
}

TEST_F(Amf3Test, EnvelopesCarryCallsAndAnswers) {
    auto call = amf::readMessage(amf::writeCall("GetProfile", order()));
    EXPECT_EQ(call.target, "GetProfile");
    EXPECT_EQ(call.reply, amf::REPLY);
    ASSERT_EQ(call.body.size(), 1u);
    EXPECT_TRUE(call.body[0].as<Order>());

    auto answer = amf::readMessage(amf::writeAnswer(amf::RESULT, Value::list({label("a", "b")})));
    EXPECT_EQ(answer.target, "/1/onResult");
    EXPECT_EQ(answer.body[0].as<Label>()->Value, "b");

    // An answer in the older format: a typed object with a flag and a date, after a header.
    Bytes old = *fromHex(
        "0000"
        "0001"
        "000161"
        "00"
        "ffffffff"
        "05"
        "0001"
        "000b2f312f6f6e526573756c74"
        "0000"
        "ffffffff"
        "0a00000001"
        "10"
        "0003466f6f"
        "000161"
        "0101"
        "000162"
        "0b"
        "0000000000000000"
        "0000"
        "000009");
    // The header and the body both give their length as ffffffff, so the reader has to find the
    // end from the values themselves.
    auto read = amf::readMessage(old);
    EXPECT_EQ(read.body[0].className(), "Foo");
    EXPECT_EQ(read.body[0]["b"], Date{0_ms});
    // Each shorter piece of the message must be refused, down to no bytes at all.
    for (std::size_t length = 0; length < old.size(); ++length)
        EXPECT_THROW(amf::readMessage(ByteView(old).first(length)), Error) << length;
}

// In AMF3 dates and maps share one table of references: the list is 0, the dates are 1 to 131 and
// the maps 132 to 331. A reference among them resolves only if writer and reader count alike.
TEST_F(Amf3Test, ManyThingsWithoutIdentityLeaveRoomForTheOthers) {
    Value mixed = Value::list();
    for (int i = 0; i < 131; ++i) mixed.add(Date{i * 1_ms});
    for (int i = 0; i < 200; ++i) mixed.add(Value::map({{"number", i}}));
    EXPECT_EQ(amf3::read(amf3::write(mixed)), mixed);
}
