// Plays the package's sounds through the game's own mixer, as fights do, and holds what comes out against these bounds.
//   measure FOLDER     of Ogg files; prints a line for each sound, and one that begins with "! " for each fault
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <numbers>
#include <numeric>
#include <sstream>
#include <string>
#include <vector>

#include "game/ui/soundmanager.h"

namespace solvane {
namespace {

constexpr double quietestMusic = -24, loudestMusic = -20;  // LUFS
constexpr double leastAbove = 6, mostAbove = 14;           // dB, effects above music
constexpr double leastOfSteps = -3;                        // the same, for those who walk
constexpr double mostAtFullScale = 0.001;                  // share of a fight's samples
constexpr double phoneLow = 500, phoneHigh = 9000;         // Hz, what a phone's speaker gives back
constexpr const char* blast = "sound 16";

// What may be heard in one turn: seconds after its begin, how many at once, rounds.
struct Beat {
    // Beats of a turn stand in order of time, because fight only plays forward; several may share
    // one moment.
    double at;
    const char* name;
    int together = 1, rounds = 1;
};
struct Turn {
    const char* name;
    const char* music;
    std::vector<Beat> beats;
    bool isQuiet = false;  // never louder than the first, in which a shell strikes
};
// The shell has to stay first: fight takes its loudness as the measure for the quiet turns after
// it.
const std::vector<Turn> turns = {
    {"one shell that strikes",
     "Music 9",
     {{0, "sound 26"},
      {1.5, "sound 20", 1, 2},
      {4, "sound 17"},
      {6, "sound 14"},
      {7.5, blast},
      {7.5, "sound 15"},
      {7.5, "sound 18"}}},
    {"three shells that strike three ants",
     "Music 6",
     {{0, "sound 17"}, {1, "sound 14"}, {2, blast, 3}, {2, "sound 15", 9}, {2, "sound 18", 3}, {2.8, "sound 19", 3}}},
    // A stage's monsters set out together, a moment apart (game/monsters/monsterbass.cpp).
    {"five monsters that crawl",
     "Music 11",
     {{0, "sound 31", 1, 4},
      {0.07, "sound 31", 1, 4},
      {0.14, "sound 31", 1, 4},
      {0.21, "sound 31", 1, 4},
      {0.28, "sound 31", 1, 4}},
     true},
    {"three guards and two assassins",
     "Music 14",
     {{0, "Zhizhucike_move", 1, 6},
      {0.07, "Zhizhucike_move", 1, 6},
      {0.14, "Zhizhushouwei_move", 1, 4},
      {0.21, "Zhizhushouwei_move", 1, 4},
      {0.28, "Zhizhushouwei_move", 1, 4}},
     true},
    {"anger",
     "Music 15",
     {{0, "sound 17"}, {0.5, "sound 23"}, {4, "sound 24"}, {5.2, blast}, {5.2, "sound 15", 3}, {5.2, "sound 18", 3}}},
};

// ---- how loud something is

// A filter of second order.
class Filter {
  public:
    Filter(std::array<double, 3> above, std::array<double, 3> below) {
        // Everything is divided by below[0], so a_[0] is 1 and the step below can do without it.
        for (int i = 0; i < 3; ++i) b_[i] = above[i] / below[0], a_[i] = below[i] / below[0];
    }
    static Filter highpass(double hertz) {
        // The tangent bends the corner so that it lies at the wanted frequency in spite of the
        // sampling; the factor of root two keeps the passage there free of a hump. At 0 Hz the
        // upper row sums to 1 - 2 + 1 = 0, so a constant offset is taken out.
        const double k = std::tan(std::numbers::pi * hertz / Mixer::rate), q = std::numbers::sqrt2 * k;
        return {{1, -2, 1}, {1 + q + k * k, 2 * (k * k - 1), 1 - q + k * k}};
    }
    static Filter lowpass(double hertz) {
        const double k = std::tan(std::numbers::pi * hertz / Mixer::rate), q = std::numbers::sqrt2 * k;
        // The mirror of the highpass: at 0 Hz both rows sum to 4 k², so low tones pass unchanged,
        // while at half the rate the upper one gives k² - 2 k² + k² = 0.
        return {{k * k, 2 * k * k, k * k}, {1 + q + k * k, 2 * (k * k - 1), 1 - q + k * k}};
    }
    double operator()(double x) {
        const double y = b_[0] * x + s_[0];
        // The right side is worked out before s_ changes, so s_[1] in it is still the old value.
        // Since a filter remembers the samples before, it serves one channel only, fed in order.
        s_ = {b_[1] * x - a_[1] * y + s_[1], b_[2] * x - a_[2] * y};
        return y;
    }

