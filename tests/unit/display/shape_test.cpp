/*
 * Checks the alpha maps that decide what is solid: reading a point, finding a shared pixel of two
 * shapes, and erasing through a stretched mask. Shapes are made from bitmaps, and the first three
 * tests need nothing else. The last one opens a window under a client, cuts the same craters into
 * a shape and into a painted texture, reads the texture back and compares the two.
 */
#include "platform/display/shape.h"

#include <gtest/gtest.h>

#include <random>

#include "platform/client.h"
#include "platform/display/painttexture.h"
#include "platform/display/window.h"

namespace solvane {
namespace {

TEST(Shape, AsksForAlphaAtWholePixels) {
    PixelBitmap picture(3, 2, 0x102030, 0);
    // Alpha is the fourth byte of a pixel. The rows become 1, 2, 254 and 255, 0, 7, so the two
    // calls of solidAt below stand on either side of its default threshold.
    for (int i = 0; i < 6; ++i) picture.data()[4 * i + 3] = std::uint8_t(std::vector{1, 2, 254, 255, 0, 7}[i]);
    const Shape map = picture;
    EXPECT_EQ(map.alphaAt(2.9, 0.9), 254);
    EXPECT_EQ(map.alphaAt(-0.9, 1), 255);  // cut toward zero
    EXPECT_FALSE(map.solidAt(0, 0));
    EXPECT_TRUE(map.solidAt(1, 0));
    // 1e300 and NaN have no value as an int, so the range has to be tested before the conversion.
    for (auto [x, y] : {std::pair{-1.0, 0.0}, {3.0, 0.0}, {0.0, 2.0}, {0.0, -1.0}, {1e300, 0.0}, {std::nan(""), 0.0}})
        EXPECT_EQ(map.alphaAt(x, y), 0) << x << ", " << y;
}

TEST(Shape, MeetsAnotherOneInASinglePixel) {
    struct Case {
        int alpha, threshold;
        Point at;
        bool hit;
    };
    const Shape body = PixelBitmap(20, 70, 0xFFFFFF, 255);
    // The body covers x from 0 to 19 and y from 0 to 69. At (19, 69) one pixel is shared, at x =
    // 20 none. An alpha equal to the threshold counts as solid. Both orders of the pair must
    // agree.
    for (const Case& c :
         {Case{255, 255, {19, 69}, true}, Case{255, 255, {20, 69}, false}, Case{255, 255, {19.9, 69.9}, true},
          Case{255, 255, {-9, 0}, true}, Case{255, 255, {-10, 0}, false}, Case{254, 255, {0, 0}, false},
          Case{2, 2, {0, 0}, true}, Case{1, 2, {0, 0}, false}, Case{255, 255, {1e12, 0}, false}}) {
        const Shape ground = PixelBitmap(10, 10, 0, c.alpha);
        EXPECT_EQ(body.hits({0, 0}, 255, ground, c.at, c.threshold), c.hit) << c.alpha << " at " << c.at.x;
        EXPECT_EQ(ground.hits(c.at, c.threshold, body, {0, 0}, 255), c.hit) << c.alpha << " at " << c.at.x;
    }
    // Round bodies don't touch with the corners of their boxes.
    const Shape ball = PixelBitmap::circle(30);
    // Centres 24 apart both ways are 33.9 apart, more than the diameter of 30, though the boxes
    // overlap; 20 both ways makes 28.3.
    EXPECT_FALSE(ball.hits({0, 0}, 255, ball, {24, 24}, 255));
    EXPECT_TRUE(ball.hits({0, 0}, 255, ball, {20, 20}, 255));
}

TEST(Shape, LosesWhatAMaskCoversAlsoOverItsEdges) {
    PixelBitmap picture(45, 30);
    for (int i = 0; i < 45 * 30; ++i) picture.data()[4 * i + 3] = static_cast<std::uint8_t>(i * 7);
    const Shape mask = picture;
    Shape ground = PixelBitmap(60, 40, 0, 200);
    ground.erase(mask, -4, -3, 45, 30);  // as it is, over two edges
    ground.erase(mask, 41, 30, 90, 60);  // twice as large, over the other two
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 60; ++x) {
            // The two holes don't overlap. Between them the lookup falls outside the mask and
            // gives 0, which leaves the ground at 200.
            const int hole = x >= 41 && y >= 30 ? mask.alphaAt((x - 41) / 2, (y - 30) / 2) : mask.alphaAt(x + 4, y + 3);
            // Adding 127 rounds to the nearest: a hole of 128 leaves 25527 / 255 = 100.
            ASSERT_EQ(ground.alphaAt(x, y), (200 * (255 - hole) + 127) / 255) << x << ", " << y;
        }
    }
}

// The ground that is seen stays the ground that is stood on; and it is the same ground on every machine.
TEST(Shape, LosesTheSameCratersAsItsPicture) {
    Client client;
    Client::Scope scope(client);
    ASSERT_TRUE(Window::open({.width = 64, .height = 64}));
    constexpr int width = 700, height = 400;
    PixelBitmap land(width, height, 0x806040, 255);
    for (int i = 0; i < width * height; ++i) land.data()[4 * i + 3] = i / width > 80 + i % width / 10 ? 255 : 0;
    Shape ground = land;
    PaintTexture seen(width, height);
    Picture whole(Texture::fromBitmap(land));
    seen.draw(whole, Blend::none);

    const Shape mask = PixelBitmap::circle(120);
    Picture hole(Texture::fromBitmap(PixelBitmap::circle(120))),
        rim(Texture::fromBitmap(PixelBitmap(130, 130, 0x301000, 120)));
    hole.centrePivot();
    rim.centrePivot();
    std::mt19937 random(11);
    for (int i = 0; i < 200; ++i) {
        // The standard fixes the numbers of mt19937, and % keeps them alike on all machines, as a
        // distribution need not. Sizes are even, from 20 to 118, so that size / 2 puts the mask
        // exactly where the centred picture lies.
        const int x = int(random() % width), y = int(random() % height), size = 20 + int(random() % 50) * 2;
        for (Picture* picture : {&hole, &rim}) {
            picture->setPosition(x, y);
            picture->setScale(size / 120.0);
            seen.draw(*picture, picture == &hole ? Blend::erase : Blend::addex);
        }
        ground.erase(mask, x - size / 2, y - size / 2, size, size);
    }
    // Corner plus width exceeds 32 bits in the first round, and the width is negative in the
    // second.
    for (int far : {INT32_MAX, INT32_MIN}) ground.erase(mask, far, far, far / 2, 50);  // what a peer may say
    const Shape picture = seen.read();
    int solid = 0, wrong = 0;
    for (int y = 1; y < height - 1; ++y) {
        for (int x = 1; x < width - 1; ++x) {
            const bool here = ground.alphaAt(x, y) > 127;
            solid += here;
            bool edge = false;
            // Pixels with a neighbour on the other side of 127 are left out, since drawing and
            // erasing may round a border differently.
            for (int n = 0; n < 9; ++n) edge |= (ground.alphaAt(x + n % 3 - 1, y + n / 3 - 1) > 127) != here;
            if (!edge && std::abs(picture.alphaAt(x, y) - ground.alphaAt(x, y)) > 2) ++wrong;
        }
    }
    EXPECT_LE(wrong, 3);  // slivers between two rims
    // Without enough ground left, the comparison would say little.
    EXPECT_GT(solid, 5000);
    // Any change in how circles are made, masks stretched or alphas rounded shows up here, even by
    // a single step.
    EXPECT_EQ(ground.hash(), 14524566421101081582u);
}

}  // namespace
}  // namespace solvane
