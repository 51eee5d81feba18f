// What keeps touches away from the screen below.
#pragma once
#include "game/ui/basedlg.h"
#include "platform/client.h"

namespace solvane {

// An invisible sheet over the whole stage, on or off.
class DisableAll {
  public:
    static DisableAll& instance() { return Client::of<DisableAll>(); }
    bool enabled() const { return blocker_->parent() != nullptr; }
    void setEnabled(bool enabled);

  private:
    Ref<Quad> blocker_ = transparentSheet();
    static Ref<Quad> transparentSheet();
};

// "Loading" over everything while requests are under way: one show() for each request, one hide() for its answer.
class LoadData : public BaseDlg {
  public:
    static void show();
    static void hide();
    static void reset();  // whatever is still outstanding
    static bool isUp();

    LoadData();
};

}  // namespace solvane
