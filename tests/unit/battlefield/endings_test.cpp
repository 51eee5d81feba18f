// The shot that decides a fight, or a turn, is seen to its end, whenever the server goes on.
#include <nlohmann/json.hpp>

#include "game/battle/battlescene.h"
#include "game/battle/bullet.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/battlefield.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/battlefield/robotbattlefield.h"
#include "game/data/playerdatalist.h"
#include "game/ui/blockers.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// One fight and the words a test puts into the server's mouth. A case first brings about a death
// with turn, shoot, land and say; film then records what flies until the end.
struct Shown {
    explicit Shown(const std::string& name) : arena(name, {.takesPictures = false}) {}

    // The cast is to a reference, so a controller that is no CharacterCtrl throws std::bad_cast
    // instead of giving null.
    CharacterCtrl& fighter(int seat) { return dynamic_cast<CharacterCtrl&>(*arena.world().scene().controllerOf(seat)); }
    void turn(int seat) {
        fromBattle::SetSender message;
        message.siteID = seat;
        arena.tell(message);
    }
    void move(const ActionRecords& records) {
        arena.tell(fromBattle::Move{std::make_shared<const Value>(actionsToValue(records)), 2});
    }
    void say(const char* text) {  // beside robots
        arena.tell(fromBattle::FightData{std::make_shared<const Value>(Value::parse(text))});
    }
    // Joko's, from where he stands; its landings are told as the shells have landed there.
    void shoot() {
        const Point at = fighter(2).character()->position();
        move({{ActionRecord::shot, at.x, at.y, true, 135, 25}});
    }
    void land(int shell, int loss) {
        const Point at = fighter(0).character()->position();
        // The message carries whole numbers, so the position is cut to int. The hit takes loss
        // from seat 0, and the blast is put 20 to the right of where that ant stands now.
        arena.tell(fromBattle::BombPoint{int(at.x) + 20, int(at.y), shell, {{0, loss, 0, 0, 0, 0}}, 2});
    }
    // Shells and blasts where they are now, or "".
    std::string air() {
        // Each shell adds its place as "x,y " in the order of the layer, so two equal texts mean
        // the same shells at the same spots. Other children of the layer are passed over.
        std::string all;
        const Group& layer = arena.world().scene().getGameLayer();
        for (int i = 0; i < layer.count(); ++i) {
            if (const auto* shell = dynamic_cast<const Bullet*>(layer.at(i)))
                all += numberText(shell->x()) + "," + numberText(shell->y()) + " ";
        }
        return all;
    }
    // Frame by frame, until nothing flies any more. The server says that the fight is over before frame `answer`; then
    // the phone may ring.
    std::vector<std::string> film(int answer, bool rings = false) {
        std::vector<std::string> frames;
        auto isFought = [] { return dynamic_cast<GameWorld*>(Navigator::instance().activeScreen()) != nullptr; };
        // The count starts anew with each frame in which something flies, so the film ends after
        // three seconds of empty air in a row, or at the break below. The last frame can be read
        // here because the body has pushed one by then.
        for (int still = 0; still < 3 * framesPerSecond; still = frames.back().empty() ? still + 1 : 0) {
            // The film grows by one in each round, so this holds only once: 0 speaks before the
            // first frame, 40 before the forty-first.
            if (std::ssize(frames) == answer) arena.tell(fromBattle::GameOver{0, {}, 0});
            if (rings && std::ssize(frames) == answer) {
                // Nothing is filmed during these twenty seconds, so the shells must go on
                // afterwards from where they hung, or the film differs from the first one.
                Display::game().stop();
                player.seconds(20);
                Display::game().start();
            }
            player.frames();
            if (!isFought()) break;
            frames.push_back(air());
            // Neither a blocker nor the loading sign may lie over the fight while a shell is still
            // to be seen.
            const bool isCovered = DisableAll::instance().enabled() || LoadData::isUp();
            EXPECT_FALSE(isCovered && !frames.back().empty()) << frames.size();
        }
        return frames;
    }

    // Must stay before player, which is bound to a member of it.
    Arena arena;
    Player& player = arena.player;
};

