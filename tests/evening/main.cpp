// evening FOLDER [WIDTHxHEIGHT [SIGHT…]]: plays by itself, off screen, from the first lesson through every feature,
// and leaves a picture of every screen and dialog in the folder. With names of sights that are reached from the hall,
// it goes straight to these. EDITION in the environment chooses the edition.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "tour.h"

using namespace solvane;

namespace {

class Photographer : public Tour {
  public:
    using Tour::Tour;

  private:
    void look(const Sight& sight) override { player_.picture(std::to_string(++taken_) + "-" + sight.name); }
    int taken_ = 100;  // so that the files stand in the order of the walk
};

void playFirstEvening(Evening& evening) {
    evening.learn("Bimo");
    evening.openRoom();
    evening.fightRobot();
    evening.leaveRoom();
}

}  // namespace

int main(int argc, char** argv) try {
    Player::Options options;
    if (argc < 2 || (argc > 2 && std::sscanf(argv[2], "%dx%d", &options.width, &options.height) != 2)) {
        std::fputs("evening FOLDER [WIDTHxHEIGHT [SIGHT…]]\n", stderr);
        return 1;
    }
    options.pictures = argv[1];
    const std::vector<std::string> chosen(argv + std::min(argc, 3), argv + argc);
    const int edition = std::getenv("EDITION") ? std::atoi(std::getenv("EDITION")) : 3;

    Evening evening("evening", options, edition);
    evening.start();
    chosen.empty() ? playFirstEvening(evening) : evening.enter("Bimo");

    Photographer tour(evening);
    tour.comeBackGrown();
    std::vector<Sight> sights = allSights();
    if (!chosen.empty())
        std::erase_if(sights, [&](const Sight& sight) { return !std::ranges::count(chosen, sight.name); });
    if (sights.size() < chosen.size()) throw std::runtime_error("not all of these are reached from the hall");
    tour.walk(sights);
    std::printf("Pictures are in %s\n", argv[1]);
    return 0;
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
