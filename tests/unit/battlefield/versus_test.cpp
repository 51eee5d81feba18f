// A fight of players as one client sees it, with messages that come as they like.
#include <climits>
#include <map>
#include <nlohmann/json.hpp>

#include "game/battle/battlescene.h"
#include "game/battle/bullet.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/battlefield.h"
#include "game/battlefield/hud.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// The tests play the server: they hand messages to the arena and watch what this client makes of
// them. The own player has uid 7 and seat 0; the others are seated by each test before the
// battlefield opens.
struct Versus : testing::Test {
    void turn(int seat) {
        fromBattle::SetSender message;
        message.siteID = seat;
        arena.tell(message);
    }
    // For taken seats only, since the pointer is dereferenced at once. Where somebody may have
    // left, controllerOf has to be asked first.
    CharacterCtrl& fighter(int seat) { return dynamic_cast<CharacterCtrl&>(*arena.world().scene().controllerOf(seat)); }
    void useAngerOften(std::uint32_t uid) {  // though the gauge is empty
        for (int copies = 0; copies < 14; ++copies) arena.tell(fromBattle::UseProp{uid, angerShot});
    }
    // Goes through the scene's fighters instead of the seats, so it can be asked after somebody
    // has left. During a change of turns 0 is a fair answer, 2 would be a fault in the client.
    int inControl() {
        int count = 0;
        for (ICharacter* body : arena.world().scene().fighters()) {
            count += dynamic_cast<CharacterCtrl*>(body->icharacterCtrl())->isCtrl();
        }
        return count;
    }
    Arena arena{"versus"};
    Player& player = arena.player;
};

TEST_F(Versus, AShotFliesOnceHoweverItsMessagesCome) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    int landings = 0;
    // Counts the landings of seat 2's shots. The counter is set back in each case, while the
    // listener stays for the whole test.
    fighter(2).slottingCompleteSignal.add(&arena, "count", [&] { ++landings; });
    // Read after a second of play, so that the records below start from where he stands.
    const Point at = fighter(2).character()->position();
    fromBattle::Move shot;
    shot.siteID = 2;
    shot.records = std::make_shared<const Value>(actionsToValue(
        {{ActionRecord::aim, at.x, at.y, true, 135, 20}, {ActionRecord::shot, at.x, at.y, true, 135, 30}}));
    fromBattle::BombPoint impact;
    impact.point_x = 500;
    impact.point_y = 700;
    impact.bullet = 200;
    // Seat 0 loses 120. This amount is told by the message, and the test wants it taken exactly
    // once, whichever of the two messages comes first.
    impact.hitArr = {{0, 120, 0, 0, 0, 0}};
    impact.senderSiteID = 2;

    struct Case {
        const char* name;
        double move, landing;  // seconds after the turn's message
    };
    // The shot and its landing are two messages. The cases swap them, put them into one frame, and
    // send both a tenth of a second after the turn itself has been told.
    for (const Case& c :
         {Case{"record first", 2, 3}, {"landing first", 3, 2}, {"both at once", 2, 2}, {"early", 0.1, 0.1}}) {
        SCOPED_TRACE(c.name);
        landings = 0;
        const int health = fighter(0).hp();
        turn(2);
        for (int frame = 0; frame < 300; ++frame) {
            // When both times are equal the shot is told first, because it is asked first here.
            if (frame == static_cast<int>(c.move * framesPerSecond)) arena.tell(shot);
            if (frame == static_cast<int>(c.landing * framesPerSecond)) arena.tell(impact);
            player.frames();
        }
        EXPECT_EQ(landings, 1);
        EXPECT_EQ(fighter(0).hp(), health - 120);
        // A turn's countdown must not go on once its shot has landed.
        EXPECT_FALSE(BtUILayer::of(arena.world())->timer()->running());
    }
}

TEST_F(Versus, TheFirstPictureShowsAllWhereTheyStand) {
    arena.addPlayer(8, 2, "Joko");
    selfData().vipLevel = 3;  // its plate hangs over the ant
    // The screen is opened by hand so that the places can be read before the test asks for the
    // first frame. A picture that is put right one frame later would otherwise go unnoticed.
    Navigator::instance().add<Battlefield>("BATTLEFIELD");
    FrameLoop::instance().run([] { Navigator::instance().show("BATTLEFIELD"); });
    // Turns the places in both layers into stage points. So a camera that jumps is noticed as well
    // as a fighter or a label that does.
    auto places = [&] {
        std::vector<std::pair<double, double>> all;
        BattleScene& scene = arena.world().scene();
        for (Group* layer : {&scene.charatersLayer(), &scene.ctrlInfoLayer()}) {
            for (int i = 0; i < layer->count(); ++i) {
                const Point seen = scene.gamePointToStagePoint({layer->at(i)->x(), layer->at(i)->y()});
                all.emplace_back(seen.x, seen.y);
            }
        }
        return all;
    };
    const auto first = places();
    player.frames(30);
    // Compared in the order of the layers' children, so thirty frames may neither move nor reorder
    // anything.
    EXPECT_EQ(first, places());
}

