// The operator's announcement over the hall, asked for once in a run.
#pragma once
#include <string>

#include "game/ui/hooks.h"
#include "game/ui/popup.h"

namespace solvane {

class DragText;

class GameNotice : public PopUp {
  public:
    GameNotice();
    // Opens the notice of this run; asks the gateway for it first when there is none yet. Without a text nothing opens.
    // In the hall the reply must be a success, too.
    static void show(bool inHall = false);
    static const std::string& content();

  private:
    void opened() override;
    void leaving() override;
    DragText* text_;
};

}  // namespace solvane
