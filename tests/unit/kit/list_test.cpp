/*
 * Checks a scrolling list by touching it: selecting, dragging, flying on, changing its data, and
 * placing rows of different heights. The fixture shows a hundred numbers in a window 300 high and
 * makes rows through a counting maker, so a test can tell whether rows are reused. Each change
 * event notes the selected index at that moment, and the tests compare the whole sequence. New
 * data, layouts and scroll targets take effect with the next frame, so a frame has to pass before
 * rows are looked up.
 */
#include "platform/kit/list.h"

#include "platform/kit/button.h"
#include "unit/kit/screen.h"

namespace solvane {
namespace {

struct Row : ListRow {
    void initialize() override { button = add(make<Button>(picture, nullptr)); }
    void commitData() override { ++commits; }
    // Values such as 3 and 10 ask for double height. A column grants it, but tiles share one size:
    // in the fixture's list the second row, with value 10, stays 50 high and the third begins at
    // 100.
    Point naturalSize() const override { return {200, data().as<int>() % 7 == 3 ? 100.0 : 50.0}; }
    static inline Ref<Texture> picture;
    Button* button = nullptr;
    int commits = 0;
};

struct ListTest : ScreenTest {
    ListTest() {
        // Must be set before the first row is made, as each row builds its button from it.
        Row::picture = picture(20, 20);
        list = make<List>(200, 300);
        list->setRowMaker([this] {
            ++created;
            return make<Row>();
        });
        list->setLayout(ListLayout::tiledRows(0, 0));
        for (int i = 0; i < 100; ++i) numbers.push_back(i * 10);
        list->setData(numbers);
        list->on(Event::change).add(this, [this] { changes.push_back(list->selectedIndex()); });
        stage().add(list);
        frames(1);
    }
    // The picture is static and would otherwise be held beyond the test.
    ~ListTest() override { Row::picture = nullptr; }

