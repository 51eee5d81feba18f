/*
 * Pins down the exact bytes of binary frames, digests and text codings. Frames are written,
 * compared byte by byte and read back; the reader is also given cut-off input, where one failed
 * read must make the later ones yield empty values. The hash and text tests compare fixed inputs
 * with their known results, including malformed ones.
 */
#include "platform/base/bytes.h"

#include <gtest/gtest.h>

#include "platform/base/hash.h"

namespace solvane {
namespace {

std::string bytesOf(std::initializer_list<int> list) { return std::string(list.begin(), list.end()); }

TEST(Bytes, FramesAsTheServersSendThem) {
    ByteWriter hello, frame;
    hello.str("hello");
    hello.str("");
    // The length counts the closing zero, so hello is announced as 6 and the empty string as 1.
    // Numbers are little-endian by default.
    EXPECT_EQ(hello.bytes(), bytesOf({6, 0, 0, 0, 'h', 'e', 'l', 'l', 'o', 0, 1, 0, 0, 0, 0}));
    frame.raw("IC");
    frame.i16(1101);
    frame.i8(1);
    frame.i8(0x101);  // the low bits count
    frame.i16(4);
    frame.i8(0);
    frame.i32(-5);
    // 1101 is 0x044D and so goes out as 4D 04; -5 is FB FF FF FF in two's complement.
    EXPECT_EQ(frame.bytes(), bytesOf({0x49, 0x43, 0x4D, 4, 1, 1, 4, 0, 0, 0xFB, 0xFF, 0xFF, 0xFF}));
    frame.f64(0.5);

    ByteReader reader(frame.bytes());
    EXPECT_EQ(reader.raw(2), "IC");
    EXPECT_EQ(reader.i16(), 1101);
    // Skips the two single bytes, the 16-bit 4 and the zero byte: 1 + 1 + 2 + 1 = 5.
    reader.raw(5);
    EXPECT_EQ(reader.i32(), -5);
    EXPECT_EQ(reader.f64(), 0.5);
    EXPECT_FALSE(reader.failed());

    std::string big = bytesOf({0x12, 0x34, 0xFF, 0xFF});
    ByteReader network(big, ByteOrder::big);
    EXPECT_EQ(network.i16(), 0x1234);
    EXPECT_EQ(network.i16(), -1);
}

// Each prefix lies in memory of its own, so that the address checker sees a step too far.
TEST(Bytes, EveryCutOffFrameFailsAndStaysFailed) {
    ByteWriter frame;
    frame.i16(2);
    frame.str("ant");
    frame.str("");
    frame.i32(7);
    std::string whole = frame.bytes();
    // The whole frame has 2 + 8 + 5 + 4 = 19 bytes. The loop includes that full size, the one case
    // that must succeed.
    for (std::size_t size = 0; size <= whole.size(); ++size) {
        std::vector<char> part(whole.begin(), whole.begin() + size);
        ByteReader reader({part.data(), part.size()});
        // The second argument is the least size of a row: 2 rows need 10 bytes, and the full frame
        // has 17 left here.
        int rows = reader.rows(reader.i16(), 5);
        std::string name = reader.str(), empty = reader.str();
        int last = reader.i32();
        EXPECT_EQ(reader.failed(), size < whole.size()) << size;
        EXPECT_EQ(last, size < whole.size() ? 0 : 7);
        if (reader.failed()) continue;
        EXPECT_EQ(name + empty + std::to_string(rows), "ant2");
    }
    std::string zero = bytesOf({0, 0, 0, 0, 9});
    ByteReader counts(zero);
    // A length of 0, without even a closing zero, is also read as an empty string and leaves the 9
    // unread.
    EXPECT_EQ(counts.str(), "");
    EXPECT_EQ(counts.left(), 1u);
    // A negative count gives no rows and is not a failure, whereas 2 rows cannot fit into the one
    // byte left.
    EXPECT_EQ(counts.rows(-3), 0);
    EXPECT_FALSE(counts.failed());
    EXPECT_EQ(counts.rows(2), 0);
    EXPECT_TRUE(counts.failed());
    // The 9 is still there, but a failed reader gives 0.
    EXPECT_EQ(counts.u8(), 0u);
}

TEST(Hash, KnownDigests) {
    EXPECT_EQ(md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5Hex("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(md5Hex("12345678901234567890123456789012345678901234567890123456789012345678901234567890"),
              "57edf4a22be3c955ac49da2e2107b67a");
    EXPECT_EQ(md5Hex(std::string(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");  // the length needs a block of its own
}

TEST(Hash, TextFormsOfBytes) {
    for (auto& [plain, coded] : std::initializer_list<std::pair<std::string, std::string>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob\xFF", "Zm9vYv8="}}) {
        EXPECT_EQ(base64Encode(plain), coded);
        EXPECT_EQ(base64Decode(coded), plain);
    }
    // Line breaks and spaces are skipped, and the missing padding at the end is accepted.
    EXPECT_EQ(base64Decode("Zm9\nv Zg"), "foof");
    // In turn: a lone character holds too few bits for a byte, data follows padding, a character
    // is outside the alphabet, and there is too much padding.
    for (const char* bad : {"Z", "Zg=a", "Z*==", "Zg==="}) EXPECT_EQ(base64Decode(bad), std::nullopt) << bad;

    EXPECT_EQ(percentEncode("a b/石"), "a%20b%2f%e7%9f%b3");
    // Either case of hex digit is decoded, while a plus sign and incomplete or invalid escapes
    // stay as they are.
    EXPECT_EQ(percentDecode("a%20b%2F%E7%9f%b3+%zz%4"), "a b/石+%zz%4");
    // The ampersand is coded so that it does not start a new field, and a line feed becomes the
    // pair %0d%0a.
    EXPECT_EQ(mailLink("help@ants.example", "Hi & you", "1\n2"),
              "mailto:help@ants.example?subject=Hi%20%26%20you&body=1%0d%0a2");
}

}  // namespace
}  // namespace solvane