TEST_F(Versus, NamesOfNeighboursCanBeRead) {
    selfData().babyName = "露珠骑士团长";
    arena.addPlayer(8, 1, "旋风飞腿大侠");
    arena.addPlayer(9, 2, "Nguyễn Thị Hồng");
    arena.addPlayer(10, 3, "Pangeran Kodok");
    arena.show<Battlefield>("BATTLEFIELD");
    const Group& labels = arena.world().scene().ctrlInfoLayer();
    // Two pairs with 60 and 70 between neighbours, two closer pairs far apart, and then all four
    // fighters within 30 units, where the names have to give way most.
    for (const std::array<int, 4>& places :
         {std::array{240, 300, 1570, 1640}, {30, 60, 2000, 1960}, {700, 720, 690, 710}}) {
        for (int seat = 0; seat < 4; ++seat) {
            fighter(seat).character()->moveTo({double(places[seat]), 300});
            // Moved to a height of 300, they may hang in the air; the fall and the two seconds
            // after it let them and their names come to rest.
            fighter(seat).downStart();
        }
        player.seconds(2);
        player.picture("names-" + std::to_string(places[0]));
        std::vector<Rect> names;
        for (int i = 0; i < labels.count(); ++i) {
            const auto* name = dynamic_cast<const TextBox*>(labels.at(i));
            // The layer holds other labels too, so what isn't a text or has another name is passed
            // over.
            if (!name || name->name != "antName") continue;
            // The bounds of the letters are relative to the text box, hence its position is added.
            // The box itself may be larger than what can be read.
            const Rect letters = name->textBounds();
            names.push_back({name->x() + letters.x, name->y() + letters.y, letters.width, letters.height});
            // The newest name is compared with those before it and not with itself: the third with
            // two, the fourth with three, so each pair is looked at once.
            for (std::size_t other = 0; other + 1 < names.size(); ++other)
                EXPECT_TRUE(names[other].common(names.back()).empty()) << name->text() << " at " << places[0];
        }
        // Without this the test would pass if no name were found.
        EXPECT_EQ(names.size(), 4u);
    }
}

TEST_F(Versus, TheOwnNameGivesWayToTheRightArrow) {
    arena.show<Battlefield>("BATTLEFIELD");
    turn(0);
    player.seconds(2.5);
    // Taken relative to nullptr, like the corners of the name below, so that the two rectangles
    // can be compared.
    const Rect arrow = player.waitFor("rightBtn").bounds(nullptr);
    const double x = arrow.x + 80;
    // The feet are given in stage points around the arrow. The name must step aside at heights 535
    // and 630 but not at 510 or 655, which puts the limits between these values; 50 further right
    // it needn't either.
    for (const auto& [feet, isBeside] : {std::pair{Point{x, 510}, false},  // above, in, below and right of its reach
                                         {{x, 535}, true},
                                         {{x, 630}, true},
                                         {{x, 655}, false},
                                         {{x + 50, 580}, false}}) {
        // Moved in game coordinates, so the wanted stage point is converted first.
        fighter(0).character()->moveTo(arena.world().scene().stagePointToGamePoint(feet));
        player.frames(2);
        const auto& name = dynamic_cast<const TextBox&>(player.waitFor("antName"));
        const Rect own = name.textBounds();
        const Point from = name.pointTo(nullptr, {own.x, own.y}),
                    to = name.pointTo(nullptr, {own.right(), own.bottom()});
        EXPECT_TRUE(arrow.common({from.x, from.y, to.x - from.x, to.y - from.y}).empty()) << feet.y;
        // A name in its usual place begins left of the feet. One that has stepped aside begins
        // right of them.
        EXPECT_EQ(from.x > feet.x, isBeside) << feet.y;
    }
}

