#include "Sheet.hpp"

#include <algorithm>
#include <map>
#include <numeric>
#include <tuple>

#include "Files.hpp"
#include "Fonts.hpp"
#include "Json.hpp"
#include "Painter.hpp"
#include "Slot.hpp"

namespace assetc {
namespace {

constexpr int sheetWidth = 1600, gap = 14, labelHeight = 16, leastWidth = 90, leastPanel = 220;

struct Shown {
    std::string label;
    Picture picture;
};

// Draws a picture over what the sheet already shows.
void put(const Picture& picture, int left, int top, Picture& sheet) {
    for (int y = 0; y < picture.size.height; ++y) {
        for (int x = 0; x < picture.size.width; ++x) {
            const uint32_t above = picture.at(x, y), rest = 255 - (above >> 24);
            uint32_t& pixel = sheet.at(left + x, top + y);
            uint32_t mixed = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                mixed |= std::min(255u, (above >> shift & 255) + (pixel >> shift & 255) * rest / 255)
                         << shift;
            }
            pixel = mixed;
        }
    }
}

// A piece of a panel's side, from the drawing's pixel `start` on. A side consists of the first piece, the middle one
// repeated, and the last one or a mirrored copy of the first.
struct Piece {
    int start, length;
    bool isMirrored;
};

std::vector<Piece> piecesOf(const std::map<int, int>& parts, int whole) {
    const auto [first, length] = *parts.begin();
    if (parts.size() == 1) return {{first, length, false}};
    const auto [middle, middleLength] = *std::next(parts.begin());
    std::vector<Piece> pieces{{first, length, false}};
    for (int total = 0; total < leastPanel - 2 * length; total += middleLength)
        pieces.push_back({middle, middleLength, false});
    const auto [last, lastLength] = *parts.rbegin();
    const bool isComplete = last + lastLength == whole && parts.size() > 2;
    pieces.push_back(isComplete ? Piece{last, lastLength, false} : Piece{first, length, true});
    return pieces;
}

Picture assemble(const std::vector<const Texture*>& textures, const std::vector<const Picture*>& pictures) {
    std::map<int, int> columns, rows;
    std::map<std::pair<int, int>, const Picture*> cells;
    for (size_t i = 0; i < textures.size(); ++i) {
        const Area& part = textures[i]->part;
        columns[part.x] = part.size.width;
        rows[part.y] = part.size.height;
        cells[{part.x, part.y}] = pictures[i];
    }
    const auto across = piecesOf(columns, textures[0]->whole.width),
               down = piecesOf(rows, textures[0]->whole.height);
    const auto total = [](int sum, const Piece& piece) { return sum + piece.length; };
    Picture result({std::accumulate(across.begin(), across.end(), 0, total),
                    std::accumulate(down.begin(), down.end(), 0, total)});
    int top = 0;
    for (const Piece& row : down) {
        int left = 0;
        for (const Piece& column : across) {
            const auto cell = cells.find({column.start, row.start});
            for (int y = 0; cell != cells.end() && y < row.length; ++y) {
                for (int x = 0; x < column.length; ++x) {
                    result.at(left + x, top + y) =
                        cell->second->at(column.isMirrored ? column.length - 1 - x : x,
                                         row.isMirrored ? row.length - 1 - y : y);
                }
            }
            left += column.length;
        }
        top += row.length;
    }
    return result;
}

bool areParts(const Texture& one, const Texture& other) {
    return std::tie(one.place.line, one.source, one.arguments, one.whole.width) ==
           std::tie(other.place.line, other.source, other.arguments, other.whole.width);
}

std::vector<Shown> collect(const std::vector<Texture>& textures, const std::vector<Picture>& pictures) {
    std::vector<Shown> shown;
    for (size_t i = 0; i < textures.size(); ++i) {
        if (textures[i].part.size == textures[i].whole) {
            shown.push_back({textures[i].name, pictures[i]});
            continue;
        }
        std::vector<const Texture*> parts;
        std::vector<const Picture*> drawn;
        size_t first = textures.size();
        for (size_t other = 0; other < textures.size(); ++other) {
            if (!areParts(textures[i], textures[other])) continue;
            first = std::min(first, other);
            parts.push_back(&textures[other]);
            drawn.push_back(&pictures[other]);
        }
        if (first == i) shown.push_back({textures[i].name, assemble(parts, drawn)});
    }
    return shown;
}

Picture makeSheet(const std::vector<Texture>& textures, const std::vector<Picture>& pictures,
                  const std::string& background) {
    const auto shown = collect(textures, pictures);
    std::vector<std::pair<int, int>> places;
    std::string labels;
    int left = gap, top = gap, rowHeight = 0, width = sheetWidth;
    for (const auto& [label, picture] : shown) {
        const int cell = std::max(picture.size.width, leastWidth);
        if (left + cell > sheetWidth && left > gap) {
            left = gap;
            top += rowHeight + labelHeight + gap;
            rowHeight = 0;
        }
        places.emplace_back(left, top);
        const std::string leaf = label.substr(label.rfind('/') + 1);
        labels += "<text x='" + std::to_string(left) + "' y='" +
                  std::to_string(top + picture.size.height + 12) + "'>" + leaf + "</text>";
        width = std::max(width, left + cell + gap);
        left += cell + gap;
        rowHeight = std::max(rowHeight, picture.size.height);
    }
    const Size size{width, top + rowHeight + labelHeight + gap};
    const std::string measures =
        "width='" + std::to_string(size.width) + "' height='" + std::to_string(size.height) + "'";
    Picture sheet = render({"<svg xmlns='http://www.w3.org/2000/svg' " + measures +
                                " font-family='Lato' font-size='11' fill='white'><rect " + measures +
                                " fill='" + background + "'/>" + labels + "</svg>",
                            size});
    for (size_t i = 0; i < shown.size(); ++i) put(shown[i].picture, places[i].first, places[i].second, sheet);
    return sheet;
}

}  // namespace

