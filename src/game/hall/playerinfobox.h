// Who the player is and what it has: in the hall's upper left corner. A tap opens the own profile.
#pragma once
#include "game/ui/views.h"

namespace solvane {

class PersonnalInfoDlg;

class PlayerInfoBox : public UIExportSprite {
  public:
    PlayerInfoBox();
    void dispose() override;

  private:
    void showHead();
    void update();
    void openProfile();
    Ref<Node> head_;
    Ref<PersonnalInfoDlg> profile_;  // made when it is wanted first, shown again afterwards
};

}  // namespace solvane