TEST_F(Versus, OnlyOneIsInControl) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    // With 0.0 both turns are told without a wait between them; the other pauses cut into the
    // change from one turn to the next. Nobody may be in control yet, so the test asks for at most
    // one.
    for (double pause : {0.0, 0.4, 1.6, 2.0, 0.1}) {
        turn(0);
        player.seconds(pause);
        turn(2);
        player.seconds(pause);
        EXPECT_LE(inControl(), 1);
    }
    turn(0);
    player.seconds(2.5);
    EXPECT_TRUE(fighter(0).isCtrl());
    EXPECT_EQ(inControl(), 1);
    // Opens the panel with the weapons, which must close by itself when the time runs out.
    player.tap("skillBtn");
    EXPECT_TRUE(player.see("weaponBtn"));
    player.seconds(31);  // the countdown
    EXPECT_EQ(inControl(), 0);
    EXPECT_FALSE(player.see("weaponBtn"));

    fromBattle::PlayerLeaves gone;
    gone.uid = 8;
    arena.tell(gone);
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("leftFight", {"Joko"}));
    // Told once more about somebody who has gone, and then given a turn of his, the client must
    // carry on with the one fighter that is left.
    arena.tell(gone);
    turn(2);  // of who has left
    player.seconds(3);
    EXPECT_EQ(arena.world().scene().fighters().size(), 1u);
    // The hall is needed from here on: the next message names uid 7, the player himself, and that
    // ends the fight for this client.
    Navigator::instance().add<Screen>("HALL");
    gone.uid = 7;
    arena.tell(gone);
    EXPECT_EQ(Navigator::instance().activeId(), "HALL");
}

TEST(RobotWords, AreToldAsOtherClientsReadThem) {
    // The fields are written as an array in their order and without names, so a change of order
    // would be misread by the other clients.
    EXPECT_EQ(writeJson(RobotWords::Turn{2, 0.5}), "[2,0.5]");
    // An act becomes an array that starts with its word: {1, 2} is written as ["use",1,2].
    EXPECT_EQ(writeJson(RobotWords::RobotActs{{{{1, 2}}, 3}}), R"([[[["use",1,2]],3]])");
    // Flags aren't written alike. The hit's true becomes 1 here, followed by three zeros that the
    // struct doesn't hold, while the last field of Loss, given as 1, is written as true.
    EXPECT_EQ(writeJson(RobotWords::Landed{700, 600, 100, {{1, true, 5, 6, 7}}}), "[700,600,100,[[1,1,0,0,0,5,6,7]]]");
    // An empty list still takes its place as an argument, hence [[]]. A word without arguments,
    // such as Passed, is [].
    EXPECT_EQ(writeJson(RobotWords::Hits{}), "[[]]");
    EXPECT_EQ(writeJson(RobotWords::Loss{1, 2, 50, 1}), "[1,2,50,true]");
    EXPECT_EQ(writeJson(RobotWords::Died{3, "drop"}), R"([3,"drop"])");
    EXPECT_EQ(writeJson(RobotWords::Passed{}), "[]");
}

TEST_F(Versus, WhatCantBeReadChangesNothing) {
    PlayerDataList::instance().selfData().houseOwner = 1;
    arena.addPlayer(8, 1, "Joko");
    arena.addPlayer(1002, 2, "Sekar", true);
    arena.addPlayer(1003, 3, "Melati", true);
    arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
    // The health before the first message. It is compared after the last one, so a loss taken from
    // any of them shows.
    const std::vector<int> health = {fighter(0).hp(), fighter(1).hp(), fighter(2).hp(), fighter(3).hp()};
    // A readable message is an array of the kind, its arguments and the seat that speaks. These
    // lack parts, hold a number or an object where a list belongs, name seats such as -1, 9 or 77,
    // or use the unknown kind 99.
    for (const char* text : {"null", "[]", "[5]", "[5,[],0]", "[5,[9,9,50,false],1]", "[5,[-1,2,50],2]", "[3,[7,0],1]",
                             "[4,[[\"use\"]],1,2]", "[4,5,1,9]", "[6,[[[1]]],1]", "[1,[\"x\"],1]", "[0,{\"a\":1},1]",
                             "[99,[],1]", "[8,[],3]", "[2,[],77]"}) {
        arena.tell(fromBattle::FightData{std::make_shared<const Value>(Value::parse(text))});
        player.frames(2);
    }
    // A message with nothing in it is refused like the broken ones.
    arena.tell(fromBattle::FightData{});
    for (int seat = 0; seat < 4; ++seat) EXPECT_EQ(fighter(seat).hp(), health[static_cast<std::size_t>(seat)]);
    // Having kept everybody's health isn't enough: the fight must still reach its first turn, with
    // one in control.
    player.waitFor("the first turn", [&] { return inControl() == 1; });
}

