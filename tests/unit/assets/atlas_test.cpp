/*
 * Reads one atlas document and checks the sizes, joints and parts its pictures get in points, and
 * which entries are dropped. Lengths are divided by scale times density: close gives 64 / (0.5 *
 * 2) = 64, while closed overrides the density with 1 and gives 20 / 0.5 = 40.
 */
#include "platform/assets/atlas.h"

#include <gtest/gtest.h>

#include "platform/client.h"

namespace solvane {
namespace {

TEST(Atlas, PicturesKeepTheirUntrimmedSizeInPoints) {
    Client client;
    Client::Scope here(client);
    auto document = XmlDocument::parse(
        "<atlas density='2'><picture name='close' x='2' y='2' w='60' h='62' left='2' top='0' fullW='64' fullH='64'/>"
        "<picture name='closed' x='70' y='2' w='20' h='10' density='1' jointX='-5' jointY='10'/>"
        "<picture name='panel' x='2' y='70' w='20' h='10' fullW='220' fullH='10' columns='3+150 9+50'/>"
        "<picture name='outside' x='90' y='2' w='20' h='10'/><picture name='nothing' x='2' y='2'/></atlas>");
    auto pictures = readAtlas(*document, 100, 100, "ui");
    ASSERT_TRUE(pictures);
    auto atlas = make<TextureAtlas>("ui", Texture::fromBitmap(PixelBitmap(100, 100)), *pictures, 0.5);
    EXPECT_EQ(atlas->names("clo"), (std::vector<std::string>{"close", "closed"}));
    EXPECT_EQ(atlas->names().size(), 3u);
    Ref<Texture> close = atlas->texture("close"), closed = atlas->texture("closed");
    EXPECT_EQ(close->width(), 64);
    EXPECT_EQ(close->content(), (Rect{2, 0, 60, 62}));
    EXPECT_EQ(closed->width(), 40);
    EXPECT_EQ(atlas->texture("panel")->width(), 220);
    EXPECT_EQ(atlas->texture("panel")->parts().size(), 5u);
    // Without joint attributes the joint is the middle of the untrimmed size, 64 / 2 = 32.
    EXPECT_EQ(atlas->joint("close"), (Point{32, 32}));
    EXPECT_EQ(atlas->joint("closed"), (Point{-10, 20}));
    EXPECT_EQ(atlas->texture("close").get(), close.get());
    EXPECT_FALSE(atlas->texture("outside"));
    EXPECT_FALSE(readAtlas(*XmlDocument::parse("<skeletons/>"), 1, 1, "x"));
}

}  // namespace
}  // namespace solvane
