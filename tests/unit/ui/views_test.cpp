/*
 * Drives dialogs, buttons, list rows and small widgets the way a player would, with taps, slides
 * and passing frames, and then reads the node tree, the signals heard and the sizes. Views are
 * mostly put on the fixture's stage first, since touches and window notices reach them there. One
 * fixture serves all the tests and adds a window observer to the client. Coordinates in the
 * touches follow from the sizes and positions that a test or its layout gives the views.
 */
#include "game/ui/basedlg.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"
#include "game/ui/sector.h"
#include "game/ui/widgets.h"
#include "unit/ui/gamescreen.h"

namespace solvane {
namespace {

struct ViewTest : GameScreenTest {
    // Keeps a balance, not a total: an opening adds one and a closing takes one away, so 0 also
    // means that no notice came twice or went missing.
    struct Windows : WindowObserver {
        void opened(Group&) override { ++open; }
        void closed(Group&) override { --open; }
        int open = 0;
    };
    // The client owns the observer from here on. The raw pointer is only for reading the balance
    // and must not be deleted or used after the client has let go of it.
    ViewTest() { client_.use<WindowObserver>(std::unique_ptr<Windows>(windows = new Windows)); }
    Windows* windows;
};

struct Window : UIExportSprite {
    Window() {
        buildLayout("demo", "window");
        showMark();
        addCloseButtonEvent();
    }
};

TEST_F(ViewTest, WindowsCloseByTheirButtonTheirMaskOrTheirOwner) {
    auto host = make<Group>();
    host->add(make<Window>());
    EXPECT_EQ(windows->open, 0);  // not on the stage yet
    stage().add(host);
    EXPECT_EQ(windows->open, 1);
    tap(210, 10);
    EXPECT_EQ(windows->open, 0);
    EXPECT_EQ(host->count(), 0);

    auto* window = host->add(make<Window>());
    // The owner's way out: no touch is involved, yet the window must leave its host and be
    // reported as closed, or the balance at the end would not be 0.
    window->dispose();
    EXPECT_EQ(host->count(), 0);
    host->add(make<Window>());
    // A tap on the mask needs both its ends there. This press starts on the mask but lifts where
    // the close button was tapped above, so neither of the two may close the window.
    press(700, 700);  // the mask
    move(210, 10);
    lift(210, 10);  // the window itself
    EXPECT_EQ(host->count(), 1);
    tap(700, 700);
    EXPECT_EQ(host->count(), 0);
    EXPECT_EQ(windows->open, 0);
}

TEST_F(ViewTest, AControllerEndsWithItsViewAndNotWithWhatLiesInIt) {
    auto bar = make<Group>();
    auto badge = make<Group>();
    bar->add(badge);
    stage().add(bar);
    auto controller = make<EasyFunctions>(bar);
    // Removing a child of the watched view must leave the controller alone; only the departure of
    // the bar itself ends it.
    badge->removeFromParent();
    EXPECT_FALSE(controller->disposed());
    bar->removeFromParent();
    EXPECT_TRUE(controller->disposed());
}

TEST_F(ViewTest, DialogsFadeAndEndInOneState) {
    std::string heard;
    // Listeners are attached before the dialog becomes active, and both dialogs write into one
    // string, so it holds the order of events across the two.
    auto watch = [&](BaseDlg& dialog) {
        dialog.on(BaseDlg::DLG_ACTIVE_DONE).add(this, [&] { heard += 'a'; });
        dialog.on(BaseDlg::DLG_DEACTIVE_DONE).add(this, [&] { heard += 'd'; });
        stage().add(&dialog);
        dialog.active();
    };
    // The flag decides what follows the fade out: with false the dialog stays on its parent at
    // alpha 0, by default it is removed and disposed.
    auto kept = make<BaseDlg>(false), once = make<BaseDlg>();
    watch(*kept);
    frames(5);
    EXPECT_GT(kept->alpha(), 0);
    kept->deactive();  // while it still opens
    frames(30);
    // No "a" here: an opening that is cut short never reports itself done, even after its time has
    // passed.
    EXPECT_EQ(heard, "d");
    EXPECT_EQ(kept->alpha(), 0);
    EXPECT_TRUE(kept->parent());
    watch(*once);
    frames(20);
    once->deactive();
    frames(20);
    EXPECT_EQ(heard, "dad");
    EXPECT_FALSE(once->parent());
    EXPECT_TRUE(once->disposed());
}

// ---- buttons

TEST_F(ViewTest, OneButtonOfAChoiceLooksPressed) {
    LayoutUitl builder("demo");
    Button* buttons[3];
    for (int i = 0; i < 3; ++i) {
        buttons[i] = stage().add(builder.createImageButton("go"));
        buttons[i]->setPosition(i * 100, 0);
        buttons[i]->name = "tab" + std::to_string(i);
    }
    Choice tabs;
    std::vector<bool> taps;
    // The members are found by name below the stage. The first is pressed at once without a call
    // to the listener, which later hears true if a tap moves the choice and false if it hits the
    // chosen button again.
    tabs.wrap(stage(), {"tab0", "tab1", "tab2"}, {this, [&](bool moves) { taps.push_back(moves); }});
    EXPECT_EQ(buttons[0]->up()->name, "go2");
    tap(110, 10);
    EXPECT_EQ(tabs.chosen(), 1);
    EXPECT_EQ(buttons[1]->up()->name, "go2");
    tap(110, 10);
    buttons[0]->dispose();  // a member that ends is nobody's business any more
    tap(210, 10);
    EXPECT_EQ(taps, (std::vector{true, false, true}));
    EXPECT_EQ(buttons[1]->up()->name, "go1");
    make<FashionButton>(*buttons[1])->setGray(true);  // lives on with its button
    // A grey button takes no tap, so the choice stays with the third.
    tap(110, 10);
    EXPECT_EQ(tabs.chosen(), 2);
}

TEST_F(ViewTest, BadgesStopAt99AndHideAtNothing) {
    LayoutUitl builder("demo");
    Button* view = stage().add(builder.createImageButton("go"));
    auto button = make<FashionButton>(*view);
    struct Case {
        int number;
        bool attached, visible;
        const char* text;
    };
    // The cases run in order on one button. 150 is cut to 99, -1 keeps the badge but hides it, and
    // 0 takes it off, so the text of that last case is never compared.
    for (const Case& c :
         {Case{5, true, true, "5"}, {150, true, true, "99"}, {-1, true, false, "-1"}, {0, false, false, "0"}}) {
        button->setTipNum(c.number);
        auto* badge = dynamic_cast<TipNumCircle*>(view->at(-1));
        EXPECT_EQ(badge != nullptr, c.attached) << c.number;
        if (!badge) continue;
        EXPECT_EQ(badge->visible(), c.visible) << c.number;
        EXPECT_EQ(static_cast<TextBox*>(badge->at(1))->text(), c.text);
    }
    EXPECT_EQ(view->width(), 50);
}

TEST_F(ViewTest, ATipsBackFitsItsLines) {
    InfoTipBase tip;
    tip.update("Coi chừng, có rồng! Nhấn nút phải để quay về phía nó.");
    const Node &back = *tip.at(0), &text = *tip.at(1);
    // These bounds count from the text node, so its x is added to get both margins on the back.
    // With x 10 and letters from 2 to 102, the left margin is 12 and the back has to be 124 wide.
    const Rect letters = dynamic_cast<const TextBox&>(text).textBounds();
    EXPECT_NEAR(text.x() + letters.x, back.width() - (text.x() + letters.right()), 0.1) << "equal margins";
}

TEST_F(ViewTest, PressShrinkButtonsForgetAPressThatSlidesOff) {
    auto* button = stage().add(make<ButtonNormal>(make<Quad>(100, 40), "go"));
    int taps = 0;
    button->on(Event::tap).add(this, [&] { ++taps; });
    press(50, 20);
    EXPECT_DOUBLE_EQ(button->content().scaleX(), 0.9);
    move(150, 20);
    EXPECT_EQ(button->content().scaleX(), 1);
    // Coming back does not revive the press: once the finger has left, the lift counts for nothing
    // until a new press begins.
    move(50, 20);
    lift(50, 20);
    EXPECT_EQ(taps, 0);
    tap(50, 20);
    button->enabled = false;
    tap(50, 20);
    EXPECT_EQ(taps, 1);
}

TEST_F(ViewTest, PickersCloseUpOverTheirBack) {
    auto picker = make<PickerButtonsInUIExport>("demo", "picker", 4);
    auto* back = static_cast<NineSlice*>(picker->content().at(0));
    EXPECT_EQ(back->height(), 150);
    picker->showButtonById(std::vector{2, 3}, false);
    EXPECT_EQ(back->height(), 75);
    // Each call names the whole set to hide, so button 3 returns here. Four buttons take 150, or
    // 37.5 each: two leave 75 and three leave 112.5.
    picker->showButtonById(std::vector{2}, false);
    EXPECT_EQ(back->height(), 112.5);
    EXPECT_EQ(picker->getButtonById(3)->imageBtn()->y(), 90);  // in the place of button 2
    EXPECT_FALSE(picker->getButtonById(2)->imageBtn()->visible());

    int heardBelow = 0;
    // Added before the picker and therefore beneath it; the picker's back must keep the tap from
    // getting through.
    stage().add(make<Quad>(200, 200))->onTouch().add(this, [&] { ++heardBelow; });
    stage().add(picker);
    tap(30, 45);  // between two buttons
    EXPECT_EQ(heardBelow, 0);
}

// ---- rows

TEST_F(ViewTest, LayoutRowsHaveTheSizeOfTheirLayout) {
    struct Row : LayoutListItemRender {
        void initialize() override { buildLayoutByName("demo", "two"); }
    };
    auto list = make<List>(300, 300);
    list->setRows<Row>();
    list->setData(std::vector<int>{1, 2, 3});
    stage().add(list);
    frames(1);
    auto* row = static_cast<Row*>(list->rowAt(1));
    EXPECT_EQ(row->height(), 40);
    row->setGray(true);
    // Rows are 40 high, so y 50 and y 75 both lie in row 1. Only its grey state makes the first
    // tap fail.
    tap(10, 50);
    EXPECT_EQ(list->selectedIndex(), -1);
    row->setGray(false);
    frames(15);  // or it would be a second tap on what wasn't there
    tap(10, 75);
    EXPECT_EQ(list->selectedIndex(), 1);
    EXPECT_EQ(row->saturation(), 0);
}

// In a list that fits and in one that scrolls: what is pressed is where a finger has begun, and only if it ends there.
TEST_F(ViewTest, ASlidingFingerPressesNothingElse) {
    // The button covers x 0 to 80 and the sprite 100 to 180, both 50 high; further right there is
    // only the row itself.
    struct Row : ListRow {
        void initialize() override {
            add(make<Quad>(300, 60));
            button = add(make<Button>(picture(80, 50), nullptr));
            sprite = add(make<ClickSprite>());
            sprite->add(make<Quad>(80, 50));
            sprite->setX(100);
        }
        Point naturalSize() const override { return {300, 60}; }
        Button* button = nullptr;
        ClickSprite* sprite = nullptr;
    };
    // The first three are starting points in row 0, the others are ways to go. Below is exactly
    // one row height, and little is short enough to stay on the same target.
    constexpr Point button{10, 10}, sprite{110, 10}, row{250, 10}, below{0, 60}, beside{100, 0}, little{8, 8};
    struct Case {
        const char* name;
        Point from, way;
        const char* heard;
    };
    // Going sideways within a row costs the button or sprite its tap but not the row, as both ends
    // lie in it. A steady finger is heard by the inner target first, then by the row.
    const Case cases[] = {{"button to the next one", button, below, ""},
                          {"sprite to the next one", sprite, below, ""},
                          {"row to the next one", row, below, ""},
                          {"off the list", row, {100, 0}, ""},
                          {"button to sprite", button, beside, "row "},
                          {"sprite to row", sprite, beside, "row "},
                          {"a trembling finger on a button", button, little, "button row "},
                          {"on a sprite", sprite, little, "sprite row "},
                          {"on a row", row, little, "row "}};
    // Three rows take 180 of the 300 and fit; thirty take 1800 and scroll.
    for (const int rows : {3, 30}) {
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(c.name) + " of " + std::to_string(rows));
            std::string heard;
            auto list = make<List>(300, 300);
            list->setRows<Row>();
            list->setData(std::vector<int>(static_cast<std::size_t>(rows)));
            stage().add(list);
            frames(1);
            for (int i : {0, 1}) {
                auto* made = static_cast<Row*>(list->rowAt(i));
                made->button->on(Event::tap).add(this, "heard", [&] { heard += "button "; });
                made->sprite->on(Event::tap).add(this, "heard", [&] { heard += "sprite "; });
            }
            list->on(Event::change).add(this, "heard", [&] { heard += "row "; });
            press(c.from.x, c.from.y);
            // A stop halfway makes it a slide and not a jump: from y 10 the way below passes 40
            // and ends at 70, in row 1.
            for (double share : {0.5, 1.0}) move(c.from.x + share * c.way.x, c.from.y + share * c.way.y);
            lift(c.from.x + c.way.x, c.from.y + c.way.y);
            EXPECT_EQ(heard, c.heard);
            // The listeners refer to a string that ends with this round, and the next list needs
            // the same place on the stage.
            list->dispose();
        }
    }
}

