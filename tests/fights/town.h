// Four people in one town whose clients live on from fight to fight.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/ui/screenfiles.h"
#include "scenarios/company.h"

namespace solvane::fights {

enum Kind { duel, twoAgainstTwo, besideRobots, boss };

class Town {
  public:
    Town();
    ~Town();
    void begin(unsigned seed);  // an evening that follows from its seed alone

    static const std::string& nameOf(std::size_t who);
    void hangUp(std::size_t who);  // the line of his fight breaks
    Company people;

    // What happens to an answer of the fight's server on its way.
    std::function<std::optional<standin::Fault>()> line;

    std::vector<std::size_t> together;  // who has come back to one room from the last fight of the evening
    int stage = 0;                      // of a team: spider, the same for heroes, butterfly, the same for heroes

  private:
    // Pictures that every fight shows are loaded once.
    struct Cupboard : Owner {
        Cupboard() {
            FrameLoop::instance().beforeDrawing.add(this, [this] { files.takeOver(); });
        }
        ScreenFiles files;
    };
    std::vector<std::unique_ptr<Cupboard>> cupboards_;
    std::map<std::uint32_t, standin::Account> first_;  // as they were before their first fight
};

struct Tally {
    std::map<std::string, int> counts;  // of fights and of what has befallen them
    void add(const Tally& other);
    void print() const;
};

}  // namespace solvane::fights
