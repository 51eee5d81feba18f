// Two players at two clients see one fight: what one of them does is replayed at the other from its records.
#include <gtest/gtest.h>

#include <deque>
#include <nlohmann/json.hpp>

#include "game/battle/battlescene.h"
#include "game/battle/bullet.h"
#include "game/battle/ibtuilayer.h"
#include "game/battle/igameworld.h"
#include "game/battle/othercharacterctrl.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "platform/base/numbers.h"
#include "platform/base/typed.h"
#include "platform/client.h"
#include "platform/display/display.h"

namespace solvane {
namespace {

constexpr int mapId = 1;

// Draws ground whose upper edge waves between y 340 and y 460 and which is solid down to the
// bottom. Only the fourth byte of each pixel is set: for the pixel at (2, 400) that is byte (400 *
// 1600 + 2) * 4 + 3 = 2560011.
PixelBitmap hills() {
    PixelBitmap shape(1600, 700);
    for (int x = 0; x < 1600; ++x) {
        for (int y = 400 + static_cast<int>(60 * std::sin(x / 90.0)); y < 700; ++y) {
            shape.data()[(y * 1600 + x) * 4 + 3] = 255;
        }
    }
    return shape;
}

struct Controls : IBtUILayer {};

class World : public Group, public IGameWorld {
  public:
    World() : scene_(*this, mapId) {}
    BattleScene& scene() override { return scene_; }
    IBtUILayer& UILayer() override { return controls_; }
    SelfCharacterCtrl* localController() override { return nullptr; }
    void addHp(int seat, int amount) override {
        // The seat must be held by a CharacterCtrl, since the result of the cast is used
        // unchecked.
        auto* ctrl = dynamic_cast<CharacterCtrl*>(scene_.controllerOf(seat));
        ctrl->setHp(ctrl->hp() + amount);
    }
    int totalCDCount() const override { return 0; }
    // Landings do travel here: each side passes those of its own seat to the other through
    // tellLanding.
    bool relaysLandings() const override { return true; }

  private:
    BattleScene scene_;
    Controls controls_;
};

// One client with its own player on one seat and the other's ant on the other.
class Side : public Owner, public FightServer {
  public:
    // Both sides get the same two places, so each ant is born at the same point at both clients; 1
    // - seat is the opponent's seat.
    Side(int ownSeat, std::array<Point, 2> born) : seat(ownSeat) {
        // The client owns the clock, and time is a plain pointer by which frame() moves it on. It
        // is installed before anything runs in the client, so that no part sees the real time.
        client.use<TimeSource>(std::unique_ptr<ManualTime>(time = new ManualTime));
        in([&] {
            Display::game().start();
            Assets::btAsset().keepBitmap("map_1", hills());
            Assets::sAsset().keepBitmap("k1", PixelBitmap::circle(160));
            // The world must exist before the controllers, as ant() adds each character to its
            // scene.
            world = make<World>();
            Display::game().stage().add(world);
            self = make<SelfCharacterCtrl>(*world, ant(born[seat]), seat, 5000, "own");
            other = make<OtherCharacterCtrl>(*world, ant(born[1 - seat]), 1 - seat, 5000, "other");
            self->setServer(this);
            // Sends the ant's place once it has come down, even when it isn't its turn. Without
            // this the other client wouldn't hear of such a fall.
            self->downOkSignal.add(this, [this] { self->sendMoveToServer(); });
            for (CharacterCtrl* ctrl :
                 {static_cast<CharacterCtrl*>(self.get()), static_cast<CharacterCtrl*>(other.get())}) {
                // The ants are born at y 100, above the ground, so both have to fall before a test
                // can begin. This is why the tests run some frames first.
                ctrl->downStart();
                // Runs for both ants, but only landings of this side's own seat are passed on. A
                // replayed landing would otherwise be sent back to the side it came from.
                ctrl->slottingCompleteSignal.add(this, "landed", [this](int from, Landing& landing) {
                    if (landing.kind == Landing::blast) world->scene().blasted();
                    if (from == seat && tellLanding) tellLanding(landing);
                });
                ctrl->actionCompeleteSignal.add(this, "over", [this] { ++shotsOver; });
            }
        });
    }
    // Everything is let go inside the client's scope, the controllers before the world they stand
    // in. Left to the members' own destructors, the objects would end when the scope is no longer
    // open.
    ~Side() override {
        in([&] {
            self->dispose();
            other->dispose();
            world->dispose();
            self = nullptr;
            other = nullptr;
            world = nullptr;
        });
    }