  private:
    std::array<double, 3> b_{}, a_{};
    std::array<double, 2> s_{};
};

// As ears weigh it (ITU-R BS.1770).
std::vector<Filter> ears() {
    // Decibels to a factor: 10^(4 / 20) is about 1.585. The head filter leaves the lowest tones as
    // they are and raises the highest by this. The coefficients are worked out from the mixer's
    // rate, so the weighing fits whatever rate that is.
    const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
    double k = std::tan(std::numbers::pi * 1681.974450955533 / Mixer::rate), q = k / 0.7071752369554196;
    const Filter head{{high + band * q + k * k, 2 * (k * k - high), high - band * q + k * k},
                      {1 + q + k * k, 2 * (k * k - 1), 1 - q + k * k}};
    // k and q are used again for the second filter, which takes out the lowest tones; head already
    // holds its own numbers.
    k = std::tan(std::numbers::pi * 38.13547087602444 / Mixer::rate), q = k / 0.5003270373238773;
    return {head, {{1, -2, 1}, {1 + q + k * k, 2 * (k * k - 1), 1 - q + k * k}}};
}

struct Loudness {
    double whole, loudest;  // LUFS: of the piece without its pauses, of its loudest 0.4 s
};

Loudness loudness(const std::vector<float>& sound, bool onPhone = false) {
    constexpr int hop = Mixer::rate / 100, block = 40;  // a block is 40 hops long
    // One block of silence lies before the sound and at least one after it, so even a sound
    // shorter than 0.4 s fills blocks. One of 0.1 s covers 10 of 40 hops, and so counts about 6 dB
    // below its level while it sounds.
    std::vector<double> power(sound.size() / 2 / hop + 2 * block);
    for (int side = 0; side < 2; ++side) {
        // New filters for each side, or the left one's memory would leak into the right.
        std::vector<Filter> chain = ears();
        if (onPhone) chain.insert(chain.end(), {Filter::highpass(phoneLow), Filter::lowpass(phoneHigh)});
        for (std::size_t i = 0; i < sound.size() / 2; ++i) {
            double x = sound[2 * i + side];
            for (Filter& filter : chain) x = filter(x);
            // Gathers the mean square of each hop; the two sides are added, not averaged.
            power[block + i / hop] += x * x / hop;
        }
    }
    // The tiny addend keeps the logarithm finite: pure silence gives about -120.7.
    const auto level = [](double mean) { return -0.691 + 10 * std::log10(mean + 1e-12); };
    std::vector<double> blocks;
    double loudest = 0;
    // The loudest block is sought at every hop, so a short blast can't fall between two blocks.
    // For the whole only each tenth start is kept, which makes blocks 0.1 s apart.
    for (std::size_t i = 0; i + block <= power.size(); ++i) {
        double sum = 0;
        for (int j = 0; j < block; ++j) sum += power[i + j] / block;
        loudest = std::max(loudest, sum);
        if (i % 10 == 0) blocks.push_back(sum);
    }
    // Averages the powers of the blocks above the gate, not their decibels. If none is above it,
    // the sum of 0 is divided by 1 and comes out as silence.
    const auto meanAbove = [&](double gate) {
        double sum = 0;
        int count = 0;
        for (double one : blocks) {
            if (level(one) > gate) sum += one, ++count;
        }
        return level(sum / std::max(count, 1));
    };
    // Gated twice: blocks over -70 give a first mean, and those within 10 of it or louder give the
    // result. With a first mean of -20, a pause at -45 is left out.
    return {meanAbove(meanAbove(-70) - 10), level(loudest)};
}

// ---- playing

void fault(const std::string& name, const char* what, double measured) {
    // Only prints, and the measuring goes on. The exit code doesn't tell of faults, so whoever
    // runs this has to look for the lines that begin with "! ".
    std::printf("! %s: %s (%.4g)\n", name.c_str(), what, measured);
}

// Takes the mixer of the current client when it is made, so a client and its scope must be there
// first and must outlive it.
class Stage {
  public:
    explicit Stage(std::filesystem::path folder) : folder_(std::move(folder)) {}

    Ref<Sound> sound(const std::string& name) {
        // A reference into the map, so the decoded sound is kept for the next call. A failed one
        // stays null, and is tried and reported again if asked for.
        Ref<Sound>& found = sounds_[name];
        if (found) return found;
        std::ostringstream bytes;
        bytes << std::ifstream(folder_ / (name + ".ogg"), std::ios::binary).rdbuf();
        found = Sound::decode(bytes.str(), name);
        if (!found) fault(name, "is missing or damaged", 0);
        return found;
    }
    void play(const std::string& name, int rounds, double volume) { mixer_.play(sound(name), rounds, volume); }
    std::vector<float> hear(double seconds) {
        // Counts floats, two for each moment, while render is told moments: 3000 floats are asked
        // for as 1024 and then 476. Sounds still playing go on in the next call where this one
        // stopped.
        std::vector<float> out(2 * static_cast<std::size_t>(seconds * Mixer::rate));
        constexpr std::size_t piece = 2048;  // as devices ask for it
        for (std::size_t at = 0; at < out.size(); at += piece) {
            mixer_.render(out.data() + at, static_cast<int>(std::min(piece, out.size() - at) / 2));
        }
        return out;
    }

