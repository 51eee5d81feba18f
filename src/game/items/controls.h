// What shop, bag and forge are all made of.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/data/goodslist.h"
#include "game/ui/rows.h"

namespace solvane {

// An item of the bag as it is now; none when it has left.
GoodsList::Item itemInBag(int onlyID);

// A grey control takes no touches. Nothing for none.
void setGrey(Node* control, bool grey = true);

// Writes gold and paid coins into these two texts of a view, now and whenever they change.
void followBalances(const Parts& view, const std::string& gold, const std::string& paidCoins);

// A group of a view's layout; an empty one in its place when it is missing.
Group& groupOf(const Parts& view, std::string_view name);

// Buttons of a view, of which the chosen one looks pressed; at first the first.
class Choice : public Owner {
  public:
    // `tapped` follows every tap, after the choice has moved; with true when it has.
    void wrap(const Parts& view, const std::string& name, Callback<bool> tapped);  // NAME0, NAME1 …
    void wrap(const Group& view, const std::vector<std::string>& names, Callback<bool> tapped);
    int chosen() const { return chosen_; }
    void choose(int index);
    Button* button(int index) const;  // none when there is no such

  private:
    struct Member {
        Ref<Button> button;
        Ref<Texture> atRest;
    };
    std::vector<Member> members_;
    int chosen_ = 0;
};

}  // namespace solvane
