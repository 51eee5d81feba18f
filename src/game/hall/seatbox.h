// One seat of a battle room: who sits there, or who might come.
#pragma once
#include "game/battle/character.h"
#include "game/battlefield/numbers.h"
#include "game/data/playerdata.h"
#include "game/ui/paced.h"
#include "game/ui/views.h"
#include "game/ui/vipbadges.h"
#include "game/ui/widgets.h"

namespace solvane {

// Ants that pass by while the server looks for opponents.
class MatchingAni : public Group {
  public:
    explicit MatchingAni(const Rect& window);
    void start();
    void stop();

  private:
    void step();
    Ref<Picture> first_, second_;  // one below the other
};

class BtRoomPlayerBox : public UIExportSprite {
  public:
    explicit BtRoomPlayerBox(int team);
    void setBoxByDisplayObject(const Node& seat);  // as wide as the room's layout wants it
    int team() const { return team_; }

    void updateByData(const Ref<PlayerData>& player);              // sits down, or has changed
    void clear();                                                  // has left
    const Ref<PlayerData>& playerData() const { return player_; }  // none on an empty seat

    bool isReady() const { return isReady_; }
    void setReady(bool ready);
    void setRoomOwner(bool owner);

    void startMatchingAni();
    void stopMatchingAni();

    void setLoadingRatio(double share);  // 0 … 1, of the map
    void hideLoading() { loading_->setVisible(false); }

  private:
    void addWaitingPicture();
    void addLoading();
    void showPlayer();  // ant and VIP level
    void dropFigure();
    void askVipLevel();

    int team_;
    bool isReady_ = false;
    Ref<PlayerData> player_;
    Paced<BtRoomPlayerBox> showPlayer_{this, &BtRoomPlayerBox::showPlayer};
    Ref<Character> figure_;
    Ref<Picture> waiting_;
    Ref<MatchingAni> matching_;  // made when it is wanted first
    Ref<Group> loading_;
    Ref<Gauge> bar_;
    Ref<NumberView> percent_;
    Ref<VipButton> vip_;
};

}  // namespace solvane
