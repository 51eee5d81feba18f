// The road of tests/scenarios, really drawn and with sound: how long a player waits, how long each frame holds the
// client up, how much memory it takes. The stand-in servers run in this process and are counted with it.
//
//     bench_road START        START: when the process was started, seconds of the monotonic clock
//     bench_road --mate WEB   the second player of the fight of four; does a frame for each byte of its input
#include "scenarios/road.h"

#include <algorithm>
#include <csignal>
#include <exception>
#include <functional>
#include <vector>

#include "app/main.h"
#include "figures.h"
#include "game/battlefield/versusworld.h"
#include "game/data/currency.h"
#include "game/items/shop/shelves.h"
#include "game/monsters/monsterworld.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/settings.h"
#include "game/ui/blockers.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/runtime.h"
#include "platform/native/sdl_input.h"
#include "platform/net/http.h"
#include "platform/net/tcp.h"
#include "platform/sound/sound.h"
#include "scenarios/itemsway.h"
#include "servers/loopback.h"

using namespace solvane;

namespace {

VersusWorld* fight() { return dynamic_cast<VersusWorld*>(Navigator::instance().activeScreen()); }

MonsterWorld* stage() {
    auto* world = dynamic_cast<MonsterWorld*>(Navigator::instance().activeScreen());
    return world && world->hasStarted() ? world : nullptr;
}

// In place of the scenarios' stand-ins, which need none.
void useSockets(const std::string& web) {
    Settings::instance().web = web;
    Client::current().use<TcpNetwork>(TcpNetwork::makeDefault());
    Client::current().use<HttpNetwork>(HttpNetwork::makeDefault());
}

// Draws and times every frame. A frame is all that the main thread has done since the last picture, touches and
// drawing too, and what it has waited for before drawing (the disk, a lock).
class Stopwatch : public Owner {
  public:
    explicit Stopwatch(const Player& player) : player_(player) {
        FrameLoop::instance().pollSystem.add(this, [this] { away_ = away(); });
        FrameLoop::instance().draw.add(this, &Stopwatch::draw);
    }

    int drawEvery = 1;    // frames of a fight, for which the software renderer takes minutes
    double slowest = 0;   // ms, of the frames in which no screen loads
    double drawing = 0;   // ms of this thread, since the start
    int passes = 0;       // since the start
    double inFights = 0;  // MB, the most while a fight was on the screen, from its first picture to its last

    double memory() const { return memory_; }  // MB, the most in this part

    // Ends a part of the way, and gives its slowest frame.
    double part(const std::string& name) {
        std::sort(frames_.begin(), frames_.end());
        const auto at = [&](double share) {
            return frames_.empty() ? 0 : frames_[static_cast<std::size_t>(share * double(frames_.size() - 1))];
        };
        std::printf("%-24s%7zu%8.1f ms%8.1f ms%8.1f ms%7d%6.0f ms%7.0f MB\n", name.c_str(), frames_.size(), at(0.5),
                    at(0.99), at(1), loadingFrames_, loading_, memory_);
        std::fflush(stdout);
        const double worst = at(1);
        slowest = std::max(slowest, worst);
        frames_.clear();
        loading_ = memory_ = loadingFrames_ = 0;
        return worst;
    }
    static void printHead() {
        std::printf("%-24s%7s%11s%11s%11s%16s%10s\n", "", "frames", "usual", "1 in 100", "slowest", "while loading",
                    "memory");
    }

  private:
    static double away() { return wallTime() - threadTime() - Schedule().queued; }

    void draw(double share) {
        const double waited = std::max(0.0, away() - away_), before = threadTime();
        if (++passes % drawEvery == 0 || !((fighting_ && fight()) || stage())) Window::instance().draw(share);
        const double after = threadTime(), took = after - last_ + waited;
        last_ = after;
        drawing += after - before;
        if (loads()) {
            ++loadingFrames_;
            loading_ = std::max(loading_, took);
        } else {
            frames_.push_back(took);
        }
        const double memory = highestMegabytes();
        memory_ = std::max(memory_, memory);
        if (std::exchange(fighting_, fight()) && fighting_) inFights = std::max(inFights, memory);
    }

    // A screen loads in the one frame that builds it, behind the splash, the start-up bar or the loading overlay,
    // and while a room shows how much of the map has come.
    bool loads() {
        const std::string& screen = Navigator::instance().activeId();
        const bool built = std::exchange(screen_, screen) != screen;
        const bool wasLoading = std::exchange(assetsLoad_, Assets::btAsset().loading());
        const bool mapLoads = screen == "BTROOM" && (wasLoading || assetsLoad_);
        const Game* game = Main::instance().game();
        const Node* splash = player_.see("splash");
        return built || (splash && splash->alpha() == 1) || (game && !game->started()) ||
               LoadingOverlay::instance().isShow() || mapLoads;
    }

