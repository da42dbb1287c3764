/*
 * Arranges pictures on pages, copies their pixels there and describes the result as XML. `pack`
 * drops repeated pictures, sorts the rest by height and lets arrangeTightly try page sizes with
 * `arrange`, which finds free places with one Skyline for each page. Pixels are copied only once
 * the final arrangement is known. `packTrimmed` cuts off empty borders before it calls `pack` and
 * adds the frames afterwards. Throughout, regions have the same index as the pictures passed in,
 * and a region of width 0 means that its picture wasn't placed.
 */
#include "Packer.hpp"

#include <algorithm>
#include <numeric>
#include <optional>
#include <unordered_map>

#include "Xml.hpp"

namespace assetc {
namespace {

// One pixel around each region, so two between neighbours.
constexpr int margin = 1;

// The outline of the filled part of a page, from left to right. A box is placed as high up as possible.
class Skyline {
public:
    explicit Skyline(int width) : width(width), steps{{0, 0, width}} {}

    // Tries the box with its left edge at the start of each step and takes the smallest y, or the
    // leftmost of equal ones. With the steps {0, 3, 4} and {4, 0, 6}, a box of width 6 would lie
    // at y 3 on the first but at y 0 on the second, so it goes there. If nothing fits, the outline
    // stays unchanged.
    std::optional<Area> place(Size box, int height) {
        std::optional<Area> best;
        for (size_t i = 0; i < steps.size(); ++i) {
            const int x = steps[i].x;
            // Later steps lie further right, so they can't fit either. The check also keeps
            // topOver from running past the last step.
            if (x + box.width > width) break;
            const int y = topOver(i, box.width);
            if (y + box.height <= height && (!best || y < best->y)) best = Area{x, y, box};
        }
        if (best) cover(*best);
        return best;
    }

private:
    struct Step {
        int x, y, width;
    };

    int topOver(size_t first, int length) const {
        int top = 0;
        for (size_t i = first; length > 0; length -= steps[i++].width) top = std::max(top, steps[i].y);
        return top;
    }

    // Replaces the outline under the box by the box's lower edge. A box of 3 by 2 at x 4, y 0
    // turns {0, 3, 4}, {4, 0, 6} into {0, 3, 4}, {4, 2, 3}, {7, 0, 3}. Gaps that the box leaves
    // above itself are lost for later boxes.
    void cover(const Area& box) {
        const int right = box.x + box.size.width;
        std::vector<Step> next;
        for (const Step& step : steps) {
            if (step.x < box.x) next.push_back({step.x, step.y, std::min(step.width, box.x - step.x)});
            if (step.x == box.x) next.push_back({box.x, box.y + box.size.height, box.size.width});
            const int end = step.x + step.width, start = std::max(step.x, right);
            if (end > start) next.push_back({start, step.y, end - start});
        }
        steps = std::move(next);
    }

