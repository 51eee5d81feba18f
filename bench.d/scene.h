// What the benchmarks draw, and how a program is timed. The client and its hand-written twin share it.
//
//   a  SPRITES pictures of one atlas, all moving, turning and fading
//   b  200 groups of 20 pictures; the groups move
//   c  100 numbers, all changing
//   d  a terrain that loses a crater each frame; what is left of it is asked 100,000 times where it is solid
#pragma once
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

namespace bench {

constexpr int windowWidth = 1365, windowHeight = 768;
constexpr unsigned background = 0x1A334D;
constexpr int cell = 64, cellsAcross = 8;  // of the atlas
constexpr int groups = 200, childrenOfGroup = 20, labels = 100;
constexpr int terrainWidth = 2000, terrainHeight = 1000, craterRadius = 60, craters = 100;
constexpr int warmUp = 20;  // frames that aren't timed

inline std::string setting(const char* name, const char* otherwise) {
    const char* value = std::getenv(name);
    return value ? value : otherwise;
}
inline const char scene = setting("SCENE", "a")[0];
inline const int sprites = std::stoi(setting("N", "1000"));
inline const int frames = std::stoi(setting("FRAMES", "100"));

struct Pose {
    float x, y, turn, scale, alpha;
    int cell;
};
inline Pose sprite(int frame, int i) {
    const float turn = static_cast<float>(frame) * 0.05f + static_cast<float>(i);
    return {static_cast<float>(32 + i * 37 % 1301) + 20 * std::cos(turn),
            static_cast<float>(32 + i * 91 % 704) + 20 * std::sin(turn),
            turn,
            1,
            0.5f + static_cast<float>(i % 6) * 0.1f,
            i % 64};
}
inline Pose group(int frame, int g) {
    const auto f = static_cast<float>(frame), number = static_cast<float>(g);
    return {60 + static_cast<float>(g % 20) * 65,
            40 + static_cast<float>(g / 20) * 75,
            f * 0.02f + number,
            0.5f + 0.1f * std::sin(f * 0.05f + number),
            0.5f + static_cast<float>((frame + g) % 50) * 0.01f,
            0};
}
inline Pose child(int g, int i) {
    return {
        static_cast<float>(i % 5 * 20 - 40),     static_cast<float>(i / 5 * 20 - 30),     static_cast<float>(i) * 0.3f,
        0.5f + static_cast<float>(i % 4) * 0.1f, 0.6f + static_cast<float>(i % 5) * 0.1f, (g + i) % 64};
}

inline int number(int frame, int label) { return (frame * 7919 + label * 104729) % 1000000; }
inline int labelX(int label) { return 20 + label % 10 * 134; }
inline int labelY(int label) { return 20 + label / 10 * 74; }

inline int craterX(int crater) { return 100 + crater * 397 % 1800; }
inline int craterY(int crater) { return 350 + crater * 211 % 600; }
inline int questionX(int round, int i) { return (i * 7919 + round * 31) % terrainWidth; }
inline int questionY(int round, int i) { return (i * 613 + round * 17) % terrainHeight; }
inline int terrainX(int frame) { return -(frame % 600); }
constexpr int terrainY = -116;

using Clock = std::chrono::steady_clock;
inline double milliseconds(Clock::duration d) { return std::chrono::duration<double, std::milli>(d).count(); }

// What scene d counts besides its frames.
struct TerrainTimes {
    int solid = 0;
    double cutting = 0, asking = 0;  // ms

    // Cuts a frame's crater; after the last one come the questions.
    template <class Cut, class IsSolid>
    void frame(int f, Cut cut, IsSolid isSolid) {
        const int crater = f - warmUp;
        if (crater < 0 || crater >= craters) return;
        const auto start = Clock::now();
        cut(craterX(crater), craterY(crater));
        cutting += milliseconds(Clock::now() - start);
        if (crater < craters - 1) return;
        ask(isSolid);  // brings the ground into the processor's caches, whatever the frames have left there
        asking = ask(isSolid);
    }

  private:
    template <class IsSolid>
    double ask(IsSolid isSolid) {
        const auto start = Clock::now();
        int count = 0;
        for (int round = 0; round < 100; ++round) {
            for (int i = 0; i < 1000; ++i) count += isSolid(questionX(round, i), questionY(round, i));
        }
        solid = count;
        return milliseconds(Clock::now() - start);
    }
};

// To be told after each shown frame. Says "first" after the first one, and at last "end" with the median of a frame
// in ms; false when the run is over.
class Stopwatch {
  public:
    bool shown(const TerrainTimes* terrain = nullptr) {
        const auto now = Clock::now();
        if (count_ >= warmUp) took_.push_back(milliseconds(now - last_));
        last_ = now;
        ++count_;
        if (count_ == 1) say("first");
        if (count_ < warmUp + frames) return true;
        std::nth_element(took_.begin(), took_.begin() + took_.size() / 2, took_.end());
        std::printf("end %.4f", took_[took_.size() / 2]);
        if (terrain) std::printf(" %d %.4f %.4f", terrain->solid, terrain->cutting, terrain->asking);
        say("");
        return false;
    }

  private:
    static void say(const char* word) {
        std::puts(word);
        std::fflush(stdout);
    }
    std::vector<double> took_;
    int count_ = 0;
    Clock::time_point last_;
};

}  // namespace bench
