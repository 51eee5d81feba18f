// Numbers, countdowns, gauge, boxes and cards, each by itself.
#include "game/battle/autofight.h"
#include "game/battle/figures.h"
#include "game/battlefield/boxes.h"
#include "game/battlefield/hud.h"
#include "game/battlefield/loadout.h"
#include "game/battlefield/picker.h"
#include "game/battlefield/pokerview.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/native/runtime.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// The arena is a member, so it is built before the constructor's body runs and the room is added
// and shown with the arena in place. Each test gets a fresh fixture, and its views go on the
// game's stage through shown().
struct BattleViewsTest : testing::Test {
    BattleViewsTest() {  // toasts need a screen
        Navigator::instance().add<Screen>("ROOM");
        Navigator::instance().show("ROOM");
    }
    // Puts a node on the game's stage and hands back a plain reference. With a node made on the
    // spot, the caller's Ref ends with the statement, so the stage's hold keeps the view alive; a
    // test that looks at a view after it has left the stage must keep its own Ref.
    template <class T>
    T& shown(const Ref<T>& node) {
        Display::game().stage().add(node);
        return *node;
    }
    // Steps the game frame by frame and turns the frames into whole seconds, dropping the rest.
    // The cap of 20000 frames ends the loop when the condition never comes true, and the caller's
    // comparison then fails instead of the test hanging.
    int secondsUntil(const std::function<bool()>& done) {
        int frames = 0;
        while (!done() && frames < 20000) {
            arena.player.frames();
            ++frames;
        }
        return frames / framesPerSecond;
    }
    Arena arena{"battleviews"};
};

// Spells a view as the texture names of its children, from first to last, each followed by a
// space. The cast is to a reference, so a child that is no Picture throws instead of being
// skipped.
std::string digits(const Group& view) {
    std::string text;
    for (int i = 0; i < view.count(); ++i) text += dynamic_cast<Picture&>(*view.at(i)).texture()->name + " ";
    return text;
}

TEST_F(BattleViewsTest, NumbersAndCountdowns) {
    auto pair = make<NumberView>(100, 60);
    // The fraction is cut off, not rounded, and one digit is filled up with a leading zero: 7.9
    // reads as 07.
    pair->setNumber(7.9);
    EXPECT_EQ(digits(*pair), "num0 num7 ");
    pair->setNumber(100);  // has no place
    EXPECT_EQ(digits(*pair), "num0 num7 ");
    EXPECT_EQ(digits(*make<StaticNumerView>(1205, "+")), "numadd num1 num2 num0 num5 ");

    // One counter serves all three timers, so the conditions below wait for 1, then 2, then 3. A
    // timer that signalled twice would upset the checks after it.
    int overs = 0;
    auto count = [&](auto& timer) { timer.timeoverSignal.add(&arena, "over", [&] { ++overs; }); };
    auto& turn = shown(make<TimerView>());
    count(turn);
    turn.start(30);
    EXPECT_EQ(secondsUntil([&] { return overs == 1; }), 30);
    EXPECT_FALSE(turn.running());
    auto& stage = shown(make<TimerMinute>());
    count(stage);
    stage.startMinute(1);
    // One minute ends after 61 whole seconds here, whereas the 30 seconds of the turn above took
    // exactly 30.
    EXPECT_EQ(secondsUntil([&] { return overs == 2; }), 61);
    // This timer leaves the stage as soon as it is over, so the test keeps its own Ref to be able
    // to ask for its parent afterwards.
    auto seconds = make<TimerSecond>();
    count(shown(seconds));
    // Starting at zero signals from within start() itself: no frame runs before the count is
    // checked.
    seconds->start(0);
    EXPECT_EQ(overs, 3);
    EXPECT_EQ(seconds->parent(), nullptr);
}