    template <class F>
    void in(F work) {
        Client::Scope scope(client);
        FrameLoop::instance().run(work);
    }
    void frame() {
        Client::Scope scope(client);
        // Time moves by exactly one frame per pass, so a test's course doesn't depend on the speed
        // of the machine.
        time->now += frameSeconds;
        FrameLoop::instance().pass();
    }
    Ref<Character> ant(Point at) {
        auto ant = CharacterFactory::checkOutCharacter(0);
        ant->moveTo(at);
        world->scene().charatersLayer().add(ant);
        return ant;
    }
    // Finds the controller for a seat whichever side is asked: the same seat is self at one client
    // and other at the other.
    CharacterCtrl& on(int site) { return site == seat ? static_cast<CharacterCtrl&>(*self) : *other; }

    // The records go out as packed bytes and are unpacked at the far end, so each move also tests
    // that the format loses nothing the replay needs.
    void sendMove(const ActionRecords& records, Point) override { tellMove(typedPack(actionsToValue(records))); }
    void sendUseProp(int id) override { tellProp(id); }
    void whenHeard(Callback<> heard) override {
        // Receipts are kept even when they are given at once, so a test can hold them back and
        // call them later.
        receipts.push_back(std::move(heard));
        if (givesReceipts) receipts.back()();
    }
    bool countsProps() const override { return true; }

    // Declared first among the members, so that it is destroyed last, after the references below.
    Client client;
    ManualTime* time;
    int seat, shotsOver = 0;
    bool givesReceipts = true;
    std::vector<Callback<>> receipts;
    Ref<World> world;
    Ref<SelfCharacterCtrl> self;
    Ref<OtherCharacterCtrl> other;
    std::function<void(const std::string&)> tellMove;
    std::function<void(int)> tellProp;
    std::function<void(const Landing&)> tellLanding;
};

struct TwoClients : testing::Test {
    // Has to stand before sides, which are built from it.
    std::array<Point, 2> born{{{400, 100}, {1100, 100}}};
    Side sides[2] = {{0, born}, {1, born}};
    SeededRandom chance;
    std::deque<std::pair<int, std::function<void()>>> wire[2];  // due in this frame; to each side, in order
    int now = 0;

