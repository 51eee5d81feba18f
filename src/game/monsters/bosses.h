// The bodies of the three bosses: what each of their attacks throws or conjures, and when it is over.
#pragma once
#include "game/monsters/monsterbass.h"

namespace solvane {

class BossMonster : public MonsterBass {
  protected:
    using MonsterBass::MonsterBass;
    // A figure that plays on the target, `beside` its feet; `width` 0: at its own size.
    void useArmatureBullet(std::string_view figure, Point beside = {}, double width = 0);
};

class ZhunHuangBoss : public BossMonster {
  public:
    ZhunHuangBoss(const Ref<Group>& armature, const MonsterData& data) : BossMonster(armature, data, false) {}
    void setStatus(std::string_view status) override;

  protected:
    std::string_view soundOf(std::string_view status) const override;
    void onAnimationComplete() override;

  private:
    void stab();
};

class LeienBoss : public BossMonster {
  public:
    static constexpr std::string_view SKILL = "skill0";
    LeienBoss(const Ref<Group>& armature, const MonsterData& data) : BossMonster(armature, data, false) {}
    void setStatus(std::string_view status) override;

  protected:
    void onAnimationComplete() override;

  private:
    bool isAttack() const;
};

// Its attack is over with its blow or with its animation, whichever comes first.
class ScorpionKind : public BossMonster {
  public:
    ScorpionKind(const Ref<Group>& armature, const MonsterData& data) : BossMonster(armature, data, true) {}
    void setStatus(std::string_view status) override;
};

}  // namespace solvane
