// What keeps touches away from the screen below.
#pragma once
#include <vector>

#include "game/ui/basedlg.h"
#include "platform/client.h"

namespace solvane {

// An invisible sheet over the whole stage, on or off.
class DisableAll {
  public:
    static DisableAll& instance() { return Client::of<DisableAll>(); }
    DisableAll();
    bool enabled() const { return blocker_->parent() != nullptr; }
    void setEnabled(bool enabled);

  private:
    Ref<Quad> blocker_;
};

// Of several controls on one spot shows this one. Where another stood it takes no touch for half a second: the second
// half of a double click was meant for the other.
void showOneOf(const std::vector<Node*>& onOneSpot, Node* shown);

// Touches where the control lies now, in a parent: they are meant for what was seen there before. What it lies in still
// scrolls. Returns the sheet that takes them.
Node* ignoreTouches(const Node& on, double seconds);

// "Loading" over everything while requests are under way: one show() for each request, one hide() for its answer, with
// what show() has returned: a request from before a reset() takes nothing away from later ones.
class LoadData : public BaseDlg {
  public:
    static int show();
    static void hide(int shown);
    // Until the player is back from the payment kit that has just been called, or 8 s when it shows no screen of its
    // own: a tap before that would pay again.
    static void showForKit();
    static void reset();  // whatever is still outstanding
    static bool isUp();

    LoadData();
};

}  // namespace solvane