TEST_F(BattleViewsTest, ACallCostsSecondsOnlyWhereOthersWait) {
    for (const bool othersWait : {false, true}) {
        auto& turn = shown(make<TimerView>());
        turn.start(30, othersWait);
        arena.player.seconds(5.5);
        for (const bool sleeps : {false, true}) {
            Display::game().stop();
            // The display is stopped for ten seconds in two ways: first frames go on running, then
            // the clock alone jumps. The cast gives both arms of the choice the type void.
            sleeps ? void(arena.player.time->now += 10) : arena.player.seconds(10);
            Display::game().start();
            arena.player.frames(2);
        }
        // 30 less 5.5 leaves 24.5, shown as 25 when the stops don't count. When others wait, both
        // stops of ten seconds are taken off as well, and 4.5 is shown as 5.
        EXPECT_EQ(turn.left(), othersWait ? 5 : 25);
    }
}

// Two losses 40 apart would run into each other. The first keeps its height and the bounds must
// not meet, so it falls to the newcomer to make way.
TEST_F(BattleViewsTest, LossesOfNeighboursDontReadAsOneNumber) {
    Stage& stage = Display::game().stage();
    auto& first = shown(make<dropHpView>(Point{400, 300}, 147));
    auto& second = shown(make<dropHpView>(Point{440, 305}, 153));
    EXPECT_EQ(first.y(), 300);
    EXPECT_TRUE(first.bounds(&stage).common(second.bounds(&stage)).empty());
    // After half a second a new loss at the very place of the first keeps its own height: making
    // way is for numbers that appear together.
    arena.player.seconds(0.5);
    EXPECT_EQ(shown(make<dropHpView>(Point{400, 300}, 20)).y(), 300);  // a later blow
}

TEST_F(BattleViewsTest, WhoMayTurnWhichCard) {
    PlayerData& self = PlayerDataList::instance().selfData();
    std::vector<int> asked;
    // Deals twelve new cards to a player of the given VIP level and number of draws. All views
    // report into the same list, which is emptied here, so each check sees the wishes since the
    // last deal. The returned pointer stays good because the stage holds the view.
    auto deal = [&](int vip, int draws) {
        asked.clear();
        self.vipLevel = vip;
        auto& view = shown(make<PokerView>(12, draws));
        view.clickPokerSignal.add(&arena, "asked", [&](int card) { asked.push_back(card); });
        view.play(8);
        return &view;
    };
    // The twelve cards are the last children of the view, so card k stands at count() - 12 + k;
    // with 20 children, card 3 would be child 11. A child added after the cards would shift this.
    auto tap = [&](PokerView* view, int card) { view->at(view->count() - 12 + card)->raise(Event::tap, {}, true); };
    // Plays the server's answer that this player has won: the prize bears his own uid. With -1 for
    // the card the same call stands for a refusal.
    auto own = [&](PokerView* view, int card) {
        CardPrize prize;
        prize.uid = self.uid;
        view->overturnPoker(card, &prize);
    };
    auto refuse = [&](PokerView* view) { own(view, -1); };  // somebody else was quicker

    PokerView* view = deal(2, 1);
    tap(view, 0);  // not dealt yet
    arena.player.seconds(2);
    tap(view, 8);  // a VIP's
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("vipTurnCardFailTip"));
    // The first tap sends the wish and ties up the only draw at once, not when the answer comes.
    // That is why the second tap on the same card and the one on its neighbour send nothing.
    tap(view, 3);
    tap(view, 3);
    tap(view, 2);  // before the prize of the only draw has come
    EXPECT_EQ(asked, std::vector{3});
    own(view, 3);
    tap(view, 4);  // no draw is left
    EXPECT_EQ(asked, std::vector{3});
    EXPECT_EQ(view->pokerNumSelf(), 0);

    view = deal(3, 1);
    arena.player.seconds(2);
    // One draw was dealt, yet VIP level 3 has two. The same level may also tap card 8, which was
    // refused to level 2 above.
    EXPECT_EQ(view->pokerNumSelf(), 2);
    tap(view, 8);
    self.siteID = 1;
    // The first automatic turn takes the card with the number of the seat, here 1. The second
    // finds it gone and falls back to 11, the last of the twelve.
    view->autoTurnCard();
    view->autoTurnCard();  // his seat's has been taken
    EXPECT_EQ(asked, (std::vector{8, 1, 11}));
    self.siteID = 0;

    view = deal(0, 0);
    // With no draws at all, a tap shows this message instead of sending a wish.
    view->disableMsg = "none for you";
    arena.player.seconds(2);
    tap(view, 0);
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(TextTip::instance().text(), "none for you");
    // Nothing is expected here except that the call returns, although neither the number nor the
    // prize points to anything.
    view->overturnPoker(99, nullptr);  // a number that no card has

    view = deal(0, 1);
    arena.player.seconds(2);
    // A refusal gives the draw back, so one draw is enough to ask for 2, 3 and 4 in turn. Card 5
    // is tapped each time while a wish is open and must never get into the list.
    for (int card : {2, 3, 4}) {
        tap(view, card);
        tap(view, 5);  // too early
        if (card != 4) refuse(view);
    }
    EXPECT_EQ(asked, (std::vector{2, 3, 4}));
    // From here to the end just one more wish goes out, for card 0, the number of his seat. The
    // late prize for card 4 and the refusal after it must not set off a string of further wishes.
    view->autoTurnCard();  // his time is over, and the last answer still on its way
    own(view, 4);
    refuse(view);
    EXPECT_EQ(asked, (std::vector{2, 3, 4, 0}));

    view = deal(0, 1);
    // An automatic turn works before the cards are dealt, unlike a tap. Each refusal makes the
    // view ask by itself for the next card: 0 for the seat, then down from 5, the highest that
    // level 0 falls back to, so 5 and 4.
    view->autoTurnCard();
    for (int i = 0; i < 2; ++i) refuse(view);
    own(view, asked.back());
    EXPECT_EQ(asked, (std::vector{0, 5, 4}));
    EXPECT_EQ(view->pokerNumSelf(), 0);

    // Two have reached for the same card: both see what they have won.
    view = deal(0, 1);
    const CardPrize prizes[] = {{.gold = 71, .drawer = "Joko"}, {.gold = 72, .drawer = "Sari"}};
    for (const CardPrize& prize : prizes) view->overturnPoker(3, &prize);
    arena.player.seconds(1);
    for (const char* word : {"71", "Joko", "72", "Sari"}) EXPECT_TRUE(arena.player.reads(word)) << word;
}