  private:
    std::filesystem::path folder_;
    std::map<std::string, Ref<Sound>> sounds_;
    Mixer& mixer_ = Client::current().use<Mixer>(Mixer::makeSilent());
};

bool isMusic(std::string_view name) { return name.starts_with("Music ") || name == "bgGame" || name == "RiteMusic"; }

// Steps may lie a little below the music, where other effects have to stand out from it.
bool isSteps(std::string_view name) { return name == "sound 20" || name == "sound 31" || name.ends_with("_move"); }

// Each by itself, at the volume at which the game plays it.
void single(const std::filesystem::path& folder) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(folder)) names.push_back(file.path().stem().string());
    std::sort(names.begin(), names.end());
    // Music goes first, each group still in order of name, because the effects are held against
    // the mean of all music, which must be complete by then.
    std::stable_partition(names.begin(), names.end(), isMusic);
    std::vector<double> music;
    std::map<std::string, double> onPhone;
    for (const std::string& name : names) {
        // A client of its own for each sound, so nothing of the one before is still in the mixer.
        Client client;
        Client::Scope here(client);
        Stage stage(folder);
        const Ref<Sound> sound = stage.sound(name);
        if (!sound) continue;
        stage.play(name, 1, isMusic(name) ? 1 : SoundManager::effectStart);
        const std::vector<float> heard = stage.hear(sound->seconds());
        const Loudness all = loudness(heard);
        if (isMusic(name)) {
            music.push_back(all.whole);
            std::printf("%-22s %6.1f LUFS\n", name.c_str(), all.whole);
            if (all.whole < quietestMusic) fault(name, "is too quiet beside other music", all.whole);
            if (all.whole > loudestMusic) fault(name, "is too loud beside other music", all.whole);
            continue;
        }
        // With music at -23 and -21 the usual level is -22. An effect whose loudest 0.4 s reach
        // -12 is 10 dB above, within the bounds of 6 and 14; steps at -24 are 2 dB below and still
        // pass.
        const double usual = std::accumulate(music.begin(), music.end(), 0.0) / static_cast<double>(music.size());
        const double above = all.loudest - usual;
        onPhone[name] = loudness(heard, true).loudest;
        std::printf("%-22s %+6.1f dB above music, %6.1f LUFS on a phone\n", name.c_str(), above, onPhone[name]);
        if (above < (isSteps(name) ? leastOfSteps : leastAbove)) fault(name, "is lost in the music", above);
        if (above > mostAbove) fault(name, "drowns the music", above);
    }
    // Waits until all are measured, as sounds whose names sort before the blast's come when its
    // level isn't known yet.
    for (const auto& [name, level] : onPhone) {
        if (level > onPhone[blast]) fault(name, "is louder on a phone than a blast", level - onPhone[blast]);
    }
}

// Whole turns, with all that is heard at once.
void fight(const std::filesystem::path& folder) {
    double ofBlast = 0;
    for (const Turn& turn : turns) {
        Client client;
        Client::Scope here(client);
        Stage stage(folder);
        // The music has no last round, so it lies under the whole turn, including the seconds
        // after the last beat.
        stage.play(turn.music, endless, 1);
        std::vector<float> heard;
        double now = 0;
        // Plays on to a moment and keeps what was heard. Beats at the same time ask for 0 s, which
        // adds nothing, so their sounds start together.
        const auto until = [&](double then) {
            const std::vector<float> more = stage.hear(then - now);
            heard.insert(heard.end(), more.begin(), more.end());
            now = then;
        };
        for (const Beat& beat : turn.beats) {
            until(beat.at);
            for (int i = 0; i < beat.together; ++i) stage.play(beat.name, beat.rounds, SoundManager::effectStart);
        }
        // Four more seconds, so that the ends of the last sounds are judged too.
        until(now + 4);
        // Each side's samples count singly, in the number and in the whole. The bound of 0.001 is
        // 0.1 % in the printed line.
        const auto full = std::count_if(heard.begin(), heard.end(), [](float x) { return std::abs(x) > 0.999f; });
        const double share = static_cast<double>(full) / static_cast<double>(heard.size());
        const double loudest = loudness(heard).loudest;
        if (&turn == &turns.front()) ofBlast = loudest;
        std::printf("%-40s %.3f %% at full scale, %6.1f LUFS at its loudest\n", turn.name, share * 100, loudest);
        if (share > mostAtFullScale) fault(turn.name, "breaks at full scale", share);
        if (turn.isQuiet && loudest > ofBlast) fault(turn.name, "is louder than a blast", loudest - ofBlast);
    }
}

}  // namespace
}  // namespace solvane

int main(int count, char** words) {
    // Wrong use gives 2 and prints nothing.
    if (count != 2) return 2;
    solvane::single(words[1]);
    solvane::fight(words[1]);
}
