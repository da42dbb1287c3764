#pragma once
#include <boost/describe.hpp>

#include "shell/skin/ComponentSkins.hpp"

// SKINNABLE(class, base, key in components.json, field...) stands beside the code of a skinnable class. The base is
// the skinnable class whose fields this one inherits, or else Skinned.
//
//     SKINNABLE(BadgeProgressGrowl, BaseSlotsGrowlView, "com.kelo.mobile.slots.nox.view.growl::BadgeProgressGrowl",
//               iconConfig, starGap, titleFont);

#define SKINNABLE(Class, Base, key, ...)            \
    BOOST_DESCRIBE_STRUCT(Class, (), (__VA_ARGS__)) \
    static const bool is##Class##Known = kelo::addSkinnable<Class, Base>(key)

namespace kelo {

void addSkinnable(std::type_index type, SkinnableClass description);

template <class T, class Base>
bool addSkinnable(std::string key) {
    static_assert(std::is_base_of_v<Skinned, Base> && std::is_base_of_v<Base, T>);
    using namespace boost::describe;
    SkinnableClass description{.key = std::move(key), .base = typeid(Base)};
    boost::mp11::mp_for_each<describe_members<T, mod_public>>([&](auto member) {
        description.fields.push_back(
            {member.name, [](Skinned* target) -> SkinField::Place {
                 using Field =
                     std::remove_reference_t<decltype(std::declval<T&>().*decltype(member)::pointer)>;
                 return target ? &(static_cast<T*>(target)->*decltype(member)::pointer)
                               : static_cast<Field*>(nullptr);
             }});
    });
    addSkinnable(typeid(T), std::move(description));
    return true;
}

}  // namespace kelo
