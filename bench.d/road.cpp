// The road of tests/scenarios, really drawn and with sound: how long a player waits, how long each frame holds the
// client up, how much memory it takes. The stand-in servers run in this process and are counted with it.
//
//     bench_road START        START: when the process was started, seconds of the monotonic clock
//     bench_road WEB ANT      the second player of the fight of four (mate.h)
#include "scenarios/road.h"

#include <algorithm>
#include <exception>
#include <vector>

#include "app/startup.h"
#include "figures.h"
#include "game/battlefield/versusworld.h"
#include "game/monsters/monsterworld.h"
#include "game/ui/blockers.h"
#include "mate.h"
#include "platform/kit/navigator.h"
#include "platform/native/runtime.h"
#include "platform/native/sdl_input.h"
#include "platform/sound/sound.h"
#include "servers/loopback.h"
#include "stopwatch.h"

using namespace solvane;

namespace {

// Asked afresh at each use, not kept: the screen can change with a frame, and the answer is null
// as soon as another one is active.
VersusWorld* fight() { return dynamic_cast<VersusWorld*>(Navigator::instance().activeScreen()); }

// A stage counts only once it has started, so waiting for this to be non-null lasts through its
// loading. The callbacks of playStages use the result unchecked, which holds only while the stage
// stays on the screen.
MonsterWorld* stage() {
    auto* world = dynamic_cast<MonsterWorld*>(Navigator::instance().activeScreen());
    return world && world->hasStarted() ? world : nullptr;
}

// That HALL is the active screen isn't enough: the native stage must be empty as well.
bool hallIsSeen() { return isOn("HALL") && Display::native().stage().count() == 0; }

// Seconds from the pressed login to the hall, without those in which a new player thinks of a name.
double logIn(Player& player) {
    // wallTime gives milliseconds, live gives seconds. A player who has a name is done after the
    // first wait. For a new one the clock starts again once the name is typed, and the two waits
    // are added: 0.4 s to the form and 0.3 s after it make 0.7.
    double start = wallTime();
    player.tap("devicelogin");
    const double waited = live(player, start, [&] { return hallIsSeen() || player.see("enterGame"); });
    if (hallIsSeen()) return waited;
    player.type("roleName", "Bimo");
    start = wallTime();
    player.tap("enterGame");
    return waited + live(player, start, hallIsSeen);
}

struct Idle {
    double share, pictures;  // of one core, besides drawing; a second
};
Idle idle(Player& player, const Stopwatch& watch) {
    // The stopwatch's totals run from its start, so both are noted here and subtracted at the end.
    // With 100 ms of processor time besides drawing in 5 s, the share is 100 / 1000 / 5 = 0.02,
    // printed as 2 %.
    const double start = wallTime(), used = processTime() - watch.drawing;
    const int passes = watch.passes;
    const double seconds = live(player, start, [&] { return wallTime() - start > 5000; });
    // Without sound the mixer's work would be missing from the share, so the run fails rather than
    // give a figure that is too low.
    if (Client::of<Mixer>().playing() == 0) throw std::runtime_error("the hall is silent");
    return {(processTime() - watch.drawing - used) / 1000 / seconds, (watch.passes - passes) / seconds};
}

// ---- two against two robots

void shootWhenOnTurn(Evening& evening) {
    // The game moves on before the turn is looked at, so callers can loop over this without a wait
    // of their own.
    evening.player.frames();
    if (!fight() || !fight()->localController() || !fight()->localController()->isCtrl()) return;
    // Seats 2 and 3 are the robots'. The first one still alive is the target, so seat 3 is shot at
    // only when seat 2 is gone or has no hp left.
    for (int seat : {2, 3}) {
        const ICharacterCtrl* robot = fight()->scene().controllerOf(seat);
        if (!robot || robot->hp() <= 0) continue;
        evening.shootAt(seat);
        // One shot for each call; the two seconds pass before the turn is asked for again.
        return evening.player.seconds(2);
    }
}

// The second process of the fight of four. The loop has no end of its own: it lasts until
// something throws or the process is ended from outside.
[[noreturn]] void playMate(const std::string& web, const std::string& ant) {
    Evening evening("bench-mate", {.takesPictures = false, .isVisible = true});
    useSockets(web);
    Mate::Pace pace;
    evening.start();
    evening.enter(ant);
    for (const char* button : {"yxdt", "joinButton", "readyButton"}) evening.player.tap(button);
    for (;;) shootWhenOnTurn(evening);
}

void fightOfFour(Evening& evening, const std::string& web) {
    Player& player = evening.player;
    for (const char* button : {"yxdt", "createRoomBtn", "choice1", "choice3", "btnS_btHallCreateButton"}) {
        player.tap(button);
    }
    player.waitFor("startButton");
    // Made only when the start button shows that the room is there to be entered. It lives to the
    // end of this function, so the second player is kept through the fight and the way out.
    Mate mate(web, "Joko");
    // The name on the screen is the sign that the second player has come in.
    live(player, wallTime(), [&] { return player.reads("Joko"); });
    const double joined = wallTime();
    live(player, joined, [&] { return wallTime() - joined > 2000; });  // to get ready
    player.tap("startButton");
    live(player, wallTime(), [] { return isOn("ROBOT_2VS2_BATTLEFIELD"); });
    // At most 90 s of the player's clock, and less if the fight leaves the screen first. The limit
    // is looked at between calls, so a last shot may run past it.
    for (const double end = player.time->now + 90; fight() && player.time->now < end;) shootWhenOnTurn(evening);
    // Two ways out: a fight still going on is left by its settings button, while one that is over
    // has to bring up the back button within 60 s before the room can be left.
    if (fight() && player.see("setButton")) return evening.leaveFight();
    player.waitFor("backButton", 60);
    evening.leaveRoom();
}

// ---- stages for one

struct StageFigures {
    double opening, frame, memory;  // s from the tap; ms besides drawing; MB
};
StageFigures playStages(Player& player, const Stopwatch& watch) {
    StageFigures figures{};
    for (const char* button : {"mwsl", "tkzc", "btnStart", "level1-1"}) {
        // A button can be there while the loading screen still lies over it, so both are asked
        // before the tap.
        live(player, wallTime(), [&] { return player.see(button) && !LoadData::isUp(); });
        player.seconds(1);
        // Holds the time of the latest tap in ms for now. Each round overwrites it, so only the
        // tap on level1-1 is left to count from; live then turns it into seconds.
        figures.opening = wallTime();
        player.tap(button);
    }
    figures.opening = live(player, figures.opening, [] { return stage() != nullptr; });

    // The fullest one, against an ant that only passes and can't die: all of its waves come.
    CopyList::instance().currentCopyData = CopyList::instance().getCopyData(3, 2, 9);
    // The wait below asks for no more than a started MonsterWorld, which the stage before is too;
    // hence the clearing before the new one is shown.
    FrameLoop::instance().run([] {
        Navigator::instance().clear();
        Navigator::instance().show("COPYGAMEWORLD");
    });
    live(player, wallTime(), [] { return stage() != nullptr; });
    SelfCharacterCtrl& self = *stage()->localController();
    // The maximum goes first, as the next line reads it back to fill the ant up. The reference to
    // the ant is used only until the hall is shown.
    self.setMaxHp(1000000);
    self.setHp(self.maxHp());
    constexpr int frames = 90 * framesPerSecond;
    const double used = watch.working;
    for (int i = 0; i < frames; ++i) {
        player.frames();
        // Passes through the button's signal, inside a run of the frame loop, instead of a tap.
        if (self.isCtrl()) FrameLoop::instance().run([] { stage()->UILayer().onPassBtnSignal.dispatch(); });
    }
    // A mean over all frames of the 90 s, not the slowest: work that comes in bursts is spread
    // over the quiet frames.
    figures.frame = (watch.working - used) / frames;
    // The most since inFights was last set to 0, which goTheRoad does just before calling this.
    figures.memory = watch.inFights;
    FrameLoop::instance().run([] { Navigator::instance().show("HALL"); });
    player.seconds(2);
    return figures;
}

void goTheRoad(double start) {
    // Declared before the evening, so it is destroyed after it: the client never outlives the
    // servers it talks to.
    standin::LoopbackServers servers({.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_PACKAGE});
    servers.run([](standin::Stage& stage) { stage.battle.patience = {.opponents = 0.2, .screens = 0.1}; });
    Evening evening("bench", {.takesPictures = false, .isVisible = true});
    useSockets(servers.web());
    Player& player = evening.player;
    player.client.use<Mixer>(Mixer::makeDefault());
    joinSystemInput();
    Stopwatch::printHead();
    // Made before the game is launched, so that the frames of the splash are drawn and timed too.
    Stopwatch watch(player);

    launchGame();
    // Counted from the given start and not from here, so what the process did before this line is
    // part of the figure. The three seconds after it belong to the part, but not to the figure.
    const double login = live(player, start, [&] { return player.see("devicelogin"); });
    player.seconds(3);
    watch.part("splash and login");
    const double hall = logIn(player);
    player.seconds(3);
    watch.part("to the hall");
    const Idle resting = idle(player, watch);
    watch.part("idle hall");
    evening.openRoom();
    watch.part("lobby and room");
    std::vector<double> fights;
    for (int number : {1, 2, 3}) {
        evening.fightRobot();
        // Set after the first fight, which is therefore drawn in full; from then on one frame in
        // ten of a fight is drawn.
        watch.drawEvery = 10;
        watch.part("fight " + std::to_string(number) + ", result, cards");
        // Taking the value also sets it to 0. Otherwise a later fight could never show less than
        // an earlier one, and the comparison of the third with the second would mean nothing.
        fights.push_back(std::exchange(watch.inFights, 0));
    }
    evening.leaveRoom();
    watch.part("back to the hall");
    fightOfFour(evening, servers.web());
    watch.part("fight of four");
    const double ofFour = std::exchange(watch.inFights, 0);
    const StageFigures stages = playStages(player, watch);
    watch.part("two stages");
    player.tap("setBtn");
    player.seconds(1);
    evening.logout();
    player.seconds(1);
    watch.part("settings, log out");
    const double again = logIn(player);
    watch.part("log in again");

    std::puts("");
    printFigure("from the start to the login screen under the splash", login, 0.3, "s");
    printFigure("from the pressed login to the hall", hall, 0.5, "s");
    printFigure("the same after a log-out: its picture stays for 2 s", again, 2.2, "s");
    watch.printFigures();
    // Fights of 180, 200 and 203 MB give 203 here and 3 in the next figure. The first fight is
    // left out of that difference, since what is loaded once and then kept would look like growth.
    printFigure("the most memory in a fight of two", *std::max_element(fights.begin(), fights.end()), 250, "MB", 0);
    // Maps and music differ by a few; a single picture of a map that stays behind is 9.
    printFigure("  more in the third than in the second", fights[2] - fights[1], 8, "MB", 0);
    printFigure("the most memory in a fight of four", ofFour, 250, "MB", 0);
    printFigure("from the tap on a stage to its first frame", stages.opening, 1, "s");
    printFigure("a frame of the fullest stage besides drawing", stages.frame, 1, "ms");
    printFigure("  the most memory in it", stages.memory, 250, "MB", 0);
    printFigure(
        "an idle hall besides its " + std::to_string(std::lround(resting.pictures)) + " pictures a second, of one core",
        resting.share * 100, 2, "%", 1);
}

}  // namespace

// With two arguments playMate never returns, so the road isn't begun. START comes in seconds and
// is turned into the milliseconds of wallTime; without it the count begins here.
int main(int argc, char** argv) try {
    if (argc == 3) playMate(argv[1], argv[2]);
    goTheRoad(argc == 2 ? std::stod(argv[1]) * 1000 : wallTime());
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
