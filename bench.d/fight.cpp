// A fight of four ants with its controls and effects: what a frame of it costs without drawing, and a crater.
#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "figures.h"
#include "game/battle/gameworld.h"
#include "game/battle/robotctrls.h"
#include "game/battlefield/views.h"
#include "game/data/playerdatalist.h"
#include "game/data/staticdata.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/native/runtime.h"

using namespace solvane;

namespace {

// Plays a battle of one local ant and three robots without drawing it, and measures its processor
// time. Bench::load() passes the loop until all assets are in; run() then starts the fight, times
// 1800 single passes and afterwards cuts 200 craters straight into the map. Each pass first moves
// the manual clock by one frame, so the fight runs as fast as the machine allows. If no shot has
// landed it throws instead of printing figures of an idle fight.
constexpr int seats = 4, frames = 1800;

class Fight : public GameWorld {
  public:
    void begin() {
        init();
        buildWorld(1001);
        // Comes before the robots, since each takes the local controller's character as its
        // target.
        addSelfToWorld({300, 200});
        for (int seat = 1; seat < seats; ++seat) {
            auto ant = CharacterFactory::checkOutCharacter(seat % 2);
            ant->initData({});
            // Seats 1 to 3 stand at x = 750, 1200 and 1650, to the right of the own ant at 300.
            ant->moveTo({300.0 + 450 * seat, 200});
            scene().charatersLayer().add(ant);
            auto ctrl = make<RobotCharacterCtrl>(*this, ant, seat, 100000, "robot");
            ctrl->downStart();
            ctrl->setAttackTarget(localController()->icharacter());
            ctrl->slottingCompleteSignal.add(this, "landed", [this](int, Landing&) {
                scene().blasted();
                ++landings;
            });
            robots.push_back(ctrl);
        }
    }
    void dispose() override {
        // The controllers were given a reference to this world, so they go before it does.
        for (auto& robot : robots) robot->dispose();
        GameWorld::dispose();
    }
    std::vector<Ref<RobotCharacterCtrl>> robots;
    int landings = 0;
};

double milliseconds(const std::function<void()>& work) {
    const double start = threadTime();
    work();
    return threadTime() - start;
}

struct Bench : Owner {
    ManualTime* time;
    double share = 0;

    void pass(int count) {
        for (int i = 0; i < count; ++i) {
            time->now += frameSeconds;
            FrameLoop::instance().pass();
        }
    }
    void load() {
        LangManager::getLang().init();
        ReadStaticXMLData::read(Files::instance().read("package:res/xml.data").value_or(""));
        for (const char* folder : {"GAME", "BT", "UI", "CHAR"}) {
            Assets::sAsset().enqueue("package:res/textures/0.5x/" + std::string(folder));
        }
        Assets::sAsset().enqueue("package:res/asset");
        Assets::sAsset().enqueueMap("map_1001");
        Assets::sAsset().load(this, [this](double now) { share = now; });
        // share changes in the callback alone, so the loop has to be passed for loading to end.
        // Waiting for posts first keeps this from spinning.
        while (share < 1) {
            FrameLoop::instance().waitForPost(0.01);
            pass(1);
        }
    }
    void run() {
        load();
        FrameLoop::instance().displayFrame.add(this, "skeletons",
                                               [](double seconds) { skeletonClock().advance(seconds); });
        Display::game().start();
        auto fight = make<Fight>();
        Display::game().stage().add(fight);
        FrameLoop::instance().run([&] { fight->begin(); });
        std::vector<double> took;
        for (int i = 0; i < frames; ++i) {
            // Robots are started at frames 0, 200 and so on to 1600, nine times in all, and
            // outside the timed part.
            if (i % 200 == 0) {
                for (auto& robot : fight->robots) FrameLoop::instance().run([&] { robot->ctrlStart(true); });
            }
            took.push_back(milliseconds([&] { pass(1); }));
        }
        std::sort(took.begin(), took.end());
        const double sum = std::accumulate(took.begin(), took.end(), 0.0);
        constexpr int craters = 200;
        const double cut = milliseconds([&] {
            for (int i = 0; i < craters; ++i) {
                // x runs from 100 to 1891 and y through seven rows from 600 to 960, so no two
                // craters have the same middle.
                fight->scene().getMap().slotting("k0", 80, {100.0 + i * 9, 600.0 + i % 7 * 60});
            }
        });
        if (fight->landings == 0) throw std::runtime_error("nobody has shot");
        printFigure("a frame of four ants without drawing, " + std::to_string(fight->landings) + " shots", sum / frames,
                    1, "ms", 3);
        // took is sorted by now: of 1800 frames this is number 1782 counted from 0, with 17 after
        // it.
        printFigure("  the slowest in a hundred", took[frames * 99 / 100], 1, "ms", 3);
        printFigure("a crater", cut / craters, 0.5, "ms", 3);
        FrameLoop::instance().run([&] { fight->dispose(); });
    }
};

}  // namespace

int main(int argc, char** argv) {
    Client client;
    Client::Scope scope(client);
    Bench bench;
    // The client owns the clock and bench borrows it, so pass() may run just while the client
    // lives.
    client.use<TimeSource>(std::unique_ptr<ManualTime>(bench.time = new ManualTime));
    client.use<Files>(std::make_unique<Files>(FileRoots{".", argc > 1 ? argv[1] : "build/package/3"}));
    if (!launch({.attended = false})) return 1;
    useBattleViews();
    bench.run();
}