// ---- widgets

TEST_F(ViewTest, SectorsCoverTheirAngles) {
    constexpr double quarter = 1.5707963267948966;
    struct Case {
        double from, sweep;
        Rect box;
    };
    Sector sector(100);
    // Angles are in radians, and a positive sweep turns towards positive y. A sweep of 9 exceeds a
    // full turn of about 6.28 and gives the whole circle; no sweep gives an empty box.
    for (const Case& c : {Case{0, quarter, {0, 0, 100, 100}},
                          {0, -quarter, {0, -100, 100, 100}},
                          {1, 9, {-100, -100, 200, 200}},
                          {0, 0, {0, 0, 0, 0}}}) {
        sector.setAngles(c.from, c.sweep);
        const Rect box = sector.ownBounds();
        EXPECT_NEAR(box.x, c.box.x, 0.1);
        EXPECT_NEAR(box.y, c.box.y, 0.1);
        EXPECT_NEAR(box.width, c.box.width, 0.2);
        // Twice the tolerance of the corners, since both edges may be off by 0.1.
        EXPECT_NEAR(box.height, c.box.height, 0.2);
    }
}

TEST_F(ViewTest, ClipsPlayOneRoundForEachId) {
    auto clip = make<FrameClipTimes>(std::vector{picture(5, 5), picture(5, 5)}, 30);
    stage().add(clip);
    clip->joinClock();
    std::vector<int> done;
    clip->playCompleteSignal.add(this, [&](int id) { done.push_back(id); });
    // The second id arrives while the first is pending and must wait its turn, not replace it.
    // After the last round the clip leaves its parent.
    clip->pushPlay(7);
    clip->pushPlay(9);
    frames(20);
    EXPECT_EQ(done, (std::vector{7, 9}));
    EXPECT_FALSE(clip->parent());
    EXPECT_FALSE(clip->isPlaying());
}

TEST_F(ViewTest, AFaceIsFetchedOnceHoweverOftenItsRowIsShown) {
    auto& http = client_.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    const std::string face = Files::instance().read("package:ui/pieces.png").value();
    auto row = make<Group>();
    const auto show = [&](const std::string& address, const std::string& bytes) {
        make<SolvanePictureLoader>()->load(address, {0, 0, 10, 10}, row.get());
        // With a face already known no new request starts, so the last one is no longer running
        // and must not be answered again.
        if (http.last().running()) http.last().onDone(200, bytes);
        frames(1);
    };
    for (int i = 0; i < 3; ++i) show("http://s/ann", face);
    EXPECT_EQ(row->count(), 3);
    EXPECT_EQ(http.requests.size(), 1u);
    // Bytes that are no picture add nothing to the row and are not kept, so the second try asks
    // again: 1 + 2 requests, 3 + 1 pictures.
    for (const std::string& bytes : {std::string("no face"), face}) show("http://s/bob", bytes);
    EXPECT_EQ(row->count(), 4);
    EXPECT_EQ(http.requests.size(), 3u);
}

}  // namespace
}  // namespace solvane
