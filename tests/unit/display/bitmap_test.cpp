#include "platform/display/bitmap.h"

#include <gtest/gtest.h>

#include <random>

#include "harness/memory.h"
#include "platform/client.h"
#include "platform/display/painttexture.h"
#include "platform/display/window.h"

namespace solvane {
namespace {

TEST(PixelBitmap, AsksForAlphaAtWholePixels) {
    PixelBitmap map(3, 2, 0x102030, 0);
    for (int i = 0; i < 6; ++i) map.data()[4 * i + 3] = std::uint8_t(std::vector{1, 2, 254, 255, 0, 7}[i]);
    for (bool colours : {true, false}) {
        if (!colours) map.dropColours();
        EXPECT_EQ(map.alphaAt(2.9, 0.9), 254);
        EXPECT_EQ(map.alphaAt(-0.9, 1), 255);  // cut toward zero
        EXPECT_FALSE(map.solidAt(0, 0));
        EXPECT_TRUE(map.solidAt(1, 0));
        for (auto [x, y] :
             {std::pair{-1.0, 0.0}, {3.0, 0.0}, {0.0, 2.0}, {0.0, -1.0}, {1e300, 0.0}, {std::nan(""), 0.0}})
            EXPECT_EQ(map.alphaAt(x, y), 0) << x << ", " << y;
    }
}

TEST(PixelBitmap, MeetsAnotherOneInASinglePixel) {
    struct Case {
        int alpha, threshold;
        Point at;
        bool hit;
    };
    const PixelBitmap body(20, 70, 0xFFFFFF, 255);
    for (const Case& c :
         {Case{255, 255, {19, 69}, true}, Case{255, 255, {20, 69}, false}, Case{255, 255, {19.9, 69.9}, true},
          Case{255, 255, {-9, 0}, true}, Case{255, 255, {-10, 0}, false}, Case{254, 255, {0, 0}, false},
          Case{2, 2, {0, 0}, true}, Case{1, 2, {0, 0}, false}, Case{255, 255, {1e12, 0}, false}}) {
        const PixelBitmap ground(10, 10, 0, c.alpha);
        EXPECT_EQ(body.hits({0, 0}, 255, ground, c.at, c.threshold), c.hit) << c.alpha << " at " << c.at.x;
        EXPECT_EQ(ground.hits(c.at, c.threshold, body, {0, 0}, 255), c.hit) << c.alpha << " at " << c.at.x;
    }
    // Round bodies don't touch with the corners of their boxes.
    const PixelBitmap ball = PixelBitmap::circle(30);
    EXPECT_FALSE(ball.hits({0, 0}, 255, ball, {24, 24}, 255));
    EXPECT_TRUE(ball.hits({0, 0}, 255, ball, {20, 20}, 255));
}

TEST(PixelBitmap, RefusesDamagedPictures) {
    PixelBitmap picture(40, 30, 0x80FF20, 200);
    const std::string path = testing::TempDir() + "bitmap_test.png";
    ASSERT_TRUE(picture.savePng(path));
    std::string bytes;
    if (FILE* file = std::fopen(path.c_str(), "rb")) {
        bytes.resize(100000);
        bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
        std::fclose(file);
    }
    const PixelBitmap back = PixelBitmap::decode(bytes);
    ASSERT_EQ(back.width(), 40);
    EXPECT_EQ(std::vector(back.data(), back.data() + 4), (std::vector<std::uint8_t>{0x80, 0xFF, 0x20, 200}));
    for (std::size_t length : {0, 7, 24, 45}) EXPECT_TRUE(PixelBitmap::decode(bytes.substr(0, length)).empty());
    bytes[16] = 0x7F;  // two thousand million pixels wide
    EXPECT_TRUE(PixelBitmap::decode(bytes).empty());
}

TEST(PixelBitmap, ReadsAPngWhetherOrNotItsRowsAreFiltered) {
    const std::string head = "89504E470D0A1A0A0000000D494844520000000200000002080600000072B60D24",
                      end = "0000000049454E44AE426082";
    const std::string plain = "000000184944415478DA63E01291FBAF6164F39FC12D20AA810108002B960441E7512EB3";
    const std::string filtered = "0000001A4944415478DA63E01291FBAF6164F39FD12D20AA61D786650D00326306D2A428ED08";
    for (const std::string& body : {plain, filtered}) {
        std::string bytes;
        for (const std::string digits = head + body + end; bytes.size() < digits.size() / 2;)
            bytes += static_cast<char>(std::stoi(digits.substr(bytes.size() * 2, 2), nullptr, 16));
        const PixelBitmap picture = PixelBitmap::decode(bytes);
        ASSERT_EQ(picture.width(), 2);
        ASSERT_EQ(picture.height(), 2);
        EXPECT_EQ(std::vector(picture.data(), picture.data() + 16),
                  (std::vector<std::uint8_t>{10, 20, 30, 255, 40, 50, 60, 255, 70, 80, 90, 128, 0, 0, 0, 0}));
        // Cut off behind its pixels. Whether they count is libpng's to say.
        for (std::size_t lost : {12, 9}) EXPECT_NO_THROW(PixelBitmap::decode(bytes.substr(0, bytes.size() - lost)));
        bytes[50] ^= 1;
        EXPECT_TRUE(PixelBitmap::decode(bytes).empty());
    }
}

TEST(PixelBitmap, BelievesNoJpegThatClaimsToBeHuge) {
    auto jpeg = [](int side) {  // grey all over
        auto bytes = [](std::initializer_list<int> list) { return std::string(list.begin(), list.end()); };
        const std::string oneCode = bytes({1}) + std::string(16, 0);
        return bytes({0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0}) + std::string(64, 1) + bytes({0xFF, 0xC4, 0, 38, 0}) +
               oneCode + bytes({0x10}) + oneCode +
               bytes({0xFF, 0xC0, 0, 11, 8, side >> 8, side & 255, side >> 8, side & 255, 1, 1, 0x11, 0}) +
               bytes({0xFF, 0xDA, 0, 8, 1, 1, 0, 0, 63, 0, 0x3F, 0xFF, 0xD9});
    };
    EXPECT_EQ(PixelBitmap::decode(jpeg(8)).width(), 8);
    largestAllocation();
    EXPECT_TRUE(PixelBitmap::decode(jpeg(9000)).empty());
    EXPECT_LT(largestAllocation(), 1000000u);
}

TEST(PixelBitmap, ErasesAlikeWithAndWithoutColours) {
    PixelBitmap mask(45, 30);
    for (int i = 0; i < 45 * 30; ++i) mask.data()[4 * i + 3] = static_cast<std::uint8_t>(i * 7);
    const PixelBitmap ground(60, 40, 0x806040, 200);
    auto bare = [](PixelBitmap bitmap) {
        bitmap.dropColours();
        return bitmap;
    };
    auto cut = [](PixelBitmap bitmap, const PixelBitmap& hole) {
        bitmap.erase(hole, -4, -3, 45, 30);  // as it is, over two edges
        bitmap.erase(hole, 41, 30, 70, 50);  // stretched, over the other two
        return bitmap;
    };
    const PixelBitmap full = cut(ground, mask);
    EXPECT_EQ(full.alphaAt(0, 0), 39);  // the mask's (4, 3) has 205
    EXPECT_EQ(cut(bare(ground), mask).alphaHash(), full.alphaHash());
    EXPECT_EQ(cut(bare(ground), bare(mask)).alphaHash(), full.alphaHash());
}

// The ground that is seen stays the ground that is stood on; and it is the same ground on every machine.
TEST(PixelBitmap, LosesTheSameCratersAsItsPicture) {
    Client client;
    Client::Scope scope(client);
    ASSERT_TRUE(Window::open({.width = 64, .height = 64}));
    constexpr int width = 700, height = 400;
    PixelBitmap ground(width, height, 0x806040, 255);
    for (int i = 0; i < width * height; ++i) ground.data()[4 * i + 3] = i / width > 80 + i % width / 10 ? 255 : 0;
    PaintTexture seen(width, height);
    Picture whole(Texture::fromBitmap(ground));
    seen.draw(whole, Blend::none);

    const PixelBitmap mask = PixelBitmap::circle(120);
    Picture hole(Texture::fromBitmap(mask)), rim(Texture::fromBitmap(PixelBitmap(130, 130, 0x301000, 120)));
    hole.centrePivot();
    rim.centrePivot();
    std::mt19937 random(11);
    for (int i = 0; i < 200; ++i) {
        const int x = int(random() % width), y = int(random() % height), size = 20 + int(random() % 50) * 2;
        for (Picture* picture : {&hole, &rim}) {
            picture->setPosition(x, y);
            picture->setScale(size / 120.0);
            seen.draw(*picture, picture == &hole ? Blend::erase : Blend::addex);
        }
        ground.erase(mask, x - size / 2, y - size / 2, size, size);
    }
    for (int far : {INT32_MAX, INT32_MIN}) ground.erase(mask, far, far, far / 2, 50);  // what a peer may say
    const PixelBitmap picture = seen.read();
    int solid = 0, wrong = 0;
    for (int y = 1; y < height - 1; ++y) {
        for (int x = 1; x < width - 1; ++x) {
            const bool here = ground.alphaAt(x, y) > 127;
            solid += here;
            bool edge = false;
            for (int n = 0; n < 9; ++n) edge |= (ground.alphaAt(x + n % 3 - 1, y + n / 3 - 1) > 127) != here;
            if (!edge && std::abs(picture.alphaAt(x, y) - ground.alphaAt(x, y)) > 2) ++wrong;
        }
    }
    EXPECT_LE(wrong, 3);  // slivers between two rims
    EXPECT_GT(solid, 5000);
    EXPECT_EQ(ground.alphaHash(), 14524566421101081582u);
}

}  // namespace
}  // namespace solvane
