// What the player has brought into the fight and can still use: skills and props, spare weapons.
#pragma once
#include <vector>

#include "game/battle/battleviews.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/data/goodslist.h"
#include "game/shell/reply.h"
#include "game/ui/waiting.h"
#include "platform/base/dispatcher.h"
#include "platform/base/owner.h"
#include "platform/base/value.h"

namespace solvane {

class UseSkillData : public RefCounted {
  public:
    explicit UseSkillData(int id) : id(id), fightGoods(GoodsList::instance().getFightDataByID(id)) {}
    int id;
    const FightGoodsData* fightGoods;  // none for an id that the catalogue lacks
    bool isEnable = true;              // false: too dear for the points that are left in this turn
    int cost() const { return fightGoods ? fightGoods->expendForce : 0; }
};

class UseSkillManager {
  public:
    using Skill = Ref<UseSkillData>;
    static UseSkillManager& instance() { return Client::of<UseSkillManager>(); }

    // The choice anew, all of it enabled. Each own turn begins so, and the room when it shows the choice.
    void initSkillState();
    const std::vector<Skill>& skillDataVector() const { return skills_; }
    void addSkillById(int id);  // for this turn
    void removeSkillByData(const Skill& skill);
    void disableAbove(int actionPoints);  // what costs more

    bool bulletType = false, limitSkillCount = false;  // in this turn, from the picker

  private:
    std::vector<Skill> skills_;
};

// "changeWeapon" carries it: the weapon that the player has picked.
struct WeaponWish {
    Ref<GoodsData> weapon;
};

class WeaponChangeManager : public Owner {
  public:
    using Weapon = Ref<GoodsData>;
    static WeaponChangeManager& instance() { return Client::of<WeaponChangeManager>(); }
    WeaponChangeManager();  // from now on "changeWeapon" changes the weapon, and "changeWeaponComplete" follows

    // Asks the gateway. When it refuses there are none, and `loaded` gets false.
    void initWeapon(const Reply<bool>& loaded = {});
    // Into a place for the next fight, and out of it; booked whoever listens then.
    void pack(const Weapon& weapon, const Reply<Value>& reply);
    void unpack(const Weapon& weapon, const Reply<Value>& reply);
    void setUsePlayer(SelfCharacterCtrl* ctrl);  // whose weapon changes; none at the end of a fight

    const std::vector<Weapon>& weaponVec() const { return weapons_; }  // at most two
    Signal<> changed;
    void resetWeaponData(std::vector<Weapon> weapons);
    void addWeaponData(const Weapon& weapon);
    void removeWeaponData(int onlyID);

  private:
    void onChangeWeapon(const Notice& notice);
    void wear(const Weapon& weapon, const Reply<bool>& done);
    void takeBack(const Weapon& old, const Weapon& chosen);
    void exchange(const Weapon& old, const Weapon& chosen);
    bool isPacked(const GoodsData& weapon) const;
    void complete(const Weapon& old, const Weapon& chosen);

    std::vector<Weapon> weapons_;
    Ref<SelfCharacterCtrl> player_;
    Waiting waiting_{"equipFail"};  // while a change is under way
};

// Both, as the fight asks for them.
class CarriedLoadout : public BattleLoadout {
  public:
    void setUsePlayer(SelfCharacterCtrl* ctrl) override {
        // A client that ends in mid-fight may have none any more.
        if (ctrl || Client::current().has<WeaponChangeManager>()) WeaponChangeManager::instance().setUsePlayer(ctrl);
    }
    void initSkillState() override { UseSkillManager::instance().initSkillState(); }
    std::vector<CarriedSkill> skills() override;
};

}  // namespace solvane
