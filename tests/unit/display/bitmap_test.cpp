/*
 * Checks which bytes PixelBitmap::decode accepts as a picture and which it refuses by returning an
 * empty one. The PNGs are saved by the test or written out in hex and then cut short or altered,
 * while the JPEG is built byte by byte for a chosen size. Good input is decoded first in each
 * test, so that a later refusal comes from the change and not from the sample.
 */
#include "platform/display/bitmap.h"

#include <gtest/gtest.h>

#include "harness/memory.h"
#include "harness/temporary.h"

namespace solvane {
namespace {

TEST(PixelBitmap, RefusesDamagedPictures) {
    PixelBitmap picture(40, 30, 0x80FF20, 200);
    const TemporaryFolder folder;
    const std::string path = folder.path / "picture.png";
    ASSERT_TRUE(picture.savePng(path));
    std::string bytes;
    if (FILE* file = std::fopen(path.c_str(), "rb")) {
        // Makes room for more than the file can need, 40 × 30 × 4 being 4800 bytes of pixels, then
        // shrinks to what was read.
        bytes.resize(100000);
        bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
        std::fclose(file);
    }
    const PixelBitmap back = PixelBitmap::decode(bytes);
    ASSERT_EQ(back.width(), 40);
    // The channels come back unmultiplied: red is still 0x80 at alpha 200.
    EXPECT_EQ(std::vector(back.data(), back.data() + 4), (std::vector<std::uint8_t>{0x80, 0xFF, 0x20, 200}));
    // A PNG signature has 8 bytes, so 7 is just short of one. 24 ends within the header chunk and
    // 45 behind it.
    for (std::size_t length : {0, 7, 24, 45}) EXPECT_TRUE(PixelBitmap::decode(bytes.substr(0, length)).empty());
    // Bytes 16 to 19 hold the width, highest byte first, so 40 becomes 0x7F000028.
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
        // Signature and header take 33 bytes, and the length and type of the next chunk 8 more.
        // Byte 50 is thus within the compressed pixels, where one flipped bit is enough for a
        // refusal.
        bytes[50] ^= 1;
        EXPECT_TRUE(PixelBitmap::decode(bytes).empty());
    }
}

TEST(PixelBitmap, BelievesNoJpegThatClaimsToBeHuge) {
    auto jpeg = [](int side) {  // grey all over
        auto bytes = [](std::initializer_list<int> list) { return std::string(list.begin(), list.end()); };
        // A Huffman table of a single code: 16 counts by code length, of which only the first is
        // 1, and then the one symbol, 0.
        const std::string oneCode = bytes({1}) + std::string(16, 0);
        return bytes({0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0}) + std::string(64, 1) + bytes({0xFF, 0xC4, 0, 38, 0}) +
               oneCode + bytes({0x10}) + oneCode +
               bytes({0xFF, 0xC0, 0, 11, 8, side >> 8, side & 255, side >> 8, side & 255, 1, 1, 0x11, 0}) +
               bytes({0xFF, 0xDA, 0, 8, 1, 1, 0, 0, 63, 0, 0x3F, 0xFF, 0xD9});
    };
    EXPECT_EQ(PixelBitmap::decode(jpeg(8)).width(), 8);
    // Called for its effect: the reading below then covers just the decoding in between.
    largestAllocation();
    EXPECT_TRUE(PixelBitmap::decode(jpeg(9000)).empty());
    // 9000 × 9000 pixels of four bytes would take 324 million bytes. Staying below one million
    // shows that the size is refused before room is made for it.
    EXPECT_LT(largestAllocation(), 1000000u);
}

}  // namespace
}  // namespace solvane
