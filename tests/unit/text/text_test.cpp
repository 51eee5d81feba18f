/*
 * Lays out and draws texts in several scripts and compares what the layout claims with the pixels
 * that appear. Tests that draw need the window which the fixture opens, and ask for it first
 * through its open flag. The helper drawn() paints a TextBox on a canvas and measures its ink in
 * the text's own points, so one expectation serves each scale. Other tests need no pixels: they
 * compare widths, line starts and letters to learn which font, spacing or break was chosen. The
 * last one writes a picture to be judged by eye.
 */
#include "platform/base/text.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/base/log.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/display/renderer.h"
#include "platform/display/shape.h"
#include "platform/display/window.h"
#include "platform/kit/textinput.h"
#include "platform/text/fontface.h"
#include "platform/text/textbox.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

// The client and its scope come before the window, which is opened inside them. A failed opening
// only sets the flag, so tests that don't ask for it still run.
struct TextTest : testing::Test {
    Client client;
    Client::Scope scope{client};
    bool open = Window::open({.width = 1365, .height = 768});

    static int alpha(const Shape& picture, double x, double y) { return picture.alphaAt(x, y); }
};

// Room around the text on the canvas, so that ink leaving the box is seen instead of cut off at
// the edge.
constexpr int margin = 20;

// What a text covers, in its own points, as the pixels of a drawing show it.
Rect drawn(TextBox& text, double scale) {
    // Moves the text given to it, so callers must not rely on its position afterwards.
    text.setPosition(margin, margin);
    PaintTexture canvas(text.width() + 2 * margin, text.height() + 2 * margin, scale);
    canvas.draw(text);
    PixelBitmap picture = canvas.read();
    // Starts with an inside-out rectangle that the first inked pixel turns right. A drawing
    // without ink would leave the width and height negative.
    int left = picture.width(), top = picture.height(), right = 0, bottom = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            // The fourth byte of a pixel is its alpha. Faint ones are skipped, as the soft rim of
            // a letter would make the ink look wider than it is.
            if (picture.data()[(std::size_t(y) * picture.width() + x) * 4 + 3] < 24) continue;
            // The right and bottom edges lie behind the last pixel, hence the + 1.
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    // Back from pixels to points: at scale 2, pixel 50 lies at 50 / 2 - 20 = 5.
    return {left / scale - margin, top / scale - margin, (right - left) / scale, (bottom - top) / scale};
}

// Compares edges instead of sizes, so that an error in position can't hide behind a correct width.
void expectNear(const Rect& seen, const Rect& wanted, double tolerance) {
    EXPECT_NEAR(seen.x, wanted.x, tolerance);
    EXPECT_NEAR(seen.y, wanted.y, tolerance);
    EXPECT_NEAR(seen.right(), wanted.right(), tolerance);
    EXPECT_NEAR(seen.bottom(), wanted.bottom(), tolerance);
}

