#pragma once
#include <algorithm>
#include <boost/describe.hpp>

#include "runtime/record/Record.hpp"
#include "runtime/record/Types.hpp"

// Describes record classes. Include it only in the one source of a group that does this, since it is slow to compile:
//
//     BOOST_DESCRIBE_STRUCT(KeyValue, (), (Key, Value))
//     void describeContracts() { types().add<KeyValue>(); }

namespace rt {

template <class F>
struct FieldTypeOf;  // left undefined for types that a record can't have as fields

template <>
struct FieldTypeOf<bool> {
    static constexpr FieldType type{FieldType::Kind::flag};
};
template <>
struct FieldTypeOf<std::int32_t> {
    static constexpr FieldType type{FieldType::Kind::integer};
};
template <>
struct FieldTypeOf<std::uint32_t> {
    static constexpr FieldType type{FieldType::Kind::count};
};
template <>
struct FieldTypeOf<Real> {
    static constexpr FieldType type{FieldType::Kind::real};
};
template <>
struct FieldTypeOf<Date> {
    static constexpr FieldType type{FieldType::Kind::date};
};
template <>
struct FieldTypeOf<String> {
    static constexpr FieldType type{FieldType::Kind::text};
};
template <>
struct FieldTypeOf<Secret> {
    static constexpr FieldType type{FieldType::Kind::secret};
};
template <>
struct FieldTypeOf<Value> {
    static constexpr FieldType type{FieldType::Kind::value};
};

template <class T>
struct FieldTypeOf<Ref<T>> {
    static Object* get(const void* ref) { return static_cast<const Ref<T>*>(ref)->get(); }
    static bool set(void* ref, Object* object) {
        T* record =
            object && typeid(*object) == typeid(T) ? static_cast<T*>(object) : dynamic_cast<T*>(object);
        *static_cast<Ref<T>*>(ref) = Ref<T>(record);
        return record || !object;
    }
    static constexpr FieldType type{
        .kind = FieldType::Kind::record, .record = &typeid(T), .get = get, .set = set};
};

template <class T>
struct FieldTypeOf<List<T>> {
    using Item = typename List<T>::Item;
    static FieldType::Items items(const void* field) {
        auto& list = *static_cast<List<T>*>(const_cast<void*>(field));
        return {reinterpret_cast<std::byte*>(list.data()), list.size(), list.isNone()};
    }
    static FieldType::Items refill(void* field, std::size_t count) {
        *static_cast<List<T>*>(field) = std::vector<Item>(count);
        return items(field);
    }
    static void clear(void* field) { *static_cast<List<T>*>(field) = {}; }
    static constexpr FieldType type{.kind = FieldType::Kind::list,
                                    .item = &FieldTypeOf<Item>::type,
                                    .itemSize = sizeof(Item),
                                    .items = items,
                                    .refill = refill,
                                    .clear = clear};
};

namespace describing {

template <class F, class T>
Field field(const char* name, F T::*member) {
    T* somewhere = reinterpret_cast<T*>(4096);  // never accessed: only the offset counts
    auto address = reinterpret_cast<std::byte*>(&(somewhere->*member));
    return {name, &FieldTypeOf<F>::type,
            address - reinterpret_cast<std::byte*>(static_cast<Object*>(somewhere))};
}

// The size of a T without its padding. Compilers that can't tell it give 0, so they check nothing.
template <class T>
std::size_t filledSize() {
#if __has_builtin(__builtin_clear_padding)
    union Place {
        Place() {}
        ~Place() {}
        T content;
    } place;
    auto* bytes = reinterpret_cast<std::byte*>(&place);
    std::fill_n(bytes, sizeof place, std::byte(1));
    __builtin_clear_padding(&place);
    return std::size_t(std::count(bytes, bytes + sizeof place, std::byte(1)));
#else
    return 0;
#endif
}

template <class F, class T>
std::size_t filledSize(F T::*) {
    return filledSize<F>();
}

// Whether no field is missing. The root of a slot's code has no description at all.
template <class T, template <class...> class L, class... B, class... M>
bool isWhole(L<B...>, L<M...>) {
    const std::size_t base = sizeof...(B) ? (0 + ... + filledSize<typename B::type>()) : filledSize<Object>();
    return sizeof...(B) + sizeof...(M) == 0 || filledSize<T>() == (base + ... + filledSize(M::pointer));
}

template <template <class...> class L, class... B>
std::array<const std::type_info*, sizeof...(B)> bases(L<B...>) {
    return {&typeid(typename B::type)...};
}

template <template <class...> class L, class... M>
std::array<Field, sizeof...(M)> fields(L<M...>) {
    return {field(M::name, M::pointer)...};
}

}  // namespace describing

template <class T>
void Types::add(std::string name) {
    using namespace boost::describe;
    Type type{.name = std::move(name),
              .alias = {},
              .info = &typeid(T),
              .size = sizeof(T),
              .make = nullptr,
              .fields = {}};
    if (!describing::isWhole<T>(describe_bases<T, mod_any_access>(), describe_members<T, mod_public>()))
        fail(0, "The description of " + type.name + " lacks a field, which would never be sent");
    if constexpr (std::is_default_constructible_v<T>) type.make = [] { return Ref<Object>(rt::make<T>()); };
    add(std::move(type), describing::bases(describe_bases<T, mod_any_access>()),
        describing::fields(describe_members<T, mod_public>()));
}

}  // namespace rt
