/*
 * Writes down what the client believes about the player's account and what the servers hold, each
 * as a map from a name to a text, and compares the two maps. Both sides go through the same enter
 * functions, so equal facts give equal texts. The client's ledger is made first, because the
 * server's leaves out several facts that the client hasn't asked for yet. An entry found on one
 * side only is set against the word none.
 */
#include "scenarios/books.h"

#include <algorithm>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>

#include "game/battle/gameworld.h"
#include "game/battlefield/loadout.h"
#include "game/data/accountdata.h"
#include "game/data/copylist.h"
#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/net/vipmanager.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/missionreport.h"
#include "game/union/unionmanager.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"
#include "servers/features/copies.h"
#include "servers/features/missions.h"
#include "servers/features/rentals.h"
#include "servers/features/signin.h"
#include "servers/features/tower.h"
#include "servers/features/unions.h"
#include "servers/features/vip.h"
#include "servers/features/weddings.h"

namespace solvane {
namespace {

using Ledger = std::map<std::string, std::string>;

// Takes a copy and sorts it, so that the order in which the two sides keep their lists makes no
// difference: 3 and 1 become "1 3 ". An empty list gives an empty text.
std::string joined(std::vector<int> ids) {
    std::ranges::sort(ids);
    std::string text;
    for (int id : ids) text += std::to_string(id) + " ";
    return text;
}

// Makes an entry such as "item 7 (6/1011)" with the text "1 worn". It appends, so an item that is
// listed twice on one side gets a double text and shows up as a difference.
void enter(Ledger& ledger, const GoodsData& item, const char* place, bool isRented) {
    std::string& entry = ledger["item " + std::to_string(item.onlyID) + " (" + std::to_string(item.typeID) + "/" +
                                std::to_string(item.frameID) + ")"];
    // An amount counts only for what can be used up. Anything else is one piece, whatever its
    // amount says.
    entry += std::to_string(item.isconsum ? item.amount : 1) + " " + place;
    // Value and level share one number: an attack of 12 at level 2 becomes 2012. The two can be
    // told apart as long as the value is from 0 to 999.
    const std::pair<const char*, std::int64_t> facts[] = {{"strength", item.strengthenNum},
                                                          {"practice", item.strengthenExp},
                                                          {"attack", item.attack + 1000 * item.attackLevel},
                                                          {"defence", item.defense + 1000 * item.defenseLevel},
                                                          {"agility", item.nimble + 1000 * item.nimbleLevel},
                                                          {"luck", item.lucky + 1000 * item.luckyLevel},
                                                          {"status", item.isExpired() ? 0 : item.stutas},
                                                          {"until", item.lefttime}};
    for (const auto& [name, value] : facts) {
        // Zeros are left out, which keeps the texts short. An expired item therefore has no status
        // in its entry.
        if (value != 0) entry += std::string(", ") + name + " " + std::to_string(value);
    }
    if (isRented) entry += ", rented";
}

// What a member sees of the union. What others offer there is asked for in its rent hall, and known from then on.
struct Membership {
    // Both sides fill this struct by position. The compiler wouldn't notice two numbers that have
    // changed places, so a change of the order has to be made in both lists too.
    int cid = 0, position = 0, level = 0, store = 0, warehouse = 0, fund = 0, leastLevel = 0, leastPower = 0;
    std::int64_t contribution = 0;
    std::vector<int> rentable, lending;
};

void enter(Ledger& ledger, const Membership& own, bool hasSeenRentals) {
    ledger["union"] = "none";
    if (own.cid == 0) return;
    ledger["union"] = std::to_string(own.cid) + ", position " + std::to_string(own.position);
    ledger["contribution"] = std::to_string(own.contribution);
    // Each level is joined by itself. In a single call they would be sorted, and levels 3, 1, 2
    // would look the same as 1, 2, 3.
    ledger["the union's levels"] = joined({own.level}) + joined({own.store}) + joined({own.warehouse});
    ledger["the union's fund"] = std::to_string(own.fund);
    ledger["the union's demands"] = joined({own.leastLevel}) + joined({own.leastPower});
    if (!hasSeenRentals) return;
    ledger["the union's offers"] = joined(own.rentable);
    ledger["own offers"] = joined(own.lending);
}

// An empty list counts as not asked for, so a union in which nothing is offered isn't compared in
// this respect.
bool hasSeenRentals() { return !GoodsList::instance().unionStorageList.empty(); }

std::vector<int> idsOf(const GoodsList::Items& items) {
    std::vector<int> ids;
    for (const GoodsList::Item& item : items) ids.push_back(item->onlyID);
    return ids;
}

// The position decides before isWorn does, so an item on offer or in the warehouse isn't reported
// as worn.
const char* placeOf(const GoodsData& item, bool isWorn) {
    if (item.position == 5) return "offered for rent";
    if (item.position == 3) return "in the warehouse";
    return isWorn ? "worn" : "in the bag";
}

std::string marriage(int state, std::uint32_t partner) {
    return std::to_string(state) + " with " + std::to_string(partner);
}

// The minutes online go on by themselves, and the marriage is compared itself: what it does for missions is told with
// them. Only the client knows whether the finger has led a newcomer to the first stage, which counts as its win.
bool isCompared(const SubMissionData& goal) {
    const bool isFirstStage = goal.actioncode == MissionReport::stageCleared && goal.pframe == 1;
    return !isFirstStage && goal.actioncode != MissionReport::minutesOnline &&
           goal.actioncode != MissionReport::married && goal.actioncode != MissionReport::engaged;
}

void enter(Ledger& ledger, const MissionData& mission, const std::function<int(const SubMissionData&)>& countOf,
           bool isRewarded) {
    std::string& entry = ledger["mission " + std::to_string(mission.msid)];
    for (const SubMissionData& goal : mission.submissions) {
        // Counts stop at the goal, since one side may go on counting beyond it: 7 of 5 is written
        // as "5/5 ". A goal that isn't compared leaves "/5 " on both sides.
        if (isCompared(goal)) entry += std::to_string(std::min(countOf(goal), goal.times));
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

// The servers' rows hold numbers only. The goals come from the client's own mission list, so both
// sides write them in the same order, and each mission told has to be known there.
void enterMissions(Ledger& ledger, const Value& rows) {
    for (const Value& told : rows) {
        const auto row = readValue<MissionRow>(told);
        const Ref<MissionData> mission = MissionDataList::getInstance().getMissionByID(row.msid);
        auto countOf = [&row](const SubMissionData& goal) {
            const auto found = std::ranges::find(row.counts, goal.smsid, &MissionRow::Count::smsid);
            // A goal without a count in the row has not been begun and counts as 0.
            return found == row.counts.end() ? 0 : found->times;
        };
        enter(ledger, *mission, countOf, row.state == MissionRow::rewarded);
    }
}

std::string signsIn(const SignCalendar& record) {
    return record.marks + (record.lastDay == record.today ? " and today" : "");
}

Ledger ledgerOfClient() {
    const PlayerData& self = selfData();
    const GoodsList& goods = GoodsList::instance();
    std::vector<int> weapons;
    for (const auto& weapon : WeaponChangeManager::instance().weaponVec()) weapons.push_back(weapon->onlyID);
    Ledger ledger{{"gold", std::to_string(AccountData::instance().gameGold())},
                  {"coins", std::to_string(AccountData::instance().kestuCoin())},
                  {"energy", std::to_string(self.energy)},
                  {"experience", std::to_string(self.exp())},
                  {"marriage", marriage(self.marryState(), self.partnerID)},
                  {"signed", signsIn(self.signData())},
                  {"props for the next fight", joined(goods.payPorpIdArr)},
                  {"spare weapons", joined(weapons)}};
    auto isRented = [](const auto& item) { return GoodsData::isRentFromOther(item->onlyID); };
    for (const auto& item : goods.list()) enter(ledger, *item, placeOf(*item, item->place == 1), isRented(item));
    for (const auto& item : goods.storageList()) enter(ledger, *item, placeOf(*item, false), isRented(item));
    const UnionListItemModel& own = myUnion();
    enter(ledger,
          {self.cid, own.position, own.clevel, own.shoplevel, own.storelevel, own.cdevote, own.reqlevel, own.reqcap,
           self.mdevote, idsOf(goods.unionStorageList), idsOf(goods.myRentalList)},
          hasSeenRentals());
    // Asked for on the way into copies, tower and fights.
    for (const auto& stage : CopyList::instance().list()) {
        // A negative grade means that the client hasn't heard of the stage's stars yet, so there
        // is nothing to compare.
        if (stage->owner_grade >= 0)
            ledger["stars of stage " + std::to_string(stage->cpdtlid)] = std::to_string(stage->owner_grade);
    }
    const VipPowerData& uses = VipManager::instance().vipPowerData;
    // These counters are entered only on the screens where they are used. The server's side looks
    // at which of them are present and leaves out the rest.
    if (isOn("ENDLESSTOWER")) ledger["tries"] = std::to_string(uses.freeEnterEndlessTime);
    if (isOn("ENDLESSTOWERWORLD")) ledger["free lives in the tower"] = std::to_string(uses.endlessReliveTime);
    if (isOn("COPYGAMEWORLD")) ledger["free lives in copies"] = std::to_string(uses.copyReliveTime);
    // The cast gives null on a screen that is no GameWorld, and the entry is left out.
    if (dynamic_cast<GameWorld*>(Navigator::instance().activeScreen()))
        ledger["free automatic fights"] = std::to_string(uses.autoFightTime);
    enterMissions(ledger);
    return ledger;
}

Membership membershipOf(standin::Stage& stage, const standin::Account& account) {
    constexpr int rentedOut = 20;
    const standin::Union* own = stage.features.get<standin::UnionRules>().unionOf(account);
    if (!own) return {};
    Membership found{own->cid,
                     own->positionOf(account),
                     own->level,
                     own->storeLevel,
                     own->warehouseLevel,
                     own->fund,
                     own->reqLevel,
                     own->reqPower,
                     account.contribution};
    for (const RentalRow& row : stage.features.get<standin::RentalRules>().offersFor(account).offers) {
        // One offer can be in both lists: what the player lends himself also counts as rentable,
        // unless it is out with someone or its isbind is 1.
        if (row.info.from_mid == account.mid) found.lending.push_back(row.goods.onlyID);
        if (row.goods.stutas != rentedOut && row.goods.isbind != 1) found.rentable.push_back(row.goods.onlyID);
    }
    return found;
}

Ledger ledgerOf(standin::Stage& stage, const standin::Account& account, const Ledger& ours, bool withRentals) {
    Ledger ledger{{"gold", std::to_string(account.gold)},
                  {"coins", std::to_string(account.coin)},
                  {"energy", std::to_string(account.energy)},
                  {"experience", std::to_string(account.exp)},
                  {"props for the next fight", joined(account.props)},
                  {"spare weapons", joined(account.weapons)}};
    const std::vector<int> rented = stage.features.get<standin::RentalRules>().rentedBy(account).onlyIDs;
    for (const auto& [onlyID, record] : account.goods) {
        // The record goes through the client's own GoodsData, so what is worked out from it, such
        // as whether it has expired, is worked out the same way on both sides.
        const Ref<GoodsData> item = make<GoodsData>();
        item->updateGoodsInfo(record);
        const bool isWorn = std::ranges::any_of(account.worn, [&](auto& slot) { return slot.second == item->onlyID; });
        enter(ledger, *item, placeOf(*item, isWorn), std::ranges::find(rented, item->onlyID) != rented.end());
    }
    enter(ledger, membershipOf(stage, account), withRentals);
    // Keys that begin with "stars" sort at or after "stars" and before "start". The two bounds
    // differ just when the client has such an entry. If it knows one stage, it is held to know the
    // others.
    const bool knowsStars = ours.lower_bound("stars") != ours.lower_bound("start");
    for (const auto& [id, stars] : stage.features.get<standin::CopyRules>().stars(account)) {
        if (knowsStars) ledger["stars of stage " + std::to_string(id)] = std::to_string(stars);
    }
    // Enters a counter only where the client has one under the same name, so the names have to
    // match those in the client's ledger to the letter.
    const auto compare = [&](const char* what, int left) {
        if (ours.contains(what)) ledger[what] = std::to_string(left);
    };
    auto& tower = stage.features.get<standin::TowerRules>();
    compare("tries", tower.tries(account));
    compare("free lives in the tower", tower.freeRelives(account));
    compare("free lives in copies", stage.features.get<standin::CopyRules>().freeRelives(account));
    compare("free automatic fights", stage.features.get<standin::VipRules>().autoFightsLeft(account));
    return ledger;
}

Ledger ledgerOfServers(standin::Servers& servers, const Ledger& ours) {
    Ledger theirs;
    Value missions;
    // The captures are evaluated before run() starts, so the login and the rentals are read from
    // the client's data outside the work on the servers' stage.
    servers.run([&, mid = LoginData::instance().mid, withRentals = hasSeenRentals()](standin::Stage& stage) {
        standin::Account& account = *stage.world.find(mid);
        const auto& weddings = stage.features.get<standin::WeddingRules>();
        theirs = ledgerOf(stage, account, ours, withRentals);
        theirs["marriage"] = marriage(weddings.marryState(account), weddings.partnerOf(account));
        theirs["signed"] = signsIn(stage.features.get<standin::SignInRules>().record(account));
        missions = stage.features.get<standin::MissionRules>().told(account);
    });
    // Done after the run, because the goals are looked up in the client's mission list.
    enterMissions(theirs, missions);
    return theirs;
}

// It does so by itself, and is asked for where it is shown.
bool hasGrown(int before, int now) { return now > before && now <= before + 5; }

}  // namespace

// Gives one line for each difference, or an empty text when both agree. A name that begins with
// besides is passed over, and an empty besides leaves out nothing.
std::string differences(standin::Servers& servers, const std::string& besides) {
    Ledger ours = ledgerOfClient(), theirs = ledgerOfServers(servers, ours);
    // Gives theirs an entry for what only the client knows. try_emplace leaves existing entries
    // alone, so the loop over theirs then meets every name of either side.
    for (const auto& [what, entry] : ours) theirs.try_emplace(what, "none");
    std::string found;
    for (const auto& [what, entry] : theirs) {
        const std::string& own = ours.try_emplace(what, "none").first->second;
        if (!besides.empty() && what.starts_with(besides)) continue;
        if (what == "energy" && hasGrown(std::stoi(own), std::stoi(entry))) continue;
        if (own != entry) found += "\n  " + what + ": " + own + " at the client, " + entry + " at the server";
    }
    return found;
}

// Gives the servers' side alone as text, so that two moments can be compared. With no client
// ledger to go by, stars, tries and free lives are left out.
std::string booksOfServers(standin::Servers& servers) {
    servers.run([mid = LoginData::instance().mid](standin::Stage& stage) {  // all that can be done is open
        stage.features.get<standin::MissionRules>().getMission(*stage.world.find(mid), {});
    });
    std::string all;
    for (const auto& [what, entry] : ledgerOfServers(servers, {})) all += what + ": " + entry + "\n";
    return all;
}

}  // namespace solvane