TEST_F(TextTest, StaysInItsBoxAndKnowsWhatItCoversOnEveryScreen) {
    ASSERT_TRUE(open);
    struct Box {
        double width, height, size;
        bool bold = false;
        HAlign horizontal = HAlign::center;
        VAlign vertical = VAlign::center;
    };
    // Wide, narrow, tight and roomy boxes. In some the size is larger than the height allows, such
    // as 50 in a height of 60 for a long sentence, so shrinking has to do its work.
    const Box boxes[] = {
        {200, 25, 16},
        {100, 100, 15},
        {600, 100, 70, true},
        {130, 50, 20, false, HAlign::right, VAlign::bottom},
        {400, 100, 20, false, HAlign::left, VAlign::top},
        {30, 30, 24},
        {132, 32, 28},
        {900, 60, 28, false, HAlign::left},
        {500, 90, 32},
        {200, 60, 50},
        {150, 30, 22},
        {200, 40, 20},
        {200, 40, 30},
        {200, 40, 32},
        {640, 200, 28},
        {250, 50, 12},
        {925, 40, 25},
        {100, 40, 35},
        {300, 50, 20, false, HAlign::left},
        {1024, 50, 20, true, HAlign::left},
    };
    const char* texts[] = {"Siap!",       "Kembali ke Balai Tempur, lalu ambil hadiah harianmu di sana",
                           "Nhận thưởng", "Quay lại phòng chờ ngay bây giờ để nhận phần thưởng của bạn",
                           "战斗",        "现在就回到战斗大厅，领取今天的奖励吧！蚂蚁们在等你。"};
    for (const Box& b : boxes) {
        for (const char* words : texts) {
            SCOPED_TRACE(testing::Message() << b.width << " × " << b.height << ", " << b.size << ": " << words);
            TextBox text(b.width, b.height, words, b.size);
            text.setBold(b.bold);
            text.setAlign(b.horizontal, b.vertical);
            // Shrinking may change the size of the letters but not the box, which the check of the
            // width at the end confirms.
            text.setFit(TextBox::Fit::shrink);
            Rect bounds = text.textBounds(), seen = drawn(text, 1);
            expectNear(seen, bounds, 1);
            expectNear(drawn(text, 2), bounds, 0.6);
            expectNear(drawn(text, 0.5), bounds, 3);  // a pixel, and half of one by which the line moves onto the grid
            // The box joined with the ink must be the box itself. That fails only if ink sticks
            // out by more than a point; ink well inside changes nothing.
            expectNear({std::min(0.0, seen.x), std::min(0.0, seen.y), std::max(b.width, seen.right()),
                        std::max(b.height, seen.bottom())},
                       {0, 0, b.width, b.height}, 1);
            EXPECT_EQ(text.width(), b.width);
        }
    }
}

TEST_F(TextTest, BreaksLinesWhereReadersExpectIt) {
    struct Case {
        const char* text;
        double width;
        // Counted in characters, not bytes: in the line with emoji the second one is number 6,
        // after four letters, a blank and the first emoji.
        std::vector<int> starts;  // first characters of the lines
    };
    // Four Chinese characters of 20 fill 80 of the 81 points. The comma would have to start the
    // next line, so the character before it goes along and the line begins at 3. In the case with
    // two line feeds in a row, the empty line starts at 9, on the second of them.
    for (const Case& c : {
             Case{"satu dua tiga", 90, {0, 9}},
             Case{"satu\ndua\n\ntiga", 500, {0, 5, 9, 10}},
             Case{"satu      dua", 50, {0, 10}},            // blanks hang over the edge
             Case{"Selamatdatangkembali", 90, {0, 7, 14}},  // longer than a line
             Case{"战斗大厅，开始", 81, {0, 3}},            // no line begins with a comma
             Case{"战斗大厅”开始", 81, {0, 3}},
             Case{"Lv.12战斗大厅", 81, {0, 6}},
             Case{"halo 😀😀😀😀", 90, {0, 6}},
             Case{"", 50, {0}},
         }) {
        SCOPED_TRACE(c.text);
        TextBox text(c.width, 200, c.text, 20);
        text.setAlign(HAlign::left, VAlign::top);
        // An assertion, as the loop below would otherwise ask for lines that don't exist. Empty
        // text still has one line, where a caret can stand.
        ASSERT_EQ(text.lineCount(), int(c.starts.size()));
        for (std::size_t line = 0; line < c.starts.size(); ++line) {
            Rect caret = text.caret(c.starts[line]);
            EXPECT_EQ(caret.x, 0) << "line " << line;
            EXPECT_NEAR(caret.y, double(line) * caret.height, 0.51);
            // The way back: a point just below the top of the caret must find the character it was
            // made from.
            EXPECT_EQ(text.characterAt({0, caret.y + 5}), c.starts[line]);
        }
    }
    TextBox text(110, 30, "satu dua tiga empat", 20);
    // A line of size 20 is about 23.3 high, so the height of 30 holds one and not two.
    EXPECT_EQ(text.lineCount(), 1);  // the others find no room
    text.setFit(TextBox::Fit::grow);
    EXPECT_EQ(text.lineCount(), 2);
    // Growing keeps the width of 110 and adds height for the second line: 2 * 20 * 1.164 = 46.56.
    EXPECT_NEAR(text.height(), 2 * 20 * 1.164, 0.1);
    text.setFit(TextBox::Fit::hug);
    EXPECT_EQ(text.lineCount(), 1);
    // Hugging gives up the width of 110 too, and takes what the single line needs.
    EXPECT_GT(text.width(), 180);
    text.setText("");
    EXPECT_EQ(text.width(), 0);
}

