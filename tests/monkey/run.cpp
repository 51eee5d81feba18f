/*
 * Runs two clients and their servers through one seeded game. The constructor sets up the accounts
 * and starts both clients; play() then repeats rounds of roaming, going home and resting, all of
 * which pass time through seconds(). There each client gets its monkey's move and a frame in turn,
 * and the weather is told of each full second. At rest the clients are compared with the servers
 * and checked for growth. A fault leaves as an exception, and the caller has tellEnd() print the
 * latest deeds.
 */
#include "monkey/run.h"

#include <algorithm>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "app/startup.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/weddinggoods.h"
#include "game/shell/hooks.h"
#include "harness/frames.h"
#include "harness/reach.h"
#include "platform/base/log.h"
#include "platform/display/window.h"
#include "platform/kit/navigator.h"
#include "platform/native/extension.h"
#include "scenarios/books.h"
#include "scenarios/unionroad.h"
#include "servers/features/missions.h"
#include "servers/features/weddings.h"

namespace solvane::monkey {
namespace {

// There must be exactly two: seat() finds the mate as ants[1 - who], and an outing has two
// errands.
const std::vector<std::string> ants = {"Bimo", "Sari"};
constexpr std::size_t veteran = 0;
constexpr int secondsToGetHome = 120;
constexpr int secondsOfRest = 35;  // until the client knows what the servers know, after any weather or midnight
constexpr std::size_t deedsTold = 40;
constexpr int halfAnHour = 30 * 60;   // s
constexpr int minutesOfAMinor = 300;  // a day
constexpr int minutesOfARound = 16;   // at most

}  // namespace

// Members are initialised in the order of their declaration, not of this list, so the dice, the
// edition and the people must be declared before what is made from them. A seed divisible by 4
// plays edition 1, the others edition 3.
Run::Run(unsigned seed, Coverage& coverage)
    : seed_(seed),
      dice_(seed),
      coverage_(coverage),
      edition_(seed % 4 == 0 ? 1 : 3),
      people_("monkey-" + std::to_string(seed), ants, {}, edition_),
      weather_(dice_.seed(), people_.servers()) {
    weather_.did = [this](const std::string& what) { note("line", what); };
    weather_.heard = [this](const std::string& request) { coverage_.reach(request); };
    people_.servers().run([&](standin::Stage& stage) {
        // From 0 to 336 half hours, which is up to a week: a draw of 5 passes 9000 seconds.
        stage.pass(dice_.between(0, 7 * 48) * halfAnHour);  // a day begins at such a moment of the clients' clock
        if (dice_.chance(0.5)) stage.gateway.notice = "Selamat datang!";
        stage.gateway.knowsAges = false;
    });
    // The callbacks made in seat() hold references to the seats, so the list must never move them
    // to a larger block.
    seats_.reserve(ants.size());
    for (std::size_t who = 0; who < ants.size(); ++who) {
        people_[who].player.as([&] {
            people_[who].player.complaints.expectBadLine();
            Workers::instance().usesThreads = false;
            seat(who);
            // Before the launch, so that the client finds its account as it should be at the first
            // login. The veteran has to come first, as the other's setup looks it up by name.
            furnish(who);
            launchGame();
        });
    }
}

void Run::seat(std::size_t who) {
    // The mate's name stands twice to be drawn twice as often, since many inputs ask for a player.
    const std::vector<std::string> words = {ants[1 - who], ants[1 - who], "Halo semut", "1", "2", "10", "1000"};
    Seat& made = seats_.emplace_back(Seat{ants[who], Monkey(dice_.seed(), words)});
    made.monkey.did = [this, &made](const std::string& deed) { note(made.ant, deed); };
    made.monkey.saw = [this, &made](const Sight& sight) { see(made, sight); };
}

void Run::furnish(std::size_t who) {
    if (dice_.chance(0.3)) {
        note(ants[who], "plays on a phone");
        people_[who].player.device->makerText = "Android";
    }
    const std::string device = "1 " + deviceIdentifier("");
    const bool isNew = who != veteran && dice_.chance(0.2);
    const int level = who == veteran ? dice_.between(25, 45) : dice_.between(3, 24);
    note(ants[who], isNew ? "is new" : "has level " + std::to_string(level));
    people_.servers().run([&](standin::Stage& stage) {
        // This belongs to the servers as a whole, not to one account, so the value set for the
        // second ant is the one that stays.
        stage.features.get<standin::MissionRules>().teaches = isNew;
        standin::Account& account = stage.world.login(device);
        if (isNew && dice_.chance(0.5)) return;  // makes its ant itself
        stage.world.giveRole(account, ants[who], static_cast<int>(who));
        // Starts at 283 minutes, one below the 284 at which isLate() begins to speak, so the limit
        // comes up early in the game.
        if (edition_ == 1) account.secondsToday = (minutesOfAMinor - minutesOfARound - 1) * 60;
        if (who != veteran) stage.world.named(ants[veteran])->friends.push_back(account.mid);
        // A new ant with a role still becomes the veteran's friend, but gets neither level nor
        // goods.
        if (isNew) return;
        stage.world.furnish(account, level, who == veteran ? dice_.between(1, 6) : 0);
        stage.world.temper(account);
        if (who != veteran && dice_.chance(0.5))
            stage.features.get<standin::WeddingRules>().engage(*stage.world.named(ants[veteran]), account);
        // One draw for both, so a poor ant has as much gold as coin.
        if (who != veteran && dice_.chance(0.4)) account.gold = account.coin = dice_.between(0, 200);
    });
    if (who != veteran) return;
    // Must come before stockUp(), which uses the veteran's union without asking whether there is
    // one.
    readyUnion(people_.servers(), {ants[who]});
    people_.servers().run([this](standin::Stage& stage) {
        unionsOf(stage).robotsAct = true;
        stockUp(stage, *stage.world.named(ants[veteran]));
    });
}

// With goods that chance seldom brings together.
void Run::stockUp(standin::Stage& stage, standin::Account& account) {
    constexpr int hat = 6, weapon = 11, inTheWarehouse = 3;
    // Remembers the tile under a name that an errand can use: an item with the ID 57 given as "old
    // hat" turns that step into "item57". The names here must be spelled as in the errands. The
    // record is returned so that a line below can change it in place.
    auto give = [&](const char* name, const standin::ItemCount& kind) -> GoodsRecord& {
        const int onlyID = stage.world.give(account, kind).onlyID;
        tiles_[name] = "item" + std::to_string(onlyID);
        return account.goods.at(onlyID);
    };
    give("old hat", {hat, 1011}).stutas = 0;
    give("strong weapon", {weapon, 1051}).synthesisLevel = "0|0|0|5|0|0|0";
    give("weak weapon", {weapon, 1061});
    give("stored weapon", {weapon, 1082}).position = inTheWarehouse;
    // The amounts come from the game's own table, so they still suffice for its first exchange
    // when the terms change.
    const WeddingGoods::Exchange& terms = WeddingGoods::exchanges[0];
    give("ring", {WeddingGoods::ring, terms.given});
    give("roses", {WeddingGoods::flower, WeddingGoods::rose, terms.roses});
    standin::UnionRules& unions = unionsOf(stage);
    // A further member of the union, who has to join before worshipping the veteran.
    standin::Account& younger = stage.world.create("Adik", 0, 0);
    unions.join(*unions.unionOf(account), younger);
    unions.worship(*unions.unionOf(account), younger, Value(account.mid));
}

// `|=` always calls reach(), even when there is news already, so nothing goes unrecorded. The flag
// stays up until frame() has drawn.
void Run::see(Seat& seat, const Sight& sight) {
    seat.sawNews |= coverage_.reach(Navigator::instance().activeId());
    for (const std::type_index& kind : sight.kinds) {
        // Shared by both seats, so a kind is named and reported just once in a run.
        if (kindsSeen_.insert(kind).second) seat.sawNews |= coverage_.reach(kindOf(kind));
    }
}

// ---- rounds

void Run::play(double length) {
    // The first way home is the login. The length is looked at between rounds only, so a game may
    // run over it by a round.
    goHome();
    while (minutes() < length) {
        roam();
        goHome();
        rest();
    }
    std::printf("seed %u: %.0f minutes, %d deeds, %.0f MB\n", seed_, minutes(), deeds_, memory_.megabytes());
}

void Run::roam() {
    // Each outing is drawn once before the list is filled again.
    if (outings_.empty()) outings_ = allOutings();
    const auto drawn = outings_.begin() + dice_.between(0, static_cast<int>(outings_.size()) - 1);
    // Copied, because the erasing below ends the life of what `drawn` points to.
    const Outing outing = *drawn;
    outings_.erase(drawn);
    note("both", std::string("set out for ") + outing.name);
    for (std::size_t who = 0; who < seats_.size(); ++who) {
        Errand errand = outing.errands[who];
        for (std::string& name : errand) {
            if (const auto tile = tiles_.find(name); tile != tiles_.end()) name = tile->second;
        }
        seats_[who].monkey.setMood(Monkey::Mood::curious, std::move(errand));
    }
    if (dice_.chance(0.2)) tire();
    // How bad it gets is settled once for the outing; each spell then has an even chance of that
    // or of fine weather.
    const Weather::Kind worst = dice_.chance(0.4) ? Weather::stormy : Weather::slow;
    for (int spells = dice_.between(2, outing.mostSpells); spells > 0; --spells) {
        weather_.set(dice_.chance(0.5) ? worst : Weather::fine);
        seconds(dice_.between(15, 60));
    }
    // goHome() doesn't count any second as rest until the weather is over.
    weather_.set(Weather::fine);
}

// Stages and bosses cost energy.
void Run::tire() {
    note("both", "are tired");
    const int left = dice_.between(0, 4);
    // Changed at the servers and then in each client, as neither hears of the other's change by
    // itself and they are compared at rest.
    people_.servers().run([left](standin::Stage& stage) {
        for (standin::Account* player : stage.world.players()) player->energy = left;
    });
    for (std::size_t who = 0; who < seats_.size(); ++who)
        people_[who].player.as([left] { selfData().setEnergy(left); });
}

// Who is home waits there; an invitation or a late answer may send it on its way again.
void Run::goHome() {
    note("both", "go home");
    const auto today = [this] {
        int day = 0;
        people_.servers().run([&](standin::Stage& stage) { day = stage.world.today(); });
        return day;
    };
    int day = today();
    std::vector<int> away(seats_.size()), home(seats_.size());  // seconds: in all, without a break
    // Both must have been home for 35 seconds on end at the same time; one that is sent off again
    // starts from 0.
    while (std::ranges::min(home) < secondsOfRest) {
        for (std::size_t who = 0; who < seats_.size(); ++who) {
            Monkey& monkey = seats_[who].monkey;
            const bool isHome =
                !monkey.isAway() && people_[who].player.as([this] { return isInWorkingHall(people_.servers()); });
            const Monkey::Mood mood = isHome ? Monkey::Mood::still : Monkey::Mood::homesick;
            // Only on a change: setMood() forgets the presses of the mood, and doing that each
            // second would keep a homesick monkey at the same useless button.
            if (monkey.mood() != mood) monkey.setMood(mood);
            home[who] = isHome && weather_.isOver() ? home[who] + 1 : 0;
            // Counts all seconds away in this call, not those since the last visit home, so going
            // to and fro can't put off the fault for ever.
            if (!isHome && ++away[who] > secondsToGetHome)
                throw std::runtime_error(ants[who] + " can't get back to a working hall");
        }
        seconds(1);
        // Midnight makes both begin their rest again, even if they had nearly finished it.
        if (day != today()) home.assign(home.size(), 0);
        day = today();
    }
}

void Run::rest() {
    // All checks come before any logging out, while both clients are still at rest.
    for (std::size_t who = 0; who < seats_.size(); ++who) people_[who].player.as([&] { audit(who); });
    if (const std::string growth = memory_.measure(); !growth.empty()) throw std::runtime_error(growth);
    note("both", "rest with " + std::to_string(std::lround(memory_.megabytes())) + " MB");
    if (!dice_.chance(0.15) && !isLate()) return;

    const int days = dice_.between(1, 10);
    note("both", "stay away for " + std::to_string(days) + " days");
    for (std::size_t who = 0; who < seats_.size(); ++who) people_[who].player.as([&] { logOut(who); });
    // Lets both clients run for a second between the logout and the jump in time; goHome() then
    // brings them back in.
    seconds(1);
    people_.servers().run([days](standin::Stage& stage) { stage.passDays(days); });
    goHome();
}

// Minors are sent away after five hours, and have no proof that they aren't.
bool Run::isLate() {
    bool late = false;
    if (edition_ == 1)
        people_.servers().run([&](standin::Stage& stage) {
            // Late is above 284 minutes, which leaves the 16 of a round before the 300 are full.
            for (const standin::Account* player : stage.world.players())
                late |= player->secondsToday > (minutesOfAMinor - minutesOfARound) * 60;
        });
    return late;
}

void Run::audit(std::size_t who) {
    Window::instance().draw(1);  // the renderer holds on to what it has drawn last
    const Holdings holdings = Holdings::now();
    // The first rest sets the measure, so what the client loads up to then doesn't count as
    // growth.
    if (!seats_[who].first) seats_[who].first = holdings;
    // What a mate does to their union, a client hears when it opens the union's screen.
    const std::string found =
        differences(people_.servers(), "the union's ") + leftovers() + holdings.growthSince(*seats_[who].first);
    if (!found.empty()) throw std::runtime_error(ants[who] + " at rest:" + found);
    note(ants[who], "agrees with the server");
}

void Run::logOut(std::size_t who) {
    note(ants[who], "logs out");
    FrameLoop::instance().run([] { SessionControl::instance().logout(); });
}

// ---- time

void Run::seconds(int n) {
    // The clients take turns in a fixed order within each frame. Complaints are read right after a
    // client's own frame, so the fault carries the name of the ant that logged it.
    for (int i = 0; i < n * framesPerSecond; ++i) {
        for (std::size_t who = 0; who < seats_.size(); ++who) {
            people_[who].player.as([&] { frame(who); });
            const std::string complaint = people_[who].player.complaints.next();
            if (!complaint.empty()) throw std::runtime_error(ants[who] + " logged: " + complaint);
        }
        if (++frames_ % framesPerSecond == 0) weather_.second();
    }
}

// Drawing has faults of its own, but costs more than all else.
void Run::frame(std::size_t who) {
    constexpr int framesBetweenPictures = 30 * framesPerSecond;
    // Before the frame, so that the frame already deals with the touch.
    seats_[who].monkey.step();
    passFrame();
    if (frames_ % framesPerSecond == 0) noteBalances(seats_[who]);
    // The flag is taken down first in the condition, so it is cleared even when a picture is due
    // anyway.
    if (std::exchange(seats_[who].sawNews, false) || frames_ % framesBetweenPictures == 0) Window::instance().draw(1);
}

// ---- telling

void Run::noteBalances(Seat& seat) {
    const std::string now = balances(people_.servers());
    // Stores the new balances while comparing the old ones, so a line appears only when something
    // has changed.
    if (std::exchange(seat.balances, now) != now) note(seat.ant, "has " + now);
}

void Run::note(const std::string& who, const std::string& deed) {
    char time[32];
    // Minutes and seconds of the game: 125.5 seconds give "2:05.5".
    std::snprintf(time, sizeof time, "%d:%04.1f ", frames_ / (60 * framesPerSecond),
                  frames_ % (60 * framesPerSecond) * frameSeconds);
    lastDeeds_.push_back(time + who + " " + deed);
    // Keeps the latest 40 for tellEnd(); the log gets them all.
    if (lastDeeds_.size() > deedsTold) lastDeeds_.pop_front();
    logValues({"monkey " + lastDeeds_.back()});
    ++deeds_;
}

void Run::tellEnd() {
    for (const std::string& deed : lastDeeds_) std::printf("  %s\n", deed.c_str());
    std::printf("seed %u fails after %.1f minutes; pictures: monkey-%u-*-failed.png\n", seed_, minutes(), seed_);
    // Flushed before the pictures are taken, so the deeds are out even if drawing fails in its
    // turn.
    std::fflush(stdout);
    for (std::size_t who = 0; who < seats_.size(); ++who)
        people_.as(who, [](Player& player) { player.picture("failed"); });
}

}  // namespace solvane::monkey
