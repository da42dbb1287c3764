/*
 * Registers a few described structs and checks how their fields are set by name, filled from JSON,
 * printed and found by alias. The macros list the fields, add turns such a list into a Type, and
 * set, get and fill then work through that Type with loosely typed Values. The fixture registers
 * the types before it makes the car, and the tests change that one car.
 */
#include "runtime/record/Types.hpp"

#include "kit/World.hpp"
#include "runtime/record/Describe.hpp"
#include "runtime/value/Json.hpp"

namespace garage {

using namespace rt;

struct Wheel : Object {
    unsigned Size = 0;
};
struct Vehicle : Object {
    String Name;
    Secret Key;
};
struct Car : Vehicle {
    int Doors = 0;
    Real Price;
    Ref<Wheel> Spare;
    List<Wheel> Wheels;
    List<int> Years;
    Ref<Vehicle> Towed;
};
BOOST_DESCRIBE_STRUCT(Wheel, (), (Size))
BOOST_DESCRIBE_STRUCT(Vehicle, (), (Name, Key))
BOOST_DESCRIBE_STRUCT(Car, (Vehicle), (Doors, Price, Spare, Wheels, Years, Towed))

struct Stranger : Car {};  // has no description

struct Bicycle : Vehicle {
    bool HasBell = false, HasLamp = false;
};
struct Tandem : Bicycle {
    String Second;
};
// HasLamp is missing here and Second in the next line, so that registering either struct has to
// fail.
BOOST_DESCRIBE_STRUCT(Bicycle, (Vehicle), (HasBell))
BOOST_DESCRIBE_STRUCT(Tandem, (Bicycle), ())

}  // namespace garage

using namespace rt;
using garage::Car;
using garage::Wheel;

namespace {

// Reading gives copies, to which an assignment would be lost.
static_assert(!std::is_assignable_v<decltype(List<String>()[0]), const char*>);
static_assert(!std::is_assignable_v<decltype(List<Wheel>()[0]), Ref<Wheel>>);
static_assert(!std::is_assignable_v<decltype(Value()["key"]), int>);

struct TypesTest : testing::Test {
    TypesTest() {
        types().add<Wheel>();
        types().add<garage::Vehicle>();
        types().add<Car>("garage.Car");
        car = make<Car>();
    }
    kit::World world;
    Ref<Car> car;
};

}  // namespace

TEST_F(TypesTest, FieldsAreSetByNameAndConverted) {
    const Type& type = types().of(*car);
    EXPECT_EQ(&type, types().find("garage.Car"));
    // A price that was not given is NaN, the only number that differs from itself.
    EXPECT_TRUE(type.get(*car, "Price").toReal() != type.get(*car, "Price").toReal()) << "not given yet";

    type.set(*car, "Doors", 4.9);
    type.set(*car, "Price", "1200.5");
    type.set(*car, "Name", 7);
    type.set(*car, "Years", Value::list({1990, "1991"}));
    // A Car fits the field because it is a Vehicle. Further down the same value is refused for
    // Spare, which wants a Wheel, and the field stays empty.
    type.set(*car, "Towed", make<Car>());
    EXPECT_EQ(car->Doors, 4);
    EXPECT_EQ(car->Price, 1200.5);
    EXPECT_EQ(car->Name, "7");
    EXPECT_EQ(car->Years[1], 1991);
    EXPECT_EQ(car->Years[2], 0) << "past its end";
    EXPECT_TRUE(car->Towed);
    EXPECT_EQ(type.get(*car, "Years"), Value::list({1990, 1991}));

    type.set(*car, "Years", nullptr);
    EXPECT_TRUE(car->Years.isNone());
    EXPECT_THROW(type.set(*car, "Colour", 1), Error);
    EXPECT_THROW(type.set(*car, "Spare", make<Car>()), Error);
    EXPECT_THROW(type.set(*car, "Wheels", 5), Error);
    EXPECT_FALSE(car->Spare);
}

TEST_F(TypesTest, ADescriptionNamesAllFields) {
    EXPECT_THROW(types().add<garage::Bicycle>(), Error);
    EXPECT_THROW(types().add<garage::Tandem>(), Error);
}

TEST_F(TypesTest, DocumentsFillRecordsWithAllTheyHold) {
    // Seats is no field of Car and is passed over, while setting an unknown field by name throws.
    // The null keeps its place in the list as an empty reference.
    fill(*car, json::parse(R"({"Name": "Ada", "Key": "sesame", "Seats": 5, "Spare": {"Size": 15},
                               "Wheels": [{"Size": 16}, null]})"));
    EXPECT_EQ(car->Name, "Ada");
    EXPECT_EQ(car->Spare->Size, 15u);
    EXPECT_EQ(car->Wheels[0]->Size, 16u);
    EXPECT_FALSE(car->Wheels[1]);

    std::string dump = inspect(car);
    EXPECT_NE(dump.find("garage.Car { Name: \"Ada\""), dump.npos) << dump;
    EXPECT_EQ(dump.find("sesame"), dump.npos) << dump;
}

TEST_F(TypesTest, ADumpStaysShortWhateverIsInIt) {
    Value lists = Value::list({std::string(100'000, 'a')});
    // Nine rounds of 100 copies would print the long string 100^9 times, so the dump has to stop
    // early instead of being cut when it is finished. The error message below gets 100 characters
    // more for its own words.
    for (int depth = 0; depth < 9; ++depth) lists = Value::list(std::vector(100, lists));
    EXPECT_LT(inspect(lists).size(), 10'100u);
    try {
        types().of(*car).set(*car, "Spare", lists);
        FAIL();
    } catch (const Error& error) { EXPECT_LT(std::string_view(error.what()).size(), 10'200u); }
}

TEST_F(TypesTest, AnAliasBelongsToOneClass) {
    aliases().add<Wheel>("Ring");
    // Adding the same pair again is fine; only another class under the same alias is an error.
    aliases().add<Wheel>("Ring");
    EXPECT_THROW(aliases().add<Car>("Ring"), Error);
    EXPECT_EQ(aliases().find("Ring")->name, "garage::Wheel");
    // Having a described base is not enough: Stranger needs a description of its own.
    EXPECT_THROW(aliases().add<garage::Stranger>(), Error);
}
