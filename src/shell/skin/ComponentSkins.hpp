#pragma once
#include <typeindex>
#include <variant>
#include <vector>

#include "shell/skin/SkinMap.hpp"

// Sizes, offsets, colours and styles of views are data: a skinnable class derives from Skinned, declares them as public
// fields, lists them beside its code (Skinnable.hpp) and begins its init() with applyComponentSkin(*this). The fields
// then hold what the layout's components.json says under the key of the object's own class, or of its bases.
//
// The keys look like class names, but they are data: the skin's files have always used them for these views.

namespace kelo {

using SkinValue =
    std::variant<double, bool, std::string, rt::Point, rt::Rect, FontStyle, ButtonSkins, ButtonStyle>;

class Skinned {
public:
    virtual ~Skinned() = default;

private:
    friend void applyComponentSkin(Skinned& target);
    bool _isSkinned = false;
};

// Works only once for each object, so that every class of a hierarchy may begin with it.
void applyComponentSkin(Skinned& target);

struct SkinField {
    using Place = std::variant<int*, std::uint32_t*, double*, bool*, std::string*, rt::Point*, rt::Rect*,
                               FontStyle*, ButtonSkins*, ButtonStyle*>;
    std::string_view name;
    Place (*in)(Skinned* target);  // without a target: a null pointer of the field's type
};

struct SkinnableClass {
    std::string key;  // in components.json
    std::vector<SkinField> fields;
    std::type_index base = typeid(Skinned);  // its fields are added to these on first use
};

class ComponentSkinMap {
public:
    ComponentSkinMap() = delete;

    static void setComponentSkinData(const rt::Value& data) { s_skins = data["component-skins"]; }
    static rt::Value getComponentSkin(std::string_view key);
    static SkinValue parseProperty(const rt::Value& property);  // {"_t": type, "v": value}

    // For tests: lists where the skinnable classes and components.json disagree, and fields without a value.
    static std::vector<std::string> faults();

private:
    static inline rt::Value s_skins;
};

}  // namespace kelo