// Another player's client has been changed: whatever it says costs nobody anything, and its own ant can still be hit.
TEST_F(Versus, FalseWordsKillHideAndFreezeNobody) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    const Point own = fighter(0).character()->position();
    // Being alive doesn't suffice: who has been moved off the map couldn't be hit any more, so the
    // terrain must still hold his place.
    auto isWell = [&](int seat) {
        const Point at = fighter(seat).character()->position();
        return !fighter(seat).isDie() && arena.world().scene().terrain().holds(at, 0, AntBody::fallenBelow);
    };
    fromBattle::Move moves;
    moves.siteID = 2;
    // Places far beyond each side of the map, and 1e300, which fits into no int. Each is told 200
    // times in a turn of its own, so that small steps can't add up either.
    for (const char* records : {"[[0,19999,200,true]]", "[[0,-300,200,true]]", "[[0,700,19999,true]]",
                                "[[0,700,-19999,true]]", "[[1,1e300,200,45,20]]", "[[0,1100,2000,true]]"}) {
        turn(2);
        moves.records = std::make_shared<const Value>(Value::parse(records));
        for (int copies = 0; copies < 200; ++copies) arena.tell(moves);
        player.seconds(2);
        EXPECT_TRUE(isWell(2)) << records;
    }

    // The two ends of int, where adding to or subtracting from the height would overflow.
    for (const int y : {INT_MIN, INT_MAX}) {
        SCOPED_TRACE(y);
        turn(2);
        // Props 0, 1 and 2 by turns, two thousand in one turn, before the flight and the shot.
        for (int copies = 0; copies < 2000; ++copies) arena.tell(fromBattle::UseProp{8, copies % 3});
        arena.tell(fromBattle::UseProp{8, planeFlight});
        const Point at = fighter(2).character()->position();
        // NaN makes comparisons such as < and > false, so a test for "too small" or "too large"
        // lets it through. The speed has to be checked in another way.
        moves.records =
            std::make_shared<const Value>(actionsToValue({{ActionRecord::shot, at.x, at.y, true, 120, NAN}}));
        arena.tell(moves);
        fromBattle::BombPoint impact;
        impact.point_x = 700;
        impact.point_y = y;
        impact.senderSiteID = 2;
        // A thousand hits on seat 0, one point each, in each of a thousand landings: a million
        // points are claimed in one turn.
        impact.hitArr.assign(1000, {0, 1, 0, 0, 0, 0});
        const int health = fighter(0).hp();
        for (int bullet = 0; bullet < 1000; ++bullet) {
            impact.bullet = bullet;
            arena.tell(impact);
        }
        player.seconds(10);
        EXPECT_TRUE(isWell(2));
        // One point for each shell is the most that may be taken, and there can be no more shells
        // than mostShells. So a hit repeated within a landing counts once.
        EXPECT_GE(fighter(0).hp(), health - BulletSlottingManager::mostShells);
    }
    EXPECT_TRUE(isWell(0));
    // The many landings must not have pushed the own ant aside.
    EXPECT_EQ(fighter(0).character()->position().x, own.x);
}

// The mate's client has been changed: it ends nobody else's turn, and hits nobody with shells that it hasn't fired.
TEST_F(Versus, AMateSpeaksForHimselfOnly) {
    // This client owns the room here, so the words of the mate at seat 1 reach the one that
    // decides.
    PlayerDataList::instance().selfData().houseOwner = 1;
    arena.addPlayer(8, 1, "Joko");
    arena.addPlayer(1002, 2, "Sekar", true);
    arena.addPlayer(1003, 3, "Melati", true);
    arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
    auto say = [this](const std::string& text) {
        arena.tell(fromBattle::FightData{std::make_shared<const Value>(Value::parse(text))});
    };
    // First in the player's own turn and then in a robot's. The last number of a word is the seat
    // it claims to speak for, so the mate also speaks as 0, 2 and 3 here.
    for (const int seat : {0, 2}) {
        player.waitFor(
            "a turn", [&] { return fighter(seat).isCtrl(); }, 200);
        for (const char* word : {"[2,[],1]", "[2,[],2]", "[2,[],3]", "[8,[],0]", "[8,[],2]"}) say(word);
        player.frames(5);
        EXPECT_TRUE(fighter(seat).isCtrl()) << seat;
    }
    player.waitFor(
        "the mate's turn", [&] { return fighter(1).isCtrl(); }, 200);
    // Now it is really his turn, and what he says may count, but with limits: fourteen angry
    // shots, one landing, and the same hit on seat 0 told fifty times.
    useAngerOften(8);
    say("[1,[700,600,100,[]],1]");
    for (int copies = 0; copies < 50; ++copies) say("[6,[[[0,0,0,0,0,700,600,1]]],1]");
    player.waitFor(
        "the next turn", [&] { return !fighter(1).isCtrl(); }, 200);
    player.seconds(3);
    // The player loses something, yet the fifty copies don't add up to his death.
    EXPECT_LT(fighter(0).hp(), fighter(0).maxHp());
    EXPECT_FALSE(fighter(0).isDie());
}