    TwoClients() {
        // Joins the two sides crosswise: what one tells becomes a message on the other's line.
        for (Side& from : sides) {
            Side& to = sides[1 - from.seat];
            from.tellMove = [this, &to](const std::string& bytes) {
                // The bytes are copied into the message, as it runs only after the sender's text
                // may be gone.
                send(to, [&to, bytes] { to.other->addSetpData(actionsFromValue(*typedUnpack(bytes))); });
            };
            from.tellProp = [this, &to](int id) { send(to, [&to, id] { to.other->useProp(id); }); };
            from.tellLanding = [this, &from, &to](const Landing& l) {
                // On the wire places are whole numbers.
                const Point at{double(cutToInt(l.x)), double(cutToInt(l.y))};
                send(to, [at, id = l.id, seat = from.seat] {
                    BulletSlottingManager::instance().addBulletData(at, id, seat);
                });
                // Only the shooter's side calls tellLanding, so each hit is collected once
                // although both clients see it.
                for (const HitRow& hit : l.hits) hits.push_back(hit);
            };
        }
    }
    // Delays a message by 0 to 20 frames but never lets it overtake the one before. With now at
    // 10, the last message due at 25 and a draw of 3, it is due at 25 and not at 13.
    void send(Side& to, std::function<void()> message) {
        auto& line = wire[to.seat];
        const int soonest = line.empty() ? now : line.back().first;
        line.emplace_back(std::max(soonest, now + chance.draw(0, 20)), std::move(message));
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            ++now;
            for (Side& side : sides) {
                auto& line = wire[side.seat];
                // What has arrived is handled before the side's frame. Side 0 goes first, so a
                // message without delay from it can reach side 1 in the same frame, while one the
                // other way waits for the next.
                while (!line.empty() && line.front().first <= now) {
                    side.in(line.front().second);
                    line.pop_front();
                }
                side.frame();
            }
        }
    }
    // Presses a direction, holds it for the given number of frames and lets go. No frame runs
    // after the release.
    void walk(Side& own, int direction, int steps) {
        for (const bool start : {true, false}) {
            own.in([&] { EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{start, direction}); });
            if (start) frames(steps);
        }
    }
    // Plays one whole turn for a seat: both clients are told of the change, the player walks, may
    // use a skill or a plane, and shoots, and then both replays run to their end.
    void turn(int seat) {
        Side& own = sides[seat];
        for (Side& side : sides) {
            side.in([&] {
                // Landings left from this seat's last turn must go, or they could be taken for
                // those of the new shot.
                BulletSlottingManager::instance().clear(seat);
                side.on(1 - seat).ctrlStart(false);
                side.on(seat).ctrlStart(true);
                side.self->setActionPoint(500);
            });
            // Set back so that the wait below is for this turn's shot alone.
            side.shotsOver = 0;
        }
        const int direction = chance.draw(2, 3);
        walk(own, direction, chance.draw(1, 40));
        // This pause is often shorter than the delay on the line, so the shot may be fired while
        // the steps are still on their way.
        frames(chance.draw(1, 10));
        own.in([&] {
            // A skill is used in about one turn of three and the plane in about one of six.
            if (chance.draw(0, 2) == 0) own.self->useSkillById(chance.draw(0, 2));
            if (chance.draw(0, 5) == 0) own.self->usePlane();
            own.self->setDirection(seat == 0);
            own.self->controlCircle().changeToPlaneAngle();
            own.self->controlCircle().setAngle(chance.draw(30, 70));
            own.self->character()->velocity = chance.draw(15, 35);
            own.self->shootInControlBar();
        });
        // Waits for both clients, since the replay ends later than the shot itself. The bound of
        // 900 frames turns a shot that never ends into a failed count instead of a hang.
        for (int i = 0; i < 900 && (sides[0].shotsOver == 0 || sides[1].shotsOver == 0); ++i) frames(1);
        // Longer than the largest delay of 20 frames, so that late messages arrive and falling
        // ants come to rest.
        frames(60);
    }
    void applyHits() {
        // Takes the list and empties it in one step, so no hit counts again in the next round.
        for (const HitRow& hit : std::exchange(hits, {})) {
            // The loss is worked out once and given to both clients, as a server would do.
            const int loss = lossOf(plainRoleAttr, plainRoleAttr, 1000, 1000, hit.spill, 0.95, 1000).loss;
            for (Side& side : sides) {
                // At least one point is left, so with 30 points and a loss of 200 the ant stays at
                // 1 and the remaining turns can still be played.
                side.in([&] { side.on(hit.victim).setHp(std::max(1, side.on(hit.victim).hp() - loss)); });
            }
        }
    }
    HitRows hits;
};

TEST_F(TwoClients, AgreeAfterEachOfTwentyTurns) {
    frames(30);
    // Kept to prove at the end that the ground was really cut; two clients where nothing happened
    // would agree too.
    const auto untouched = sides[0].world->scene().terrain().hash();
    for (int round = 0; round < 20; ++round) {
        SCOPED_TRACE(round);
        turn(round % 2);
        EXPECT_EQ(sides[0].shotsOver, 1);
        EXPECT_EQ(sides[1].shotsOver, 1);
        applyHits();
        for (int seat : {0, 1}) {
            // Places are compared exactly, without tolerance, as a small difference would grow
            // from turn to turn.
            EXPECT_EQ(sides[0].on(seat).character()->position(), sides[1].on(seat).character()->position());
            EXPECT_EQ(sides[0].on(seat).hp(), sides[1].on(seat).hp());
        }
        ASSERT_EQ(sides[0].world->scene().terrain().hash(), sides[1].world->scene().terrain().hash());
        // After a first difference the later rounds would only repeat it.
        if (HasFailure()) break;
    }
    EXPECT_NE(sides[0].world->scene().terrain().hash(), untouched);
    // Both began with 5000, so a sum below 10000 shows that somebody was hit.
    EXPECT_LT(sides[0].on(0).hp() + sides[0].on(1).hp(), 10000);
}

TEST_F(TwoClients, HearWhereAnAntHasFallenThatIsntOnTurn) {
    frames(30);
    Side& own = sides[0];
    // No turn was ever started here, so the new place can reach the other client only through the
    // message sent on coming down.
    own.in([&] {
        own.self->changeStatus(CharacterCtrl::TARGET);
        own.self->character()->moveTo({600, 100});
        own.self->downStart();
    });
    frames(60);
    EXPECT_EQ(own.on(0).character()->x(), 600);
    EXPECT_EQ(sides[1].on(0).character()->position(), own.on(0).character()->position());
}