    const Player& player_;
    double last_ = threadTime(), away_ = 0;
    std::vector<double> frames_;
    std::string screen_;
    double loading_ = 0, memory_ = 0;
    int loadingFrames_ = 0;
    bool assetsLoad_ = false, fighting_ = false;
};

// The program's own loop on the real clock, where the scenarios' would skip all waiting. Returns the seconds since
// `start`, a wall time.
double live(Player& player, double start, const std::function<bool()>& done) {
    Owner clock;
    const double lead = player.time->now - wallTime() / 1000;
    FrameLoop::instance().pollSystem.add(&clock, [&] { player.time->now = lead + wallTime() / 1000; });
    runUntil([&] {
        if (wallTime() - start > 60000) throw std::runtime_error("waited in vain. To be seen:\n" + player.tree());
        return done();
    });
    return (wallTime() - start) / 1000;
}

bool hallIsSeen() { return isOn("HALL") && Display::native().stage().count() == 0; }

// Seconds from the pressed login to the hall, without those in which a new player thinks of a name.
double logIn(Player& player) {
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
    const double start = wallTime(), used = processTime() - watch.drawing;
    const int passes = watch.passes;
    const double seconds = live(player, start, [&] { return wallTime() - start > 5000; });
    if (Client::of<Mixer>().playing() == 0) throw std::runtime_error("the hall is silent");
    return {(processTime() - watch.drawing - used) / 1000 / seconds, (watch.passes - passes) / seconds};
}

// ---- shop, forge and bag

// Seconds from the tap on a door to the first picture of what lies behind it.
double openTimed(Player& player, const char* door, const char* behind) {
    player.waitFor(door);
    player.seconds(1);
    const double start = wallTime();
    player.tap(door);
    return live(player, start, [&] { return player.see(behind) && !LoadingOverlay::instance().isShow(); });
}

struct ItemFigures {
    double shop, forge, bag;  // s from the tap
    double scrolling;         // ms, the slowest frame
};
ItemFigures visitItems(Player& player, Stopwatch& watch) {
    ItemFigures figures{};
    figures.shop = openTimed(player, "sc", "btnS_buy");
    leaveShop(player);
    figures.forge = openTimed(player, "wqgf", "qiangHuaBtn");
    leaveForge(player);

    // Only the client knows of them.
    constexpr int items = 500, firstID = 1000000;
    const ShopDataList::Entries weapons = Shelves::goods(Shelves::weapons, Shelves::all, Currency::paidCoin);
    for (int i = 0; i < items; ++i) {
        GoodsRecord record;
        record.onlyID = firstID + i;
        record.typeID = weapons.front()->typeID;
        record.frameID = weapons[static_cast<std::size_t>(i) % weapons.size()]->frameID;
        record.stutas = record.amount = 1;
        GoodsList::instance().addGoodsByStr(record);
    }
    figures.bag = openTimed(player, "backPackBtn", "backpack");
    player.waitFor("backpack/list");
    watch.part("shop, forge, bag");
    const std::string last = "item" + std::to_string(firstID + items - 1);
    for (int swipes = 0; !player.see(last); ++swipes) {
        if (swipes == items) throw std::runtime_error("the bag doesn't scroll to its end");
        player.drag("backpack/list", 0, -300, 0.1);
        player.seconds(0.5);
    }
    figures.scrolling = watch.part("a bag of 500");
    closeBackpack(player);
    for (int i = 0; i < items; ++i) GoodsList::instance().removeGoodsByOnlyID(firstID + i);
    return figures;
}

// ---- two against two robots

void shootWhenOnTurn(Evening& evening) {
    evening.player.frames();
    if (!fight() || !fight()->localController() || !fight()->localController()->isCtrl()) return;
    for (int seat : {2, 3}) {
        const ICharacterCtrl* robot = fight()->scene().controllerOf(seat);
        if (!robot || robot->hp() <= 0) continue;
        evening.shootAt(seat);
        return evening.player.seconds(2);
    }
}

// In a process of its own, so that its memory isn't counted.
[[noreturn]] void playMate(const std::string& web) {
    Evening evening("bench-mate", {.takesPictures = false});
    useSockets(web);
    Owner pace;
    FrameLoop::instance().pollSystem.add(&pace, [] {
        if (std::getchar() == EOF) std::_Exit(0);
    });
    evening.start();
    evening.enter("Joko");
    for (const char* button : {"yxdt", "joinButton", "readyButton"}) evening.player.tap(button);
    for (;;) shootWhenOnTurn(evening);
}

void fightOfFour(Evening& evening, const std::string& web) {
    Player& player = evening.player;
    for (const char* button : {"yxdt", "createRoomBtn", "choice1", "choice3", "btnS_btHallCreateButton"}) {
        player.tap(button);
    }
    player.waitFor("startButton");
    const std::string command = "GALLIUM_NOOP=1 /proc/$PPID/exe --mate " + web + " >/dev/null";
    const std::unique_ptr<FILE, int (*)(FILE*)> mate(popen(command.c_str(), "w"), pclose);
    if (!mate) throw std::runtime_error("no second player");
    Owner pace;
    FrameLoop::instance().pollSystem.add(&pace, [&] {
        std::fputc('.', mate.get());
        std::fflush(mate.get());
    });
    live(player, wallTime(), [&] { return player.reads("Joko"); });
    const double joined = wallTime();
    live(player, joined, [&] { return wallTime() - joined > 2000; });  // to get ready
    player.tap("startButton");
    live(player, wallTime(), [] { return isOn("ROBOT_2VS2_BATTLEFIELD"); });
    for (const double end = player.time->now + 90; fight() && player.time->now < end;) shootWhenOnTurn(evening);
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
        live(player, wallTime(), [&] { return player.see(button) && !LoadData::isUp(); });
        player.seconds(1);
        figures.opening = wallTime();
        player.tap(button);
    }
    figures.opening = live(player, figures.opening, [] { return stage() != nullptr; });

