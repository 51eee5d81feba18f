/*
 * Connects the union requests with their rules and holds the ground these share: looking up
 * unions, joining, building replies and spreading news. A gateway request that needs a union
 * passes through inUnion, which finds the caller's union and refuses strangers, or plain members
 * where an officer is needed, before the rule runs. Founding a union also goes through join, which
 * clears the account's open applications and invitations. News goes through announce, which pushes
 * it to the members and has record log it. The unions, the last cid and the daily counts are
 * archived, while the texts are read from a table at construction.
 */
#include "unions.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/shell/lang.h"
#include "platform/base/text.h"
#include "servers/answers.h"

namespace solvane::standin {

// The 0 isn't a rank. As smaller numbers are higher positions, a caller has to rule it out before
// comparing two positions, as manageMember does.
int Union::positionOf(const Account& account) const {
    const auto at = members.find(account.mid);
    return at == members.end() ? 0 : at->second;
}

std::uint32_t Union::chairman() const {
    for (const auto& [mid, position] : members) {
        if (position == UnionPosition::chairman) return mid;
    }
    return 0;
}

// The sum is formed in 64 bits and capped before it is narrowed to int: 1999999990 plus 100 gives
// 2000000000. Only the upper end is limited.
void Union::addToFund(std::int64_t amount) {
    constexpr std::int64_t most = 2000000000;
    fund = static_cast<int>(std::min(fund + amount, most));
}

void Union::keep(Archive& a) {
    a("cid", cid)("name", name)("founded", founded)("fund", fund)("reqLevel", reqLevel)("reqPower", reqPower);
    a("level", level)("storeLevel", storeLevel)("warehouseLevel", warehouseLevel);
    a("members", members)("applicants", applicants)("invitations", invitations)("board", board)("log", log);
}

// Each instantiation is an ordinary member function taking an account and a parameter, which is
// the form that answer registers. The rule gets its union by reference and needn't check
// membership again.
template <UnionRules::Rule rule, bool forOfficers>
Value UnionRules::inUnion(Account& account, const Value& param) {
    Union* own = unionOf(account);
    if (!own || (forOfficers && !UnionPosition::isOfficer(own->positionOf(account)))) return notAllowed();
    return (this->*rule)(*own, account, param);
}

UnionRules::UnionRules(Stage& stage) : Feature(stage) {
    using U = UnionRules;
    constexpr bool officers = true;
    auto answer = [this](const std::string& name, Value (U::*rule)(Account&, const Value&)) {
        onMethod("GameConsortion." + name, rule);
    };
    answer("getConsortion", &U::getConsortion);
    answer("createConsortion", &U::create);
    answer("getConsortionList", &U::getList);
    answer("getApplyInfo", &U::getApplyInfo);
    answer("apply4Consortion", &U::apply);
    answer("cancelApply", &U::cancelApply);
    answer("dealInvite", &U::dealInvite);
    answer("getConsortionMembers", &U::inUnion<&U::getMembers>);
    answer("manageMember", &U::inUnion<&U::manageMember>);
    answer("getcevents", &U::inUnion<&U::getEvents>);
    answer("getConsortionMsgLists", &U::inUnion<&U::getMessages>);
    answer("leaveConsortionMsg", &U::inUnion<&U::leaveMessage>);
    answer("getWorship", &U::inUnion<&U::getWorship>);
    answer("worship", &U::inUnion<&U::worship>);
    answer("receiveWorshipGifts", &U::inUnion<&U::receiveGifts>);
    answer("devoteConsortion", &U::inUnion<&U::donate>);
    answer("getApplyMemList", &U::inUnion<&U::getApplicants, officers>);
    answer("dealApply", &U::inUnion<&U::dealApply, officers>);
    answer("invite", &U::inUnion<&U::invite, officers>);
    answer("editlimit", &U::inUnion<&U::editLimit, officers>);
    answer("upConsortionLevel", &U::inUnion<&U::raise, officers>);
    onGame(&U::chat);
    onGame(&U::playersWithoutUnion);
    // Reading the same key twice leaves the later row's text.
    for (const TableRow& row : world.table("tables/unionwords.tsv")) words_[row.at("key")] = wordsOf(row);
}

// words_ is left out because the constructor fills it again from the table.
void UnionRules::keep(Archive& archive) {
    archive("unions", unions_)("lastCid", lastCid_)("today", today_)("worshippers", worshippers_);
}

// This also clears courted, so robots may invite a player or apply to the player's union again on
// the new day.
void UnionRules::newDay() { today_.clear(); }

// ---- membership

Union* UnionRules::unionOf(const Account& account) {
    // Membership is stored only in the unions, so this walks through them. The first match
    // suffices as long as join is called only for accounts without a union.
    for (auto& [cid, group] : unions_) {
        if (group.members.contains(account.mid)) return &group;
    }
    return nullptr;
}

Union* UnionRules::find(int cid) {
    const auto at = unions_.find(cid);
    return at == unions_.end() ? nullptr : &at->second;
}

Union& UnionRules::found(Account& chairman, const std::string& name) {
    // lastCid_ starts at 100, so the first union gets 101. The counter only grows and is archived,
    // which keeps the cid of a dismissed union from being given out again.
    Union& group = unions_[++lastCid_];
    group.cid = lastCid_;
    group.name = name;
    group.founded = world.now();
    join(group, chairman, UnionPosition::chairman);
    return group;
}

// Puts the account in without looking at free places or requirements; callers check those. It
// erases the account's requests in all unions, this one included, so it mustn't be called while
// walking through a union's applicants or invitations.
void UnionRules::join(Union& group, Account& account, int position) {
    for (auto& [cid, each] : unions_) {
        each.applicants.erase(account.mid);
        each.invitations.erase(account.mid);
    }
    group.members[account.mid] = position;
    // Somebody invited earlier today who then founds a union can so still receive applications
    // from robots the same day.
    today_.of(account).courted = false;
    // A founder is still the only member, so the founding is only logged and not pushed.
    if (position == UnionPosition::chairman) return record(group, words("founded", {account.babyName}));
    announce(group, joined, {account.babyName});
}

Value UnionRules::code(int ret) { return {{"ret", ret}}; }
Value UnionRules::refusedWith(const std::string& words) { return {{"ret", 1}, {"msg", words}}; }
Value UnionRules::notAllowed() { return refusedWith(LangManager::t("noRights")); }
Value UnionRules::listed(Value list) { return {{"ret", 0}, {"list", std::move(list)}}; }

// The names cross over: shoplevel carries the level of the store, and storelevel that of the
// warehouse.
Value UnionRules::unionObject(const Union& group) {
    return {{"cid", group.cid},
            {"cname", group.name},
            {"captainmid", group.chairman()},
            {"vcaptain", world.find(group.chairman())->babyName},
            {"memnum", group.members.size()},
            {"applynum", group.applicants.size()},
            {"reqlevel", group.reqLevel},
            {"reqcap", group.reqPower},
            {"cdevote", group.fund},
            {"clevel", group.level},
            {"shoplevel", group.storeLevel},
            {"storelevel", group.warehouseLevel},
            {"ctime", group.founded}};
}

Value UnionRules::playerRow(const Account& a) {
    MemberRow row{.mid = a.mid,
                  .name = a.babyName,
                  .sex = a.babySex,
                  .babyName = a.babyName,
                  .babySex = a.babySex,
                  .appearance = a.appearance,
                  .exp = a.exp,
                  .win = a.win,
                  .fail = a.fail,
                  .runaway = a.flee,
                  .online = isOnline(a),
                  .worn = wornBy(a)};
    // A player without a union gets a row whose union part is left unset.
    if (const Union* own = unionOf(a))
        row.own = UnionMembership{own->cid, own->name, own->positionOf(a), static_cast<int>(a.contribution)};
    return row;
}

Value UnionRules::getConsortion(Account& account, const Value&) {
    const Union* own = unionOf(account);
    // Having no union isn't an error here: the reply is a plain success without cinfo and minfo.
    if (!own) return done();
    const Value standing = {{"position", own->positionOf(account)}, {"mdevote", account.contribution}};
    return {{"ret", 0}, {"cinfo", unionObject(*own)}, {"minfo", standing}};
}

Value UnionRules::getMembers(Union& own, Account&, const Value&) {
    std::vector<std::pair<std::uint32_t, int>> members(own.members.begin(), own.members.end());
    // Sorting by position number puts the highest first. The sort is stable, so members of equal
    // position stay in the map's order, by mid.
    std::ranges::stable_sort(members, {}, [](const auto& each) { return each.second; });
    Value rows = Value::array();
    for (const auto& [mid, position] : members) rows.push_back(playerRow(*world.find(mid)));
    return listed(rows);
}

// ---- chat, news and log

template <class M>
void UnionRules::pushToMembers(const Union& group, const M& message) {
    // The sender of a chat line is a member too and gets it back this way.
    for (const auto& [mid, position] : group.members) push(*world.find(mid), message);
}

void UnionRules::chat(Link& link, const toGame::ChatToUnion& said) {
    // A line from somebody without a union is dropped without an answer.
    if (const Union* own = unionOf(*link.who)) {
        pushToMembers(*own, fromGame::ChatToUnion{link.uid(), link.who->babyName, said.text});
    }
}

// Tells the members and the log the same thing in two forms: the push carries the news number and
// the bare values, the log a finished text from LangManager.
void UnionRules::announce(Union& group, News news, const std::vector<std::string>& values) {
    // A new kind of News needs an entry here, since at throws for a missing key, and by then the
    // push has already gone out.
    static const std::map<News, const char*> keys = {
        {warehouseRaised, "upStorageInfo"}, {joined, "welcomeJoinUnion"},          {unionRaised, "uplevelUnionPeople"},
        {appointed, "assignUnionMember"},   {madeVice, "appointVicechairmanInfo"}, {storeRaised, "uplevelUnionShopOK"}};
    fromGame::SystemMessage message;
    message.type = 7;
    // When Ada joins, the string is "2|Ada". The helper is qualified because UnionRules::join
    // would otherwise hide it.
    message.str = std::to_string(news) + "|" + solvane::join(values, "|");
    pushToMembers(group, message);
    record(group, LangManager::t(keys.at(news), {values.begin(), values.end()}));
}

void UnionRules::record(Union& group, const std::string& text) {
    constexpr std::size_t mostEvents = 50;
    // New events go in front, so the one removed at the back when the 51st arrives is the oldest.
    group.log.insert(group.log.begin(), {world.now(), text, "", ""});
    if (group.log.size() > mostEvents) group.log.pop_back();
}

// Fills the placeholders by position: values[0] replaces parma1, values[1] replaces parma2. An
// unknown key serves as the text itself.
std::string UnionRules::words(const std::string& key, const std::vector<std::string>& values) const {
    std::string text = words_.contains(key) ? words_.at(key) : key;
    for (std::size_t i = 0; i < values.size(); ++i) text = replaceAll(text, "parma" + std::to_string(i + 1), values[i]);
    return text;
}

}  // namespace solvane::standin