// Three volleys of the own ant, the first of which has landed; the server has heard of it.
void shootThrice(Shown& shown) {
    // The prop has to be used before the shot, which it turns into three volleys. The server's
    // word about the first landing is made from the landing the client itself reported, so shell
    // id and place agree; the loss of 100000 is meant to kill seat 2 whatever its health.
    CharacterCtrl& self = shown.fighter(0);
    std::optional<Landing> first;
    self.slottingCompleteSignal.add(&shown.arena, "first", [&](int, Landing& landing) {
        if (!first) first = landing;
    });
    self.useProp(threeVolleys);
    FrameLoop::instance().run(
        [&] { shown.arena.world().localController()->shootTargetInAuto(shown.fighter(2).icharacter()); });
    shown.player.waitFor("the first landing", [&] { return first.has_value(); });
    // The listener holds a reference to the local first, and two more volleys are still to land,
    // so it must go before this function returns.
    self.slottingCompleteSignal.remove(&shown.arena, "first");
    shown.arena.tell(fromBattle::BombPoint{int(first->x), int(first->y), first->id, {{2, 100000, 0, 0, 0, 0}}, 0});
    shown.say("[1,[0,0,0,[]],0]");
}

void meetRobot(Shown& shown) {
    shown.arena.addPlayer(1002, 2, "Sekar", true);
    // Set before the fight is shown: the ants start 240 apart instead of the 700 that Arena gives
    // them.
    PlayerDataList::instance().bornPoint = {{620, 100}, {620, 100}, {860, 100}, {860, 100}};
    shown.arena.show<RobotBattlefield>("ROBOTBATTLEFIELD");
    shown.player.waitFor("shootBtn");
}

// No turn is given here; the caller hands it out with turn(0) or turn(2).
void meetJoko(Shown& shown) {
    shown.arena.addPlayer(8, 2, "Joko");
    shown.arena.show<Battlefield>("BATTLEFIELD");
    shown.player.seconds(1);
}