    // The fullest one, against an ant that only passes and can't die: all of its waves come.
    CopyList::instance().currentCopyData = CopyList::instance().getCopyData(3, 2, 9);
    FrameLoop::instance().run([] {
        Navigator::instance().clear();
        Navigator::instance().show("COPYGAMEWORLD");
    });
    live(player, wallTime(), [] { return stage() != nullptr; });
    SelfCharacterCtrl& self = *stage()->localController();
    self.setMaxHp(1000000);
    self.setHp(self.maxHp());
    constexpr int frames = 90 * framesPerSecond;
    const double used = threadTime() - watch.drawing;
    for (int i = 0; i < frames; ++i) {
        player.frames();
        if (self.isCtrl()) FrameLoop::instance().run([] { stage()->UILayer().onPassBtnSignal.dispatch(); });
    }
    figures.frame = (threadTime() - watch.drawing - used) / frames;
    figures.memory = watch.memory();
    FrameLoop::instance().run([] { Navigator::instance().show("HALL"); });
    player.seconds(2);
    return figures;
}

void goTheRoad(double start) {
    standin::LoopbackServers servers({.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_PACKAGE});
    servers.run([](standin::Stage& stage) { stage.battle.patience = {.opponents = 0.2, .screens = 0.1}; });
    Evening evening("bench", {.takesPictures = false});
    useSockets(servers.web());
    Player& player = evening.player;
    player.client.use<Mixer>(Mixer::makeDefault());
    joinSystemInput();
    Stopwatch::printHead();
    Stopwatch watch(player);

    launchGame();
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
        watch.drawEvery = 10;
        watch.part("fight " + std::to_string(number) + ", result, cards");
        fights.push_back(std::exchange(watch.inFights, 0));
    }
    evening.leaveRoom();
    watch.part("back to the hall");
    fightOfFour(evening, servers.web());
    watch.part("fight of four");
    const StageFigures stages = playStages(player, watch);
    watch.part("two stages");
    const ItemFigures items = visitItems(player, watch);
    player.tap("setBtn");
    player.seconds(1);
    evening.logout();
    player.seconds(1);
    watch.part("settings, log out");
    const double again = logIn(player);
    watch.part("log in again");

    std::puts("");
    printFigure("from the start to the login screen under the splash", login, 1, "s");
    printFigure("from the pressed login to the hall", hall, 2, "s");
    printFigure("the same after a log-out", again, 3, "s");
    printFigure("the slowest frame in which no screen loads", watch.slowest, 33, "ms", 1);
    printFigure("the most memory in a fight of two", *std::max_element(fights.begin(), fights.end()), 250, "MB", 0);
    // Maps and music differ by a few; a single picture of a map that stays behind is 9.
    printFigure("  more in the third than in the second", fights[2] - fights[1], 8, "MB", 0);
    printFigure("the most memory in a fight of four", watch.inFights, 250, "MB", 0);
    printFigure("from the tap on a stage to its first frame", stages.opening, 1, "s");
    printFigure("a frame of the fullest stage besides drawing", stages.frame, 1, "ms");
    printFigure("the most memory up to its end", stages.memory, 250, "MB", 0);
    printFigure("from the tap on the shop to its first frame", items.shop, 0.3, "s");
    printFigure("the same for the forge", items.forge, 0.3, "s");
    printFigure("the same for a bag of 500", items.bag, 0.3, "s");
    printFigure("the slowest frame while it scrolls", items.scrolling, 33, "ms", 1);
    printFigure(
        "an idle hall besides its " + std::to_string(std::lround(resting.pictures)) + " pictures a second, of one core",
        resting.share * 100, 10, "%", 1);
}

}  // namespace

int main(int argc, char** argv) try {
    std::signal(SIGPIPE, SIG_IGN);
    if (argc == 3) playMate(argv[2]);
    goTheRoad(argc == 2 ? std::stod(argv[1]) * 1000 : wallTime());
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