TEST_F(BattleViewsTest, AllCardsStayInSightWhenTheWindowChanges) {
    const auto& view = shown(make<PokerView>(12, 1));
    // The window shrinks and grows again, so the layout has to follow in both directions. Cards 6
    // and 11 must lie within the visible part, and the gaps left of card 0 and right of card 5 may
    // differ by no more than 1.
    for (const int width : {1365, 1024, 1365}) {
        Display::game().resize(width, 768);
        arena.player.frames(2);
        const Rect seen = Assets::visible();
        EXPECT_GT(view.find("card6")->x(), seen.x);
        EXPECT_LT(view.find("card11")->x() + view.find("card11")->width(), seen.right());
        EXPECT_NEAR(view.find("card0")->x() - seen.x, seen.right() - view.find("card5")->bounds(&view).right(), 1);
    }
}

TEST_F(BattleViewsTest, AFigureIsAsTallAsItsBoxAndStandsOnIt) {
    auto box = make<Quad>(100, 240, 0);
    box->setPosition(30, 10);
    auto ant = getCharcterByData(PlayerDataList::instance().selfData(), *box);
    EXPECT_NEAR(ant->height(), 240, 0.01);
    EXPECT_EQ(ant->scaleX(), ant->scaleY());
    // The middle of the box is 30 + 50 = 80 and its lower edge 10 + 240 = 250: the figure's own
    // position is at its feet.
    EXPECT_EQ(ant->position(), (Point{80, 250}));
}

