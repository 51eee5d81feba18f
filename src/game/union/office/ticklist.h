// Players in a list, each with a tick box.
#pragma once
#include <string>
#include <vector>

#include "game/union/common/unionrow.h"

namespace solvane {

class UnionManagerCheckBox;

class TickList : public Owner {
  public:
    struct Entry {
        std::uint32_t uid = 0;
        std::string name;
        int level = 0, power = 0;
    };
    enum class Choice {
        one,     // a tick takes the other away, and stays
        several  // with a box for all of them
    };

    // Takes the places "listPos" and, for several, "allPos" of the view.
    void build(const Parts& view, Choice choice);
    void show(std::vector<Entry> entries);  // whose ticks stay
    void remove(const std::vector<std::uint32_t>& uids);

    const std::vector<std::uint32_t>& selection() const { return selection_; }  // in the order of ticking
    std::string nameOf(std::uint32_t uid) const;

  private:
    class Row;
    void tick(std::uint32_t uid, bool on);
    void tickAll();

    Choice choice_ = Choice::several;
    std::vector<Entry> entries_;
    std::vector<std::uint32_t> selection_;
    PlacedList* list_ = nullptr;
    UnionManagerCheckBox* all_ = nullptr;
};

}  // namespace solvane
