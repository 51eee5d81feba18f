// The controls and boxes that lie over every fight.
#pragma once
#include <array>

#include "game/battle/ibtuilayer.h"
#include "game/battlefield/bomb.h"
#include "game/battlefield/boxes.h"
#include "game/battlefield/controls.h"
#include "game/battlefield/numbers.h"
#include "game/battlefield/talk.h"
#include "game/ui/tools.h"

namespace solvane {

class SelfCharacterCtrl;

// It builds itself when it comes onto the stage; set the world and what else it needs to know before. A world gets it
// from BattleViews::makeUILayer() and reaches what IBtUILayer doesn't offer by BtUILayer::of(world).
class BtUILayer : public Group, public Parts, public IBtUILayer {
  public:
    BtUILayer();
    static BtUILayer* of(IGameWorld& world);  // none when the world has controls of another kind

    bool copyTimeLimit = false;  // a countdown of the stage in place of that of each turn

    // ---- IBtUILayer
    void setGameWorld(IGameWorld* world) override { world_ = world; }
    void setDisable(bool disable) override;
    void setBombValue(double value) override;
    void addChar(int seat, int team, Character& ant, int allHp) override;
    void clearCharBySiteID(int seat) override;
    void updateCharHP(int seat, int hp) override;
    void updateRound(int seat) override;
    void restartMinute() override;

    // For a team of four against monsters, before anybody is added: small boxes for three mates in place of the others.
    // A tap on a box then tells its seat.
    void useTeamBoxes();
    Signal<int> aboutMeSignal;
    void addMonsterHead(int seat, int allHp, int frame);
    TimerView* timer() const { return timer_.get(); }      // of a turn, or none
    TimerMinute* minute() const { return minute_.get(); }  // of a stage, or none
    void showTopInfo(bool visible);                        // countdown, own box and "vs"
    void hideVersus();                                     // "vs", where no portrait stands on the other side
    void showReliveBtn(bool visible);
    Signal<> reliveSignal;                        // that button was tapped
    void lock();                                  // for the first lesson, whose words stand there
    void say(int seat, const std::string& text);  // a bubble near his box

    void dispose() override;

  protected:
    void onStageChanged(bool on) override;

  private:
    void build();
    void buildButtons();
    void buildTalk();
    void buildGauge();
    NewCharBox* freeBox(int seat, int team) const;
    SelfCharacterCtrl* self() const;
    void showControls(bool visible);
    bool offersAutoFight() const;
    void openPicker();
    void openSettings();
    void askAutoFight();
    void beginAutoFight();

    IGameWorld* world_ = nullptr;
    bool built_ = false, isTeam_ = false;
    std::array<Ref<NewCharBox>, 4> boxes_;
    Ref<BtControlBar> power_;
    Ref<NewDirectionControl> pad_;
    Ref<Bomb> bomb_;
    Ref<TimerView> timer_;
    Ref<TimerMinute> minute_;
    Ref<Emoticon> faces_;
    Ref<Group> settings_, picker_;
    std::array<Ref<BtChatBox>, 4> bubbles_;  // of the boxes
};

}  // namespace solvane
