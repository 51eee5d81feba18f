// The edition's activity page over the game, which does what the page commands (pagecommand.h).
#pragma once
#include <string>

#include "game/ui/webdlg.h"

namespace solvane {

struct LocationChange;
struct PageCommand;

class ActivityWebDlg : public WebDlg {
  public:
    ActivityWebDlg();
    void open();  // without a browser the player is told, and the dialog ends

  private:
    void follow(LocationChange& change, const std::string& from);
    bool run(const PageCommand& command);

    // Like run(), these return false when the command makes no sense, and have done nothing then.
    bool gotoScreen(const std::string& screenId);
    bool openMenu(const std::string& menu);
    static bool updateRole(const std::string& data);
};

}  // namespace solvane
