// The seats of a team room: each is taken, free or closed.
#pragma once
#include <string>
#include <vector>

#include "game/battle/character.h"
#include "game/copies/copymodeoptions.h"
#include "game/ui/paced.h"
#include "game/ui/parts.h"

namespace solvane {

class TeamSeat : public Group, public Parts {
  public:
    explicit TeamSeat(int number);  // free
    const int number;

    void seat(const CopyRoomPlayerRecord& player);
    void clear();                               // it is free again
    void setOpen(bool open);                    // shows what closes a free seat, or what opens a closed one
    std::uint32_t mid() const { return mid_; }  // who sits there; 0 = nobody

    void dress(const std::string& wornItems);  // the player himself as he is dressed, whatever is told
    void setEnergy(int energy);
    void setOwner(bool owner) { showPart("img_owner", owner); }
    void setReady(bool ready);
    bool isReady() const { return ready_; }

  private:
    void showPlayer(bool visible);
    void showAnt();

    Paced<TeamSeat> showAnt_{this, &TeamSeat::showAnt};
    Ref<Character> ant_;
    std::uint32_t mid_ = 0;
    int sex_ = 0;
    std::string wornItems_;
    bool ready_ = false;
};

class TeamSeats {
  public:
    void build(const Parts& room);  // at its places "sprite_player0" …
    TeamSeat* at(int seat) const;   // none for a number that no seat has
    TeamSeat* own() const;          // none before the room is shown
    int playerNum() const;
    bool isAllReady() const;  // all others; so is who sits alone

    auto begin() const { return seats_.begin(); }
    auto end() const { return seats_.end(); }

  private:
    std::vector<Ref<TeamSeat>> seats_;
};

}  // namespace solvane