TEST_F(TextTest, SignsStandAsPrintHasThem) {
    // With hug the width of the box is that of its line, so two spellings of equal width are taken
    // to be set alike.
    const auto width = [](const char* words) {
        auto text = make<TextBox>(500, 50, words, 20);
        text->setFit(TextBox::Fit::hug);
        return text->width();
    };
    // After Chinese, a narrow sign is set like the wide one and a blank behind it disappears.
    // After Latin letters, a missing blank is added. The character before the sign decides, as the
    // name in Latin letters after a Chinese word shows.
    const std::pair<const char*, const char*> alike[] = {
        {"等级:15", "等级：15"},     {"等级: 15", "等级：15"}, {"金币500,经验", "金币500，经验"},
        {"Level:15", "Level: 15"},   {"Cấp:15", "Cấp: 15"},    {"koin500,EXP", "koin500, EXP"},
        {"名字:Dodi", "名字：Dodi"}, {"致Dodi:", "致Dodi："},
    };
    for (const auto& [put, read] : alike) EXPECT_NEAR(width(put), width(read), 0.1) << put;
    // Times, numbers and a smiley stay as written, so their width must be the sum of their single
    // characters.
    for (const char* kept : {"4:45", "12,450", "好:)"}) {
        double letters = 0;
        for (std::string_view rest = kept; !rest.empty();) {
            const std::string_view from = rest;
            takeCharacter(rest);
            // What takeCharacter removed from the front is the difference of the two views: 3
            // bytes for a Chinese character, 1 for a digit. The copy supplies the closing zero
            // that a view lacks.
            letters += width(std::string(from.substr(0, from.size() - rest.size())).c_str());
        }
        EXPECT_NEAR(width(kept), letters, 1) << kept;
    }
    TextInput input(500, 50);  // there a blank is one that was typed
    const auto typed = [&input](const char* words) {
        input.box().setText(words);
        return input.box().width();
    };
    // While typing, nothing may be added or swallowed: without a blank the widths simply add up,
    // and with one the line is clearly wider.
    for (const char* words : {"Level:", "等级："}) {
        EXPECT_NEAR(typed((words + std::string("5")).c_str()), typed(words) + typed("5"), 1) << words;
        EXPECT_GT(typed((words + std::string(" 5")).c_str()), typed(words) + typed("5") + 2) << words;
    }
    for (const char* sign : {"，", "。", "：", "；", "！", "？"}) {
        auto text = make<TextBox>(20, 30, sign, 20);
        const Rect ink = drawn(*text, 4);
        // The square is 20 wide, so its middle is at 10, and the ink of the sign has to lie left
        // of it.
        EXPECT_LT(ink.x + ink.width / 2, 9) << sign;  // not in the middle of its square
        EXPECT_NEAR(ink.x, text->textBounds().x, 1) << sign;
    }
}

TEST_F(TextTest, NamesOfFontsLeadToTheBundledOnes) {
    // The sample mixes Latin and Chinese, and the large size makes differences between fonts easy
    // to measure.
    auto width = [](const char* font, bool bold = false) {
        TextBox text(1000, 100, "Semut 蚂蚁", 40);
        text.setFont(font);
        text.setBold(bold);
        return text.textBounds().width;
    };
    const double sans = width("Verdana"), narrow = width("AvenirNextCondensed-HeavyItalic");
    // If the two fonts were equally wide, the comparisons below would prove nothing.
    EXPECT_NE(narrow, sans);
    EXPECT_GT(width("Verdana", true), sans);
    // Unknown and empty names fall back to the same font as the known ones. In a list the first
    // known name wins, so the one starting with Arial never reaches the narrow font.
    for (const char* name : {"Arial", "微软雅黑", "_sans", "nobody's", "", "Arial,AvenirNextCondensed-HeavyItalic"}) {
        EXPECT_EQ(width(name), sans) << name;
    }
    // The unknown first name is passed over, and the blank after the comma doesn't spoil the
    // second.
    EXPECT_EQ(width("nobody's, AvenirNextCondensed-HeavyItalic,_sans"), narrow);
}