// The room's owner decides all losses. His client has been changed: it takes no more than what has burst here can.
TEST_F(Versus, AnOwnerTakesWhatHisShellsCan) {
    // The mate is made the owner, so this client takes the losses that he tells.
    arena.addPlayer(8, 1, "Joko").houseOwner = 1;
    arena.addPlayer(1002, 2, "Sekar", true);
    arena.addPlayer(1003, 3, "Melati", true);
    arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
    auto say = [this](const std::string& text) {
        arena.tell(fromBattle::FightData{std::make_shared<const Value>(Value::parse(text))});
    };
    // Claims 50 losses of 2,000,000,000 for seat 0 in the shooter's name. Two of them already
    // exceed what a 32-bit int holds, so they can't just be summed and capped afterwards.
    auto takeAll = [&](int shooter) {
        for (int i = 0; i < 50; ++i) {
            const std::string seat = std::to_string(shooter);
            say("[5,[" + seat + ",0,2000000000,true]," + seat + "]");
        }
    };
    const Point own = fighter(0).character()->position();
    // Cut to whole numbers. The landings below are put right on the own ant, where a real shell
    // would hurt most.
    const std::string here = std::to_string(int(own.x)) + "," + std::to_string(int(own.y));
    // Losses in a turn without any landing. The next turn is told before the health is read, so a
    // loss that was merely put off would show as well.
    say("[3,[2,0.5],1,0]");
    takeAll(2);
    player.seconds(3);
    say("[3,[1,0.5],1]");
    player.seconds(3);
    EXPECT_EQ(fighter(0).hp(), fighter(0).maxHp());

    // Turn after turn, and no shell flies.
    for (int turn = 0; turn < 20; ++turn) {
        for (const int shooter : {1, 2}) {
            const std::string seat = std::to_string(shooter);
            say("[3,[" + seat + ",0.5],1,0]");
            say("[1,[" + here + ",100,[]]," + seat + "]");
            takeAll(shooter);
        }
    }
    say("[3,[1,0.5],1]");
    player.seconds(3);
    EXPECT_EQ(fighter(0).hp(), fighter(0).maxHp());

    useAngerOften(8);
    const Point mate = fighter(1).character()->position();
    // This time a shot is recorded where the mate stands, and its landing follows before the
    // losses. Now they count, but just up to what such a shot can do: the ant is hurt and lives.
    say("[0,[[2," + std::to_string(int(mate.x)) + "," + std::to_string(int(mate.y)) + ",90,10]],1]");
    say("[1,[" + here + ",100,[]],1]");
    takeAll(1);
    say("[3,[0,0.5],1]");
    player.seconds(10);
    EXPECT_LT(fighter(0).hp(), fighter(0).maxHp());
    EXPECT_FALSE(fighter(0).isDie());
}

