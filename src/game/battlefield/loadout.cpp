/*
 * Keeps what a player can still draw on in a fight, skills with props and spare weapons, and runs
 * the change of a weapon. A change needs two servers in turn: wear() asks the game server, then
 * exchange() asks the gateway, and complete() swaps the weapons in the list and on the character.
 * waiting_ spans both requests, so that a second wish is dropped while the first is under way.
 * When the gateway refuses after the game server has agreed, wear() puts the old weapon back on.
 * pack() and unpack() ask the gateway alone.
 */
#include "game/battlefield/loadout.h"

#include <nlohmann/json.hpp>

#include "game/battle/igameworld.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/eventcenter.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "platform/base/log.h"

namespace solvane {

// ---- skills

void UseSkillManager::initSkillState() {
    skills_.clear();
    for (int id : GoodsList::instance().getBTPropAndSkill()) addSkillById(id);
    // Both marks limit a skill to one use in a turn. Unless they fall here, the picker would go on
    // refusing it.
    bulletType = limitSkillCount = false;
}

void UseSkillManager::addSkillById(int id) { skills_.push_back(make<UseSkillData>(id)); }

void UseSkillManager::removeSkillByData(const Skill& skill) { std::erase(skills_, skill); }

// This switches off and never on: a skill that costs 110 goes off at 100 points and stays off if
// 120 are passed later, until initSkillState() makes the entries anew. A cost equal to the points
// stays enabled.
void UseSkillManager::disableAbove(int actionPoints) {
    for (const Skill& skill : skills_) skill->isEnable = skill->isEnable && skill->cost() <= actionPoints;
}

std::vector<CarriedSkill> CarriedLoadout::skills() {
    std::vector<CarriedSkill> list;
    // The flag is turned round on the way: true stands for a skill that can't be used now.
    for (const auto& skill : UseSkillManager::instance().skillDataVector())
        list.push_back({skill->id, !skill->isEnable});
    return list;
}

// ---- weapons

WeaponChangeManager::WeaponChangeManager() {
    EventCenter::GameEvent().add(GameEvent::CHANGE_WEAPON, this, &WeaponChangeManager::onChangeWeapon);
    // Goods that `left` reports go from the spares too. For one that isn't packed,
    // removeWeaponData() finds nothing and stays silent.
    GoodsList::instance().left.add(this, [this](const Weapon& weapon) { removeWeaponData(weapon->onlyID); });
}

void WeaponChangeManager::setUsePlayer(SelfCharacterCtrl* ctrl) { player_ = Ref<SelfCharacterCtrl>(ctrl); }

void WeaponChangeManager::initWeapon(const Reply<bool>& loaded) {
    auto answered = [this, loaded](const Value& answer) {
        Application::log("playerWeaponState", hideSecrets(writeJson(answer)));
        std::vector<Weapon> weapons;
        for (const GoodsRecord& record : goodsRecords(member(answer, "weapon"))) {
            weapons.push_back(make<GoodsData>());
            weapons.back()->updateGoodsInfo(record);
        }
        const bool isKnown = succeeded(answer);
        // The list is set before `loaded` runs, because exchange() looks into it from there. A
        // refusal empties it and doesn't keep the former one.
        resetWeaponData(isKnown ? std::move(weapons) : std::vector<Weapon>());
        loaded(isKnown);
    };
    Remoting::instance().getWeaponState({{this, answered}, loaded.lost});
}

void WeaponChangeManager::pack(const Weapon& weapon, const Reply<Value>& reply) {
    auto answered = [this, weapon, reply](const Value& answer) {
        Application::log("PHP-playerChangeWeaponInBox", hideSecrets(writeJson(answer)));
        // The list follows only when the gateway has agreed, and before the caller hears of it, so
        // that he finds it up to date in his reply.
        if (succeeded(answer)) addWeaponData(weapon);
        reply(answer);
    };
    Remoting::instance().changeWeaponInBox(false, weapon->onlyID, {{this, answered}, reply.lost});
}

void WeaponChangeManager::unpack(const Weapon& weapon, const Reply<Value>& reply) {
    auto answered = [this, weapon, reply](const Value& answer) {
        Application::log("PHP-playerChangeWeaponInBox-delete", hideSecrets(writeJson(answer)));
        if (succeeded(answer)) removeWeaponData(weapon->onlyID);
        reply(answer);
    };
    Remoting::instance().changeWeaponInBox(true, weapon->onlyID, {{this, answered}, reply.lost});
}

void WeaponChangeManager::resetWeaponData(std::vector<Weapon> weapons) {
    weapons_ = std::move(weapons);
    changed.dispatch();
}

void WeaponChangeManager::addWeaponData(const Weapon& weapon) {
    weapons_.push_back(weapon);
    changed.dispatch();
}

void WeaponChangeManager::removeWeaponData(int onlyID) {
    if (std::erase_if(weapons_, [&](const Weapon& one) { return one->onlyID == onlyID; }) > 0) changed.dispatch();
}

void WeaponChangeManager::onChangeWeapon(const Notice& notice) {
    const auto* wish = notice.as<WeaponWish>();
    // A wish without a weapon, without a fighter or during another change is dropped without a
    // word.
    if (!wish || !wish->weapon || !player_ || !player_->character() || waiting_.running()) return;
    // The old weapon is noted now, since the answers come later and may have to put it back. It
    // may be none.
    const Weapon chosen = wish->weapon, old = player_->character()->wqGoods();
    if (const std::string missing = missingLevel(*chosen); !missing.empty()) return Notifier::instance().toast(missing);
    waiting_.begin({this, [this, old, chosen] {
                        // Nothing is undone at once here: takeBack() waits for the next `known`,
                        // and runs for that one only.
                        PendingChanges::instance().known.addOnce(this, [this, old, chosen] { takeBack(old, chosen); });
                    }});
    // There are three ends: not worn gives up, worn in time goes on to the gateway, and worn after
    // the waiting is over puts the old weapon back without asking for a reply.
    auto answered = [this, old, chosen](bool isWorn) {
        if (!isWorn) return waiting_.giveUp();
        if (waiting_.running()) return exchange(old, chosen);
        if (old) wear(old, {});  // too late
    };
    wear(chosen, {{this, answered}, {&waiting_, &Waiting::giveUp}});
}

// The game server has done its half, and the gateway hasn't.
void WeaponChangeManager::takeBack(const Weapon& old, const Weapon& chosen) {
    // Worn and still among the spares means that the change stopped halfway. If either doesn't
    // hold, there is nothing to take back.
    const bool isWorn = GoodsList::instance().getGoodsByOnlyID(chosen->onlyID)->place == 1;
    if (old && isWorn && isPacked(*chosen)) wear(old, {});
}

void WeaponChangeManager::wear(const Weapon& weapon, const Reply<bool>& done) {
    auto answered = [done](const fromGame::WearGoods& reply) {
        Application::log("WeaponChange", std::to_string(reply.result) + " item:" + std::to_string(reply.onlyID));
        // A result of 0 isn't enough: with an onlyID of 0 the caller still gets false.
        done(reply.result == 0 && reply.onlyID != 0);
    };
    GameServer::instance().setMemBody(std::string(weapon->getPosName()), true, weapon->onlyID,
                                      {{this, answered}, done.lost});
}

void WeaponChangeManager::exchange(const Weapon& old, const Weapon& chosen) {
    auto refused = [this, old] {
        waiting_.giveUp();
        if (old) wear(old, {});  // the gateway keeps it
    };
    auto answered = [this, old, chosen, refused](const Value& answer) {
        Application::log("PHP-ChangeWeaponInFight", hideSecrets(writeJson(answer)));
        succeeded(answer) ? complete(old, chosen) : refused();
    };
    // Then the gateway's list tells what has come of it.
    auto lost = [this, old, chosen, refused] {
        // Still among the spares, the chosen weapon wasn't exchanged; gone from them, it was.
        auto listed = [this, old, chosen, refused] { isPacked(*chosen) ? refused() : complete(old, chosen); };
        initWeapon({{this, listed}, {&waiting_, &Waiting::giveUp}});
    };
    Remoting::instance().changeWeaponInBattle(old ? old->onlyID : 0, chosen->onlyID, {{this, answered}, {this, lost}});
}

bool WeaponChangeManager::isPacked(const GoodsData& weapon) const {
    // Compared by onlyID, because initWeapon() makes new objects for the same weapons.
    return std::ranges::any_of(weapons_, [&](const Weapon& one) { return one->onlyID == weapon.onlyID; });
}

void WeaponChangeManager::complete(const Weapon& old, const Weapon& chosen) {
    waiting_.end();
    toastByLang("equipOK");
    MissionReport::instance().report(MissionReport::anyItemWorn, 1, 0);
    MissionReport::instance().report(MissionReport::itemWorn, chosen->typeID, chosen->frameID, 1);
    // After a lost answer the list has been loaded anew with the exchange already in it. The
    // chosen weapon isn't found then, and nothing is swapped twice.
    const auto place = std::ranges::find(weapons_, chosen->onlyID, [](const Weapon& one) { return one->onlyID; });
    if (place != weapons_.end()) {
        // The old weapon takes over the place of the chosen one: with spares A and B and C in
        // hand, choosing B leaves A and C. With empty hands only A is left.
        old ? void(*place = old) : void(weapons_.erase(place));
        changed.dispatch();
    }
    // The fight may have ended while the servers answered. The list is right even so, and only the
    // character is left out.
    if (player_ && player_->gameworld()) {
        player_->changeWeapon(chosen);
        player_->gameworld()->reportWeaponChange();
    }
    EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON_COMPLTE);
}

}  // namespace solvane
