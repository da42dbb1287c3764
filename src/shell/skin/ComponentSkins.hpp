#pragma once
#include <typeindex>
#include <variant>
#include <vector>

#include "shell/skin/SkinMap.hpp"

// Sizes, offsets, colours and styles of views are data: a skinnable class derives from Skinned, declares them as public
// fields, lists them beside its code (Skinnable.hpp) and begins its init() with applyComponentSkin(*this). The fields
// then hold what the layout's components.json says under the key of the object's own class, or of its bases.
//
// The keys are the names by which the skin's files have always known the views: data, not names in this code.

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

void applyComponentSkin(
    Skinned& target);  // the first time only, so that each class of a family may begin with it

struct SkinField {
    using Place = std::variant<int*, std::uint32_t*, double*, bool*, std::string*, rt::Point*, rt::Rect*,
                               FontStyle*, ButtonSkins*, ButtonStyle*>;
    std::string_view name;
    Place (*in)(Skinned* target);  // no target: no place either, but its type
};

struct SkinnableClass {
    std::string key;  // in the file
    std::vector<SkinField> fields;
    std::type_index base = typeid(Skinned);  // its fields join when the first view is dressed
};

class ComponentSkinMap {
public:
    ComponentSkinMap() = delete;

    static void setComponentSkinData(const rt::Value& data) { s_skins = data["component-skins"]; }
    static rt::Value getComponentSkin(std::string_view key);
    static SkinValue parseProperty(const rt::Value& property);  // {"_t": type, "v": value}

    // For tests: where the program's classes and the file disagree, fields without a value included.
    static std::vector<std::string> faults();

private:
    static inline rt::Value s_skins;
};

}  // namespace kelo
