#include "fights/fight.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/data/goodslist.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/shell/eventcenter.h"
#include "harness/frames.h"
#include "platform/display/display.h"
#include "platform/journal.h"
#include "platform/kit/navigator.h"

namespace solvane::fights {

constexpr int level = 12;
constexpr int longEnough = 200 * framesPerSecond, lockedIn = 900 * framesPerSecond;

// ---- the town

Town::Town() : people("fights", {"Bimo", "Joko", "Sari", "Rini"}, {.takesPictures = false}) {
    for (std::size_t who = 0; who < people.size(); ++who) {
        people.as(who, [&](Player&) {
            if (const char* folder = std::getenv("JOURNALS"))
                keepJournal(folder + ("/" + std::to_string(who)) + ".log");
            people[who].player.complaints.expectBadLine();
            people[who].start();
            people[who].enter(std::array{"Bimo", "Joko", "Sari", "Rini"}[who], level);
        });
    }
    people.servers().run([this](standin::Stage& stage) {
        stage.faults.otherwise = [this](const std::string& what, std::uint32_t) -> std::optional<standin::Fault> {
            if (!line || !what.starts_with("battle")) return std::nullopt;
            return line();
        };
    });
}
Town::~Town() {
    people.servers().run([](standin::Stage& stage) { stage.faults.otherwise = nullptr; });
}

void Tally::print() const {
    for (const auto& [what, count] : counts) std::printf("%6d %s\n", count, what.c_str());
}

// ---- one fight

Fight::Fight(Town& town, unsigned seed, Tally& tally) : town_(town), dice_(seed), tally_(tally) {
    const double kind = dice_.share();
    kind_ = kind < 0.7 ? duel : kind < 0.85 ? twoAgainstTwo : besideRobots;
    isStormy_ = dice_.chance(0.6);
    deserterLeaves_ = dice_.chance(0.15) ? dice_.between(1, longEnough) : 0;
}

Fight::~Fight() { town_.line = nullptr; }

void Fight::note(const std::string& deed) { story_ += std::to_string(frames_) + " " + deed + "\n"; }

void Fight::play() {
    const char* const names[] = {"duels", "fights of two against two", "fights beside a mate against robots"};
    ++tally_.counts[names[kind_]];
    if (isStormy_) ++tally_.counts["of them with stalling lines and phones in the background"];
    gather();
    start();
    if (isStormy_) {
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
        }
        if (now == deserterLeaves_ || now % longEnough == 0) leave(fighters_[dice_.seed() % fighters_.size()]);
        if (!referee_.complaint().empty()) throw std::runtime_error(referee_.complaint());
        if (now > lockedIn) throw std::runtime_error("a fight without an end");
    }
    town_.line = nullptr;
    for (Fighter& fighter : fighters_) {
        if (fighter.awayUntil > frames_) fighter.awayUntil = frames_ + 1;
    }
    for (int i = 0; i < 60; ++i) frame();
    tally_.counts["turns that were compared"] += referee_.compared();

    town_.together.clear();
    town_.kind = kind_;
    for (const Fighter& fighter : fighters_) {
        if (town_.people.isOn(fighter.who, "BTROOM")) town_.together.push_back(fighter.who);
    }
}

// ---- to the room

void Fight::gather() {
    std::vector<std::size_t> all = {0, 1, 2, 3};
    for (std::size_t i = all.size() - 1; i > 0; --i) std::swap(all[i], all[dice_.seed() % (i + 1)]);
    const std::size_t count = kind_ == twoAgainstTwo ? 4 : 2;
    const int type = kind_ == duel ? 0 : 1, mode = kind_ == besideRobots ? 0 : 1;
    if (town_.kind == kind_ && !town_.together.empty() && dice_.chance(0.5)) {
        note("in the same room again");
        ++tally_.counts["rooms that were kept after a fight"];
        for (std::size_t who : town_.together) fighters_.push_back({who});
        const int kept = as(fighters_[0].who, [] { return BattleServer::instance()._btRoomOptionsData.roomid; });
        for (std::size_t who : all) {
            if (fighters_.size() == count || std::ranges::count(town_.together, who) > 0) continue;
            toLobby(who);
            come(who, kept, type, dice_.chance(0.5) ? lobby : arena);  // whoever has left in the end is replaced
            fighters_.push_back({who});
        }
        return;
    }
    for (std::size_t who : all) {
        if (fighters_.size() < count) fighters_.push_back({who});
        toLobby(who);
    }
    const int room = open(all[0], type, mode);
    for (std::size_t i = 1; i < count; ++i)
        come(all[i], room, type, static_cast<Door>(kind_ == duel ? dice_.between(lobby, arena) : lobby));
}

void Fight::toLobby(std::size_t who) {
    Player& player = town_.people[who].player;
    as(who, [&] {
        player.seconds(1);
        if (isOn("BTROOM")) player.tap("backButton");
        player.waitFor("hall or lobby", [] { return isOn("HALL") || isOn("SHOW_BT_HALL"); });
        if (isOn("HALL")) player.tap("yxdt");
        player.waitFor("createRoomBtn");
        player.waitFor("the battle server", [] { return BattleServer::instance().isConnect(); });
        player.seconds(0.5);
    });
}

int Fight::open(std::size_t host, int type, int mode) {
    return as(host, [&] {
        BattleServer::instance().createRoom(mode, type);
        town_.people[host].player.waitFor("startButton");
        return BattleServer::instance()._btRoomOptionsData.roomid;
    });
}

