/*
 * Builds layouts from the fixture assets and checks the parts that come out. The same layout goes
 * through buildLayout, which fills a group it is given, and createSprite, which returns a new one,
 * so that differences between the two show up. Further tests cover faulty layouts, the pairing of
 * button pictures by number and the make-up of a tip's frame.
 */
#include <nlohmann/json.hpp>

#include "game/ui/buttons.h"
#include "game/ui/layoututil.h"
#include "game/ui/tipframe.h"
#include "platform/tween/pictureanimation.h"
#include "unit/ui/gamescreen.h"

namespace solvane {
namespace {

using LayoutTest = GameScreenTest;

TEST_F(LayoutTest, BothBuildersMakeEveryKindOfPart) {
    struct Case {
        const char* name;
        // The two differ for "group" alone: 100 by 40 from buildLayout, 50 by 80 from
        // createSprite.
        Rect sized, scaled;  // by buildLayout and by createSprite
    };
    const Case cases[] = {
        {"group", {1, 2, 100, 40}, {1, 2, 50, 80}},  {"place", {10, 20, 30, 40}, {10, 20, 30, 40}},
        {"stone", {5, 5, 80, 20}, {5, 5, 80, 20}},   {"frame", {0, 0, 200, 100}, {0, 0, 200, 100}},
        {"btn_two", {0, 0, 50, 40}, {0, 0, 50, 40}}, {"title", {0, 0, 120, 30}, {0, 0, 120, 30}},
        {"btnS_go", {0, 0, 50, 30}, {0, 0, 50, 30}}, {"s9_back", {0, 0, 90, 70}, {0, 0, 90, 70}},
        {"wave", {0, 0, 20, 10}, {0, 0, 20, 10}},    {"many", {0, 0, 50, 40}, {0, 0, 50, 40}},
        {"tip", {0, 0, 300, 200}, {0, 0, 300, 200}},
    };
    LayoutUitl builder("demo");
    auto sized = make<Group>();
    builder.buildLayout("every", *sized);
    Ref<Group> scaled = builder.createSprite("every");
    ASSERT_TRUE(scaled);
    // One child for each name in the table, so a part built twice or an extra one is noticed too.
    EXPECT_EQ(sized->count(), 11);
    for (const Case& c : cases) {
        for (auto [group, place] : {std::pair{sized, c.sized}, {scaled, c.scaled}}) {
            Node* child = group->find(c.name);
            ASSERT_TRUE(child) << c.name;
            EXPECT_EQ(child->bounds(group.get()), place) << c.name;
        }
    }
    EXPECT_FALSE(sized->find("place")->visible());
    EXPECT_EQ(sized->find<Group>("group")->at(1)->name, "stone");  // named by its picture
    EXPECT_EQ(sized->find<TextBox>("title")->effects().size(), 1u);
    EXPECT_FALSE(sized->find<Button>("title"));
    auto* wave = sized->find<PictureAnimation>("wave");
    EXPECT_EQ(wave->frameCount(), 2);
    EXPECT_EQ(wave->texture()->name, "wave_A");
}

TEST_F(LayoutTest, ABadItemCostsItselfOrTheWholeSprite) {
    LayoutUitl builder("demo");
    auto target = make<Group>();
    // The two sound items are still added, whereas createSprite gives up the whole sprite and
    // returns null.
    builder.buildLayout("broken", *target);  // one picture without an entry, one kind that nobody knows
    EXPECT_EQ(target->count(), 2);
    EXPECT_FALSE(builder.createSprite("broken"));
    // An unknown layout, or a builder with an unknown name, leaves the target as it was.
    builder.buildLayout("missing", *target);
    LayoutUitl("absent").buildLayout("two", *target);
    EXPECT_EQ(target->count(), 2);
}

TEST_F(LayoutTest, ImageButtonsFindTheirTwoPicturesByNumber) {
    struct Case {
        const char *name, *up, *down;
    };
    // The down picture has the next number, written without leading zeros: "door05" leads to
    // "door6". A name without a number starts at 1, and what follows the number is dropped.
    const Case cases[] = {{"go", "go1", "go2"}, {"door05", "door05", "door6"}, {"go1 and more", "go1", "go2"}};
    LayoutUitl builder("demo");
    for (const Case& c : cases) {
        Ref<Button> button = builder.createImageButton(c.name);
        ASSERT_TRUE(button) << c.name;
        EXPECT_EQ(button->up()->name, c.up);
        EXPECT_EQ(button->down()->name, c.down);
    }
    // Digits alone leave no name to put a number after.
    EXPECT_FALSE(builder.createImageButton("123"));
    EXPECT_FALSE(builder.createImageButton("nowhere"));
}

TEST_F(LayoutTest, TipFrameHasBarsWhereThereIsRoom) {
    auto wide = make<TipDialogBg>(301, 200), narrow = make<TipDialogBg>(100, 200);
    // 301 less 40 is 261, whose half of 130.5 is cut to a whole pixel.
    EXPECT_EQ(wide->at(4)->x(), 130);  // half of 261, cut
    // The cast is unchecked, so the third child has to remain a group.
    EXPECT_EQ(static_cast<Group*>(wide->at(2))->count(), 2);
    EXPECT_EQ(static_cast<Group*>(narrow->at(2))->count(), 1);
    EXPECT_EQ(wide->bounds(nullptr), (Rect{0, 0, 301, 200}));
}

}  // namespace
}  // namespace solvane
