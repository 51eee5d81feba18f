/*
 * Plays an evening of fights with simulated clients, driven by dice that follow from the seed.
 * play() brings the fighters into a room and starts the fight, then repeats one round: a frame for
 * the clients, then mishaps, deeds and cards for each fighter. frames_ is the clock that awayUntil
 * and nextDeed are measured against. Faults travel as exceptions up to playEvening(), which
 * returns them behind the story so far. A draw that is added, dropped or moved changes what a
 * given seed plays.
 */
#include "fights/fight.h"

#include <algorithm>
#include <stdexcept>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/loadout.h"
#include "game/data/goodslist.h"
#include "game/shell/eventcenter.h"
#include "harness/frames.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"

namespace solvane::fights {

constexpr double usualPatience = standin::Patience().turn;
constexpr int longEnough = 200 * framesPerSecond, lockedIn = 900 * framesPerSecond;

std::string playEvening(Town& town, unsigned seed, Tally& tally) {
    town.begin(seed);
    monkey::Dice dice(seed);
    const double lot = dice.share();
    // The bounds add up: 83% duels, 7% two against two, 5% beside robots and 5% boss, so a lot of
    // 0.92 gives besideRobots. The test for isMatched relies on duel and twoAgainstTwo being the
    // first kinds.
    const Kind kind = lot < 0.83 ? duel : lot < 0.9 ? twoAgainstTwo : lot < 0.95 ? besideRobots : boss;
    const bool isMatched = kind <= twoAgainstTwo && dice.chance(0.2);
    std::string story;
    // The same people go on only while remember() has found some of them still in the room. A
    // matched fight leaves that list empty and so ends the evening.
    do {
        Fight fight(town, kind, isMatched, dice.seed(), tally);
        try {
            fight.play();
        } catch (const std::exception& fault) {
            return story + fight.story() + fault.what() + "\n";
        }
        story += fight.story();
    } while (!town.together.empty() && dice.chance(0.4));
    return "";
}

Fight::Fight(Town& town, Kind kind, bool isMatched, unsigned seed, Tally& tally)
    : town_(town), dice_(seed), tally_(tally), kind_(kind), isMatched_(isMatched) {
    isStormy_ = dice_.chance(0.6);
    isHurried_ = dice_.chance(0.2);
    deserterLeaves_ = dice_.chance(0.15) ? dice_.between(1, longEnough) : 0;
}

// The line holds a lambda with this fight's pointer, and the town outlives the fight. When play()
// throws, this is what takes it away.
Fight::~Fight() { town_.line = nullptr; }

void Fight::note(const std::string& deed) { story_ += std::to_string(frames_) + " " + deed + "\n"; }

void Fight::play() {
    const char* const names[] = {"duels", "fights of two against two", "fights beside a mate against robots",
                                 "fights of four against a boss"};
    ++tally_.counts[names[kind_]];
    if (isStormy_) ++tally_.counts["of them with stalling lines and phones in the background"];
    if (isHurried_) ++tally_.counts["of them with a server that ends turns in the middle of a deed"];
    town_.people.servers().run([&](standin::Stage& stage) {
        // Set in both cases, because the server stays with the town and would otherwise keep the
        // short turns of an earlier hurried fight.
        stage.battle.patience.turn = isHurried_ ? dice_.between(12, 30) : usualPatience;
    });
    gather();
    start();
    if (isStormy_) {
        // Set only after start(), so the way into the fight runs without stalls from here. One
        // call in five stalls, mostly for less than 0.7 seconds, and one in a hundred of those for
        // 2 to 10.
        town_.line = [this]() -> std::optional<standin::Fault> {
            if (!dice_.chance(0.2)) return std::nullopt;
            const double seconds = dice_.chance(0.01) ? dice_.between(2, 10) : dice_.share() * 0.7;
            return standin::Fault{.kind = standin::Fault::stall, .seconds = seconds};
        };
    }
    const int begun = frames_;
    auto isOver = [&] {
        return std::ranges::none_of(fighters_, [&](const Fighter& f) { return world(f) != nullptr; });
    };
    while (!isOver()) {
        frame();
        const int now = frames_ - begun;
        for (Fighter& fighter : fighters_) {
            if (isStormy_) befall(fighter);
            act(fighter);
            if (now % framesPerSecond == 0) playCards(fighter);
        }
        // now is at least 1 here, so a deserterLeaves_ of 0 never matches. A fight that drags on
        // loses a player after 200, 400, 600 and 800 seconds, which gives it four chances to end
        // before it counts as locked in at 900.
        if (now == deserterLeaves_ || now % longEnough == 0) leaveAny();
        if (!referee_.complaint().empty()) throw std::runtime_error(referee_.complaint());
        if (now > lockedIn) throw std::runtime_error("a fight without an end");
    }
    town_.line = nullptr;
    for (Fighter& fighter : fighters_) {
        // One frame ahead and not 0, because step() brings a client back only on the very frame
        // that equals awayUntil. The 60 frames that follow then reach everybody.
        if (fighter.awayUntil > frames_) fighter.awayUntil = frames_ + 1;
    }
    for (int i = 0; i < 60; ++i) frame();
    tally_.counts["turns that were compared"] += referee_.compared();
    remember();
}

void Fight::remember() {
    town_.together.clear();
    for (const Fighter& fighter : fighters_) {
        if (!isMatched_ && town_.people.isOn(fighter.who, kind_ == boss ? "TEAMROOM" : "BTROOM"))
            town_.together.push_back(fighter.who);
    }
}

// ---- time

void Fight::frame() {
    ++frames_;
    for (Fighter& fighter : fighters_) step(fighter);
}

void Fight::step(Fighter& fighter) {
    const std::string& name = Town::nameOf(fighter.who);
    // A sleeper gets no frame at all, only a count of what it missed. A client that is merely in
    // the background goes on below.
    if (fighter.awayUntil > frames_ && fighter.sleeps) return void(++fighter.missed);
    as(fighter.who, [&] {
        if (fighter.awayUntil == frames_) {
            note(name + " is back");
            Display::game().start();
        }
        // The clock catches up in one jump: after 300 missed frames it moves by 300 * frameSeconds
        // before the next frame runs. The exchange keeps them from being counted twice.
        town_.people[fighter.who].player.time->now += std::exchange(fighter.missed, 0) * frameSeconds;
        passFrame();
        // Offered on each frame, since a world can appear on any of them; the referee itself sees
        // to it that it signs up only once per client.
        if (auto* world = dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen())) referee_.watch(name, *world);
        const std::string complaint = town_.people[fighter.who].player.complaints.next();
        if (!complaint.empty()) throw std::runtime_error(name + " logged: " + complaint);
    });
}