void Fight::come(std::size_t guest, int room, int type, Door door) {
    Player& player = town_.people[guest].player;
    auto isThere = [&] { return isOn("BTROOM") && BattleServer::instance()._btRoomOptionsData.roomid == room; };
    const char* const doors[] = {"the lobby", "a search", "another room", "the arena"};
    ++tally_.counts[std::string("came by ") + doors[door]];
    note(player.storage().substr(player.storage().rfind('/') + 1) + " comes by " + doors[door]);
    if (door == anotherRoom) {  // where somebody sits already
        std::size_t other = 0;
        while (std::ranges::count(fighters_, other, &Fighter::who) > 0) ++other;
        const int first = open(other, type, 1);
        as(guest, [&] {
            BattleServer::instance().seekRoom(first);
            player.waitFor("the first room", [&] { return isOn("BTROOM") && player.see("changeRoomButton"); });
            player.seconds(1);
            player.tap("changeRoomButton");
            player.waitFor("the other room", isThere);
        });
        return;
    }
    as(guest, [&] {
        if (door == arena) {
            player.tap("backBtn");
            player.waitFor("the hall", [] { return isOn("HALL"); });
            player.seconds(1);
            player.tap("mrt");
            player.waitFor("rows");
            player.tap("rankOtherBtn");
            player.waitFor("the rival's ant", [] { return PlayerDataList::instance().list().size() == 2; });
        }
        if (door == search) {
            BattleServer::instance().quickJoin(type);
        } else {
            BattleServer::instance().seekRoom(room);
        }
        player.waitFor("the room", isThere);
    });
}

void Fight::start() {
    for (int i = 0; i < 30; ++i) frame();
    for (std::size_t i = fighters_.size(); i-- > 0;) {
        as(fighters_[i].who, [] { FrameLoop::instance().run([] { BattleServer::instance().selfReady(true); }); });
        frame();
    }
    wait("the fight",
         [&] { return std::ranges::all_of(fighters_, [&](const Fighter& f) { return world(f) != nullptr; }); });
}

// ---- time

void Fight::frame() {
    ++frames_;
    for (Fighter& fighter : fighters_) step(fighter);
}

void Fight::step(Fighter& fighter) {
    const std::string name = std::array{"Bimo", "Joko", "Sari", "Rini"}[fighter.who];
    if (fighter.awayUntil > frames_ && fighter.sleeps) return void(++fighter.missed);
    as(fighter.who, [&] {
        if (fighter.awayUntil == frames_) {
            note(name + " is back");
            Display::game().start();
        }
        town_.people[fighter.who].player.time->now += std::exchange(fighter.missed, 0) * frameSeconds;
        passFrame();
        if (auto* world = dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen())) referee_.watch(name, *world);
        const std::string complaint = town_.people[fighter.who].player.complaints.next();
        if (!complaint.empty()) throw std::runtime_error(name + " logged: " + complaint);
    });
}

void Fight::wait(const std::string& what, const std::function<bool()>& done, double atMost) {
    for (int left = static_cast<int>(atMost * framesPerSecond); !done(); --left) {
        if (left == 0) throw std::runtime_error("all wait in vain for " + what);
        frame();
    }
}

// ---- in the fight

TurnWorld* Fight::world(const Fighter& fighter) {
    return as(fighter.who, [] { return dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen()); });
}

void Fight::befall(Fighter& fighter) {
    if (fighter.awayUntil >= frames_ || !dice_.chance(1.0 / 2500)) return;
    fighter.awayUntil = frames_ + dice_.between(5, 60) * framesPerSecond;
    fighter.sleeps = dice_.chance(0.5);
    ++tally_.counts["phones in the background"];
    note(std::to_string(fighter.who) + (fighter.sleeps ? " sleeps" : " is in the background"));
    if (!fighter.sleeps) as(fighter.who, [] { Display::game().stop(); });
}

void Fight::leave(Fighter& fighter) {
    if (!world(fighter) || std::exchange(fighter.hasLeft, true)) return;
    note(std::to_string(fighter.who) + " leaves");
    ++tally_.counts["players who left"];
    as(fighter.who, [] { FrameLoop::instance().run([] { BattleServer::instance().hangUp(); }); });
}

void Fight::act(Fighter& fighter) {
    if (fighter.awayUntil > frames_) return;
    as(fighter.who, [&] {
        auto* world = dynamic_cast<TurnWorld*>(Navigator::instance().activeScreen());
        if (!world || !world->localController() || !world->localController()->isCtrl()) {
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
    auto pad = [&](bool start) {
        const int direction = dice_.between(DirectionKeys::LEFT, DirectionKeys::RIGHT);
        EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{start, direction});
    };
    fighter.nextDeed = frames_ + dice_.between(1, 40);
    if (std::exchange(fighter.isWalking, false)) return pad(false);
    SelfCharacterCtrl& self = *world.localController();
    const double what = dice_.share();
    if (what < 0.35) {
        fighter.isWalking = true;
        pad(true);
    } else if (what < 0.6) {
        const int id = dice_.oneOf(std::array{0, 1, 2, 3, 5, 10, 11, 12});
        const FightGoodsData* goods = GoodsList::instance().getFightDataByID(id);
        if (!goods || goods->expendForce > self.actionPoint()) return;
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{id});
    } else if (what < 0.62) {
        note(std::to_string(fighter.who) + " passes");
        world.UILayer().onPassBtnSignal.dispatch();
    } else if (what < 0.63) {
        fighter.nextDeed = frames_ + 40 * framesPerSecond;  // until the time is over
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
        if (ctrl && ctrl->hp() > 0 && ctrl->siteID() / 2 != self.siteID() / 2) foes.push_back(body);
    }
    if (!foes.empty() && dice_.chance(0.7)) return self.shootTargetInAuto(dice_.oneOf(foes));
    self.controlCircle().setAngle(dice_.between(20, 80));
    self.character()->velocity = dice_.between(10, 45);
    self.shootInControlBar();
}

}  // namespace solvane::fights
