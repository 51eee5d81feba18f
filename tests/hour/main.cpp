// Two clients fight each other for an hour of game time, fight after fight in the same room. Ends with an error when
// something goes wrong or memory grows. Started by ./test --hour; another length in minutes may follow.
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "scenarios/duellists.h"

using namespace solvane;

namespace {

double megabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == "VmRSS:" && status >> word) return std::atof(word.c_str()) / 1024;
    }
    return 0;
}

// Whoever is on turn fires at the other, until one is dead. Returns the number of shots.
int fight(Duellists& town) {
    const int seats[] = {town.world(town.bimo).localController()->siteID(),
                         town.world(town.joko).localController()->siteID()};
    int shots = 0, missed = 0, lastHp[] = {0, 0};
    while (town.isOn(town.bimo, "BATTLEFIELD") && town.isOn(town.joko, "BATTLEFIELD")) {
        for (int i : {0, 1}) {
            Evening& shooter = *town.both[i];
            town.as(shooter, [&] {
                GameWorld& world = town.world(shooter);
                ICharacterCtrl* other = world.scene().controllerOf(seats[1 - i]);
                if (!world.localController()->isCtrl() || !other || other->hp() <= 0) return;
                missed = other->hp() == lastHp[i] ? missed + 1 : 0;
                lastHp[i] = other->hp();
                // Whoever misses tries another place and another way over the walls of the pits that a fight digs.
                const char* const deeds[] = {"upBtn", i == 0 ? "rightBtn" : "leftBtn", "downBtn",
                                             i == 0 ? "leftBtn" : "rightBtn"};
                if (shots < 2 || missed > 0) shooter.player.hold(deeds[missed / 2 % 4], 0.4 + 0.1 * (missed % 7));
                if (!world.localController()->isCtrl()) return;  // fell on the way
                shooter.shootAt(seats[1 - i]);
                ++shots;
            });
        }
        town.frames(10);
    }
    return shots;
}

}  // namespace

int main(int count, char** words) try {
    const double minutes = count > 1 ? std::atof(words[1]) : 60;
    Duellists town("hour");
    town.openRoom();
    auto played = [&] { return town.as(town.bimo, [] { return FrameLoop::instance().seconds() / 60; }); };
    double level = 0;
    for (int fights = 1; played() < minutes; ++fights) {
        town.startFight();
        const int shots = fight(town);
        town.wait("the room", [&] { return town.isOn(town.bimo, "BTROOM") && town.isOn(town.joko, "BTROOM"); });
        town.frames(60);
        std::printf("%5.1f min: fight %d, %d shots, %.0f MB\n", played(), fights, shots, megabytes());
        std::fflush(stdout);
        if (fights == 3) level = megabytes();  // all that is loaded once has been
    }
    if (level > 0 && megabytes() > level * 1.1) {
        std::printf("memory has grown from %.0f to %.0f MB\n", level, megabytes());
        return 1;
    }
} catch (const std::exception& fault) {
    std::printf("%s\n", fault.what());
    return 1;
}