void Fight::wait(const std::string& what, const std::function<bool()>& done, double atMost) {
    // done() is asked before the count is checked, so a condition that comes true in the very last
    // frame still counts.
    for (int left = static_cast<int>(atMost * framesPerSecond); !done(); --left) {
        if (left == 0) throw std::runtime_error("all wait in vain for " + what);
        frame();
    }
}

// ---- in the fight

TurnWorld* Fight::world(const Fighter& fighter) {
    return as(fighter.who, [] { return dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen()); });
}

static void press(bool start, int direction) {
    FrameLoop::instance().run([&] {
        EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{start, direction});
    });
}

void Fight::befall(Fighter& fighter) {
    // On average once in 2500 frames per fighter. The frame of the return itself is excluded too,
    // so step() has always handled one absence before the next begins.
    if (fighter.awayUntil >= frames_ || !dice_.chance(1.0 / 2500)) return;
    fighter.awayUntil = frames_ + dice_.between(5, 60) * framesPerSecond;
    fighter.sleeps = dice_.chance(0.5);
    ++tally_.counts["phones in the background"];
    // The key is released while the client can still take it, or the walk would go on through the
    // absence.
    if (std::exchange(fighter.isWalking, false)) as(fighter.who, [] { press(false, DirectionKeys::LEFT); });
    note(std::to_string(fighter.who) + (fighter.sleeps ? " sleeps" : " is in the background"));
    if (!fighter.sleeps) as(fighter.who, [] { Display::game().stop(); });
}

void Fight::leave(Fighter& fighter) {
    // world() is asked first, so that a fighter outside of the fight isn't marked as having left.
    // The exchange lets each one leave only once.
    if (!world(fighter) || std::exchange(fighter.hasLeft, true)) return;
    note(std::to_string(fighter.who) + " leaves");
    ++tally_.counts["players who left"];
    referee_.dismiss(Town::nameOf(fighter.who));
    // Who is away can't go to the hall by himself, so his connection is cut. The others do one or
    // the other with equal chance.
    if (fighter.awayUntil > frames_ || dice_.chance(0.5)) return town_.hangUp(fighter.who);
    as(fighter.who, [] { FrameLoop::instance().run([] { Navigator::instance().show("HALL"); }); });
}