// Each case is played in a fresh fight for every moment of the server's answer, and the first film
// is the measure for the others. Equal films have the same shells in the same places and the same
// length, so the answer may neither cut the flight short nor draw it out.
TEST(Endings, TheDecidingShotIsSeenToItsEnd) {
    struct Case {
        const char* name;
        std::function<void(Shown&)> decide;  // somebody has died, or will by what has been told
        bool isAlone = false;                // nobody waits for the player: a call costs nothing of it
    };
    const Case cases[] = {
        {"won",
         [](Shown& shown) {
             meetRobot(shown);
             shown.fighter(2).setHp(1);
             shootThrice(shown);
             EXPECT_TRUE(shown.fighter(2).isDie());
         },
         true},
        {"challenge",  // which ends by itself
         [](Shown& shown) {
             // Arena's show leads "showRank" to the id RANK, so a screen has to be known by it.
             Navigator::instance().add<Screen>("RANK");
             FightKind::instance().isRankFight = true;
             meetRobot(shown);
             shown.fighter(2).setHp(1);
             shootThrice(shown);
         },
         true},
        {"won from Joko",
         [](Shown& shown) {
             meetJoko(shown);
             shown.turn(0);
             shown.player.waitFor("shootBtn");
             shootThrice(shown);
             EXPECT_TRUE(shown.fighter(2).isDie());
         }},
        {"beside a mate",
         [](Shown& shown) {
             shown.arena.addPlayer(8, 1, "Joko").houseOwner = 1;
             shown.arena.addPlayer(1002, 2, "Sekar", true);
             shown.arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
             shown.say("[3,[0,0.5],1]");
             shown.player.waitFor("shootBtn");
             shootThrice(shown);
         }},
        {"lost",
         [](Shown& shown) {
             meetRobot(shown);
             shown.player.tap("passBtn");
             // With one point of health left, the next robot's shot that hits is enough.
             shown.fighter(0).setHp(1);
             shown.player.waitFor(
                 "the death", [&] { return shown.fighter(0).isDie(); }, 100);
         },
         true},
        {"struck",
         [](Shown& shown) {
             meetJoko(shown);
             shown.turn(2);
             shown.player.seconds(4);
             // Told by uid 8 and before the shot, so that Joko's shot becomes three volleys, with
             // shells 202, 201 and 200.
             shown.arena.tell(fromBattle::UseProp{8, threeVolleys});
             shown.shoot();
             shown.land(202, 100000);
         }},
        {"fallen",
         [](Shown& shown) {
             meetJoko(shown);
             shown.turn(2);
             shown.player.seconds(4);
             shown.arena.tell(fromBattle::UseProp{8, threeVolleys});
             shown.shoot();
             // A loss of 10 leaves him alive, so it is the drop to y 5000 that kills him. The
             // blast is waited for first: he falls while the other two volleys are still to come.
             shown.land(202, 10);
             shown.player.waitFor("the blast", [&] { return shown.fighter(0).hp() < shown.fighter(0).maxHp(); });
             shown.fighter(0).character()->moveTo({500, 5000});
             shown.player.frames();
             EXPECT_TRUE(shown.fighter(0).isDie());
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        std::vector<std::string> first;
        for (const auto& [answer, rings] : {std::pair{0, false}, {40, false}, {0, true}}) {
            // The pause is tried only where nobody waits for the player.
            if (rings && !c.isAlone) continue;
            Shown shown(std::string("endings-") + c.name + std::to_string(answer));
            c.decide(shown);
            const auto frames = shown.film(answer, rings);
            if (first.empty()) first = frames;
            EXPECT_EQ(frames, first) << answer << rings;
        }
    }
}

TEST(Endings, EachShellHurtsWhenItLands) {
    Shown shown("shells");
    meetJoko(shown);
    shown.turn(2);
    shown.player.seconds(4);
    shown.arena.tell(fromBattle::UseProp{8, threeVolleys});
    shown.shoot();
    const int health = shown.fighter(0).hp();
    // Each shell is told to cost its own number, so the sums below show which ones have counted.
    // Both are told before either has landed, and nothing may be lost until then.
    for (const int shell : {202, 201}) shown.land(shell, shell);
    std::vector<int> losses;
    shown.fighter(2).slottingCompleteSignal.add(&shown.arena, "loss",
                                                [&] { losses.push_back(health - shown.fighter(0).hp()); });
    shown.player.waitFor("the end", [&] { return losses.size() == 3 && shown.air().empty(); });
    // The first landing costs 202, the second 201 more, which makes 403. The third changes
    // nothing, as the server hasn't spoken of shell 200 yet.
    EXPECT_EQ(losses, (std::vector{202, 403, 403}));
    // That shell has already landed, so its loss counts as soon as it is told: 403 + 200 = 603.
    shown.land(200, 200);  // told late
    EXPECT_EQ(shown.fighter(0).hp(), health - 603);
}

// He tells of each step that he has come to rest after it, so it is behind him that he is seen to walk.
TEST(Endings, AWalkIsSeenToItsEnd) {
    Shown shown("walk");
    meetJoko(shown);
    shown.turn(2);
    shown.player.seconds(4);
    Character& joko = *shown.fighter(2).character();
    const double from = joko.x(), step = 3;
    constexpr int steps = 60;
    double widest = 0;
    for (int frame = 1; frame <= 150; ++frame) {
        // One message a frame, each 3 further to the left; after 60 of them he should stand 180
        // from where he began.
        if (frame <= steps) shown.move({{ActionRecord::move, from - frame * step, joko.y(), false}, {}});
        // The turn passes on right after the last step is told, when he may still be seen on his
        // way. He must reach the end all the same.
        if (frame == steps + 1) shown.turn(0);
        const double before = joko.x();
        shown.player.frames();
        widest = std::max(widest, std::abs(joko.x() - before));
    }
    EXPECT_EQ(joko.x(), from - steps * step);
    // He may catch up at twice his pace, 6 a frame, but not by a leap.
    EXPECT_LE(widest, 2 * step);
    shown.player.waitFor(
        "the own turn", [&] { return shown.fighter(0).isCtrl(); }, 3);
}

}  // namespace
}  // namespace solvane
