// A boss neither walks nor chooses: before each turn its world gives it a target and a skill.
#pragma once
#include <optional>
#include <vector>

#include "game/monsters/bosses.h"
#include "game/monsters/imonsterctrl.h"

namespace solvane {

class BossCtrl : public IMonsterCtrl {
  public:
    static Ref<BossCtrl> create(MonsterSide& side, const Ref<BossMonster>& body, int seat);  // of its species

    // For its next attacks. With a number that isn't one of its skills (as at first) its turn ends without any.
    void setAttackSkill(int skill) { skill_ = skill; }
    int currentSkill() const { return skill_; }

  protected:
    using Skills = std::vector<std::string_view>;  // the animation of each
    BossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat, Skills skills, int barBelow = 2);

    void turnBegun() override;
    void actionRun() override { wantAttack(); }
    void attack() override { monster().setStatus(attackState()); }
    void dizzyAction() override { show(DIZZY); }
    std::string_view attackState() const { return attackState_; }

  private:
    Skills skills_;
    int skill_ = -1;
    std::string_view attackState_;  // of this turn
};

// The spider. attackSignal calls its skills "hangcall", "hangbite" …: a flash ends in a bite, for which it jumps to its
// target, and afterwards back to where it was.
class ZhunHuangBossCtrl : public BossCtrl {
  public:
    enum State { INIT, HANG, LAND, WILD };
    enum Skill { hangCall, hangFlash, hangFire, hangBuff, landImpale, landFlash, wildFlash, wildImpale };
    ZhunHuangBossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat);

    State currentState() const { return state_; }
    // Takes the state that its health calls for: above 0.7, 0.4, 0.3 and 0 of it. It runs wild only in a hero copy, and
    // turns red then. Returns the share above which it stays so. Moving it is the world's business.
    double getHpPercentage();
    void flashAndKill();  // for its body, in the middle of a flash
    void comeHome() override;

    Signal<> summonSignal;  // a second into "hangcall": the world brings the helpers

  protected:
    void attack() override;
    void attackLanded(const std::string& status) override;
    void standAction() override { show(mood() + std::string(STAND)); }
    void dizzyAction() override { monster().setStatus(mood() + std::string(DIZZY)); }

  private:
    std::string mood() const { return state_ == WILD ? "wild" : state_ == LAND ? "land" : "hang"; }
    void turnRed();

    State state_ = INIT;
    bool isRed_ = false;
    std::optional<Point> home_;  // while it is away for a bite
};

// The butterfly queen. attackSignal calls her shot "attack", her star rain and her tornado "skill0".
class LeienBossCtrl : public BossCtrl {
  public:
    static constexpr int NORMALSKILL = 0, STAR_RAIN = 1, TORNADO = 2;
    LeienBossCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat);

    // Where she appears before her next attacks. With a 0 in it she stays where she is.
    void setPosition(Point spot) { spot_ = spot; }

  protected:
    void attack() override;

  private:
    Point spot_;
};

// The scorpion. Skills 0 to 2: "attack0", "attack1", "attack2".
class ScorpionKindCtrl : public BossCtrl {
  public:
    static constexpr std::string_view NORMAL_ATTACK = "attack0", SHADOW_ATTACK = "attack1", TAIL_ATTACK = "attack2";
    ScorpionKindCtrl(MonsterSide& side, const Ref<BossMonster>& body, int seat);

  protected:
    void attack() override;
};

}  // namespace solvane
