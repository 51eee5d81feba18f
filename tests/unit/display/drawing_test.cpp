// What reaches the pixels: the real renderer, off screen.
#include <gtest/gtest.h>

#include <filesystem>
#include <numbers>
#include <random>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/display/renderer.h"
#include "platform/display/window.h"

namespace solvane {
namespace {

// Opens a real window for each test. The order of the members matters, since they are initialised
// from top to bottom: the client has to be current before the window opens and the stage is
// fetched. The coordinates in the tests count on 1365 × 768.
struct Drawing : testing::Test {
    Client client;
    Client::Scope scope{client};
    bool open = Window::open({.width = 1365, .height = 768});
    Stage& stage = Display::game().stage();

    // Takes what the window shows and also saves it under the name of the running test. A second
    // shot in the same test replaces the first file.
    PixelBitmap shot() {
        PixelBitmap picture = Window::instance().snapshot();
        std::filesystem::create_directories(SOLVANE_PICTURES);
        const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
        picture.savePng(std::string(SOLVANE_PICTURES) + "/display-" + test + ".png");
        return picture;
    }
};

// 0xRRGGBBAA
unsigned pixel(const PixelBitmap& picture, int x, int y) {
    // Four bytes to a pixel, row after row without gaps.
    const std::uint8_t* p = picture.data() + 4 * (std::size_t(y) * picture.width() + x);
    // The first byte has to be unsigned before it moves up 24 bits, as 255 << 24 doesn't fit an
    // int.
    return unsigned(p[0]) << 24 | p[1] << 16 | p[2] << 8 | p[3];
}
// Within a few steps of each channel.
testing::AssertionResult near(unsigned seen, unsigned wanted, int tolerance = 3) {
    // Channels are compared one by one. As whole numbers, two colours a single step of red apart
    // would differ by 16 million.
    for (int shift = 0; shift < 32; shift += 8) {
        const int difference = int(seen >> shift & 255) - int(wanted >> shift & 255);
        if (std::abs(difference) > tolerance) {
            return testing::AssertionFailure() << std::hex << "seen " << seen << ", wanted " << wanted;
        }
    }
    return testing::AssertionSuccess();
}

TEST_F(Drawing, ShowsColoursAlphasAndGreysOfGroups) {
    ASSERT_TRUE(open);
    stage.add(make<Quad>(1365, 768, 0x204080));
    auto* group = stage.add(make<Group>());
    group->setPosition(100, 100);
    group->setAlpha(0.5);
    auto* red = group->add(make<Quad>(100, 100, 0xFF0000));
    auto* faded = group->add(make<Quad>(100, 100, 0xFFFFFF));
    faded->setPosition(150, 0);
    // The corners given as 0 are the left ones, so the quad fades in from x = 250 to 350. At 255
    // it has about 5% of its own alpha and half of that through the group, which barely lifts the
    // background.
    faded->setCornerAlpha(0, 1, 1, 0);
    red->setAlpha(1.7);  // an ease that overshoots
    PixelBitmap picture = shot();
    // The 1.7 counts as 1, leaving the group's 0.5: red is (255 + 32) / 2, or about 0x90, and
    // green and blue are half the background's.
    EXPECT_TRUE(near(pixel(picture, 150, 150), 0x902040FF));
    EXPECT_TRUE(near(pixel(picture, 255, 150), 0x264583FF, 6));
    EXPECT_TRUE(near(pixel(picture, 345, 150), 0x8A9ABAFF, 6));
    EXPECT_TRUE(near(pixel(picture, 50, 50), 0x204080FF));
    // Without saturation, red turns into the middle between its highest and lowest channel, (255 +
    // 0) / 2. The group is made opaque so that no background mixes in.
    group->setSaturation(-1);
    group->setAlpha(1);
    picture = shot();
    EXPECT_TRUE(near(pixel(picture, 150, 150), 0x808080FF));
}

// At any size, also where a pixel mixes two of the picture.
TEST_F(Drawing, FoldedPicturesLookAsIfTheyWereWhole) {
    ASSERT_TRUE(open);
    constexpr int size = 6, more = 20;
    // A fold names a line of the page that stands for itself and 20 more like it. The six columns
    // become 46 and the six rows 26.
    const Folds folds{{{1, more}, {4, more}}, {{2, more}}};
    auto unfold = [](const std::vector<Fold>& axis) {
        std::vector<int> lines;
        for (int line = 0; line < size; ++line) {
            const bool goesOn = std::ranges::count(axis, line, &Fold::line) > 0;
            lines.insert(lines.end(), goesOn ? 1 + more : 1, line);
        }
        return lines;
    };
    const std::vector<int> columns = unfold(folds.columns), rows = unfold(folds.rows);
    PixelBitmap page(size, size), whole(static_cast<int>(columns.size()), static_cast<int>(rows.size()));
    // Opaque pixels whose colours jump from one to the next, so that a line taken from the wrong
    // place shows.
    for (int i = 0; i < size * size * 4; ++i) page.data()[i] = i % 4 == 3 ? 255 : static_cast<std::uint8_t>(i * 89);
    std::uint8_t* to = whole.data();
    for (int row : rows) {
        // Writes out each folded line in full, pixel by pixel. copy_n returns the end of what it
        // wrote, which is where the next pixel goes.
        for (int column : columns) to = std::copy_n(page.data() + (row * size + column) * 4, 4, to);
    }
    const Ref<Texture> folded =
        make<Texture>(Ref<TexturePage>(&Texture::fromBitmap(page)->page()), Rect{0, 0, size, size}, Rect{}, 1, folds);
    stage.add(make<Quad>(1365, 768, 0));
    // Shows the texture at three scales, each time whole and cut to half its width, because a cut
    // may fall inside a fold. The group is disposed of after the shot so that the second texture
    // meets the same empty stage.
    auto look = [&](const Ref<Texture>& texture) {
        auto* group = stage.add(make<Group>());
        for (double scale : {1.0, 0.7, 3.3}) {
            auto* picture = group->add(make<Picture>(texture));
            picture->setPosition(10 + 100 * scale, 10);
            picture->setScale(scale);
            auto* cut = group->add(make<Picture>(texture));
            cut->setPosition(10 + 100 * scale, 300);
            cut->setScale(scale);
            cut->setShare(0.5);
        }
        PixelBitmap seen = shot();
        group->dispose();
        return seen;
    };
    const PixelBitmap one = look(Texture::fromBitmap(whole)), other = look(folded);
    int different = 0;
    // Counts channel values more than two steps apart over the whole window, so a picture of the
    // wrong extent is noticed too.
    for (int i = 0; i < 1365 * 768 * 4; ++i) different += std::abs(one.data()[i] - other.data()[i]) > 2;
    EXPECT_EQ(different, 0);
}

TEST_F(Drawing, MixesByEachBlendMode) {
    ASSERT_TRUE(open);
    struct Case {
        Blend blend;
        unsigned result;  // of half-transparent orange on half-transparent blue
    };
    auto blue = make<Quad>(10, 10, 0x0000FF), orange = make<Quad>(10, 10, 0xFF8000);
    blue->setAlpha(0.5);
    orange->setAlpha(0.5);
    // The canvas starts out empty and results are read unmultiplied. In normal mode alpha is 0.5 +
    // 0.5 × 0.5 = 0.75, and red is 0.5 / 0.75, or 0xAA. Adding gives alpha 1 and leaves red at
    // 0x80. Erase and mask agree here because half of the blue goes and half stays either way.
    for (const Case& c : {Case{Blend::normal, 0xAA5555BF}, Case{Blend::none, 0xFF800080},
                          Case{Blend::erase, 0x0000FF40}, Case{Blend::addex, 0x80408080}, Case{Blend::add, 0x804080FF},
                          Case{Blend::screen, 0xAA55AABF}, Case{Blend::mask, 0x0000FF40}}) {
        SCOPED_TRACE(int(c.blend));
        // A new canvas for each mode, or the results would pile up.
        PaintTexture canvas(10, 10);
        canvas.draw(*blue);
        canvas.draw(*orange, c.blend);
        EXPECT_TRUE(near(pixel(canvas.read(), 5, 5), c.result, 4));
    }
}

TEST_F(Drawing, PaintsOnAPictureThatIsThere) {
    ASSERT_TRUE(open);
    const Ref<Texture> picture = Texture::fromBitmap(PixelBitmap(10, 10, 0x0000FF, 255));
    // Painting goes into the given texture itself and not into a copy. The orange quad covers the
    // top left quarter, and below it the old blue has to be left as it was.
    PaintTexture canvas(picture);
    canvas.draw(*make<Quad>(5, 5, 0xFF8000));
    EXPECT_EQ(canvas.texture(), picture);
    EXPECT_EQ(pixel(canvas.read(), 2, 2), 0xFF8000FFu);
    EXPECT_EQ(pixel(canvas.read(), 2, 7), 0x0000FFFFu);
}

TEST_F(Drawing, LimitsGroupsToClipsAndMasks) {
    ASSERT_TRUE(open);
    auto board = [&](double x, double turn) {
        auto* group = stage.add(make<Group>());
        group->add(make<Quad>(200, 200, 0x00FF00));
        // With the pivot in its middle, the board reaches 100 to each side of (x, 300) and turns
        // about that point.
        group->setPivot(100, 100);
        group->setPosition(x, 300);
        group->setRotation(turn);
        return group;
    };
    auto* clipped = board(200, 0);
    // On screen this is 150 to 250 across and 250 to 350 down.
    clipped->setClip({50, 50, 100, 100});
    auto* nested = clipped->add(make<Group>());  // sticks out of the outer clip
    nested->add(make<Quad>(200, 200, 0xFF0000));
    // By itself this clip would reach from (200, 300) to (300, 400). Cut by the outer one it ends
    // at (250, 350), so (245, 345) is red and (255, 345) black.
    nested->setClip({100, 100, 100, 100});
    auto* turned = board(500, std::numbers::pi / 4);
    // The clip turns along with its group into a diamond reaching 70.7 from the middle. So (500,
    // 235) is inside and (500, 225) outside. (545, 255) would be inside a clip that stayed
    // upright.
    turned->setClip({50, 50, 100, 100});
    auto* masked = board(800, 0);
    auto mask = make<Group>();
    // The quad turns about its own top corner, which lies at (800, 300) on screen. The diamond
    // hangs down from there to about y = 385, so 380 is still covered and 290 is not.
    mask->add(make<Quad>(60, 60))->setRotation(std::numbers::pi / 4);
    mask->setPosition(100, 100);
    masked->setMask(mask);
    masked->setAlpha(0.5);
    const PixelBitmap picture = shot();
    constexpr unsigned black = 0xFF, green = 0x00FF00FF, red = 0xFF0000FF;
    // The masked board shows half its green because of its alpha of 0.5 over black.
    for (auto [x, y, colour] : {std::tuple{155, 255, green},
                                {145, 255, black},
                                {245, 345, red},
                                {255, 345, black},
                                {500, 300, green},
                                {500, 235, green},
                                {500, 225, black},
                                {545, 255, black},
                                {800, 310, 0x008000FFu},
                                {800, 290, black},
                                {770, 330, 0x008000FFu},
                                {800, 380, 0x008000FFu},
                                {840, 370, black}}) {
        EXPECT_TRUE(near(pixel(picture, x, y), colour)) << x << ", " << y;
    }
}

TEST_F(Drawing, KeepsTheBordersOfNineSlicesAndTheCutOfBars) {
    ASSERT_TRUE(open);
    PixelBitmap frame(30, 30, 0xFF0000, 255);
    for (int y = 10; y < 20; ++y) {
        // Sets just the red byte to 0: the middle becomes black but stays opaque.
        for (int x = 10; x < 20; ++x) frame.data()[4 * (y * 30 + x)] = 0;
    }
    const auto texture = Texture::fromBitmap(frame);
    // The inner rectangle stretches while the borders keep their 10 pixels: at a width of 300 the
    // black reaches from 110 to 390.
    auto* box = stage.add(make<NineSlice>(texture, Rect{10, 10, 10, 10}));
    box->setPosition(100, 100);
    box->setWidth(300);
    box->setHeight(100);
    auto* small = stage.add(make<NineSlice>(texture, Rect{10, 10, 10, 10}));
    small->setPosition(100, 300);
    // Narrower than the two borders together. They have to share the 10 pixels, so x = 112 is
    // already outside.
    small->setWidth(10);
    auto* bar = stage.add(make<Picture>(texture));
    bar->setPosition(100, 400);
    bar->setWidth(300);
    // The share cuts the stretched width: 150 of 300 pixels remain and the bar ends at 250. Were
    // the picture squeezed instead, its right border would still show.
    bar->setShare(0.5);
    auto* batch = stage.add(make<PictureBatch>());
    Picture piece(texture);
    for (int i = 0; i < 3; ++i) {
        piece.setPosition(500 + 50 * i, 400);
        piece.setScale(1 + i * 0.25);
        // The batch takes the piece as it stands at that moment, so the same Picture can be moved
        // and scaled for the next one. The last is 45 pixels wide and ends at 645.
        batch->add(piece);
    }
    const PixelBitmap picture = shot();
    constexpr unsigned black = 0xFF, red = 0xFF0000FF;
    for (auto [x, y, colour] : {std::tuple{105, 150, red},
                                {125, 150, black},
                                {375, 150, black},
                                {395, 150, red},
                                {200, 105, red},
                                {102, 315, red},
                                {107, 315, red},
                                {112, 315, black},
                                {195, 402, red},
                                {245, 402, red},
                                {255, 402, black},
                                {505, 405, red},
                                {515, 415, black},
                                {640, 440, red},
                                {645, 440, black}}) {
        EXPECT_TRUE(near(pixel(picture, x, y), colour)) << x << ", " << y;
    }
}

// The bounds of a random tree are exactly where it has painted.
TEST_F(Drawing, FillsItsBounds) {
    ASSERT_TRUE(open);
    // The fixed seed gives the generator the same numbers on each run, so a failing tree can be
    // drawn again.
    std::mt19937 random(3);
    auto between = [&](double low, double high) { return std::uniform_real_distribution(low, high)(random); };
    for (int round = 0; round < 15; ++round) {
        stage.disposeChildren();
        auto* top = stage.add(make<Group>());
        top->setPosition(600, 400);
        std::vector<Group*> groups{top};
        for (int i = 0; i < 8; ++i) {
            // The parent is any group made so far, so the turns, skews and mirrored scales of
            // several levels add up.
            Group* group = groups[random() % groups.size()]->add(make<Group>());
            group->setPosition(between(-80, 80), between(-80, 80));
            group->setRotation(between(-4, 4));
            // A negative horizontal scale mirrors every second group, starting with the first.
            group->setScale(between(0.6, 1.2) * (i % 2 ? 1 : -1), between(0.6, 1.2));
            group->setSkew(between(-0.4, 0.4), 0);
            group->add(make<Quad>(between(20, 80), between(20, 80)));
            groups.push_back(group);
        }
        const Rect bounds = top->bounds(&stage);
        const PixelBitmap picture = shot();
        // Starts outside the window in both directions, so the first painted pixel replaces all
        // four. right and down are one past the last painted pixel, like the far edges of a Rect.
        int left = 9999, right = -1, up = 9999, down = -1;
        for (int y = 0; y < picture.height(); ++y) {
            for (int x = 0; x < picture.width(); ++x) {
                if (pixel(picture, x, y) == 0xFF) continue;
                left = std::min(left, x), right = std::max(right, x + 1);
                up = std::min(up, y), down = std::max(down, y + 1);
            }
        }
        EXPECT_NEAR(bounds.x, left, 2);  // sharp corners cover no pixel's middle
        EXPECT_NEAR(bounds.right(), right, 2);
        EXPECT_NEAR(bounds.y, up, 2);
        EXPECT_NEAR(bounds.bottom(), down, 2);
    }
}

TEST_F(Drawing, PagesInTurnNeedFewCallsAndKeepTheirOrderWhereTheyOverlap) {
    ASSERT_TRUE(open);
    constexpr int pictures = 60, side = 20;
    // Both are half transparent, so wherever two overlap the order of painting shows in the
    // colour.
    const Ref<Texture> pages[] = {Texture::fromBitmap(PixelBitmap(side, side, 0xFF8000, 128)),
                                  Texture::fromBitmap(PixelBitmap(side, side, 0x0040FF, 128))};
    std::mt19937 random(1);
    for (const bool isList : {true, false}) {
        std::vector<Ref<Picture>> shown;
        for (int i = 0; i < pictures; ++i) {
            shown.push_back(make<Picture>(pages[i % 2]));
            // The list is a grid of ten in a row without overlaps. The random places overlap and
            // lie between pixels; at most 179.3 + 20 they still fit the canvas.
            isList ? shown[i]->setPosition(i % 10 * side, i / 10 * side)
                   : shown[i]->setPosition(random() % 180 + 0.3, random() % 180);
        }
        PaintTexture together(200, 200), apart(200, 200);
        const int before = Renderer::instance().drawCalls;
        // Pictures drawn inside batch may be regrouped by page. Those on apart are drawn one at a
        // time in order and serve as the measure.
        together.batch([&] {
            for (const auto& picture : shown) together.draw(*picture);
        });
        const int calls = Renderer::instance().drawCalls - before;
        // Without overlaps each page needs one call. With them the order limits the grouping, and
        // a single saved call is enough.
        EXPECT_LE(calls, isList ? 2 : pictures - 1);
        for (const auto& picture : shown) apart.draw(*picture);
        const PixelBitmap one = together.read(), other = apart.read();
        // Equal to the byte, as regrouping must not change what is seen.
        EXPECT_TRUE(std::equal(one.data(), one.data() + 4 * 200 * 200, other.data())) << isList;
    }
}

TEST_F(Drawing, PutsManyPicturesOfAPageIntoOneCall) {
    ASSERT_TRUE(open);
    const auto texture = Texture::fromBitmap(PixelBitmap(8, 8, 0xFFFFFF, 255));
    for (int i = 0; i < 20000; ++i) {
        stage.add(make<Picture>(texture))->setX(i % 1300);
        // Adds 20 quads without a texture of their own, which makes 20,020 in all. That is more
        // than one call holds and less than two.
        if (i % 1000 == 0) stage.add(make<Quad>(3, 3));  // quads go along
    }
    // Draws once before counting, so that work done just for the first frame stays out of the
    // number.
    Window::instance().draw(1);
    const int before = Renderer::instance().drawCalls;
    Window::instance().draw(1);
    EXPECT_EQ(Renderer::instance().drawCalls - before, 2);  // 16,383 quads is the most that a call takes
}

}  // namespace
}  // namespace solvane
