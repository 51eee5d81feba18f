// evening FOLDER: plays the first evening by itself, off screen, and leaves a picture of every screen in the folder.
#include <cstdio>
#include <exception>

#include "scenarios/road.h"

using namespace solvane;

int main(int argc, char** argv) try {
    if (argc != 2) {
        std::fputs("evening FOLDER\n", stderr);
        return 1;
    }
    Evening evening("evening", {.pictures = argv[1]});
    evening.start();
    evening.learn("Bimo");
    evening.openRoom();
    evening.fightRobot();
    evening.leaveRoom();
    std::printf("Pictures are in %s\n", argv[1]);
    return 0;
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
