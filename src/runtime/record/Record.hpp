#pragma once
#include <limits>
#include <type_traits>
#include <vector>

#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Date.hpp"
#include "runtime/value/String.hpp"
#include "runtime/value/Value.hpp"

// The field types of records. A record is a struct that derives from Object; its fields are public and spelled as on
// the server. A field that the server leaves out keeps its first value: none for String, Date, List and Ref, 0 for
// whole numbers (int, unsigned), false for flags, NaN for Real.

namespace rt {

class Real {
public:
    constexpr Real(double number = std::numeric_limits<double>::quiet_NaN()) : _number(number) {}
    constexpr operator double() const { return _number; }
    constexpr explicit operator bool() const { return _number < 0 || _number > 0; }  // false for 0 and NaN

private:
    double _number;
};

// The type of the items in a List<T>: Ref<T> for records, T for anything else.
template <class T>
struct ItemOf {
    using Type = std::conditional_t<std::is_class_v<T>, Ref<T>, T>;
};
template <class T>
struct ItemOf<Ref<T>> {
    using Type = Ref<T>;
};
template <>
struct ItemOf<String> {
    using Type = String;
};
template <>
struct ItemOf<Real> {
    using Type = Real;
};
template <>
struct ItemOf<Date> {
    using Type = Date;
};
template <>
struct ItemOf<Value> {
    using Type = Value;
};

// A list that may be none, which then iterates like an empty one. Reading past the end gives a default item.
template <class T>
class List : public std::vector<typename ItemOf<T>::Type> {
public:
    using Item = typename ItemOf<T>::Type;

    List() = default;
    List(std::nullptr_t) {}
    List(std::initializer_list<Item> items) : std::vector<Item>(items), _given(true) {}
    List(std::vector<Item> items) : std::vector<Item>(std::move(items)), _given(true) {}

    bool isNone() const { return !_given && this->empty(); }
    // const, since the item is a copy: an assignment to it would be lost.
    const Item operator[](std::size_t index) const { return index < this->size() ? this->at(index) : Item(); }

private:
    bool _given = false;
};

}  // namespace rt
