/*
 * Makes the pixels for a list of textures. `paint` first gets an SVG text for each texture that
 * isn't derived, then paints each different text once through the cache and cuts the wanted parts
 * from it. `derive` runs last, since it copies or blurs pictures that must exist by then. The
 * results are in the order of the textures, and problems with a texture are thrown as a Fault with
 * its place in the sources.
 */
#include "Painter.hpp"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <map>
#include <stdexcept>

#include "Files.hpp"
#include "Parallel.hpp"

namespace assetc {
namespace {

// Rows taken in on each side, so the average covers 2 * 9 + 1 = 19 rows.
constexpr int blurRadius = 9;

// Names of palette colours by set. Other sets get "rock".
const std::map<std::string, std::string> placeholderColours{{"core", "brick"},
                                                            {"newUser", "rose-deep"},
                                                            {"hlnlogin", "blue-deep"},
                                                            {"comps", "plus"},
                                                            {"static", "leaf-deep"}};

// A placeholder for a picture that isn't drawn yet. It has the picture's size and name, and the colour of its set.
PlainDrawing placeholder(const Texture& texture, const Style& style) {
    const auto known = placeholderColours.find(texture.set);
    const std::string colour = style.palette.at(known == placeholderColours.end() ? "rock" : known->second);
    // A part gets no label. Its siblings with the same set and whole size then have the same SVG
    // text, so `paint` can draw them once.
    const bool isPart = texture.part.size != texture.whole;
    const std::string label = isPart ? "" : texture.name.substr(texture.name.rfind('/') + 1);
    const auto [width, height] = texture.whole;
    // The letters take up to 70% of the height, or less if the name is long. For "button" on 100
    // by 40 pixels this is min(28, 160 / 7) = 22. Below 5 the label is dropped, and above 24 it
    // stays at 24.
    const int letters =
        std::min(height * 7 / 10, static_cast<int>(width * 1.6 / static_cast<double>(label.size() + 1)));
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' width='" + std::to_string(width) +
                      "' height='" + std::to_string(height) +
                      "'><rect width='100%' height='100%' rx='4' fill='" + colour + "'/>";
    if (letters >= 5 && !isPart) {
        svg +=
            "<text x='50%' y='50%' dy='.35em' text-anchor='middle' font-family='Lato' fill='white' "
            "font-size='" +
            std::to_string(std::min(letters, 24)) + "'>" + label + "</text>";
    }
    return {svg + "</svg>", texture.whole};
}

// Blurs a picture vertically. Fine shades are dropped: nobody sees them in motion, and the file gets a third smaller.
Picture blurDownwards(const Picture& sharp) {
    Picture picture(sharp.size);
    for (int x = 0; x < sharp.size.width; ++x) {
        // Running sums of the four channels over the rows around y, so the cost doesn't grow with
        // the radius. Subtracting works on unsigned numbers because they wrap around and the true
        // sum is never negative.
        uint32_t sums[4] = {};
        const auto add = [&](int y, int sign) {
            // Rows outside the picture count as empty while the divisor stays 19, so the blur
            // fades out at the top and bottom. In a column of 255s, the first row sums 10 rows:
            // 2550 / 19 = 134.
            if (y < 0 || y >= sharp.size.height) return;
            for (int channel = 0; channel < 4; ++channel)
                sums[channel] += sign * (sharp.at(x, y) >> channel * 8 & 255);
        };
        for (int y = 0; y < blurRadius; ++y) add(y, 1);
        for (int y = 0; y < sharp.size.height; ++y) {
            add(y + blurRadius, 1);
            for (int channel = 0; channel < 4; ++channel) {
                // Keeps the upper five bits and copies the top three into the gap, so that full
                // shades stay full: 255 becomes 248 and then 255 again, while 134 becomes 128 and
                // then 132.
                const uint32_t shade = sums[channel] / (2 * blurRadius + 1) & 0xF8;
                picture.at(x, y) |= (shade | shade >> 5) << channel * 8;
            }
            add(y - blurRadius, -1);
        }
    }
    return picture;
}

// "alias:NAME" and "blur:NAME" are made from another texture of the catalogue.
const char* const derived[] = {"alias:", "blur:"};

bool isDerived(const Texture& texture) {
    return std::any_of(std::begin(derived), std::end(derived),
                       [&](const char* kind) { return texture.source.starts_with(kind); });
}

void derive(const std::vector<Texture>& textures, std::vector<Picture>& pictures) {
    std::map<std::string, size_t> indices;
    for (size_t i = 0; i < textures.size(); ++i) indices[textures[i].name] = i;
    for (size_t i = 0; i < textures.size(); ++i) {
        if (!isDerived(textures[i])) continue;
        const std::string name = textures[i].source.substr(textures[i].source.find(':') + 1);
        const auto original = indices.find(name);
        // An original must not be derived itself. This way its picture is already finished, and
        // the order of the textures doesn't matter.
        if (original == indices.end() || isDerived(textures[original->second])) {
            throw Fault(textures[i].place, textures[i].name, "there is no drawn texture '" + name + "'");
        }
        const Picture& picture = pictures[original->second];
        if (picture.size != textures[i].part.size)
            throw Fault(textures[i].place, textures[i].name, "'" + name + "' has another size");
        pictures[i] = textures[i].source.starts_with("blur:") ? blurDownwards(picture) : picture;
    }
}

}  // namespace

Painter::Painter(std::filesystem::path drawings, Style style, Cache& cache)
    : drawings(std::move(drawings)), style(std::move(style)), cache(cache) {}

PlainDrawing Painter::drawingOf(const Texture& texture) const {
    if (texture.source.empty()) return placeholder(texture, style);
    // "flag:DE" reads de.svg from the folder of flags. A source that ends in ".svg" names a
    // drawing of its own, and anything else names a template, so "box" means templates/box.svg.
    if (texture.source.starts_with("flag:")) {
        std::string code = texture.source.substr(5);
        std::transform(code.begin(), code.end(), code.begin(),
                       [](unsigned char c) { return std::tolower(c); });
        return {readFile(std::filesystem::path(ASSETC_FLAGS) / (code + ".svg")), texture.whole};
    }
    const bool isDrawing = texture.source.ends_with(".svg");
    const auto file =
        isDrawing ? drawings / texture.source : drawings / "templates" / (texture.source + ".svg");
    if (!std::filesystem::is_regular_file(file))
        throw Fault(texture.place, texture.source, "there is no such drawing");
    return readDrawing(file, texture.whole, texture.arguments, style, texture.place);
}

Picture Painter::paintDrawing(const PlainDrawing& drawing, const Texture& texture) {
    const auto [width, height] = drawing.size;
    const std::string kind = "picture-" + std::to_string(width) + "x" + std::to_string(height);
    // The size is in the kind because one SVG text can be painted in several sizes. An error from
    // `render` is given the place of the texture, which the renderer doesn't know.
    const std::string bytes = cache.remember(kind, drawing.svg, [&] {
        try {
            return std::string(bytesOf(render(drawing)));
        } catch (const std::invalid_argument& error) {
            throw Fault(texture.place, texture.source, error.what());
        }
    });
    Picture picture(drawing.size);
    // Must come before the copy, which would otherwise read or write past the end if the stored
    // length differed.
    if (bytes.size() != bytesOf(picture).size())
        throw Fault(texture.place, texture.name, "the cache is damaged: remove it");
    std::memcpy(picture.pixels.data(), bytes.data(), bytes.size());
    return picture;
}

std::vector<Picture> Painter::paint(const std::vector<Texture>& textures) {
    std::vector<PlainDrawing> plain(textures.size());
    inParallel(textures.size(), [&](size_t i) {
        if (!isDerived(textures[i])) plain[i] = drawingOf(textures[i]);
    });

    // The parts of a panel share one drawing, which is painted once.
    std::map<std::string, std::vector<size_t>> users;
    for (size_t i = 0; i < textures.size(); ++i) {
        if (!isDerived(textures[i])) users[plain[i].svg].push_back(i);
    }
    std::vector<std::vector<size_t>> groups;
    for (auto& [svg, indices] : users) groups.push_back(std::move(indices));
    // The map has ordered the groups by SVG text. Sorting by index brings them back into the order
    // of the textures; no index is in two groups, so the first one decides.
    std::sort(groups.begin(), groups.end());

    std::vector<Picture> pictures(textures.size());
    inParallel(groups.size(), [&](size_t group) {
        const size_t first = groups[group][0];
        const Picture whole = paintDrawing(plain[first], textures[first]);
        // Each index belongs to one group, so the threads write to different elements and need no
        // lock.
        for (const size_t i : groups[group]) pictures[i] = cut(whole, textures[i].part);
    });
    derive(textures, pictures);
    return pictures;
}

}  // namespace assetc
