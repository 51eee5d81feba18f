/*
 * Drives the kit's controls the way a player would and checks what they show and tell. The tests
 * put a control on the stage, touch it with tap, press, move and lift, and let frames pass where a
 * change is only carried out by the next frame. Many of them gather callbacks in a string, so one
 * comparison covers both which events came and their order. NavigatorTest does this for screens
 * that replace one another, and has to clear the shared navigator at its end. InputTest plays the
 * part of the system keyboard by dispatching composed text, finished text and keys itself.
 */
#include "platform/kit/button.h"
#include "platform/kit/dropdown.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/navigator.h"
#include "platform/kit/textinput.h"
#include "platform/native/app.h"
#include "platform/text/textbox.h"
#include "unit/kit/screen.h"

namespace solvane {
namespace {

using KitTest = ScreenTest;

// Setters only mark what has changed; the next frame calls each hook that is due once, in the
// order data, selection, layout. initialize() waits until the row is first on the stage.
TEST_F(KitTest, AControlIsMadeOnceAndUpdatedOnceForAllItsChanges) {
    struct Row : ListRow {
        void initialize() override { log += "make "; }
        void commitData() override { log += "data "; }
        void selectDraw() override { log += "selection "; }
        void layout() override { log += "layout "; }
        std::string log;
    };
    auto row = make<Row>();
    // Makes the change, lets one frame carry it out, then hands over the log and empties it, so
    // each expectation sees its own change alone.
    auto after = [&](const std::function<void()>& change) {
        change();
        frames(1);
        return std::exchange(row->log, "");
    };
    // Off the stage nothing is called, but the data is kept and committed in the next step.
    EXPECT_EQ(after([&] { row->setData(1); }), "");
    EXPECT_EQ(after([&] { stage().add(row); }), "make data selection layout ");
    EXPECT_EQ(after([&] { row->setData(2), row->setSize(5, 5), row->setData(3); }), "data layout ");
    EXPECT_EQ(after([&] { row->setSelected(true); }), "selection ");
    EXPECT_EQ(after([&] { row->setWidth(9); }), "layout ");
    // Taken off and put back within a frame, the row is neither made nor updated again.
    EXPECT_EQ(after([&] { row->removeFromParent(), stage().add(row); }), "");
}

TEST_F(KitTest, AScrollBoxClipsItsContentAndFollowsWhenThatShrinks) {
    ScrollBox* box = stage().add(make<ScrollBox>(100, 420));
    for (int i = 0; i < 3; ++i) box->content().add(make<Quad>(300, 300))->setY(300 * i);
    frames(1);
    // The second quad reaches from 300 to 600, but the box ends at 420, so a touch at 430 must
    // find nothing.
    EXPECT_EQ(stage().hit({50, 430}, true), nullptr);
    press(50, 400);
    // From 400 to 383 is 17, still a tap; 18 begins the drag. Scrolling counts from there and not
    // from the press: 382 to 82 gives 300.
    move(0, 383);
    EXPECT_FALSE(box->dragging());
    move(0, 382);
    move(-50, 82);
    EXPECT_EQ(box->position(), (Point{0, 300}));
    frames(20);  // the finger rests, so nothing flies
    lift(-50, 82);
    box->content().at(2)->dispose();
    frames(60);
    // Two quads of 300 are left, so the furthest position is 600 - 420 = 180, and the box comes
    // back to it from 300 by itself.
    EXPECT_EQ(box->position(), (Point{0, 180}));
}

TEST_F(KitTest, ANewTextStartsAtItsTop) {
    auto* text = stage().add(make<ScrollText>(200, 100));
    // The first round leaves the text scrolled to 50, so the second round is the one that shows
    // that a new text goes back to 0.
    for (const char* words : {"a\nb\nc\nd\ne\nf\ng\nh", "1\n2\n3\n4\n5\n6\n7\n8"}) {
        text->setText(words);
        frames(1);
        EXPECT_EQ(text->position().y, 0);
        text->scrollTo(0, 50);
        EXPECT_EQ(text->position().y, 50);
    }
}

// ---- buttons

TEST_F(KitTest, ButtonTapsWhenThePressEndsInside) {
    auto up = picture(100, 40), down = picture(100, 40);
    Button* button = stage().add(make<Button>(up, down));
    auto* face = static_cast<Picture*>(button->find<Group>("")->at(0));
    // It covers x 90 to 120 and y -10 to 20, partly outside the button. It takes touches for the
    // button but doesn't widen it.
    button->add(make<Quad>(30, 30))->setPosition(90, -10);  // a badge
    EXPECT_EQ(button->width(), 100);
    int taps = 0;
    // Listens on the stage, so it also shows that a tap travels up from the button.
    stage().on(Event::tap).add(this, [&] { ++taps; });

    press(50, 20);
    EXPECT_EQ(face->texture(), down);
    // Below the button's 40, so the face changes back while the finger is still down, and lifting
    // there is no tap.
    move(50, 100);
    EXPECT_EQ(face->texture(), up);
    lift(50, 100);
    EXPECT_EQ(taps, 0);
    tap(110, 0);  // on the badge
    EXPECT_EQ(taps, 1);
    press(110, 0);
    // The press ends with the thing it began on, so lifting over the button itself afterwards
    // doesn't count as a tap.
    button->at(-1)->dispose();  // the badge goes under the finger
    lift(50, 20);
    EXPECT_FALSE(button->pressed());
    EXPECT_EQ(taps, 1);
    button->setUp(down);  // looks selected
    button->setWidth(200);
    frames(1);
    EXPECT_EQ(face->texture(), down);
    EXPECT_EQ(face->width(), 200);
    button->setEnabled(false);
    tap(50, 20);
    EXPECT_EQ(taps, 1);
}

TEST_F(KitTest, ToggleTurnsOverByTapOrCode) {
    Toggle* toggle = stage().add(make<Toggle>(picture(40, 40), picture(40, 40)));
    int taps = 0, changes = 0;
    toggle->on(Event::tap).add(this, [&] { ++taps; });
    toggle->on(Event::change).add(this, [&] { ++changes; });
    // Selecting by code raises change but not tap. The tap that follows raises both, which makes
    // one tap and two changes, and leaves the toggle off again.
    toggle->setSelected(true);
    tap(20, 20);
    EXPECT_FALSE(toggle->selected());
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(changes, 2);
}

TEST_F(KitTest, DropDownOffersItsEntriesUntilOneIsTaken) {
    struct Row : ListRow {
        Point naturalSize() const override { return {100, 40}; }
    };
    DropDown* box = stage().add(make<DropDown>(picture(100, 40), nullptr, "choose", [] { return make<Row>(); }));
    box->setEntries({"one", "two", "three"});
    tap(50, 20);
    EXPECT_TRUE(box->isOpen());
    // A tap elsewhere closes the list without choosing anything.
    tap(500, 500);
    EXPECT_FALSE(box->isOpen());
    tap(50, 20);
    // Box and rows are each 40 high and the list begins below the box, so the second row covers 80
    // to 120.
    tap(50, 100);  // the second row
    EXPECT_FALSE(box->isOpen());
    EXPECT_EQ(box->selectedText(), "two");
    EXPECT_EQ(box->text(), "two");
}

TEST_F(KitTest, FrameClipShowsOneFrameAndTellsOfThePointer) {
    FrameClip* clip = stage().add(make<FrameClip>());
    for (int i = 0; i < 4; ++i) clip->addFrame(make<Quad>(50, 50));
    std::string heard;
    clip->over.add(this, [&] { heard += 'o'; });
    clip->out.add(this, [&] { heard += 'x'; });
    clip->down.add(this, [&] { heard += 'd'; });
    clip->up.add(this, [&] { heard += 'u'; });
    clip->click.add(this, [&] { heard += 'c'; });
    tap(25, 25);
    press(25, 25);
    move(90, 90);
    lift(90, 90);
    // The tap gives "oduc". Lifting the finger ends the contact without an 'x', so the next press
    // begins with 'o' again. Sliding off gives 'x', and the lift outside gives neither 'u' nor
    // 'c'.
    EXPECT_EQ(heard, "oducodx");
    heard = "";
    // The mouse enters at 10, stays at 20, leaves at 90 and comes back, which is "oxo". The tap
    // then adds only "duc", because the pointer is over the clip already, and after its lift
    // moving away tells nothing.
    for (double x : {10, 20, 90, 20}) Display::game().hover(x, 20);  // a mouse passes
    tap(20, 20);
    Display::game().hover(90, 20);
    EXPECT_EQ(heard, "oxoduc");
    heard = "";
    // Keeps the clip alive while it is off the stage.
    Ref<FrameClip> kept(clip);
    press(25, 25);
    clip->removeFromParent();  // a form is taken off under the finger, and shown again later
    lift(25, 25);
    stage().add(clip);
    tap(500, 500);  // meanwhile
    tap(25, 25);
    // Taking the clip off gives the 'x' at once and forgets the press, so neither the lift nor the
    // tap elsewhere is heard, and the next tap is a whole one.
    EXPECT_EQ(heard, "odxoduc");
    // Frames count from 1 and children from 0, so frame 3 is child 2. A number past the end, such
    // as 9, stops at the last frame, 4.
    clip->show(3);
    EXPECT_FALSE(clip->at(0)->visible());
    EXPECT_TRUE(clip->at(2)->visible());
    clip->show(9);
    EXPECT_EQ(clip->frame(), 4);
}

// ---- screens

struct NavigatorTest : ScreenTest {
    // Writes its life into the log of the test: "+" when it is made and "-" when it goes. The
    // fixture adds "=" for changed and "~" for clearing.
    struct Place : Screen {
        Place(std::string& log, std::string id) : log_(log), id(std::move(id)) {}
        void initialize() override {
            log_ += "+" + id;
            // Leads on from inside its own making, before the navigator has finished showing it.
            if (id == "PASSING") raise("complete");
        }
        void dispose() override {
            // Only the first call is logged, so a repeated dispose() doesn't look like a second
            // screen going.
            if (!disposed()) log_ += "-" + id;
            Screen::dispose();
        }
        std::string& log_;
        std::string id;
    };
    NavigatorTest() {
        auto add = [this](const char* id, const Navigator::Events& events) {
            screens.add(
                id, [this, id] { return make<Place>(log, id); }, events);
        };
        add("HALL", {{"showShop", "SHOP"}, {"pass", "PASSING"}});
        add("SHOP", {{"complete", "HALL"}});
        add("PASSING", {{"complete", "SHOP"}});
        screens.changed.add(this, [this](const std::string& id) { log += "=" + id + " "; });
        // Adds the active id as well, to show whether the screen is still the active one when
        // clearing is told.
        screens.clearing.add(this, [this](const std::string& id) { log += "~" + id + screens.activeId() + " "; });
        stage().add(&screens);
    }
    // The navigator is shared and outlives the fixture, while the screens write to the log here,
    // so they must go before the log does.
    ~NavigatorTest() override { screens.clear(); }
    Navigator& screens = Navigator::instance();
    std::string log;
};

TEST_F(NavigatorTest, EventsLeadOnAndTheOldScreenGoesFirst) {
    // Showing the active screen again, or an id that isn't registered, changes nothing, so the log
    // holds a single entry.
    screens.show("HALL");
    screens.show("HALL");
    screens.show("NOWHERE");
    EXPECT_EQ(log, "+HALL=HALL ");
    log.clear();
    screens.activeScreen()->raise("showShop");
    screens.activeScreen()->raise("showShop");  // not an event of the shop
    EXPECT_EQ(log, "-HALL+SHOP=SHOP ");
    auto child = make<Quad>(1, 1);
    screens.activeScreen()->add(child);
    // Were this taken for the screen's own event, "complete" would lead from SHOP to HALL.
    child->raise("complete", {}, true);  // an animation that has ended, not the screen
    EXPECT_EQ(screens.activeId(), "SHOP");
    EXPECT_EQ(screens.count(), 1);
}

TEST_F(NavigatorTest, AScreenMayLeadOnWhileItIsMade) {
    screens.show("HALL");
    log.clear();
    screens.activeScreen()->raise("pass");
    // PASSING is made and goes again, but only SHOP, where the way ends, is reported as changed.
    EXPECT_EQ(log, "-HALL+PASSING-PASSING+SHOP=SHOP ");
    log.clear();
    screens.clear();
    EXPECT_EQ(log, "~SHOPSHOP -SHOP");
    EXPECT_EQ(screens.activeScreen(), nullptr);
    EXPECT_EQ(screens.activeId(), "");
}

// ---- inputs

struct InputTest : ScreenTest {
    // The button stands at x 500 to 550, clear of the input, so tapping it is the way to leave the
    // input by touch.
    InputTest() {
        input = stage().add(make<TextInput>(200, 40));
        input->on(TextInput::focusIn).add(this, [this] { log += "in "; });
        input->on(TextInput::focusOut).add(this, [this] { log += "out "; });
        input->on(TextInput::enter).add(this, [this] { log += "enter "; });
        button = stage().add(make<Button>(picture(50, 50)));
        button->setPosition(500, 0);
        button->on(Event::tap).add(this, [this] { log += "tap "; });
    }
    // Composed text is still in the hands of the input method; typed text is finished. They come
    // through separate signals, as from a real keyboard.
    void type(const std::string& text, bool composing = false) {
        (composing ? keyboard_->composing : keyboard_->typed).dispatch(text);
        frames(1);
    }
    void key(EditKey key) { keyboard_->pressed.dispatch(key); }
    TextInput* input;
    Button* button;
    std::string log;
};

TEST_F(InputTest, LimitsCountCharactersAndHoldForTypingOnly) {
    struct Case {
        int most;
        const char *allowed, *typed, *text;
    };
    // Letters that aren't allowed go first, and the limit counts what is left: "12a34蚂5678"
    // becomes "12345678" and then "123456". Cutting first would leave only "1234". Characters
    // count and not bytes, so "Thỏ🐜" is four, and -1 sets no limit.
    const Case cases[] = {
        {-1, "", "ant 蚂蚁", "ant 蚂蚁"}, {4, "", "蚂蚁大战争", "蚂蚁大战"}, {6, "0-9", "12a34蚂5678", "123456"},
        {4, "", "Thỏ🐜s", "Thỏ🐜"},         {-1, "a-c_", "abcd_\ne", "abc_"},
    };
    tap(100, 20);
    for (const Case& c : cases) {
        input->maxChars = c.most;
        input->allowed = c.allowed;
        for (bool composed : {false, true}) {
            input->setText("");
            if (composed) type("ma yi da zhan zheng", true);  // longer than the limit, and of other letters
            type(c.typed);
            EXPECT_EQ(input->text(), c.text);
            EXPECT_EQ(input->box().text(), c.text);
        }
    }
    // The last case still allows only a, b, c and "_", yet all 32 letters stay, as that holds for
    // typing alone. Typing then adds nothing, because the input can't be edited.
    input->setText("set by code, as long as it likes");
    input->setEditable(false);
    tap(100, 20);
    type("abc");
    EXPECT_EQ(input->text().size(), 32u);
}

TEST_F(InputTest, ComposedTextIsShownButCountsOnlyWhenItIsFinished) {
    input->setPrompt("name");
    frames(1);
    tap(100, 20);
    type("ab");
    // Puts the cursor between a and b, where the composed text is shown without being part of
    // text() yet.
    key(EditKey::left);
    type("ma yi", true);
    EXPECT_EQ(input->text(), "ab");
    EXPECT_EQ(input->box().text(), "ama yib");
    key(EditKey::backspace);  // belongs to the input method
    type("蚂蚁");
    EXPECT_EQ(input->text(), "a蚂蚁b");
    // The cursor stands behind 蚁. Backspace takes that, remove takes the b after the cursor, and
    // home puts the x in front.
    key(EditKey::backspace);
    key(EditKey::remove);
    key(EditKey::home);
    type("x");
    EXPECT_EQ(input->text(), "xa蚂");
}

// As "bạn", which an input method keeps for itself until a blank comes.
TEST_F(InputTest, TheLastWordCountsOnceWhereverTheNextTapIs) {
    tap(190, 20);
    type("Chào ");
    type("bạn", true);
    // Leaving the input makes the unfinished word part of the text.
    tap(510, 10);
    EXPECT_EQ(input->text(), "Chào bạn");
    tap(190, 20);
    type("", true);
    type("bạn");  // some hand it over now, however late it is
    EXPECT_EQ(input->text(), "Chào bạn");
    // Composing that ends empty was given up by the player, so leaving adds nothing.
    for (const char* text : {"x", ""}) type(text, true);  // given up
    tap(510, 10);
    EXPECT_EQ(input->text(), "Chào bạn");
    for (int times = 0; times < 2; ++times) {
        tap(190, 20);
        type(" bạn", true);
        // Equal to the word just kept, but composed anew since, so it must count. Each round adds
        // exactly one "bạn".
        if (times == 1) type(" bạn");  // others don't, and the player himself types it again
        tap(510, 10);
    }
    EXPECT_EQ(input->text(), "Chào bạn bạn bạn");
    input->setText("");
    tap(190, 20);
    type("bạn", true);
    // The tap keeps the word and moves the cursor to the front. The late "bạn" is dropped as a
    // repetition, and only the "a" goes in there.
    tap(0, 20);  // to another place of the same input
    for (const char* text : {"bạn", "a"}) type(text);
    EXPECT_EQ(input->text(), "abạn");
}

TEST_F(InputTest, TheLastWordCountsHoweverTheInputIsLeft) {
    auto other = stage().add(make<TextInput>(100, 40));
    other->setY(200);
    // Taken off the stage, locked, robbed of the focus, or left by switching the app: each has to
    // keep the word. In the last way the input method also empties its composing afterwards, which
    // must not take the word back.
    const std::function<void()> ways[] = {
        [&] { input->removeFromParent(), stage().add(Ref<TextInput>(input)); },
        [&] { input->setEditable(false), input->setEditable(true); },
        [&] { other->focus(); },
        [&] { NativeApp::instance().activate(), NativeApp::instance().deactivate(), type("", true); },
    };
    // The first way takes the input off the stage, and it must live until it is put back.
    const Ref<TextInput> alive(input);
    for (const auto& leave : ways) {
        input->setText("");
        input->focus();
        type("bạn", true);
        leave();
        EXPECT_EQ(input->text(), "bạn");
    }
}

TEST_F(InputTest, OnlyWhatComesWithoutAKeyIsTakenForTheLastWord) {
    const std::string sentence = "chúng ta cùng đánh nữ hoàng", more = " tối nay";
    tap(190, 20);
    type(sentence + more, true);
    tap(510, 10);
    tap(190, 20);
    frames(30);  // also on a slow device
    // The kept text may come late and in pieces; as long as the pieces match it in turn, none is
    // added a second time.
    for (const std::string& piece : {sentence, more}) type(piece);
    EXPECT_EQ(input->text(), sentence + more);
    input->setText("");
    type("x", true);
    tap(510, 10);
    tap(190, 20);
    // A key pressed before the letter shows that the player typed it, so it counts although it
    // equals the word just kept.
    NativeApp::instance().press({.code = 'X'});
    type("x");  // with the input method switched off
    EXPECT_EQ(input->text(), "xx");
}

TEST_F(InputTest, ATapOnWhatHasJustBeenEmptiedLosesNoLetter) {
    input->setText("halo");
    frames(1);
    // The finger goes down on four letters and comes up on none. A cursor place remembered from
    // the start of the touch would lie outside the text, and the next letter must still go in.
    display().touch(1, TouchPhase::began, 100, 20);
    input->setText("");
    display().touch(1, TouchPhase::ended, 100, 20);
    type("a");
    EXPECT_EQ(input->text(), "a");
}

TEST_F(InputTest, FocusIsGoneBeforeTheTouchedButtonActs) {
    tap(100, 20);
    EXPECT_TRUE(keyboard_->isOpen);
    // The input keeps its focus meanwhile, so the second tap must open the keyboard without a
    // second "in" in the log.
    keyboard_->isOpen = false;  // put away by the phone's own key
    tap(100, 20);
    EXPECT_TRUE(keyboard_->isOpen);
    key(EditKey::enter);
    tap(510, 10);
    EXPECT_FALSE(keyboard_->isOpen);
    // "out" stands before "tap", so a button's handler finds the input already left and its text
    // complete.
    EXPECT_EQ(log, "in enter out tap ");
    type("late");
    EXPECT_EQ(input->text(), "");

    auto other = make<TextInput>(100, 40);
    // Asking off the stage is remembered: on joining the stage, this input takes the focus from
    // the one that got it in between.
    other->focus();  // gets it when it is on the stage
    input->focus();
    stage().add(other);
    frames(1);
    EXPECT_TRUE(other->focused());
    EXPECT_FALSE(input->focused());
    // Disposing the focused input also closes the keyboard.
    other->dispose();
    EXPECT_FALSE(keyboard_->isOpen);
}

}  // namespace
}  // namespace solvane
