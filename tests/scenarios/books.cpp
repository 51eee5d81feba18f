#include "scenarios/books.h"

#include <algorithm>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>

#include "game/battlefield/loadout.h"
#include "game/data/accountdata.h"
#include "game/data/copylist.h"
#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/vipmanager.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/missionreport.h"
#include "scenarios/road.h"
#include "servers/features/copies.h"
#include "servers/features/missions.h"
#include "servers/features/signin.h"
#include "servers/features/tower.h"
#include "servers/features/weddings.h"

namespace solvane {
namespace {

using Ledger = std::map<std::string, std::string>;

std::string joined(std::vector<int> ids) {
    std::ranges::sort(ids);
    std::string text;
    for (int id : ids) text += std::to_string(id) + " ";
    return text;
}

void enter(Ledger& ledger, const GoodsData& item, const char* place) {
    std::string& entry = ledger["item " + std::to_string(item.onlyID) + " (" + std::to_string(item.typeID) + "/" +
                                std::to_string(item.frameID) + ")"];
    entry += std::to_string(item.isconsum ? item.amount : 1) + " " + place;
    const std::pair<const char*, std::int64_t> facts[] = {{"strength", item.strengthenNum},
                                                          {"practice", item.strengthenExp},
                                                          {"attack", item.attack + 1000 * item.attackLevel},
                                                          {"defence", item.defense + 1000 * item.defenseLevel},
                                                          {"agility", item.nimble + 1000 * item.nimbleLevel},
                                                          {"luck", item.lucky + 1000 * item.luckyLevel},
                                                          {"status", item.stutas},
                                                          {"until", item.lefttime}};
    for (const auto& [name, value] : facts) {
        if (value != 0) entry += std::string(", ") + name + " " + std::to_string(value);
    }
}

const char* placeOf(const GoodsData& item, bool isWorn) {
    if (item.position == 5) return "offered for rent";
    if (item.position == 3) return "in the warehouse";
    return isWorn ? "worn" : "in the bag";
}

std::string marriage(int state, int partner) { return std::to_string(state) + " with " + std::to_string(partner); }

// The minutes online go on by themselves.
void enter(Ledger& ledger, const MissionData& mission, const std::function<int(const SubMissionData&)>& countOf,
           bool isRewarded) {
    std::string& entry = ledger["mission " + std::to_string(mission.msid)];
    for (const SubMissionData& goal : mission.submissions) {
        if (goal.actioncode != MissionReport::minutesOnline)
            entry += std::to_string(std::min(countOf(goal), goal.times));
        entry += "/" + std::to_string(goal.times) + " ";
    }
    if (isRewarded) entry += "rewarded";
}

void enterMissions(Ledger& ledger) {
    for (const Ref<MissionData>& mission : MissionDataList::getInstance().missionStore) {
        if (!mission->isCurMission) continue;
        enter(
            ledger, *mission, [](const SubMissionData& goal) { return goal.completed; }, mission->isRewarded);
    }
}

void enterMissions(Ledger& ledger, const Value& rows) {
    constexpr int rewarded = 2;
    for (const Value& row : rows) {
        const Ref<MissionData> mission = MissionDataList::getInstance().getMissionByID(asInt(entry(row, 1)));
        auto countOf = [&row](const SubMissionData& goal) {
            for (const Value& told : entry(row, 4)) {
                if (asInt(entry(told, 1)) == goal.smsid) return asInt(entry(told, 2));
            }
            return 0;
        };
        enter(ledger, *mission, countOf, asInt(entry(row, 2)) == rewarded);
    }
}

std::string signsIn(const Value& record) {
    return asText(entry(record, 0)) + (sameValue(entry(record, 1), entry(record, 2)) ? " and today" : "");
}

Ledger ledgerOfClient() {
    const PlayerData& self = selfData();
    const GoodsList& goods = GoodsList::instance();
    std::vector<int> weapons;
    for (const auto& weapon : WeaponChangeManager::instance().weaponVec()) weapons.push_back(weapon->onlyID);
    Ledger ledger{{"gold", std::to_string(AccountData::instance().gameGold())},
                  {"coins", std::to_string(AccountData::instance().kestuCoin())},
                  {"contribution", std::to_string(self.mdevote)},
                  {"energy", std::to_string(self.energy)},
                  {"experience", std::to_string(self.exp())},
                  {"marriage", marriage(self.marryState(), self.partnerID)},
                  {"signed", signsIn(self.signData())},
                  {"props for the next fight", joined(goods.payPorpIdArr)},
                  {"spare weapons", joined(weapons)}};
    for (const auto& item : goods.list()) enter(ledger, *item, placeOf(*item, item->place == 1));
    for (const auto& item : goods.storageList()) enter(ledger, *item, placeOf(*item, false));
    // Asked for on the way into copies and tower.
    for (const auto& stage : CopyList::instance().list()) {
        if (stage->owner_grade >= 0)
            ledger["stars of stage " + std::to_string(stage->cpdtlid)] = std::to_string(stage->owner_grade);
    }
    if (isOn("ENDLESSTOWER"))
        ledger["tries"] = std::to_string(VipManager::instance().vipPowerData.freeEnterEndlessTime);
    enterMissions(ledger);
    return ledger;
}

Ledger ledgerOf(standin::Stage& stage, const standin::Account& account, const Ledger& ours) {
    Ledger ledger{{"gold", std::to_string(account.gold)},
                  {"coins", std::to_string(account.coin)},
                  {"contribution", std::to_string(account.contribution)},
                  {"energy", std::to_string(account.energy)},
                  {"experience", std::to_string(account.exp)},
                  {"props for the next fight", joined(account.props)},
                  {"spare weapons", joined(account.weapons)}};
    for (const auto& [onlyID, record] : account.goods) {
        const Ref<GoodsData> item = make<GoodsData>();
        item->updateGoodsInfo(record);
        const bool isWorn = std::ranges::any_of(account.worn, [&](auto& slot) { return slot.second == item->onlyID; });
        enter(ledger, *item, placeOf(*item, isWorn));
    }
    const bool knowsStars = ours.lower_bound("stars") != ours.lower_bound("start");
    for (const auto& [id, stars] : stage.features.get<standin::CopyRules>().stars(account)) {
        if (knowsStars) ledger["stars of stage " + std::to_string(id)] = std::to_string(stars);
    }
    if (ours.contains("tries"))
        ledger["tries"] = std::to_string(stage.features.get<standin::TowerRules>().tries(account));
    return ledger;
}

// It does so by itself, and is asked for where it is shown.
bool hasGrown(int before, int now) { return now > before && now <= before + 5; }

}  // namespace

std::string differences(standin::Servers& servers) {
    Ledger ours = ledgerOfClient(), theirs;
    Value missions;
    servers.run([&, mid = LoginData::instance().mid](standin::Stage& stage) {
        standin::Account& account = *stage.world.find(mid);
        const auto& weddings = stage.features.get<standin::WeddingRules>();
        theirs = ledgerOf(stage, account, ours);
        theirs["marriage"] = marriage(weddings.marryState(account), static_cast<int>(weddings.partnerOf(account)));
        theirs["signed"] = signsIn(stage.features.get<standin::SignInRules>().record(account));
        missions = stage.features.get<standin::MissionRules>().getMission(account, {});
    });
    enterMissions(theirs, missions);
    for (const auto& [what, entry] : ours) theirs.try_emplace(what, "none");
    std::string found;
    for (const auto& [what, entry] : theirs) {
        const std::string& own = ours.try_emplace(what, "none").first->second;
        if (what == "energy" && hasGrown(std::stoi(own), std::stoi(entry))) continue;
        if (own != entry) found += "\n  " + what + ": " + own + " at the client, " + entry + " at the server";
    }
    return found;
}

}  // namespace solvane