    int width;
    // Sorted by x and without gaps or overlaps from 0 to `width`; both `place` and topOver rely on
    // this.
    std::vector<Step> steps;
};

// Copies a picture and repeats its outermost pixels around it.
void put(const Picture& picture, const Area& area, Picture& page) {
    // Runs one pixel beyond each side, where clamp picks the nearest pixel of the picture: x -1
    // reads column 0. `arrange` has reserved this border.
    for (int y = -margin; y < area.size.height + margin; ++y) {
        for (int x = -margin; x < area.size.width + margin; ++x) {
            page.at(area.x + x, area.y + y) =
                picture.at(std::clamp(x, 0, area.size.width - 1), std::clamp(y, 0, area.size.height - 1));
        }
    }
}

// Returns for each picture the index of the first one that is equal to it.
std::vector<size_t> findEquals(const std::vector<Picture>& pictures) {
    // Maps a hash to the first picture of each kind. Different pictures can share a hash, hence
    // the multimap and the full comparison. The pictures A, B, A give 0, 1, 0.
    std::unordered_multimap<size_t, size_t> seen;
    std::vector<size_t> originals(pictures.size());
    for (size_t i = 0; i < pictures.size(); ++i) {
        const size_t hash = std::hash<std::string_view>()(bytesOf(pictures[i]));
        const auto [first, last] = seen.equal_range(hash);
        const auto equal = std::find_if(
            first, last, [&](const auto& entry) { return pictures[entry.second] == pictures[i]; });
        originals[i] = equal == last ? i : equal->second;
        if (equal == last) seen.emplace(hash, i);
    }
    return originals;
}

// Positions and page sizes without pixels, so that several page sizes can be tried cheaply.
struct Layout {
    std::vector<Region> regions;
    std::vector<Size> pages;
};

Layout arrange(const std::vector<Picture>& pictures, const std::vector<size_t>& order, int side) {
    Layout layout{std::vector<Region>(pictures.size()), {}};
    std::vector<Skyline> skylines;
    for (const size_t i : order) {
        const Size box{pictures[i].size.width + 2 * margin, pictures[i].size.height + 2 * margin};
        // Leaves the region at its default width of 0. With the margins, the longest side that
        // still fits is 2046.
        if (std::max(box.width, box.height) > largestPage) continue;
        const bool isLarge = std::max(box.width, box.height) > side;
        // A large box starts behind the last page and so gets a new one of its own width. Smaller
        // pictures may still fill space left on it later. The loop ends because a new page has
        // room for the box it was made for.
        for (size_t page = isLarge ? skylines.size() : 0;; ++page) {
            if (page == skylines.size()) {
                skylines.emplace_back(isLarge ? box.width : side);
                layout.pages.emplace_back();
            }
            const auto area = skylines[page].place(box, isLarge ? box.height : side);
            if (!area) continue;
            layout.regions[i] = {page, {area->x + margin, area->y + margin, pictures[i].size}};
            // Pages grow only as far as they are used, so they can be smaller than `side`.
            Size& used = layout.pages[page];
            used = {std::max(used.width, area->x + box.width), std::max(used.height, area->y + box.height)};
            break;
        }
    }
    return layout;
}

// The part of the picture that isn't empty, with one more pixel on each side for smooth edges.
Area shownIn(const Picture& picture) {
    const auto [width, height] = picture.size;
    int left = width, right = 0, top = height, bottom = 0;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            if (picture.at(x, y) == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    // No pixel was found. A size of 1 by 1 keeps the region from looking unplaced.
    if (bottom == 0) return {0, 0, {1, 1}};
    // `right` and `bottom` are exclusive. A single pixel at (4, 6) in a picture of 10 by 10 gives
    // the corner (3, 5) and the size 3 by 3.
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    return {left, top, {std::min(right + 1, width) - left, std::min(bottom + 1, height) - top}};
}

// Uses the smallest page that holds everything, or several pages of the largest size.
Layout arrangeTightly(const std::vector<Picture>& pictures, const std::vector<size_t>& order, int largest) {
    int longest = 0;
    for (const size_t i : order)
        longest = std::max({longest, pictures[i].size.width, pictures[i].size.height});
    for (int side = 64; side < largest; side *= 2) {
        // Such a picture would get its own page, so this size can be skipped: a longest side of
        // 100 needs 102 and starts at 128.
        if (longest + 2 * margin > side) continue;
        Layout layout = arrange(pictures, order, side);
        if (layout.pages.size() <= 1) return layout;
    }
    return arrange(pictures, order, largest);
}

}  // namespace

Atlas pack(const std::vector<Picture>& pictures, int side) {
    const auto originals = findEquals(pictures);
    std::vector<size_t> order;
    for (size_t i = 0; i < pictures.size(); ++i) {
        if (originals[i] == i) order.push_back(i);
    }
    // Tall pictures first, then wide ones, which keeps the outline flatter. Equal sizes keep their
    // order, so the same input gives the same pages.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        return std::pair(pictures[a].size.height, pictures[a].size.width) >
               std::pair(pictures[b].size.height, pictures[b].size.width);
    });
    Layout layout = arrangeTightly(pictures, order, side);

    Atlas atlas;
    for (const Size& size : layout.pages) atlas.pages.emplace_back(size);
    for (const size_t i : order) {
        const Region& region = layout.regions[i];
        if (region.area.size.width > 0) put(pictures[i], region.area, atlas.pages[region.page]);
    }
    // A repeated picture gets the page and area of its original.
    for (const size_t original : originals) atlas.regions.push_back(layout.regions[original]);
    return atlas;
}

Atlas packTrimmed(std::vector<Picture> pictures) {
    std::vector<Area> frames(pictures.size());
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Size whole = pictures[i].size;
        const Area shown = shownIn(pictures[i]);
        // Trims only if the visible part covers at most half of the picture. Of 100 by 100 pixels,
        // a part of 70 by 70 is cut out, but with 71 by 71 the picture stays whole and its frame
        // empty.
        if (2 * shown.size.width * shown.size.height > whole.width * whole.height) continue;
        frames[i] = {-shown.x, -shown.y, whole};
        pictures[i] = cut(pictures[i], shown);
    }
    Atlas atlas = pack(pictures, largestPage);
    // Set after packing, because equal parts may share an area though they were cut from different
    // places.
    for (size_t i = 0; i < frames.size(); ++i) atlas.regions[i].frame = frames[i];
    return atlas;
}

std::string describe(const std::string& root, const std::string& image, size_t page, const Atlas& atlas,
                     const std::vector<Texture>& textures) {
    pugi::xml_document document;
    auto list = document.append_child(root.c_str());
    list.append_attribute("imagePath") = image.c_str();
    for (size_t i = 0; i < textures.size(); ++i) {
        if (atlas.regions[i].page != page) continue;
        const Area& area = atlas.regions[i].area;
        auto entry = list.append_child("SubTexture");
        entry.append_attribute("name") = textures[i].name.c_str();
        entry.append_attribute("x") = area.x;
        entry.append_attribute("y") = area.y;
        entry.append_attribute("width") = area.size.width;
        entry.append_attribute("height") = area.size.height;
        const Area& frame = atlas.regions[i].frame;
        if (frame.size == Size{}) continue;
        entry.append_attribute("frameX") = frame.x;
        entry.append_attribute("frameY") = frame.y;
        entry.append_attribute("frameWidth") = frame.size.width;
        entry.append_attribute("frameHeight") = frame.size.height;
    }
    return toText(document);
}

}  // namespace assetc