// A phone hears of two turns at once when it wakes up, or has heard of them in the background.
TEST_F(Versus, WhatWasMissedIsMadeUpBeforeTheNextTurn) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    // First all messages come in one bunch while the game is shown. Then the display stops five
    // seconds into the turn and stays so for fifteen.
    for (const int away : {0, 15}) {
        SCOPED_TRACE(away);
        // Read anew in each pass, like the place and the health below, because the first pass
        // leaves a crater, a step of 40 and a loss of 50 behind.
        const auto untouched = arena.world().scene().terrain().hash();
        const Point at = fighter(2).character()->position();
        fromBattle::Move moves;
        moves.siteID = 2;
        // He walks 40 to the left and shoots from there. Both have to be made up, as the shot
        // alone wouldn't show whether the walk was lost.
        moves.records = std::make_shared<const Value>(actionsToValue(
            {{ActionRecord::move, at.x - 40, at.y, false}, {ActionRecord::shot, at.x - 40, at.y, true, 135, 20}}));
        fromBattle::BombPoint impact;
        impact.point_x = 700;
        impact.point_y = 600;
        impact.bullet = 200;
        impact.hitArr = {{0, 50, 0, 0, 0, 0}};
        impact.senderSiteID = 2;
        const int health = fighter(0).hp();
        turn(2);
        if (away > 0) player.seconds(5);
        if (away > 0) Display::game().stop();
        arena.tell(moves);
        arena.tell(impact);
        // The next turn is told right after the landing, with no time to play the shot in between.
        turn(0);
        player.seconds(away);
        if (away > 0) Display::game().start();
        player.waitFor(
            "the own turn", [&] { return fighter(0).isCtrl(); }, 3);
        // By the time the player has control, the crater, the walk and the loss must all be there.
        // Were control given first, he would aim at ground and an enemy that still change.
        EXPECT_NE(arena.world().scene().terrain().hash(), untouched);
        EXPECT_EQ(fighter(2).character()->position().x, at.x - 40);
        EXPECT_EQ(fighter(0).hp(), health - 50);
    }
}

// At the map's edge a crater is cut for all or for nobody.
TEST_F(Versus, AShellEndsWhereItsShooterHasSeenItEnd) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    const Point at = fighter(2).character()->position();
    // Angle and speed give the flight that this client works out for itself, x and y the end that
    // the shooter's client tells. The two disagree on purpose.
    struct Case {
        const char* name;
        double angle, speed;  // as it flies here
        int x, y;             // as it has landed there
        bool cuts;
    };
    // In the first case the shell flies off the map here but was told to land at 700, 600, so the
    // crater is cut. In the second it would land here, but was told to end at -300, outside the
    // map, so nothing is cut.
    for (const Case& c : {Case{"leaves the map here only", 45, 90, 700, 600, true},
                          Case{"leaves the map there only", 135, 20, -300, 500, false}}) {
        // Taken in each pass, as the crater of the first case stays in the ground.
        const auto ground = arena.world().scene().terrain().hash();
        turn(2);
        fromBattle::Move shot;
        shot.siteID = 2;
        shot.records =
            std::make_shared<const Value>(actionsToValue({{ActionRecord::shot, at.x, at.y, true, c.angle, c.speed}}));
        fromBattle::BombPoint impact;
        impact.point_x = c.x;
        impact.point_y = c.y;
        impact.bullet = 200;
        impact.senderSiteID = 2;
        arena.tell(shot);
        arena.tell(impact);
        player.seconds(10);
        EXPECT_EQ(arena.world().scene().terrain().hash() != ground, c.cuts) << c.name;
    }
}

TEST_F(Versus, AShotThatComesAfterItsTurnTurnsNobody) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    const Point at = fighter(2).character()->position();
    const bool right = fighter(2).direction();
    fromBattle::Move shot;
    shot.siteID = 2;
    // The first record turns him round on the spot. Played late, it would leave him facing the
    // other way during the player's turn.
    shot.records = std::make_shared<const Value>(
        actionsToValue({{ActionRecord::move, at.x, at.y, !right}, {ActionRecord::shot, at.x, at.y, true, 45, 20}}));
    turn(2);
    player.seconds(3);
    // The turn is over before his shot is told.
    turn(0);
    arena.tell(shot);
    player.seconds(1);
    EXPECT_EQ(fighter(2).direction(), right);
}

// The server may end a turn before it hears of the last steps. One that says nothing of what it hears is trusted.
TEST_F(Versus, StepsOfWhichTheServerHasntHeardAreTakenBack) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    auto walk = [&] {
        // Walks against the way he faces, so that a step changes his direction along with his
        // place and both can be checked.
        const int key = fighter(0).direction() ? DirectionKeys::LEFT : DirectionKeys::RIGHT;
        FrameLoop::instance().run([&] {
            EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{true, key});
        });
        player.seconds(1);
        FrameLoop::instance().run([&] {
            EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{false, key});
        });
        // Time to come to a halt after the key is released, before the place is read.
        player.seconds(0.5);
    };
    // First the server gives no receipts, and the steps stay. Then it does, and what it hasn't
    // confirmed by the end of the turn is undone.
    for (bool givesReceipts : {false, true}) {
        arena.server->givesReceipts_ = givesReceipts;
        turn(0);
        player.waitFor("control", [&] { return fighter(0).isCtrl(); });
        const Point begun = fighter(0).character()->position();
        const bool right = fighter(0).direction();
        walk();
        const Point walked = fighter(0).character()->position();
        EXPECT_NE(walked.x, begun.x);
        turn(2);
        EXPECT_EQ(fighter(0).character()->position(), givesReceipts ? begun : walked);
        // Without receipts right == false is the opposite of right, so he must have turned. With
        // them right == true is right itself, so he must face as he did before the walk.
        EXPECT_EQ(fighter(0).direction(), right == givesReceipts);
    }
}