    std::vector<int> numbers, changes;
    Ref<List> list;
    int created = 0;
};

TEST_F(ListTest, TapsSelectOnceAndOnlyTheFirstFingerCounts) {
    tap(100, 60);
    EXPECT_EQ(list->selectedIndex(), 1);
    EXPECT_EQ(list->selectedItem().as<int>(), 10);
    tap(100, 60);  // selected already
    // The first finger stays down while a second one taps the same row. That tap must not select;
    // only the lift of the first does.
    press(100, 10);
    press(120, 10, 2);
    lift(120, 10, 2);
    EXPECT_EQ(changes, (std::vector<int>{1}));
    lift(100, 10);
    // A tap on the button inside a row selects the row as well.
    tap(10, 110);  // on the button of row 2
    press(100, 160);
    lift(100, 500);  // released outside
    EXPECT_EQ(changes, (std::vector<int>{1, 0, 2}));
    EXPECT_FALSE(list->rowAt(0)->isSelected());
}

TEST_F(ListTest, ASelectionClearedInItsOwnHandlerCanBeMadeAgain) {
    // Runs after the fixture's own handler, so each tap notes the index first and then the -1 that
    // this raises from within the event.
    list->on(Event::change).add(this, "clear", [this] { list->setSelectedIndex(-1); });
    tap(100, 60);
    tap(100, 60);
    EXPECT_EQ(changes, (std::vector<int>{1, -1, 1, -1}));
}

TEST_F(ListTest, ScrollingEndsPressesAndReusesRows) {
    int taps = 0;
    for (int i = 0; i < 6; ++i) static_cast<Row*>(list->rowAt(i))->button->on(Event::tap).add(this, [&] { ++taps; });
    // Begins on the button of the sixth row, so the drag has to end a press on the button as well
    // as one on the row.
    press(10, 260);
    for (double y = 255; y > 200; y -= 5) move(10, y);
    EXPECT_GT(list->position().y, 20);
    double let = list->position().y;
    lift(10, 205);
    frames(200);
    EXPECT_GT(list->position().y, let);  // it flew on
    EXPECT_EQ(taps, 0);
    EXPECT_TRUE(changes.empty());
    // A window of 300 touches at most seven rows of 50 at once, so going beyond eight would mean
    // that rows aren't reused.
    EXPECT_LE(created, 8);

    list->scrollToIndex(99);
    frames(1);
    ASSERT_TRUE(list->rowAt(99));
    EXPECT_EQ(list->rowAt(99)->data().as<int>(), 990);
    // The last entry can't come to the top: the list stops where its end meets the bottom of the
    // window, at 5000 - 300 = 4700.
    EXPECT_EQ(list->position().y, 100 * 50 - 300);
    EXPECT_FALSE(list->rowAt(0));
    press(10, 60);  // past the end and back
    for (double y = 60; y > 0; y -= 10) move(10, y);
    EXPECT_GT(list->position().y, 100 * 50 - 300);
    lift(10, 0);
    frames(60);
    EXPECT_EQ(list->position().y, 100 * 50 - 300);
}

TEST_F(ListTest, ATapCatchesAFlyingListButPicksFromOneThatOnlyCreeps) {
    // After 5 frames the list is still fast, and the tap only stops it. After 40 it creeps, and
    // the tap stops it and selects too.
    for (int waited : {5, 40}) {
        press(100, 290);
        for (double y = 270; y > 100; y -= 20) move(100, y);
        lift(100, 110);
        frames(waited);
        const double before = list->position().y;
        frames(1);
        ASSERT_GT(list->position().y, before);
        tap(100, 150);
        const double caught = list->position().y;
        frames(5);
        EXPECT_EQ(list->position().y, caught);
        EXPECT_EQ(changes.size(), waited == 5 ? 0u : 1u);
    }
}

TEST_F(ListTest, ADragGoesOnAndEndsWhenTheRowUnderTheFingerHasGone) {
    list->setY(400);
    list->setData(std::vector<int>{0, 10, 20, 30, 40, 50, 60});  // no row will want the place of the first
    frames(1);
    press(100, 410);
    for (double y = 400; y >= 200; y -= 20) move(100, y);
    // Seven rows make 350, so the end is at 50. The drag begins at 380, the first step beyond the
    // threshold, and goes 180 to 200. The first 50 count in full and the 130 past the end by half:
    // 50 + 65 = 115. The pressed row is out of sight by then.
    EXPECT_EQ(list->position().y, 50 + (180 - 50) / 2);
    lift(100, 200);
    frames(60);
    EXPECT_EQ(list->position().y, 50);
    tap(100, 410);
    EXPECT_EQ(changes, (std::vector<int>{1}));
}

TEST_F(ListTest, OutlivesARowThatCannotBeMadeAndMayBeEndedByOne) {
    bool broken = true;
    // The maker throws until broken is cleared. The list must get through that and fill itself
    // once rows can be made.
    list->setRowMaker([&] { return broken ? throw std::runtime_error("no layout") : make<Row>(); });
    frames(1);
    list->redrawRows();
    broken = false;
    list->setData(numbers);
    frames(1);
    tap(100, 10);
    // Selecting the second row deselects this one, whose change event then disposes the list in
    // the middle of its own selecting.
    list->rowAt(0)->on(Event::change).add(this, [this] { list->dispose(); });
    tap(100, 60);
    EXPECT_TRUE(list->disposed());
}

TEST_F(ListTest, DataMayGoWhileARowIsPressed) {
    list->setData(numbers);
    frames(1);
    tap(100, 60);
    press(100, 110);
    // The pressed row and the selected entry both vanish: the selection becomes -1, and the lift
    // must not select anything.
    list->refill(List::Data());
    frames(1);
    lift(100, 110);
    EXPECT_EQ(changes, (std::vector<int>{1, -1}));
    EXPECT_FALSE(list->rowAt(0));

    list->refill(std::vector{1, 2});
    frames(1);
    auto* row = static_cast<Row*>(list->rowAt(0));
    int before = row->commits;
    // Equal data is still committed once more, but to the same row and not to a new one.
    list->refill(std::vector{1, 2});  // the same again
    frames(1);
    EXPECT_EQ(row->commits, before + 1);
}

TEST_F(ListTest, TheSelectionFollowsItsEntry) {
    list->setData(std::vector{1, 2, 3});
    list->setSelectedIndex(1);
    // The 2 moves from index 1 to 2 and stays selected without a change event. Only when it is
    // missing from the data is -1 told.
    list->refill(std::vector{0, 1, 2, 3});
    frames(1);
    EXPECT_EQ(list->selectedIndex(), 2);
    EXPECT_TRUE(list->rowAt(2)->isSelected() && !list->rowAt(1)->isSelected());
    list->refill(std::vector{0, 1, 3});
    EXPECT_EQ(changes, (std::vector<int>{1, -1}));
}

TEST_F(ListTest, LayoutsPlaceTheirRows) {
    struct Case {
        ListLayout layout;
        int index;
        Point place;
    };
    list->setSize(430, 300);
    // Column: four rows with gaps are 4 * 58, plus 50 for the high one. Row: 2 * (200 + 5) = 410.
    // Tiles two abreast put entry 5 in the third line, at 2 * (50 + 15) + 5 = 135. Centred, the
    // spare 30 is halved, so 15 + 200 = 215. Tiled columns hold five rows in the 295 below the top
    // edge, so entry 5 begins the second column.
    const Case cases[] = {
        {ListLayout::column(8), 4, {0, 4 * 58 + 50}},  // row 3 is higher
        {ListLayout::row(5, 5), 2, {410, 5}},
        {ListLayout::tiledRows(15, 10, 5), 5, {210, 135}},
        {ListLayout::tiledRows(0, 0, 0, ListLayout::Align::centre), 1, {215, 0}},
        {ListLayout::tiledColumns(0, 5, 5), 5, {205, 5}},
    };
    list->setData(std::vector<int>{0, 1, 2, 3, 4, 5, 6});
    for (const Case& c : cases) {
        const int before = created;
        list->setLayout(c.layout);
        frames(1);
        EXPECT_GT(created, before);  // all rows are made anew
        ListRow* row = list->rowAt(c.index);
        ASSERT_TRUE(row);
        EXPECT_EQ(row->x(), c.place.x) << c.index;
        EXPECT_EQ(row->y(), c.place.y) << c.index;
        // A single row stretches its entries to the height of the list less the 5 above them; the
        // others keep 50.
        EXPECT_EQ(row->height(), c.layout.kind == ListLayout::Kind::row ? 295 : 50);
    }
}

TEST_F(ListTest, ARowComesIntoViewWhateverTheHeightOfTheOthers) {
    struct Notice : ListRow {
        Point naturalSize() const override { return {200, data().as<double>()}; }
    };
    // Heights differ so much that the place of a row can't be judged from its neighbours. In the
    // first column entry 11 covers 488 to 508, so the list must stop at 208.
    const std::vector<double> columns[] = {
        {200, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20},
        {20, 900, 20, 20, 900, 20, 20, 20, 20, 20, 20, 200},
        {900, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 900},
    };
    list->setRows<Notice>();
    list->setLayout(ListLayout::column(8));
    for (const std::vector<double>& heights : columns) {
        for (const int index : {0, 5, 11}) {
            list->setData(heights);
            list->scrollToIndex(index);
            frames(1);
            const double top = list->position().y, bottom = top + 300;
            double filled = top;  // no row is missing down to here
            for (int i = 0; i < list->size(); ++i) {
                const ListRow* row = list->rowAt(i);
                if (i == index) ASSERT_TRUE(row && row->y() < bottom && row->y() + row->height() > top) << index;
                // Moves on only if the row begins within the gap of 8 after the last one, so a row
                // missing in between leaves filled short of the bottom.
                if (row && row->y() <= filled + 8) filled = row->y() + row->height();
            }
            EXPECT_GE(filled, bottom) << index;
            EXPECT_LE(top, list->end().y);
        }
    }
}

}  // namespace
}  // namespace solvane