// On a bad line the server's receipt for the steps of one turn may come in the next.
TEST_F(TwoClients, AnOldReceiptSaysNothingOfThisTurn) {
    frames(30);
    Side& own = sides[0];
    own.givesReceipts = false;
    Point begun;
    // Turn 0 leaves its receipt unheard; turn 1 walks again from wherever turn 0 ended.
    for (int turn = 0; turn < 2; ++turn) {
        own.in([&] {
            own.self->ctrlStart(true);
            own.self->setActionPoint(500);
            begun = own.self->character()->position();
            // The receipt of turn 0 arrives once turn 1 has begun, and must not mark the steps of
            // turn 1 as heard.
            if (turn == 1) own.receipts.front()();
        });
        walk(own, DirectionKeys::RIGHT, 20);
        EXPECT_GT(own.self->character()->x(), begun.x);
        if (turn == 0) own.in([&] { own.self->ctrlStart(false); });
        frames(10);
    }
    own.in([&] { own.self->takeBackUntold(); });
    // All steps of turn 1 go back and none of turn 0, as begun was last set at the start of turn
    // 1.
    EXPECT_EQ(own.self->character()->position(), begun);
}

// The line has stalled: the server ends the turn, and takes the landing for one of the player's next.
TEST_F(TwoClients, AShotThatIsTakenBackCountsAgainWhenTheOthersHaveSeenIt) {
    frames(30);
    Side& own = sides[0];
    Point landed;
    // Replaces the link to the other side, so the landing is only noted here and never reaches the
    // wire.
    own.tellLanding = [&](const Landing& landing) { landed = {landing.x, landing.y}; };
    auto ground = [&] { return own.world->scene().terrain().hash(); };
    const std::uint64_t untouched = ground();
    own.in([&] {
        own.self->ctrlStart(true);
        own.self->controlCircle().setAngle(45);
        own.self->character()->velocity = 20;
        own.self->shootInControlBar();
    });
    for (int i = 0; i < 900 && own.shotsOver == 0; ++i) frames(1);
    const std::uint64_t cut = ground();
    EXPECT_NE(cut, untouched);
    own.in([&] { own.self->takeBackUntold(); });
    // The ground must come back exactly as it was, since the hash covers any difference.
    EXPECT_EQ(ground(), untouched);
    // Lands the shot again at the noted place, which must cut the same hole as before.
    own.in([&] {
        own.self->landLate(landed);
        own.self->shotWasTold();
    });
    EXPECT_EQ(ground(), cut);
}

// As after a stay in the background: the time has run out, and the server's next turn is already on the line.
TEST_F(TwoClients, WhatIsToldTooLateCountsInTheNextTurnOnly) {
    frames(30);
    Side& own = sides[0];
    own.givesReceipts = false;
    Point begun;
    own.in([&] {
        // Well below the 5000 it began with, so that the 300 points show in full.
        own.self->setHp(4000);
        own.self->ctrlStart(true);
        own.self->setActionPoint(500);
        begun = own.self->character()->position();
        own.self->useSkillById(heal300);
    });
    EXPECT_EQ(own.self->hp(), 4300);
    walk(own, DirectionKeys::RIGHT, 20);
    own.in([&] {
        own.self->ctrlStart(false);
        own.self->takeBackUntold();
    });
    // Without a receipt neither the steps nor the healing stand: the ant is back where it began,
    // with 4000 points.
    EXPECT_EQ(own.self->character()->position(), begun);
    EXPECT_EQ(own.self->hp(), 4000);
    // Far more than the longest delay, so whatever was sent has reached the other client.
    frames(90);
    EXPECT_EQ(sides[1].on(0).character()->position(), begun);
    EXPECT_EQ(sides[1].on(0).status(), CharacterCtrl::TARGET);  // it doesn't run on the spot
    own.in([&] {
        // The list is swapped out first, so that a receipt asking for another doesn't change the
        // list being walked.
        for (const auto& heard : std::exchange(own.receipts, {})) heard();
    });
    EXPECT_EQ(own.self->character()->position(), begun);
    // The late receipts bring the healing back, 4000 + 300, but not the steps.
    EXPECT_EQ(own.self->hp(), 4300);
}

}  // namespace
}  // namespace solvane
