/*
 * Packs generated pictures and compares the resulting pages pixel by pixel or by size. Seeds tell
 * the pictures apart, and a region names the page and area where its picture must be found again.
 * Regions come in the order of the pictures, so one index serves both.
 */
#include "assetc/Packer.hpp"

#include <gtest/gtest.h>

#include <random>

namespace assetc {
namespace {

// Counting from 1 leaves no pixel at 0, so trimming finds nothing empty here. With seed 2 the
// first pixel is 0x20001.
Picture filled(Size size, uint32_t seed) {
    Picture picture(size);
    for (uint32_t i = 0; i < picture.pixels.size(); ++i) picture.pixels[i] = seed << 16 | (i + 1);
    return picture;
}

// Checks that the picture lies whole on its page, and that the pixels round it repeat its edges. If two regions were
// too close to each other, one would have overwritten the border of the other.
void expectWhole(const Picture& picture, const Region& region, const Atlas& atlas) {
    const Picture& page = atlas.pages[region.page];
    const auto [width, height] = picture.size;
    // Both ends are included to take in a border of one pixel. At x = -1 clamp gives column 0, at
    // x = width it gives width - 1.
    for (int y = -1; y <= height; ++y) {
        for (int x = -1; x <= width; ++x) {
            const uint32_t expected = picture.at(std::clamp(x, 0, width - 1), std::clamp(y, 0, height - 1));
            ASSERT_EQ(page.at(region.area.x + x, region.area.y + y), expected) << x << ',' << y;
        }
    }
}

TEST(Packer, PlacesManySizesWithoutOverlap) {
    std::minstd_rand random(3);
    std::vector<Picture> pictures;
    for (uint32_t i = 0; i < 120; ++i) {
        const auto length = [&] { return 1 + static_cast<int>(random() % (i % 9 == 0 ? 700 : 90)); };
        const int width = length();
        pictures.push_back(filled({width, length()}, i + 1));
    }
    const Atlas atlas = pack(pictures);
    ASSERT_EQ(atlas.regions.size(), pictures.size());
    for (size_t i = 0; i < pictures.size(); ++i) expectWhole(pictures[i], atlas.regions[i], atlas);

    size_t used = 0, available = 0;
    for (const Picture& picture : pictures) used += picture.pixels.size();
    for (const Picture& page : atlas.pages) available += page.pixels.size();
    // The borders count as unused space. The division drops the fraction, so at least 76 percent
    // must be filled.
    EXPECT_GT(used * 100 / available, 75u);
}

TEST(Packer, SharesARegionAmongEqualPictures) {
    const Atlas atlas = pack({filled({9, 9}, 1), filled({9, 9}, 2), filled({9, 9}, 1)});
    EXPECT_EQ(atlas.regions[0].area, atlas.regions[2].area);
    EXPECT_NE(atlas.regions[0].area, atlas.regions[1].area);
}

TEST(Packer, LeavesOutWhatNoPageHolds) {
    // With a border on both sides the first picture is 2 pixels too wide for the largest page,
    // while the second fits exactly and needs a height of 4 + 2.
    const Atlas atlas = pack({filled({largestPage, 4}, 1), filled({largestPage - 2, 4}, 2)});
    EXPECT_EQ(atlas.regions[0].area.size, Size{});
    EXPECT_EQ(atlas.regions[1].area.size, (Size{largestPage - 2, 4}));
    EXPECT_EQ(atlas.pages[0].size, (Size{largestPage, 6})) << "no larger than such a picture needs";
}

TEST(Packer, TrimsWhatIsMostlyEmpty) {
    Picture spot({40, 30}), full = filled({40, 30}, 1), nothing({40, 30});
    for (const auto& [x, y] : {std::pair{10, 4}, {19, 12}}) spot.at(x, y) = ~0u;
    const Atlas atlas = packTrimmed({spot, full, nothing});
    // The spots span x 10 to 19 and y 4 to 12, which is 10 by 9. One empty pixel on each side
    // makes it 12 by 11 from (9, 3), and the frame holds that corner negated with the full size.
    EXPECT_EQ(atlas.regions[0].area.size, (Size{12, 11}));
    EXPECT_EQ(atlas.regions[0].frame, (Area{-9, -3, {40, 30}}));
    EXPECT_EQ(atlas.regions[1].area.size, full.size);
    EXPECT_EQ(atlas.regions[1].frame, Area{});
    // An empty picture still gets one pixel, unlike a picture that is left out, whose area has no
    // size.
    EXPECT_EQ(atlas.regions[2].area.size, (Size{1, 1}));

    std::vector<Texture> textures(3);
    const std::string description = describe("TextureAtlas", "page.png", 0, atlas, textures);
    EXPECT_NE(description.find(R"(frameX="-9" frameY="-3" frameWidth="40" frameHeight="30")"),
              description.npos);
}

}  // namespace
}  // namespace assetc