TEST_F(TextTest, EmojiAreNoEmptyBoxes) {
    // Uses the fonts of the built package, so a glyph missing from them shows up here.
    Fonts::instance().setFolders({SOLVANE_BUILD "/package/3/fonts"});
    // The number is how many letters should be drawn. A skin tone, a variation selector or a
    // keycap mark adds none, while the family falls apart into its 3 people and the flag into its
    // 2 letters.
    const std::pair<const char*, int> texts[] = {{"😂👍🙏🔥🎉🤣💕🥰🥺🥳🤍🫶⭐⚽", 14},
                                                 {"👍🏽", 1},
                                                 {"❤️", 1},
                                                 {"👨‍👩‍👧", 3},
                                                 {"🇮🇩", 2},
                                                 {"1️⃣", 1}};
    for (const auto& [words, drawn] : texts) {
        TextLayout text;
        text.setText(words, Fonts::instance().choose("Verdana", {}));
        int letters = 0;
        for (const TextLayout::Letter& letter : text.letters()) {
            // Characters without a face take part in the text but draw nothing, so they don't
            // count.
            if (!letter.face) continue;
            ++letters;
            // Glyph 0 is what a font shows for characters it doesn't have, usually an empty box.
            EXPECT_NE(letter.face->measures(letter.code).glyph, 0) << words << ", U+" << std::hex << int(letter.code);
        }
        EXPECT_EQ(letters, drawn) << words;
    }
}

TEST_F(TextTest, ADamagedFontIsNamedAndCostsItsLettersOnly) {
    TemporaryFolder folder;
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before the fonts look for it.
    std::ofstream(folder.path / "DejaVuSans.ttf") << "no font";
    std::string errors;
    // Has to listen before the folder is set and the text is measured, or the message could pass
    // unheard.
    addLogSink([&](LogLevel, std::string_view, std::string_view line) { errors += line; });
    Fonts::instance().setFolders({folder.path.string()});
    TextBox text(100, 50, "Semut\n蚂蚁", 20);
    // No font can supply a letter, so the text covers nothing, but measuring and drawing it still
    // have to go through.
    EXPECT_TRUE(text.textBounds().empty());
    PaintTexture(100, 50).draw(text);
    EXPECT_NE(errors.find((folder.path / "DejaVuSans.ttf").string()), std::string::npos) << errors;
}

TEST_F(TextTest, SizesWithoutSenseStillGiveALine) {
    // Zero, negative, huge and NAN sizes each run with and without shrinking, as the search for a
    // fitting size might never settle on one.
    for (double size : {0.0, -5.0, 1e300, double(NAN)}) {
        for (TextFit fit : {TextFit::none, TextFit::shrink}) {
            TextBox text(100, 50, "satu dua", size);
            text.setFit(fit);
            ASSERT_GE(text.lineCount(), 1) << size;
            // A caret that is not finite would spread into each position computed from it.
            EXPECT_TRUE(std::isfinite(text.caret(2).x)) << size;
        }
    }
}

