#pragma once
#include <boost/describe.hpp>

#include "shell/skin/ComponentSkins.hpp"

// For the one source of a folder that describes its skinnable classes, since it is heavy:
//
//     BOOST_DESCRIBE_STRUCT(BadgeProgressGrowl, (BaseSlotsGrowlView), (iconConfig, starGap, titleFont))
//     void registerGrowl(...) { addSkinnable<BadgeProgressGrowl>("com.kelo.mobile.slots.nox.view.growl::BadgeProgressGrowl"); }

namespace kelo {

void addSkinnable(std::type_index type, SkinnableClass description);

template <class T>
void addSkinnable(std::string key) {
    using namespace boost::describe;
    SkinnableClass description{.key = std::move(key)};
    boost::mp11::mp_for_each<describe_members<T, mod_public>>([&](auto member) {
        description.fields.push_back(
            {member.name, [](Skinned* target) -> SkinField::Place {
                 using Field =
                     std::remove_reference_t<decltype(std::declval<T&>().*decltype(member)::pointer)>;
                 return target ? &(static_cast<T*>(target)->*decltype(member)::pointer)
                               : static_cast<Field*>(nullptr);
             }});
    });
    boost::mp11::mp_for_each<describe_bases<T, mod_any_access>>(
        [&](auto base) { description.bases.push_back(typeid(typename decltype(base)::type)); });
    addSkinnable(typeid(T), std::move(description));
}

}  // namespace kelo