// Others wait for him meanwhile.
TEST_F(Versus, ATurnPassesInTheBackground) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    // The countdown is watched along with control, since one might stop without the other.
    const Countdown& countdown = *BtUILayer::of(arena.world())->timer();
    // A turn lasts 30 seconds, also while the display stands still: after 1 or 20 seconds away
    // there is some of it left, after 40 there is none.
    for (const int away : {1, 20, 40}) {
        SCOPED_TRACE(away);
        turn(0);
        Display::game().stop();
        player.seconds(away);
        Display::game().start();
        player.seconds(3);
        EXPECT_EQ(fighter(0).isCtrl(), away < 30);
        EXPECT_EQ(countdown.running(), away < 30);
        // In whole numbers this waits 30, 20 and 10 seconds. With the time away and the 3 seconds
        // before, that makes 34, 43 and 53, past the end of the turn in each case.
        player.seconds(30 - away / 2);
        EXPECT_EQ(inControl(), 0);
        // Somebody else's turn comes between, so that the next pass gives the player a new one.
        turn(2);
        player.seconds(1);
    }
    // A device that has slept reads only now what was told meanwhile, perhaps a moment ago.
    player.time->now += 60;
    FrameLoop::instance().post([this] { turn(0); });
    player.seconds(3);
    EXPECT_TRUE(fighter(0).isCtrl());
}

// Messages of a few turns that come late, early, twice or in a bunch.
class Disorder {
  public:
    // The seed settles all the lots, so a failure can be repeated from the number in its trace.
    explicit Disorder(int seed) { lots_.setNext(seed); }
    // Shifts a message from its time by a drawn number of frames, up to 40 early or 60 late, so
    // that neighbours can change places. What would fall before the start comes in frame 0.
    void post(double second, const std::function<void()>& message) {
        int frame = static_cast<int>(second * framesPerSecond) + lots_.draw(-40, 60);
        // Some are moved back to a multiple of 50, such as 137 to 100, so that several meet in one
        // frame.
        if (lots_.draw(0, 2) == 0) frame -= frame % 50;
        for (int copies = lots_.draw(0, 3) == 0 ? 2 : 1; copies > 0; --copies)
            due_.emplace(std::max(0, frame), message);
    }
    // Tells what is due, runs a frame and then lets the caller look, until nothing is left. The
    // messages are used up by this, so each seed needs a Disorder of its own.
    template <class F>
    void play(Player& player, F eachFrame) {
        for (int frame = 0; !due_.empty(); ++frame) {
            for (; !due_.empty() && due_.begin()->first <= frame; due_.erase(due_.begin())) due_.begin()->second();
            player.frames();
            eachFrame();
        }
    }

  private:
    SeededRandom lots_;
    // By frame. Several messages may share one, and a multimap keeps those in the order in which
    // they were posted.
    std::multimap<int, std::function<void()>> due_;
};

