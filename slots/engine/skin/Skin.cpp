#include "common/utils/Text.hpp"
#include "slots/engine/skin/AssetsPack.hpp"

namespace slots {

namespace {

using Skin = AbstractSlotComponentSkin;

// The value of one element of the manifest, or of one child of a group.
struct Part {
    int index;
    std::string symbolId;
    std::variant<rt::Texture, Textures, ButtonSkin, std::vector<ButtonSkin>, Ref<TiledTextureAtlas>> value;
};

struct Builder {
    const KeloCompatibleAssetsManager& assets;
    const SlotsManifest& manifest;

    ButtonSkin buttonOf(const ManifestSkinElement& element) const {
        ButtonSkin button;
        const auto states = kelo::StringTools::split(element.textureName, '|');
        for (std::size_t state = 0; state < std::min(states.size(), button.size()); ++state)
            if (!states[state].empty()) button[state] = assets.getTexture(states[state], element.atlas);
        return button;
    }

    std::vector<ButtonSkin> buttonsOf(const ManifestSkinElement& element) const {
        std::vector<ButtonSkin> buttons;
        const auto states = kelo::StringTools::split(element.textureName, '|');
        if (states.size() > rt::Button::STATES) rt::fail(0, "a button has no more than 5 states");
        for (std::size_t state = 0; state < states.size(); ++state) {
            if (states[state].empty()) continue;
            const Textures textures = assets.getTexturesWithPrefix(states[state], element.atlas);
            if (textures.empty()) rt::fail(0, "no picture begins with " + states[state]);
            if (buttons.empty()) buttons.resize(textures.size());
            if (buttons.size() != textures.size())
                rt::fail(0, "the states have different numbers of pictures");
            for (std::size_t i = 0; i < textures.size(); ++i) buttons[i][state] = textures[i];
        }
        return buttons;
    }

    bool isDynamic(const std::string& id) const {
        const auto atlas = manifest.atlases.find(id);
        return atlas != manifest.atlases.end() && atlas->second.isDynamic;
    }

    Part partOf(const ManifestSkinElement& element, bool isButton) const {
        Part part{element.indexInGroup, element.symbolId, {}};
        if (element.textureName.empty() && isDynamic(element.atlas))
            part.value = assets.getTiledTextureAtlas(element.atlas);
        else if (isButton && element.isPrefix)
            part.value = buttonsOf(element);
        else if (isButton)
            part.value = buttonOf(element);
        else if (element.isPrefix || element.textureName.empty())  // no name: all pictures of a tile map
            part.value = assets.getTexturesWithPrefix(element.textureName, element.atlas);
        else
            part.value = assets.getTexture(element.textureName, element.atlas);
        return part;
    }

    std::vector<Part> partsOf(const ManifestSkinElement& element) const {
        if (element.childSkinElements.empty()) return {partOf(element, element.isButton)};
        std::vector<Part> parts;
        for (const ManifestSkinElement& child : element.childSkinElements)
            parts.push_back(partOf(child, element.isButton));
        return parts;
    }
};

// Writes the parts into a property of a skin. Returns false if they don't match the property's type.
struct Filler {
    const std::vector<Part>& parts;

    template <class T>
    bool operator()(T* place) const {
        const T* value = parts.size() == 1 ? std::get_if<T>(&parts[0].value) : nullptr;
        if (value) *place = *value;
        return value;
    }

    template <class T>
    bool operator()(std::vector<T>* list) const {
        const bool isIndexed = std::any_of(parts.begin(), parts.end(),
                                           [&](const Part& part) { return part.index != parts[0].index; });
        list->clear();
        for (const Part& part : parts) {
            if (auto one = std::get_if<T>(&part.value))
                (isIndexed ? at(*list, part.index) : list->emplace_back()) = *one;
            else if (auto many = std::get_if<std::vector<T>>(&part.value); many && !isIndexed)
                list->insert(list->end(), many->begin(), many->end());
            else
                return false;
        }
        return true;
    }

    bool operator()(std::vector<Textures>* lists) const {
        lists->clear();
        for (const Part& part : parts)
            if (!append(at(*lists, part.index), part)) return false;
        return true;
    }

    bool operator()(Skin::BySymbol<Textures>* lists) const {
        lists->clear();
        for (const Part& part : parts)
            if (part.symbolId.empty() || !append((*lists)[part.symbolId], part)) return false;
        return true;
    }

    bool operator()(Skin::BySymbol<rt::Texture>* textures) const {
        textures->clear();
        for (const Part& part : parts) {
            auto texture = std::get_if<rt::Texture>(&part.value);
            if (part.symbolId.empty() || !texture) return false;
            (*textures)[part.symbolId] = *texture;
        }
        return true;
    }

private:
    template <class T>
    static T& at(std::vector<T>& list, std::size_t index) {
        if (list.size() <= index) list.resize(index + 1);
        return list[index];
    }

    static bool append(Textures& list, const Part& part) {
        if (auto one = std::get_if<rt::Texture>(&part.value))
            list.push_back(*one);
        else if (auto many = std::get_if<Textures>(&part.value))
            list.insert(list.end(), many->begin(), many->end());
        else
            return false;
        return true;
    }
};

}  // namespace

void IOSAssetsPack::fill(Skin& skin, std::string_view component) const {
    const std::string table = "elements.tsv, " + std::string(component);
    const auto elements = manifest.skinElements.find(component);
    if (elements == manifest.skinElements.end())
        rt::fail(0, table + ": there is no row whose pictures exist");
    for (const ManifestSkinElement& element : elements->second) {
        try {
            set(skin, element);
        } catch (const rt::Error& error) {
            rt::fail(error.id, table + " " + element.skinPropertyName + ": " + error.what());
        }
    }
    if (!skin.isValidSkin())
        rt::fail(0, table + ": the skin needs more pictures. It has none for " + skin.missing());
}

void IOSAssetsPack::set(Skin& skin, const ManifestSkinElement& element) const {
    const auto property =
        std::ranges::find(skin.properties(), element.skinPropertyName, &Skin::Property::name);
    if (property == skin.properties().end())
        rt::fail(0, rt::readableName(typeid(skin).name()) + " has no such property");
    if (!std::visit(Filler{Builder{*assetsManager, manifest}.partsOf(element)}, property->place))
        rt::fail(0, "the property is of another kind");
}

std::string Skin::missing(std::initializer_list<std::string_view> names) const {
    auto isMissing = [](const auto* place) {
        using T = std::remove_cvref_t<decltype(*place)>;
        if constexpr (std::is_same_v<T, rt::Texture> || std::is_same_v<T, Ref<TiledTextureAtlas>>)
            return !*place;
        else if constexpr (std::is_same_v<T, ButtonSkin>)
            return !(*place)[rt::Button::up];
        else
            return place->empty();
    };
    std::string missing;
    for (const Property& property : _properties)
        if ((names.size() == 0 || std::find(names.begin(), names.end(), property.name) != names.end()) &&
            std::visit(isMissing, property.place))
            missing += (missing.empty() ? "" : ", ") + std::string(property.name);
    return missing;
}

void Skin::require(std::initializer_list<std::string_view> names) const {
    if (const std::string lacks = missing(names); !lacks.empty())
        rt::fail(0, "elements.tsv: there is no row, or no picture, for " + lacks + " of " +
                        rt::readableName(typeid(*this).name()));
}

}  // namespace slots
