// Times the frames of a client that a Player plays, really drawn.
#pragma once
#include <algorithm>
#include <functional>
#include <stdexcept>
#include <vector>

#include "app/startup.h"
#include "figures.h"
#include "game/battle/gameworld.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "harness/player.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/runtime.h"

namespace solvane {

// Draws and times every frame. A frame is all that the main thread has done since the last picture, touches and
// drawing too, and what it has waited for before drawing (the disk, a lock).
class Stopwatch : public Owner {
  public:
    explicit Stopwatch(const Player& player) : player_(player) {
        FrameLoop::instance().pollSystem.add(this, [this] { away_ = away(); });
        FrameLoop::instance().draw.add(this, &Stopwatch::draw);
    }

    int drawEvery = 1;        // frames of a fight, for which the software renderer takes minutes
    bool sparesTown = false;  // the same for the town, but while something opens
    double drawing = 0;       // ms of this thread, since the start
    double working = 0;       // the same for all but drawing
    int passes = 0;           // since the start
    double inFights = 0;      // MB, the most while a fight was on the screen, from its first picture to its last

    struct Moment {
        double wall = 0, processor = 0;  // ms
    };
    bool keepsMoments = false;  // reading them takes a third of a millisecond
    Moment beforeLastFrame, afterLastFrame;

    // A dialog loads as a screen does, from the last frame on: that of the tap.
    void beginOpening() {
        opening_ = true;
        if (lastLoaded_ || frames_.empty()) return;
        loading_ = std::max(loading_, frames_.back());
        frames_.pop_back();
    }
    void endOpening() { opening_ = false; }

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
        slowest_ = std::max(slowest_, worst);
        slowestLoading_ = std::max(slowestLoading_, loading_);
        mostMemory_ = std::max(mostMemory_, memory_);
        frames_.clear();
        loading_ = memory_ = loadingFrames_ = 0;
        return worst;
    }
    void printFigures() const {  // of all parts
        printFigure("the slowest frame in which no screen loads", slowest_, 16, "ms", 1);
        printFigure("the slowest in which one does", slowestLoading_, 33, "ms", 1);
        printFigure("the most memory at any moment", mostMemory_, 285, "MB", 0);
    }
    static void printHead() {
        std::printf("%-24s%7s%11s%11s%11s%16s%10s\n", "", "frames", "usual", "1 in 100", "slowest", "while loading",
                    "memory");
    }

  private:
    static double away() { return wallTime() - threadTime() - Schedule().queued; }

    void draw(double share) {
        const double waited = std::max(0.0, away() - away_), before = threadTime();
        const bool fights =
            dynamic_cast<GameWorld*>(Navigator::instance().activeScreen()) && !LoadingOverlay::instance().isShow();
        lastLoaded_ = loads();
        const bool spares = !lastLoaded_ && ((fighting_ && fights) || sparesTown);
        if (++passes % drawEvery == 0 || !spares) Window::instance().draw(share);
        const double after = threadTime(), took = after - last_ + waited;
        working += before - last_;
        drawing += after - before;
        if (lastLoaded_) {
            ++loadingFrames_;
            loading_ = std::max(loading_, took);
        } else {
            frames_.push_back(took);
        }
        const double memory = highestMegabytes();
        memory_ = std::max(memory_, memory);
        if (std::exchange(fighting_, fights) && fights) inFights = std::max(inFights, memory);
        if (keepsMoments) beforeLastFrame = std::exchange(afterLastFrame, {wallTime(), processTime()});
        last_ = threadTime();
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
        return built || opening_ || (splash && splash->alpha() == 1) || (game && !game->started()) ||
               LoadingOverlay::instance().isShow() || mapLoads;
    }

    const Player& player_;
    double last_ = threadTime(), away_ = 0;
    std::vector<double> frames_;
    std::string screen_;
    double loading_ = 0, memory_ = 0;
    double slowest_ = 0, slowestLoading_ = 0, mostMemory_ = 0;
    int loadingFrames_ = 0;
    bool opening_ = false, lastLoaded_ = false, assetsLoad_ = false, fighting_ = false;
};

// The program's own loop on the real clock, where the scenarios' would skip all waiting. Returns the seconds since
// `start`, a wall time.
inline double live(Player& player, double start, const std::function<bool()>& done, double atMost = 60) {
    Owner clock;
    const double lead = player.time->now - wallTime() / 1000;
    FrameLoop::instance().pollSystem.add(&clock, [&] { player.time->now = lead + wallTime() / 1000; });
    runUntil([&] {
        if (wallTime() - start > atMost * 1000)
            throw std::runtime_error("waited in vain. To be seen:\n" + player.tree());
        return done();
    });
    return (wallTime() - start) / 1000;
}

}  // namespace solvane