TEST_F(BattleViewsTest, TheGaugeFillsAndBurns) {
    auto& gauge = shown(make<Bomb>());
    const int empty = gauge.count();
    // The filling is the gauge's child number 2, so these checks depend on the order in which the
    // gauge adds its children. It stays hidden for a value as small as 3.
    auto filling = [&] { return dynamic_cast<Group&>(*gauge.at(2)).visible(); };
    gauge.setValue(3);
    EXPECT_FALSE(filling());
    gauge.setValue(99);
    EXPECT_TRUE(filling());
    EXPECT_EQ(gauge.count(), empty);
    gauge.setValue(100);
    EXPECT_EQ(gauge.count(), empty + 1);  // the fire
    gauge.setValue(0);
    EXPECT_EQ(gauge.count(), empty);
}

TEST_F(BattleViewsTest, ThePickerOffersWhatThePointsAllow) {
    GoodsList::instance().setBTPropAndSkill({11, 11}, {2, 10});  // 110 and 150 points; a heart costs 150
    UseSkillManager& skills = UseSkillManager::instance();
    skills.initSkillState();
    // Two hearts and two skills make four entries: a prop held twice is listed twice.
    ASSERT_EQ(skills.skillDataVector().size(), 4u);
    std::vector<int> wishes;
    EventCenter::GameEvent().add(GameEvent::USE_SKILL, &arena,
                                 [&](const Notice& n) { wishes.push_back(n.as<SkillWish>()->skillId); });
    auto picker = make<BtSkillAndWeaponDlg>(300);
    shown(picker);
    Player& player = arena.player;
    player.frames(2);
    const Point threeShells{499, 390};
    player.tapAt(threeShells);
    player.tapAt(threeShells);
    EXPECT_EQ(wishes, std::vector{2});  // once in a turn
    // The picker goes by the points told here, not by its own sums. At 160 the entries for 110 and
    // 150 can still be paid for, so it stays open; at 40 none can, and it closes itself.
    EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{190, 2});
    EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{160, 11});
    EXPECT_EQ(skills.skillDataVector().size(), 3u);  // one heart is used up
    EXPECT_FALSE(picker->disposed());
    EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{40, 10});
    EXPECT_TRUE(picker->disposed());  // nothing is left to pay for
}

TEST_F(BattleViewsTest, ADoubleTapUsesASkillTwiceButOnlyOneProp) {
    constexpr int heart = 11, power = 3;
    GoodsList::instance().setBTPropAndSkill({heart, heart, 10, 12}, {power});
    UseSkillManager::instance().initSkillState();
    std::vector<int> used;
    // Answers each wish from within its own dispatch, so the picker's list may already have
    // changed when the second tap of a double tap arrives. The points are told as 1000 each time
    // and never limit the choice.
    EventCenter::GameEvent().add(GameEvent::USE_SKILL, &arena, [&](const Notice& n) {
        used.push_back(n.as<SkillWish>()->skillId);
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL_COMPLETE, SkillUsed{1000, used.back()});
    });
    shown(make<BtSkillAndWeaponDlg>(1000));
    for (const char* row : {"skill11", "skill3"}) {
        arena.player.frames(20);
        arena.player.tapTwice(row);
    }
    // The second tap on the heart does nothing, though another heart is in the list; the skill is
    // not used up and answers both taps.
    EXPECT_EQ(used, (std::vector{heart, power, power}));

    arena.player.frames(20);
    Point next;
    // The place of skill10 is measured before anything moves. The second finger presses there, the
    // first uses the last heart, which takes its row away, and the second is lifted over whatever
    // now lies at that point.
    ASSERT_TRUE(findPlace(arena.player.waitFor("skill10"), next));
    const auto otherThumb = [&](TouchPhase phase) {
        FrameLoop::instance().run([&] { touchDisplays(2, phase, next.x, next.y); });
    };
    otherThumb(TouchPhase::began);
    arena.player.tap("skill11");
    otherThumb(TouchPhase::ended);
    EXPECT_EQ(used, (std::vector{heart, power, power, heart})) << "and not what has moved up under the other thumb";
}

}  // namespace
}  // namespace solvane
