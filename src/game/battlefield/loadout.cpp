#include "game/battlefield/loadout.h"

#include <nlohmann/json.hpp>

#include "game/battle/igameworld.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/eventcenter.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "platform/base/log.h"

namespace solvane {
// ---- skills

void UseSkillManager::initSkillState() {
    skills_.clear();
    for (int id : GoodsList::instance().getBTPropAndSkill()) addSkillById(id);
    bulletType = limitSkillCount = false;
}

void UseSkillManager::removeSkillByData(const Skill& skill) {
    auto at = std::find(skills_.begin(), skills_.end(), skill);
    if (at != skills_.end()) skills_.erase(at);
}

void UseSkillManager::disableAbove(int actionPoints) {
    for (const Skill& skill : skills_) skill->isEnable = skill->isEnable && skill->cost() <= actionPoints;
}

std::vector<CarriedSkill> CarriedLoadout::skills() {
    std::vector<CarriedSkill> list;
    for (const auto& skill : UseSkillManager::instance().skillDataVector())
        list.push_back({skill->id, !skill->isEnable});
    return list;
}

// ---- weapons

WeaponChangeManager::WeaponChangeManager() {
    EventCenter::GameEvent().add(GameEvent::CHANGE_WEAPON, this, &WeaponChangeManager::onChangeWeapon);
}

void WeaponChangeManager::setUsePlayer(SelfCharacterCtrl* ctrl) { player_ = Ref<SelfCharacterCtrl>(ctrl); }

void WeaponChangeManager::initWeapon(Callback<> loaded) {
    Remoting::instance().getWeaponState({this, [this, loaded](const Value& answer) {
                                             Application::log("playerWeaponState", hideSecrets(writeJson(answer)));
                                             weapons_.clear();
                                             if (!succeeded(answer)) return;
                                             for (const Value& item : member(answer, "weapon")) {
                                                 auto weapon = make<GoodsData>();
                                                 weapon->updateGoodsInfoC(item);
                                                 weapons_.push_back(weapon);
                                             }
                                             loaded();
                                         }});
}

void WeaponChangeManager::removeWeaponData(const Weapon& weapon) {
    auto at = std::find(weapons_.begin(), weapons_.end(), weapon);
    if (at != weapons_.end()) weapons_.erase(at);
}

void WeaponChangeManager::onChangeWeapon(const Notice& notice) {
    const auto* wish = notice.as<WeaponWish>();
    if (!wish || !wish->weapon || !player_ || !player_->character() || waiting_.running()) return;
    const Weapon chosen = wish->weapon, old = player_->character()->wqGoods();
    if (chosen->lowerlevel > selfData().level()) {
        Notifier::instance().toast(LangManager::t("levelerror") + std::to_string(chosen->lowerlevel));
        return;
    }
    waiting_.begin();
    wear(chosen, {this, [this, old, chosen](bool worn) {
                      if (!waiting_.running()) return;  // too late
                      if (worn) {
                          exchange(old, chosen);
                      } else {
                          fail();
                      }
                  }});
}

void WeaponChangeManager::fail() {
    waiting_.end();
    toastByLang("equipFail");
}

void WeaponChangeManager::wear(const Weapon& weapon, Callback<bool> done) {
    GameServer::instance().setMemBody(
        std::string(weapon->getPosName()), true, weapon->onlyID,
        {this, [done](const fromGame::WearGoods& reply) {
             Application::log("WeaponChange", std::to_string(reply.result) + " item:" + std::to_string(reply.onlyID));
             done(reply.result == 0 && reply.onlyID != 0);
         }});
}

void WeaponChangeManager::exchange(const Weapon& old, const Weapon& chosen) {
    auto refused = [this, old] {
        if (!waiting_.running()) return;
        fail();
        if (old) wear(old, {});  // the gateway keeps it
    };
    auto answered = [this, old, chosen, refused](const Value& answer) {
        Application::log("PHP-ChangeWeaponInFight", hideSecrets(writeJson(answer)));
        if (!succeeded(answer)) return refused();
        if (!waiting_.running()) return;
        waiting_.end();
        toastByLang("equipOK");
        MissionReport::instance().report(MissionReport::anyItemWorn, 1, 0);
        MissionReport::instance().report(MissionReport::itemWorn, chosen->typeID, chosen->frameID, 1);
        complete(old, chosen);
    };
    Remoting::instance().changeWeaponInBattle(old ? old->onlyID : 0, chosen->onlyID,
                                              {{this, answered}, {this, refused}});
}

void WeaponChangeManager::complete(const Weapon& old, const Weapon& chosen) {
    auto at = std::find(weapons_.begin(), weapons_.end(), chosen);
    if (at != weapons_.end()) {
        if (old) {
            *at = old;
        } else {
            weapons_.erase(at);
        }
    }
    if (player_ && player_->gameworld()) {
        player_->changeWeapon(chosen);
        player_->gameworld()->reportWeaponChange(*chosen);
    }
    EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON_COMPLTE);
}

}  // namespace solvane
