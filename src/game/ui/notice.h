// The operator's announcement over the hall, asked for once in a run.
#pragma once
#include <string>

#include "game/ui/hooks.h"
#include "game/ui/popup.h"

namespace solvane {

class KestuScrollText;

class GameNotice : public PopUp {
  public:
    GameNotice();
    // Opens the notice of this run; asks the gateway for it first when there is none yet. Without a text nothing opens.
    // In the hall the reply must be a success, too.
    static void show(bool inHall = false);
    static const std::string& content();

  private:
    static void showNoticeContent();
    void opened() override;
    void leaving() override;
    KestuScrollText* text_;
};

}  // namespace solvane
