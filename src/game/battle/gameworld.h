// The screen of a fight. It has no turns of its own: worlds derive from it, say whose turn it is and add the other
// combatants.
//
// A world starts itself in initialize(): init(), buildWorld(), addSelfToWorld(), then its own.
#pragma once
#include <memory>

#include "game/battle/aimarc.h"
#include "game/battle/battlescene.h"
#include "game/battle/hurt.h"
#include "game/battle/ibtuilayer.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "platform/kit/navigator.h"

namespace solvane {

class GameWorld : public Screen, public IGameWorld {
  public:
    GameWorld();
    ~GameWorld() override;

    // ---- IGameWorld
    BattleScene& scene() override { return *scene_; }
    IBtUILayer& UILayer() override { return *hud_; }
    SelfCharacterCtrl* localController() override { return self_.get(); }
    void addHp(int seat, int amount) override;  // the local player's only
    int totalCDCount() const override { return turns_; }

    HurtRules& hurt() { return hurt_; }
    int playerReliveCount = 0;
    // A new ant and controller take the place of the local player's; `health` as for addSelfToWorld().
    void reliveSelfPlayer(Point at, int health = 0);
    void reliveSelfPlayer(int health = 0);  // where it lies; where it began, if it has fallen off the map

    void dispose() override;

  protected:
    // ---- start
    virtual void init();
    void buildWorld(int mapId);                     // its pictures are loaded
    void addSelfToWorld(Point at, int health = 0);  // its most and present health; 0 = the player's own

    // ---- what worlds override
    virtual void selfAdded(SelfCharacterCtrl& /*self*/) {}  // by addSelfToWorld(), so also by each relive
    using Control::update;
    virtual void update(double /*seconds*/) {}  // after the camera, before the drops
    virtual bool isMyCtrl() { return false; }   // the local player is on turn
    virtual void onPassBtnHandle();
    virtual void myCtrlStartInit(bool started);                     // gives the turn its action points
    virtual void slottingSignalHandle(int seat, Landing& landing);  // of the local player

    // ---- shows
    void playMyGo(Callback<> done);  // "go" slides by; then the automatic fight may begin
    void stopMyGo();                 // it goes at once, without the call
    void gameOverAnimation(bool win, Callback<> done = {});
    void showInfo(std::string_view text);  // what is left of a stage, at the upper right; "" = nothing

    bool downStart = true;  // whoever has lost the ground falls

  private:
    void frame(double seconds);
    void buildInfo();
    void onUseSkill(const SkillWish& wish);

    std::unique_ptr<BattleScene> scene_;
    Ref<Group> hudView_;
    IBtUILayer* hud_ = nullptr;
    Ref<SelfCharacterCtrl> self_;
    HurtRules hurt_{*this};
    Ref<Group> infoSprite_;
    NineSlice* infoPlate_ = nullptr;
    Ref<TextBox> infoText_;
    Ref<Picture> go_;
    Point start_;  // of the local player
    int turns_ = 0;
};

}  // namespace solvane
