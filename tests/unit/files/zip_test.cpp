/*
 * Packs small archives with zipOf and reads them back through ZipReader, which lists entries first
 * and unpacks one when asked. The damage test accepts a refusal but no wrong bytes.
 */
#include "platform/files/zip.h"

#include "unit/files/zips.h"

namespace solvane {
namespace {

TEST(Zip, FoldersAndArchivesInside) {
    std::string text(50000, 'x');
    ZipReader zip(
        zipOf({{"a.png", "picture"}, {"sub/", ""}, {"sub\\石.xml", text}, {"inner.zip", zipOf({{"deep", "d"}})}}));
    ASSERT_TRUE(zip.valid());
    auto& entries = zip.entries();
    ASSERT_EQ(entries.size(), 4u);
    EXPECT_TRUE(entries[1].folder && !entries[0].folder);
    EXPECT_EQ(entries[2].name, "sub/石.xml");
    EXPECT_EQ(zip.read(entries[2]), text);
    EXPECT_EQ(zip.read(entries[0]), "picture");  // in any order
    // The limit is one byte short of the entry's size, which gives nothing rather than a cut text.
    EXPECT_EQ(zip.read(entries[2], text.size() - 1), std::nullopt);
    ZipReader inner(zip.read(entries[3]).value_or(""));
    ASSERT_EQ(inner.entries().size(), 1u);
    EXPECT_EQ(inner.read(inner.entries()[0]), "d");
}

TEST(Zip, DamagedArchivesGiveNoWrongBytesAndNoShorterLists) {
    std::string text = "a text that is long enough to be damaged in many places";
    std::string good = zipOf({{"text", text}, {"again", text}});
    EXPECT_FALSE(ZipReader("").valid());
    EXPECT_FALSE(ZipReader("no archive").valid());
    for (std::size_t i = 0; i < good.size(); ++i) {
        // One change flips the lowest bit of the byte, the other flips all eight.
        for (char change : {'\x01', '\xFF'}) {
            std::string bad = good;
            bad[i] ^= change;
            ZipReader zip(bad);
            EXPECT_EQ(zip.entries().size(), zip.valid() ? 2u : 0u) << i;
            // value_or lets a refused entry pass, so only bytes that were returned and differ fail
            // here.
            for (auto& entry : zip.entries()) EXPECT_EQ(zip.read(entry).value_or(text), text) << i;
        }
        ZipReader cut(good.substr(0, i));
        for (auto& entry : cut.entries()) EXPECT_EQ(cut.read(entry).value_or(text), text) << i;
    }
}

}  // namespace
}  // namespace solvane
