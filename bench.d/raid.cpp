// Four ants against the spider and the helpers that it calls, really drawn: what a frame costs, and the memory. The
// stand-in servers run in this process and are counted with its memory.
//
//     bench_raid WEB ANT      one of the other three (mate.h)
#include <exception>
#include <list>

#include "mate.h"
#include "scenarios/marksman.h"
#include "scenarios/teamway.h"
#include "servers/features/bossfights.h"
#include "servers/loopback.h"
#include "stopwatch.h"

using namespace solvane;

namespace {

// Leads a boss fight of four players, three of them in processes of their own, and prints the time
// a frame takes and the memory. With two arguments the program is one of those three: it joins the
// room and plays its turns until its input ends. Without them lead() starts the servers, opens the
// room, starts the others and measures while it passes its own turns. Both sides go by raid(),
// which is null until the boss world has started.
const std::vector<std::string> mates = {"Sari", "Joko", "Dewi"};

BossWorld* raid() {
    auto* world = dynamic_cast<BossWorld*>(Navigator::instance().activeScreen());
    return world && world->hasStarted() ? world : nullptr;
}
bool isOnTurn() { return raid() && raid()->localController() && raid()->localController()->isCtrl(); }

void goToTeams(Evening& evening, const std::string& web, const std::string& ant) {
    useSockets(web);
    // The servers take real time, which the player's clock would skip.
    Owner brake;
    FrameLoop::instance().pollSystem.add(&brake, [] { FrameLoop::instance().waitForPost(0.005); });
    evening.start();
    evening.enter(ant);
    openCopyHub(evening.player);
    openTeamList(evening.player, spiderCity);
}

[[noreturn]] void playMate(const std::string& web, const std::string& ant) {
    Evening evening("bench-mate", {.takesPictures = false, .isVisible = true});
    Player& player = evening.player;
    // Set up before the first wait: from then on each pass needs a character from the leader, and
    // the end of the pipe ends this process.
    Mate::Pace pace;
    goToTeams(evening, web, ant);
    joinTeamRoom(player);
    player.waitFor(
        "the others", [&] { return std::ranges::all_of(mates, [&](const auto& mate) { return player.reads(mate); }); },
        300);
    player.tap("readyBtn");
    // Has no exit of its own; it is Pace that ends the process.
    for (;; player.frames()) {
        if (isOnTurn()) FrameLoop::instance().run([] { Marksman(*raid()).playTurn(); });
    }
}

void lead() {
    standin::LoopbackServers servers({.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_PACKAGE});
    constexpr int callHelpers = 0;
    servers.run([&](standin::Stage& stage) {
        stage.features.get<standin::BossFightRules>().nextSkills.assign(3, callHelpers);
    });
    const std::string web = servers.web() + "level-19/";
    Evening evening("bench-raid", {.takesPictures = false, .isVisible = true});
    Player& player = evening.player;
    goToTeams(evening, web, "Bimo");
    createTeamRoom(player);

    Stopwatch watch(player);
    watch.drawEvery = 10;
    // A list never moves its elements, and each Mate's listener holds a pointer to it.
    std::list<Mate> others;
    // The room exists by now, so the others find one to join.
    for (const std::string& ant : mates) others.emplace_back(web, ant);
    live(
        player, wallTime(), [] { return raid() != nullptr; }, 180);

    // Starting values are taken once the fight is on, so entering and loading stay out of the
    // average.
    const double start = wallTime(), used = watch.working;
    const auto frames = FrameLoop::instance().frames();
    int monsters = 0;
    live(
        player, start,
        [&] {
            // Must come first, since the lines below use raid() unchecked. A world that has gone
            // ends the measuring too.
            if (!raid() || raid()->isOver()) return true;
            if (isOnTurn()) FrameLoop::instance().run([] { raid()->UILayer().onPassBtnSignal.dispatch(); });
            monsters = std::max<int>(monsters, raid()->monsters().living());
            // Milliseconds: after 70 seconds the measuring ends even if the fight goes on.
            return wallTime() - start > 70000;
        },
        90);
    // One monster would be the boss alone, and the figure is meant for a fight with helpers.
    if (monsters < 2) throw std::runtime_error("the boss has called nobody");
    printFigure("four ants and " + std::to_string(monsters) + " monsters: a frame besides drawing",
                (watch.working - used) / static_cast<double>(FrameLoop::instance().frames() - frames), 1, "ms");
    printFigure("  the most memory", watch.inFights, 250, "MB", 0);
}

}  // namespace

int main(int argc, char** argv) try {
    // Doesn't return, so a mate never reaches lead().
    if (argc == 3) playMate(argv[1], argv[2]);
    lead();
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
