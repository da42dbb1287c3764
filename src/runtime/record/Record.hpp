#pragma once
#include <limits>
#include <type_traits>
#include <vector>

#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Date.hpp"
#include "runtime/value/String.hpp"
#include "runtime/value/Value.hpp"

// The field types of records: structs of public fields over Object, in the server's spelling. They start as what the
// wire means by a missing field: String, Date, List and Ref as none, whole numbers (int, unsigned) as 0, flags as
// false, Real as not-a-number.

namespace rt {

class Real {
public:
    constexpr Real(double number = std::numeric_limits<double>::quiet_NaN()) : _number(number) {}
    constexpr operator double() const { return _number; }
    constexpr explicit operator bool() const { return _number < 0 || _number > 0; }  // not-a-number is no

private:
    double _number;
};

// What a List<T> holds: records by Ref, anything else as it is.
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

// A list that may be none, which walks like an empty one. Reading past its end gives none or the type's default.
template <class T>
class List : public std::vector<typename ItemOf<T>::Type> {
public:
    using Item = typename ItemOf<T>::Type;

    List() = default;
    List(std::nullptr_t) {}
    List(std::initializer_list<Item> items) : std::vector<Item>(items), _given(true) {}
    List(std::vector<Item> items) : std::vector<Item>(std::move(items)), _given(true) {}

    bool isNone() const { return !_given && this->empty(); }
    Item operator[](std::size_t index) const { return index < this->size() ? this->at(index) : Item(); }

private:
    bool _given = false;
};

}  // namespace rt
