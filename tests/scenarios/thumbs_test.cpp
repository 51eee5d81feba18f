// A phone is held with both hands: one thumb rests or holds while the other does something else.
#include "game/battle/battlescene.h"
#include "game/battle/gameworld.h"
#include "game/data/playerdatalist.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/kit/list.h"
#include "platform/kit/navigator.h"
#include "platform/native/runtime.h"
#include "scenarios/customer.h"
#include "scenarios/teamway.h"

namespace solvane {
namespace {

// Sends touches under a chosen id, so that one finger can stay down while another, or the player's
// own tap, does something else. A finger that began stays down until the same id has ended or the
// touches are cancelled.
struct Thumbs {
    Player& player;
    void touch(int id, TouchPhase phase, Point at) {
        FrameLoop::instance().run([&] { touchDisplays(id, phase, at.x, at.y); });
        player.frames(2);
    }
    Point placeOf(std::string_view path) {
        // Stays at its default if the node has no place, and the test is then marked as failed but
        // runs on.
        Point at;
        EXPECT_TRUE(findPlace(player.waitFor(path), at)) << path;
        return at;
    }
};

TEST(Thumbs, NothingIsSoldWhenTheMenuHasClosedMeanwhile) {
    Customer bimo("thumbs-bag", {.takesPictures = false});
    Thumbs thumbs{bimo.player};
    const int stones = bimo.give({16, 1011, 4});
    openBackpack(bimo.player);
    bimo.player.tap("tab2");
    bimo.player.seconds(0.6);
    bimo.tapItem(stones);
    bimo.player.seconds(0.7);
    // Taken while the menu is open, as the button can't be found any more once it has closed.
    const Point sell = thumbs.placeOf("btnSell");
    thumbs.touch(2, TouchPhase::began, sell);
    // A tap beside the menu closes it while finger 2 is still down on the button. The release then
    // comes where the button was and must not sell.
    bimo.player.tapAt({683, 50});
    EXPECT_FALSE(bimo.player.see("btnSell"));
    thumbs.touch(2, TouchPhase::ended, sell);
    bimo.player.seconds(1);
    EXPECT_EQ(bimo.owned(16, 1011), 4);
}

TEST(Thumbs, NothingIsSoldFromTheMenuOfTheNextItem) {
    Customer bimo("thumbs-next", {.takesPictures = false});
    Thumbs thumbs{bimo.player};
    const int stones[] = {bimo.give({16, 1011, 4}), bimo.give({36, 1071, 4})};
    openBackpack(bimo.player);
    bimo.player.tap("tab2");
    bimo.player.seconds(0.6);
    const Node& other = bimo.player.waitFor("item" + std::to_string(stones[1]));
    const Rect tile = bimo.player.waitFor("item" + std::to_string(stones[0])).bounds(nullptr);
    // Near the right edge of the tile, so that the menu opened from here and the one of the next
    // item have a spot of their sell buttons in common.
    bimo.player.tapAt({tile.right() - 5, tile.y + 60});
    bimo.player.seconds(0.7);
    const Rect menu = bimo.player.waitFor("bagPopup").bounds(nullptr),
               sell = bimo.player.see("btnSell")->bounds(nullptr);
    // "next" lies 5 below the menu and 5 inside the other tile, where the open menu doesn't cover
    // it. "both" is the lower right corner of the first sell button, which has to be within the
    // second one as well.
    const Point next{other.bounds(nullptr).x + 5, menu.bottom() + 5}, both{sell.right() - 5, sell.bottom() - 5};
    ASSERT_TRUE(under(next)->isIn(other));
    thumbs.touch(2, TouchPhase::began, both);
    thumbs.touch(1, TouchPhase::began, next);
    thumbs.touch(1, TouchPhase::ended, next);
    bimo.player.seconds(0.7);
    // Without this the release could miss the second button, and the test would pass without
    // having tried anything.
    ASSERT_TRUE(under(both)->isIn(bimo.player.waitFor("btnSell")));
    thumbs.touch(2, TouchPhase::ended, both);
    bimo.player.seconds(1);
    // Neither the item that was pressed nor the one whose menu is open now may have lost a piece.
    for (const int stone : stones) EXPECT_EQ(bimo.item(stone)->amount, 4);
}

TEST(Thumbs, NobodyIsKickedByTheMenuOfAnother) {
    Team team("thumbs-kick", {"Bimo", "Sari", "Joko"}, spriteCity, 30, false, {.takesPictures = false});
    team.gather();
    team.as(0, [](Player& bimo) {
        Thumbs thumbs{bimo};
        // Both seats are measured before a menu opens. The first menu is that of seat 2, the
        // second that of seat 1, and the finger on the kick button stays down from one to the
        // other.
        const Rect sari = bimo.waitFor("seat1").bounds(nullptr), joko = bimo.waitFor("seat2").bounds(nullptr);
        bimo.seconds(0.7);
        bimo.tapAt({joko.right() - 25, joko.y + 5});
        bimo.seconds(0.7);
        const Point kick = thumbs.placeOf("kickBtn"), next{sari.x + 5, sari.bottom() - 5};
        thumbs.touch(2, TouchPhase::began, kick);
        thumbs.touch(1, TouchPhase::began, next);
        thumbs.touch(1, TouchPhase::ended, next);
        bimo.seconds(0.7);
        ASSERT_TRUE(under(kick)->isIn(bimo.waitFor("kickBtn")));
        thumbs.touch(2, TouchPhase::ended, kick);
        bimo.seconds(1);
        EXPECT_EQ(PlayerDataList::instance().list().size(), 3u);
        // A whole tap on the same button does kick. So the three players before it were not due to
        // a button that does nothing.
        bimo.tap("kickBtn");
        EXPECT_EQ(PlayerDataList::instance().list().size(), 2u);
    });
}

TEST(Thumbs, NothingIsOrderedFromADialogThatCloses) {
    Evening evening("thumbs-coins", {.takesPictures = false});
    Thumbs thumbs{evening.player};
    evening.player.device->makerText = "Android";
    evening.start();
    evening.enter("Bimo", 10);
    evening.player.tap("paymentBtn");
    evening.player.waitFor("btn_buy");
    evening.player.seconds(0.7);
    const Point price = thumbs.placeOf("btn_buy");
    // Serves as a tripwire: a request for an order would use this fault up. That it is still there
    // at the end shows that none was sent.
    evening.servers.fault("create_order.php", {.kind = standin::Fault::drop});
    thumbs.touch(2, TouchPhase::began, price);
    evening.player.tap("btnS_close");
    thumbs.touch(2, TouchPhase::ended, price);
    evening.player.seconds(1);
    evening.servers.run([](standin::Stage& stage) { EXPECT_TRUE(stage.faults.has("create_order.php")); });
}

TEST(Thumbs, TwoButtonsAtOnceOpenOneDialog) {
    Customer bimo("thumbs-hall", {.takesPictures = false});
    Thumbs thumbs{bimo.player};
    const Point vip = thumbs.placeOf("vipBtn");
    // The finger goes down before the other button is tapped, and comes up when the hall is
    // already open. That late release must not open a second dialog.
    thumbs.touch(2, TouchPhase::began, vip);
    bimo.player.tap("jh");
    bimo.player.waitFor("weddingHall");
    thumbs.touch(2, TouchPhase::ended, vip);
    bimo.player.seconds(1);
    EXPECT_FALSE(bimo.player.see("vipView"));
}

TEST(Thumbs, AListScrollsWhereverAPalmRests) {
    Customer bimo("thumbs-shop", {.takesPictures = false});
    Thumbs thumbs{bimo.player};
    openShop(bimo.player);
    auto& list = dynamic_cast<List&>(bimo.player.waitFor("list_rect"));
    bimo.player.seconds(0.7);
    const Point middle = thumbs.placeOf("list_rect"), palm{middle.x, middle.y + 150};
    // When the palm comes down: not at all, before the finger, after it, after it but only
    // briefly, before it and creeping along, or in the middle of a scroll that pauses. "never" has
    // to be first, as its distance is the measure for the others.
    enum When { never, before, after, cameAndWent, crept, inAPause };
    double alone = 0;
    for (const When when : {never, before, after, cameAndWent, crept, inAPause}) {
        list.scrollTo(0, 0);
        if (when == before || when == crept) thumbs.touch(1, TouchPhase::began, palm);
        // Twenty steps of 1, so the palm ends 20 to the left and 20 up from where it came down.
        for (int i = 1; when == crept && i <= 20; ++i) thumbs.touch(1, TouchPhase::moved, {palm.x - i, palm.y - i});
        // Read after the creeping, so that only what finger 2 scrolls is counted.
        const Point start = list.position();
        thumbs.touch(2, TouchPhase::began, middle);
        if (when == after || when == cameAndWent) thumbs.touch(1, TouchPhase::began, palm);
        if (when == cameAndWent) thumbs.touch(1, TouchPhase::ended, palm);
        for (int i = 1; i <= 12; ++i) {
            // Both axes move alike, 120 in the end, and both are summed up below. So it doesn't
            // matter which way the list scrolls.
            thumbs.touch(2, TouchPhase::moved, {middle.x - 10 * i, middle.y - 10 * i});
            if (when != inAPause || i != 6) continue;
            // After 60 of the 120 the finger rests for a second, then the palm joins it and the
            // finger goes on.
            bimo.player.seconds(1);
            thumbs.touch(1, TouchPhase::began, palm);
        }
        const Point way = list.position() - start;
        if (when == never) alone = way.x + way.y;
        // Otherwise a list that never moves would be equal to itself in every round.
        EXPECT_GT(alone, 50);
        EXPECT_NEAR(way.x + way.y, alone, 3) << when;
        // Some fingers are still down here. They are lifted on both displays and the list gets
        // time to come to rest, so the next round starts afresh.
        for (Display* display : {&Display::native(), &Display::game()}) display->cancelTouches();
        bimo.player.seconds(2);
    }
}

TEST(Thumbs, TheBagScrollsWhereATileHasJustMoved) {
    Customer bimo("thumbs-moved", {.takesPictures = false});
    Thumbs thumbs{bimo.player};
    const int first = bimo.give({6, 1011});
    // With the first one there are 21 items, enough for the list to have something to scroll.
    for (int i = 0; i < 20; ++i) bimo.give({6, 1011});
    openBackpack(bimo.player);
    bimo.player.tap("tab1");
    bimo.player.seconds(0.7);
    const auto& list = dynamic_cast<List&>(bimo.player.waitFor("backpack/list"));
    const Point tile = thumbs.placeOf("item" + std::to_string(first));
    // Taken away at the server and in the client, so that both agree. The tile's old place,
    // measured before, is where the finger comes down next.
    bimo.atServer([&](standin::World& world, standin::Account& account) { world.take(account, first); });
    GoodsList::instance().removeGoodsByOnlyID(first);
    bimo.player.frames(1);
    for (const int way : {1, -1}) {  // up, and down again over what takes the next tap
        thumbs.touch(1, TouchPhase::began, tile);
        const double start = list.position().y;
        // The finger moves 50 and then 100 from its start, up in the first round and down in the
        // second.
        for (const double far : {50, 100}) thumbs.touch(1, TouchPhase::moved, tile - Point{0, far * way});
        // Multiplying by the direction makes one check do for both: on the way down the position
        // falls, and minus times minus is more than 20 again. It is read before the release, so no
        // momentum is in it.
        EXPECT_GT((list.position().y - start) * way, 20);
        thumbs.touch(1, TouchPhase::ended, tile - Point{0, 100.0 * way});
    }
}

TEST(Thumbs, TheMapIsMovedWhileAnArrowIsHeld) {
    Evening evening("thumbs-fight", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo", 10);
    evening.openRoom();
    Player& player = evening.player;
    player.tap("startButton");
    player.waitFor(
        "the own turn",
        [] {
            auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
            return world && world->localController() && world->localController()->isCtrl();
        },
        60);
    player.seconds(3);
    Thumbs thumbs{player};
    BattleScene& scene = dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen()).scene();
    scene.camera().zoomFocus(1.3, 1);  // else all of the map is to be seen
    player.seconds(0.5);
    const double zoom = scene.camera().zoomFactor(), before = scene.getGameLayer().x();
    // This finger isn't lifted again: the arrow is held while the other one drags.
    thumbs.touch(1, TouchPhase::began, thumbs.placeOf("upBtn"));
    const Point sky{700, 200};
    thumbs.touch(2, TouchPhase::began, sky);
    for (int way : {10, 20, 30, 40, 50}) thumbs.touch(2, TouchPhase::moved, {sky.x - way, sky.y});
    // The finger goes 50 to the left and the layer 100, twice as far.
    EXPECT_NEAR(scene.getGameLayer().x(), before - 100, 5);
    // Two fingers are down, but they must not be taken for a pinch.
    EXPECT_EQ(scene.camera().zoomFactor(), zoom);
}

}  // namespace
}  // namespace solvane
