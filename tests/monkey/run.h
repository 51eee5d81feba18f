// Two monkeys in one town: a veteran with coins, VIP and a union, and a player of a lower level. The seed decides all,
// also the edition and who plays on a phone.
//
// They play in rounds of some minutes, in changing weather. After each the line is good, and each must find back to a
// working hall within two minutes. There, at rest, whatever the player owns must be the server's, and neither callbacks
// nor memory may have grown. At no time may a handler throw, or anything
// but the line be logged as an error.
#pragma once
#include <deque>
#include <map>
#include <set>

#include "monkey/audit.h"
#include "monkey/coverage.h"
#include "monkey/errands.h"
#include "monkey/monkey.h"
#include "monkey/weather.h"
#include "scenarios/company.h"

namespace solvane::monkey {

class Run {
  public:
    Run(unsigned seed, Coverage& coverage);
    // At least so long, to the end of a round. Throws what it finds.
    void play(double minutes);
    double minutes() const { return frames_ / (60.0 * framesPerSecond); }
    void tellEnd();  // prints the seed and the last deeds, and leaves a picture of each client

  private:
    struct Seat {
        std::string ant;
        Monkey monkey;
        std::optional<Holdings> first;
        std::string balances;
        bool sawNews = false;
    };
    void seat(std::size_t who);
    void furnish(std::size_t who);
    void stockUp(standin::Stage& stage, standin::Account& account);
    void see(Seat& seat, const Sight& sight);

    void roam();
    void tire();
    void goHome();
    void rest();
    bool isLate();
    void audit(std::size_t who);
    void logOut(std::size_t who);

    void seconds(int n);
    void frame(std::size_t who);
    void noteBalances(Seat& seat);
    void note(const std::string& who, const std::string& deed);

    unsigned seed_;
    Dice dice_;
    Coverage& coverage_;
    int edition_;  // of every fourth seed 1, which sells coins in its own way and asks for the age
    Company people_;
    std::deque<std::string> lastDeeds_;
    Weather weather_;  // notes deeds until it ends
    std::vector<Seat> seats_;
    std::vector<Outing> outings_;               // that haven't had their turn
    std::map<std::string, std::string> tiles_;  // goods of the veteran, as errands name them → as the bag does
    MemoryWatch memory_;
    std::set<std::type_index> kindsSeen_;
    int frames_ = 0, deeds_ = 0;
};

}  // namespace solvane::monkey
