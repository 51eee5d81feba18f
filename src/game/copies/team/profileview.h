// The profile of a team mate, over room or fight.
#pragma once
#include "game/hall/personnalinfodlg.h"

namespace solvane {

class ProfileView : public Owner {
  public:
    ~ProfileView() override { close(); }
    // At once with what the room knows of the player, then with what the gateway does. `befriends`: it may offer that.
    void show(Group& over, std::uint32_t uid, bool befriends = true);

  private:
    void close();
    Ref<PersonnalInfoDlg> dialog_;
};

}  // namespace solvane