void makeSheets(const std::filesystem::path& assets, const std::filesystem::path& output,
                const std::string& start) {
    const Fonts fonts = readFonts(assets / "fonts.json", ASSETC_FONTS);
    const Style style{readJson(assets / "palette.json").get<Values>(), useOnly(fonts)};
    Cache cache(output / "asset-cache");
    Painter painter(assets / "svg", style, cache);
    const std::vector<Slot> slots = readSlots(assets);
    for (const std::string layout : layouts) {
        std::map<std::string, std::vector<Texture>> sets;
        for (const Texture& texture : readCatalogue(assets / "textures.tsv", layout).textures)
            sets[texture.set].push_back(texture);
        for (const Slot& slot : slots) {
            for (const Texture& texture : slot.textures(layout))
                sets[slot.id + '-' + texture.set].push_back(texture);
        }
        for (const auto& [set, textures] : sets) {
            // The whole set is painted at once, because a texture may be made from one in another folder.
            const std::vector<Picture> pictures = painter.paint(textures);
            std::map<std::string, std::pair<std::vector<Texture>, std::vector<Picture>>> groups;
            for (size_t i = 0; i < textures.size(); ++i) {
                const std::string& name = textures[i].name;
                if (!name.starts_with(start)) continue;
                const size_t slash = name.find('/');
                auto& group = groups[set + (slash == std::string::npos ? "" : "-" + name.substr(0, slash))];
                group.first.push_back(textures[i]);
                group.second.push_back(pictures[i]);
            }
            for (const auto& [name, group] : groups) {
                const Picture sheet = makeSheet(group.first, group.second, style.palette.at("wine-rose"));
                writeFile(output / "sheets" / (layout + "-" + name + ".png"), toPng(sheet));
            }
        }
    }
}

}  // namespace assetc