void Fight::leaveAny() {
    std::vector<Fighter*> present;
    for (Fighter& fighter : fighters_) {
        if (!fighter.hasLeft && world(fighter)) present.push_back(&fighter);
    }
    if (!present.empty()) leave(*dice_.oneOf(present));
}

void Fight::playCards(Fighter& fighter) {
    if (fighter.awayUntil > frames_ || !dice_.chance(0.3)) return;
    Player& player = town_.people[fighter.who].player;
    const std::string card = "card" + std::to_string(dice_.between(0, 5));
    // The last card stands for the whole row: once it is seen, the cards are there to be tapped.
    if (!as(fighter.who, [&] { return player.see("card5") != nullptr; })) return;
    if (dice_.chance(0.05)) return leave(fighter);
    as(fighter.who, [&] { player.tryTap(card); });
}

void Fight::act(Fighter& fighter) {
    if (fighter.awayUntil > frames_) return;
    as(fighter.who, [&] {
        auto* world = dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen());
        if (!world || !world->localController() || !world->localController()->isCtrl()) {
            // Without control the plan is dropped, so each turn of one's own starts with a new
            // pause of 1 to 60 frames.
            fighter.nextDeed = 0;
            fighter.isWalking = false;
            return;
        }
        if (fighter.nextDeed == 0) fighter.nextDeed = frames_ + dice_.between(1, 60);
        if (frames_ < fighter.nextDeed) return;
        FrameLoop::instance().run([&] { deed(fighter, *world); });
    });
}

void Fight::deed(Fighter& fighter, TurnWorld& world) {
    const int direction = dice_.between(DirectionKeys::LEFT, DirectionKeys::RIGHT);
    fighter.nextDeed = frames_ + dice_.between(1, 40);
    // A walk takes two deeds: one presses the key, the next only releases it. It therefore lasts 1
    // to 40 frames, as long as the pause drawn when it began.
    if (std::exchange(fighter.isWalking, false)) return press(false, direction);
    SelfCharacterCtrl& self = *world.localController();
    // The bounds are cumulative: 35% walk, 25% use a prop, 4% change the weapon, 2% pass, 1% idle
    // and the remaining 33% shoot.
    const double what = dice_.share();
    if (what < 0.35) {
        fighter.isWalking = true;
        press(true, direction);
    } else if (what < 0.6) {
        const int id = dice_.oneOf(std::array{0, 1, 2, 3, 5, 10, 11, 12});
        const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
        // A prop that costs more than the action points left is not tried; the deed is then spent
        // on nothing.
        if (!goods || goods->expendForce > self.actionPoint()) return;
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{id});
    } else if (what < 0.64) {
        const auto& weapons = WeaponChangeManager::instance().weaponVec();
        if (weapons.empty()) return;
        ++tally_.counts["weapons that were changed"];
        EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON, WeaponWish{dice_.oneOf(weapons)});
    } else if (what < 0.66) {
        note(std::to_string(fighter.who) + " passes");
        world.UILayer().onPassBtnSignal.dispatch();
    } else if (what < 0.67) {
        fighter.nextDeed = frames_ + dice_.between(15, 40) * framesPerSecond;  // until the time is over, or nearly
    } else {
        if (world.UILayer().bombValue() >= 100) world.UILayer().bombSignal.dispatch();
        note(std::to_string(fighter.who) + " shoots");
        shoot(world);
    }
}

void Fight::shoot(TurnWorld& world) {
    SelfCharacterCtrl& self = *world.localController();
    std::vector<ICharacter*> foes;
    for (ICharacter* body : world.scene().fighters()) {
        const ICharacterCtrl* ctrl = body->icharacterCtrl();
        // Whole division turns a site into a side. With 2 seats, sites 0 and 1 give 0 while 2 and
        // 3 give 1; against a boss, sites 0 to 3 are one side and site 5 is on the other.
        const int seats = kind_ == boss ? 4 : 2;  // of a side
        if (ctrl && ctrl->hp() > 0 && ctrl->siteID() / seats != self.siteID() / seats) foes.push_back(body);
    }
    // Three shots in ten, and any shot without a living foe, go off with a random angle and force
    // instead.
    if (!foes.empty() && dice_.chance(0.7)) return self.shootTargetInAuto(dice_.oneOf(foes));
    self.controlCircle().setAngle(dice_.between(20, 80));
    self.character()->velocity = dice_.between(10, 45);
    self.shootInControlBar();
}

}  // namespace solvane::fights
