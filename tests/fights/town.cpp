/*
 * Keeps four logged-in clients and their servers for many fights, so that only the first has to
 * pay for the start. The constructor enters the players, arms their accounts and puts a hook on
 * the servers' answers, which asks `line` each time. Before a fight, begin() sets the accounts
 * back and seeds the servers' world and each client's chance anew, so nothing won or spent earlier
 * changes the next fight. A tally adds up what has happened over the fights.
 */
#include "fights/town.h"

#include <cstdlib>

#include "game/data/copylist.h"
#include "monkey/dice.h"
#include "platform/base/numbers.h"
#include "platform/journal.h"

namespace solvane::fights {

constexpr int level = 45;                             // any boss may be fought
constexpr int weapon = 11, bow = 1101, melon = 1051;  // to change to
constexpr int weakness = 4;  // a boss has so many times less health, or few fights would be won

static const std::vector<std::string> names = {"Bimo", "Joko", "Sari", "Rini"};
const std::string& Town::nameOf(std::size_t who) { return names.at(who); }

// Changes the tables of whichever side is current, so it runs in each client and on the servers,
// or they would reckon with different health. A second run on the same tables would divide again.
static void weakenBosses() {
    for (const auto& stage : CopyList::instance().list()) {
        if (!stage->isBoss()) continue;
        const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleById(stage->monsterList.at(0).roleid);
        const_cast<CopyMonsterRole*>(role)->blood /= weakness;
    }
}

Town::Town() : people("fights", names, {.takesPictures = false}) {
    for (std::size_t who = 0; who < people.size(); ++who) {
        people.as(who, [&](Player&) {
            if (const char* folder = std::getenv("JOURNALS"))
                keepJournal(folder + ("/" + std::to_string(who)) + ".log");
            // Must precede the login, whose answers may already be late.
            people[who].player.complaints.expectBadLine();
            people[who].start();
            people[who].enter(names[who], level, 0, static_cast<int>(who % 2));
            weakenBosses();
            // Made while this client is current, because its constructor listens to the current
            // frame loop.
            cupboards_.push_back(std::make_unique<Cupboard>());
        });
    }
    people.servers().run([this](standin::Stage& stage) {
        weakenBosses();
        for (standin::Account* account : stage.world.players()) {
            stage.world.temper(*account);
            for (int frame : {bow, melon})
                account->weapons.push_back(stage.world.give(*account, {weapon, frame, 1}).onlyID);
        }
        // `line` is looked up at each answer, so a fight may set or clear it at any time. Answers
        // other than those of battle and copy pass unharmed, the login's among them.
        stage.faults.otherwise = [this](const std::string& what, std::uint32_t) -> std::optional<standin::Fault> {
            if (!line || !(what.starts_with("battle") || what.starts_with("copy"))) return std::nullopt;
            return line();
        };
    });
}

// The hook holds `this` and has to go first. Each cupboard is dropped within its own client, where
// it was made.
Town::~Town() {
    people.servers().run([](standin::Stage& stage) { stage.faults.otherwise = nullptr; });
    for (std::size_t who = 0; who < people.size(); ++who) people.as(who, [&](Player&) { cupboards_[who] = nullptr; });
}

namespace {
// Lets the game draw its chance from seeded dice.
class Lots : public Random {
  public:
    explicit Lots(unsigned seed) : dice_(seed) {}
    double next() override { return dice_.share(); }

  private:
    monkey::Dice dice_;
};
}  // namespace

void Town::begin(unsigned seed) {
    together.clear();
    people.servers().run([&](standin::Stage& stage) {
        stage.world.seed(seed);
        for (standin::Account* account : stage.world.players()) {
            // Copies the account at the first call only; later calls find that copy and restore
            // from it.
            const auto first = first_.try_emplace(account->mid, *account).first;
            account->energy = standin::mostEnergy;
            account->exp = first->second.exp;
            account->worn = first->second.worn;
            account->weapons = first->second.weapons;
            account->props = first->second.props;
        }
    });
    // Neighbouring seeds give each client a series of its own that can be repeated: seed 10 makes
    // 10, 11, 12 and 13.
    for (std::size_t who = 0; who < people.size(); ++who)
        people[who].player.client.use<Random>(std::make_unique<Lots>(seed + static_cast<unsigned>(who)));
}

void Town::hangUp(std::size_t who) {
    people.servers().run([&](standin::Stage& stage) {
        const standin::Account* account = stage.world.named(nameOf(who));
        // Both hosts are tried, as the kind of fight isn't known here; one without a link to him
        // is passed over.
        for (standin::SocketHost* host :
             {static_cast<standin::SocketHost*>(&stage.battle), static_cast<standin::SocketHost*>(&stage.copy)}) {
            if (standin::Link* link = host->linkOf(account)) link->close();
        }
    });
}

// A name that is new here starts from zero.
void Tally::add(const Tally& other) {
    for (const auto& [what, count] : other.counts) counts[what] += count;
}

void Tally::print() const {
    for (const auto& [what, count] : counts) std::printf("%6d %s\n", count, what.c_str());
}

}  // namespace solvane::fights
