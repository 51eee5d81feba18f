// The ways into a union: founding, applying, being invited.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "platform/base/text.h"
#include "servers/answers.h"
#include "unions.h"

namespace solvane::standin {

namespace {

constexpr int mostApplications = 5;          // of a player
constexpr std::size_t mostInvitations = 10;  // of a union
constexpr std::size_t mostCandidates = 100;  // a frame holds 16 KB

// Gives each mid once and in ascending order, whatever order the client sent; anything but an
// array gives an empty set.
std::set<std::uint32_t> midsIn(const Value& list) {
    std::set<std::uint32_t> mids;
    if (!list.is_array()) return mids;
    for (const Value& mid : list) mids.insert(asInt(mid));
    return mids;
}

}  // namespace

Value UnionRules::create(Account& account, const Value& param) {
    enum { tooPoor = 100, noSuchMoney = 101, badName = 203, tooYoung = 1033 };
    const std::string name = asText(member(param, "cname"));
    const int kind = asInt(member(param, "payfortype"));
    const bool isTaken = std::ranges::any_of(unions_, [&](const auto& each) { return each.second.name == name; });
    if (unionOf(account)) return refusedWith(LangManager::t("unionErrorTip0"));
    if (account.level() < UnionFounding::JOIN_LEVEL) return code(tooYoung);
    // Without this test, any other kind would be charged as kestuCoin below.
    if (kind != 0 && kind != 1) return code(noSuchMoney);
    if (RegExpFilter::filter(name).text.empty() || countCharacters(name) > UnionFounding::longestName || isTaken)
        return code(badName);
    // Mind the names: COIN is the price in gameGold, BY_COIN the one in kestuCoin.
    Cost cost;
    (kind == 0 ? cost.gameGold : cost.kestuCoin) = kind == 0 ? UnionFounding::COIN : UnionFounding::BY_COIN;
    // The last test, so that no refusal above has cost anything.
    if (!world.pay(account, cost)) return code(tooPoor);
    found(account, name);
    world.did(account, {Deed::unionFounded});
    return done();
}

Value UnionRules::getList(Account&, const Value&) {
    Value list = Value::array();
    for (const auto& [cid, group] : unions_) list.push_back(unionObject(group));
    return listed(list);
}

Value UnionRules::getApplyInfo(Account& account, const Value&) {
    constexpr int neither = 100;
    Value applied = Value::array(), inviters = Value::array();
    for (const auto& [cid, group] : unions_) {
        // A player may stand in several unions' lists at once, so all unions are searched.
        if (group.applicants.contains(account.mid)) applied.push_back(unionObject(group));
        const auto invitation = group.invitations.find(account.mid);
        // An invitation maps the guest to the officer who sent it, so this list shows players and
        // not unions. dealInvite later finds the union through that officer.
        if (invitation != group.invitations.end()) inviters.push_back(playerRow(*world.find(invitation->second)));
    }
    if (applied.empty() && inviters.empty()) return code(neither);
    return {{"ret", 0}, {"clist", applied}, {"mlist", inviters}};
}

// ---- applications

int UnionRules::objection(const Union& group, const Account& applicant) {
    enum { isMember = 200, hasApplied = 201, full = 203, tooYoung = 204, tooWeak = 205, tooMany = 206 };
    auto hasHisApplication = [&](const auto& each) { return each.second.applicants.contains(applicant.mid); };
    if (unionOf(applicant)) return isMember;
    if (group.applicants.contains(applicant.mid)) return hasApplied;
    if (group.isFull()) return full;
    if (applicant.level() < group.reqLevel) return tooYoung;
    if (world.player(applicant)->totalAblility() < group.reqPower) return tooWeak;
    // Counts over all unions: with five applications open, the sixth is refused until one of them
    // is gone.
    return std::ranges::count_if(unions_, hasHisApplication) >= mostApplications ? tooMany : 0;
}

Value UnionRules::apply(Account& account, const Value& cid) {
    constexpr int dismissed = 202;
    Union* group = find(asInt(cid));
    const int ret = group ? objection(*group, account) : dismissed;
    if (ret == 0) group->applicants[account.mid] = world.now();
    return code(ret);
}

Value UnionRules::cancelApply(Account& account, const Value& cid) {
    Union* group = find(asInt(cid));
    return group && group->applicants.erase(account.mid) > 0 ? done() : refusal();
}

Value UnionRules::getApplicants(Union& own, Account&, const Value&) {
    Value rows = Value::array();
    for (const auto& [mid, since] : own.applicants) rows.push_back(playerRow(*world.find(mid)));
    // An empty list is told as false, not as an empty array.
    return listed(rows.empty() ? Value(false) : rows);
}

// Those for whom there is no room are turned down.
Value UnionRules::dealApply(Union& own, Account&, const Value& param) {
    // A second entry of 0 accepts, any other declines. Fullness is noted before the loop, because
    // the joins themselves may fill the union.
    const bool accept = asInt(entry(param, 1)) == 0, wasFull = own.isFull();
    Value joiners = Value::array();
    for (const std::uint32_t mid : midsIn(entry(param, 0))) {
        // Erasing comes first, so every applicant named loses the application whatever the
        // decision, and a mid that never applied can't be let in. With two places and three
        // accepted, the two lowest mids join and the third is only erased.
        if (own.applicants.erase(mid) == 0 || !accept || own.isFull()) continue;
        join(own, *world.find(mid));
        joiners.push_back(playerRow(*world.find(mid)));
    }
    // False tells that the union was full from the start. If it filled up on the way, the list
    // holds those who got in.
    return {{"ret", 0}, {"successlist", accept && wasFull ? Value(false) : joiners}};
}

Value UnionRules::editLimit(Union& own, Account&, const Value& param) {
    const int level = asInt(member(param, "reqlevel")), power = asInt(member(param, "reqcap"));
    // Both demands are tested before either is stored, so a refusal leaves the old pair as it was.
    if (level < 0 || level > UnionDemands::mostLevel || power < 0 || power > UnionDemands::mostPower) return refusal();
    own.reqLevel = level;
    own.reqPower = power;
    return done();
}

// ---- invitations

std::vector<Account*> UnionRules::withoutUnion() {
    std::vector<Account*> free = world.players();
    for (const std::uint32_t mid : world.ranks) {
        // These robots are added behind the accounts from players(), so they are the first to be
        // left out when playersWithoutUnion stops at 100.
        if (world.find(mid)->robot) free.push_back(world.find(mid));
    }
    std::erase_if(free, [this](const Account* account) { return unionOf(*account) != nullptr; });
    return free;
}

void UnionRules::playersWithoutUnion(Link& link, const toGame::PlayersWithoutUnion&) {
    fromGame::PlayersWithoutUnion reply;
    for (const Account* free : withoutUnion()) {
        if (reply.players.size() == mostCandidates) break;
        reply.players.push_back({free->mid, free->babyName, free->level(), world.player(*free)->totalAblility(), 0});
    }
    link.send(reply);
    // Sent even if the list before it is empty.
    link.send(fromGame::PlayersWithoutUnionEnd{});
}

// All of them, or none.
Value UnionRules::invite(Union& own, Account& officer, const Value& mids) {
    enum { nobody = 102, isMember = 103, tooMany = 104, isInvited = 105, full = 106 };
    const std::set<std::uint32_t> guests = midsIn(mids);
    if (own.isFull()) return code(full);
    // This loop only tests and the one below only writes, so one bad guest leaves the invitations
    // untouched.
    for (const std::uint32_t mid : guests) {
        const Account* guest = world.find(mid);
        if (!guest || guest->babyName.empty()) return code(nobody);
        if (unionOf(*guest)) return code(isMember);
        if (own.invitations.contains(mid)) return code(isInvited);
    }
    // No guest is counted twice, as those already invited were refused above. With 8 open
    // invitations, 3 more are refused together and 2 are accepted.
    if (own.invitations.size() + guests.size() > mostInvitations) return code(tooMany);
    for (const std::uint32_t mid : guests) own.invitations[mid] = officer.mid;
    return done();
}

Value UnionRules::dealInvite(Account& account, const Value& param) {
    constexpr int full = 1111;
    const Account* inviter = world.find(asInt(member(param, "invitemid")));
    // The union is the one the inviter belongs to now: if the inviter has left it, the invitation
    // can't be answered through them.
    Union* group = inviter ? unionOf(*inviter) : nullptr;
    if (!group || !group->invitations.contains(account.mid)) return refusal();
    // 0 accepts, and any other value declines and removes the invitation.
    if (asInt(member(param, "confirm")) != 0) {
        group->invitations.erase(account.mid);
        return done();
    }
    // Leaves the invitation in place, so the guest can try again when there is room.
    if (group->isFull()) return code(full);
    join(*group, account);
    return listed(group->cid);
}

}  // namespace solvane::standin
