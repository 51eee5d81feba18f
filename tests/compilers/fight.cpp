// What two clients must agree on to the last bit: numbers, shared draws, flights and craters. Prints it, so that the
// builds of several compilers can be compared (run). All in one source, which compiles in a moment.
#include <cstdio>

#include "game/battle/core/flight.cpp"
#include "game/battle/core/terrain.cpp"
#include "game/shell/mathhelper.cpp"
#include "platform/base/memory.cpp"
#include "platform/base/numbers.cpp"
#include "platform/base/text.cpp"
#include "platform/client.cpp"
#include "platform/display/bitmap.cpp"
#include "platform/display/shape.cpp"

using namespace solvane;

static void printNumbers() {
    for (const char* text : {"12.9", "0042", "-3.7", " 1e3 ", "12a", "", "4294967295", "0.1", "1e-7"}) {
        std::printf("%s: %d %s\n", text, toInt(text), numberText(toReal(text)).c_str());
    }
    for (double real : {180 * 1.4, 1000 * 0.6 * 0.5, 0.999 * 100, 0.29 * 100, 2500 / 1000.0, -1200.25, 1e300}) {
        std::printf("%s: %d %d %s\n", numberText(real).c_str(), cutToInt(real), half(real),
                    numberText(std::floor(std::pow(1.1, std::fmod(real, 10)) * 100 - 100)).c_str());
    }
    for (int seed : {1, 4, 12345, -7}) {
        SeededRandom random;
        random.setNext(seed);
        std::printf("seed %d:", seed);
        for (int i = 0; i < 40; ++i) std::printf(" %d", i % 4 < 2 ? random.draw(0, 3) : random.draw(4, 7));
        std::printf("\n");
    }
}

// A long fight: each shell flies until it strikes, and leaves a crater.
static void printFight() {
    constexpr int width = 1800, height = 900;
    PixelBitmap hills(width, height, 0, 255);
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < 500 + x % 300 / 3; ++y) hills.data()[4 * (y * width + x) + 3] = 0;
    }
    Terrain map(hills);
    const Shape hole = PixelBitmap::circle(200), shell = PixelBitmap::circle(30);
    SeededRandom random;
    random.setNext(4);
    for (int shot = 0; shot < 300; ++shot) {
        const Point from{double(random.draw(0, width)), double(random.draw(100, 480))};
        const int aim = random.draw(-20, 200);  // one after the other: arguments may be worked out in any order
        Flight flight({}, from, aim, random.draw(5, 60) * 1.01, 60);
        while (!flight.leftMap(map) && !(flight.armed() && flight.hitsGround(shell, map))) flight.step();
        const double angle = flight.pathAngle();
        if (!flight.leftMap(map)) {
            flight.settle(map);
            map.slotting(hole, random.draw(20, 60), flight.at);
        }
        if (shot % 20 == 0) std::printf("shell %d: %a, %a, %a\n", shot, flight.at.x, flight.at.y, angle);
    }
    std::printf("ground: %llx\n", static_cast<unsigned long long>(map.hash()));
}

int main() {
    printNumbers();
    printFight();
}