// A letter that is an upright bar shows what each effect puts beside it.
TEST_F(TextTest, EffectsReachAsFarAsTheySay) {
    ASSERT_TRUE(open);
    struct Case {
        const char* what;
        // One effect at a time, so that its reach can be read off on its own.
        TextEffect effect;
        int left2, left4, right2, right4;  // alpha 2 and 4 points beside the bar
    };
    // An outline of 3 covers the point 2 away fully and the one 4 away not at all; at strength 0.5
    // it leaves 255 / 2, about 128. The shadow is moved 3 points to the right, so nothing shows on
    // the left.
    for (const Case& c : {Case{"outline", TextEffect::outline(0xFF0000, 3), 255, 0, 255, 0},
                          Case{"half", TextEffect::outline(0xFF0000, 3, 0.5), 128, 0, 128, 0},
                          Case{"glow", TextEffect::glow(0xFF0000, 1, 6, 6, 10), 255, 0, 255, 0},
                          Case{"soft glow", TextEffect::glow(0xFF0000, 1, 10, 10, 1), 77, 26, 77, 26},
                          Case{"shadow", TextEffect::shadow(0xFF0000, 1, 3, 0, 1, 0), 0, 0, 255, 0}}) {
        SCOPED_TRACE(c.what);
        TextBox text(100, 100, "l", 60, 0x00FF00);
        text.setAlign(HAlign::left, VAlign::center);
        text.setEffects({c.effect});
        Rect bar = text.textBounds();
        // Moves the text by less than a pixel: a bar at 6.3 goes 0.7 to the right and starts at 7.
        // Otherwise the samples beside it would fall on partly covered pixels.
        text.setPosition(std::ceil(bar.x) - bar.x, 0);  // its left edge lies on a pixel
        double left = std::ceil(bar.x), right = left + bar.width;
        PaintTexture canvas(100, 100);
        canvas.draw(text);
        PixelBitmap picture = canvas.read();
        // The tolerance of 26 is a tenth of full alpha and leaves room for soft edges.
        EXPECT_NEAR(alpha(picture, left - 2, 50), c.left2, 26);
        EXPECT_NEAR(alpha(picture, left - 4.5, 50), c.left4, 26);
        EXPECT_NEAR(alpha(picture, right + 1.5, 50), c.right2, 26);
        EXPECT_NEAR(alpha(picture, right + 4, 50), c.right4, 26);
        // Row 50 of a canvas 100 pixels wide, four bytes each, in the middle of the bar. The
        // second byte is green, which only the text has, as the effects are pure red.
        const std::uint8_t* middle = picture.data() + 4 * (50 * 100 + int(left + bar.width / 2));
        EXPECT_EQ(middle[1], 255);  // the text lies on top
        text.setEffects({});
        // Without clearing, the red of the effect drawn before would still be found there.
        canvas.clear();
        canvas.draw(text);
        EXPECT_EQ(alpha(canvas.read(), left - 2, 50), 0);
    }
}

TEST_F(TextTest, AHundredChangingLabelsAreOneDraw) {
    ASSERT_TRUE(open);
    Stage& stage = Display::game().stage();
    std::vector<TextBox*> labels;
    for (int i = 0; i < 100; ++i) {
        // The stage keeps the labels; the vector only borrows pointers to change their words.
        labels.push_back(stage.add(make<TextBox>(130, 30, "", 24)));
        labels.back()->setPosition(20 + i % 10 * 134, 20 + i / 10 * 74);  // NOLINT
        labels.back()->setOutline(0x381C0A, 3);
    }
    for (int frame = 0; frame < 5; ++frame) {
        // Gives each label another number in each frame, so neither layout nor drawing can be
        // reused from the last one. Frame 1 and label 1 give 7919 + 104729 = 112648.
        for (int i = 0; i < 100; ++i) labels[i]->setText(std::to_string((frame * 7919 + i * 104729) % 1000000));
        int before = Renderer::instance().drawCalls;
        Window::instance().draw(1);
        // Holds from the first frame on, while new digits are still coming in: letters and
        // outlines of all labels have to share one call.
        EXPECT_EQ(Renderer::instance().drawCalls, before + 1);
    }
}

// A sheet to look at: SOLVANE_PICTURES/text.png.
TEST_F(TextTest, Sheet) {
    ASSERT_TRUE(open);
    Stage& stage = Display::game().stage();
    // Added first, so it lies behind the texts.
    stage.add(make<Quad>(1365, 768, 0xB4633A));
    double y = 10;
    for (const char* words : {"Balai Tempur 12.450", "Nhiệm vụ hằng ngày", "每日任务 Lv.12"}) {
        double x = 10;
        for (double size : {18, 24, 32, 50}) {
            auto* text = stage.add(make<TextBox>(330, 70, words, size));
            text->setBold(true);
            text->setFit(TextBox::Fit::shrink);
            // The outline grows with the letters: 2 points at size 18, about 5.6 at size 50.
            text->setOutline(0x381C0A, size / 9);
            text->setPosition(x, y);
            // Boxes of 330 with 5 between them: the fourth ends at 10 + 3 * 335 + 330 = 1345,
            // within the window's 1365.
            x += 335;
        }
        y += 80;
    }
    PixelBitmap picture = Window::instance().snapshot();
    // The folder may not exist yet, and saving is the only thing this test checks by itself.
    std::filesystem::create_directories(SOLVANE_PICTURES);
    EXPECT_TRUE(picture.savePng(std::string(SOLVANE_PICTURES) + "/text.png"));
}

}  // namespace
}  // namespace solvane