TEST_F(Versus, DisorderStopsNoFight) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    fromBattle::Move shot;
    shot.siteID = 2;
    shot.records = std::make_shared<const Value>(
        actionsToValue({{ActionRecord::shot, fighter(2).character()->x(), 500, false, 135, 25}}));
    fromBattle::BombPoint impact;
    impact.point_x = 700;
    impact.point_y = 600;
    impact.bullet = 200;
    impact.hitArr = {{0, 10, 0, 0, 0, 0}};
    impact.senderSiteID = 2;
    for (int seed = 1; seed <= 5; ++seed) {
        SCOPED_TRACE(seed);
        Disorder disorder(seed);
        for (int i = 0; i < 5; ++i) {
            const double start = 3 * i;
            // The turns go to seats 0, 2, 0, 2, 0, since i % 2 is taken first and then doubled.
            // Everything is captured by value, because the messages are told long after this loop
            // has ended.
            disorder.post(start, [=, this] { turn(i % 2 * 2); });
            // Just the turns of seat 2 bring a shot and its landing. Seat 0 is the player himself,
            // whose shots are fired here.
            if (i % 2 == 0) continue;
            disorder.post(start + 1.6, [=, this] { arena.tell(shot); });
            disorder.post(start + 2, [=, this] { arena.tell(impact); });
        }
        disorder.play(player, [&] { ASSERT_LE(inControl(), 1); });
        // After the disorder an orderly turn must work from control to the end of the shot. A
        // state that got stuck on the way would show here.
        turn(0);
        player.waitFor(  // a shell may still fly
            "the own turn", [&] { return fighter(0).isCtrl(); }, 5);
        EXPECT_EQ(inControl(), 1);
        arena.fire(0.4);
        EXPECT_EQ(fighter(0).status(), CharacterCtrl::SHOOT);
        player.waitFor(
            "the end of the shot", [&] { return fighter(0).status() != CharacterCtrl::SHOOT; }, 15);
    }
}

TEST_F(Versus, DisorderStopsNoFightWithRobots) {
    arena.addPlayer(8, 1, "Joko").houseOwner = 1;
    arena.addPlayer(1002, 2, "Sekar", true);
    arena.addPlayer(1003, 3, "Melati", true);
    arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
    player.seconds(1);
    // Gives back a function that tells the message later, with its own copy of the text. Where it
    // should be told at once, a second pair of brackets calls it.
    auto say = [this](const std::string& text) {
        return [this, text] { arena.tell(fromBattle::FightData{std::make_shared<const Value>(Value::parse(text))}); };
    };
    // Turns of seats 2, 0, 3 and 1, all told by the owner at seat 1.
    const char* const turns[] = {"[3,[2,0.1],1,0]", "[3,[0,0.2],1]", "[3,[3,0.3],1,1]", "[3,[1,0.4],1]"};
    // Two words for each turn: entries 0 and 1 follow the first by one and two seconds, entries 6
    // and 7 the last.
    const char* const others[] = {"[4,[[[[\"use\",1]],2]],1,2]",
                                  "[8,[],1]",
                                  "[4,[[[[\"use\",0,1]],3]],1,3]",
                                  "[0,[[2,800,500,135,25]],1]",
                                  "[1,[700,600,100,[]],1]",
                                  "[5,[1,2,20,false],1]",
                                  "[2,[],1]",
                                  "[7,[3,\"hp\"],1]"};
    for (int seed = 1; seed <= 4; ++seed) {
        SCOPED_TRACE(seed);
        Disorder disorder(seed);
        for (int i = 0; i < 4; ++i) {
            disorder.post(3 * i, say(turns[i]));
            disorder.post(3 * i + 1, say(others[2 * i]));
            disorder.post(3 * i + 2, say(others[2 * i + 1]));
        }
        disorder.play(player, [&] { ASSERT_LE(inControl(), 1); });
        // Told in order, after the last of the disorder, so the player must get his turn whatever
        // came before.
        say("[3,[0,0.5],1]")();
        player.waitFor(  // a robot may have to think and to shoot
            "the own turn", [&] { return fighter(0).isCtrl(); }, 10);
        EXPECT_EQ(inControl(), 1);
    }
    // The owner leaves: the player's client goes on, whatever of the old turns still comes.
    fromBattle::LeaveRobotFight gone;
    gone.uid = 8;
    gone.siteID = 1;
    fromBattle::RoomOwner owner;
    // Uid 7 is the player himself: from now on his client has to lead the robots.
    owner.uid = 7;
    arena.tell(gone);
    arena.tell(owner);
    for (const char* late : others) say(late)();
    // Counts how often control goes to another seat. Without last, a turn would be counted anew in
    // each of its frames.
    int changes = 0, last = -1;
    for (int frame = 0; frame < 100 * framesPerSecond; ++frame) {
        player.frames();
        ASSERT_LE(inControl(), 1);
        for (int seat : {0, 2, 3}) {
            // Asks for the controller before fighter() does, which would dereference a missing
            // one.
            if (!arena.world().scene().controllerOf(seat) || !fighter(seat).isCtrl() || seat == last) continue;
            last = seat;
            ++changes;
        }
    }
    // One change could be a leftover of the old owner's turns; a second shows that the fight goes
    // on without him.
    EXPECT_GE(changes, 2);
}

}  // namespace
}  // namespace solvane
