// Positions in a union, and the ways out of it.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/shell/lang.h"
#include "servers/answers.h"
#include "unions.h"

namespace solvane::standin {

namespace {

// manageMember compares these values with the number in the request's second parameter, so
// renumbering them would change what a request does.
enum Action { promote = 0, demote = 1, leaveUnion = 2, expel = 3, handOver = 4 };
constexpr int mostViceChairmen = 2, viceChairsTaken = 125;

// Takes the member out together with the invitations they sent. An invitation stores its inviter's
// mid, so one left behind would name somebody outside the union.
void dropMember(Union& group, const Account& account) {
    group.members.erase(account.mid);
    std::erase_if(group.invitations, [&](const auto& invitation) { return invitation.second == account.mid; });
}

}  // namespace

Value UnionRules::manageMember(Union& own, Account& account, const Value& param) {
    Account* other = world.find(asInt(entry(param, 0)));
    const int action = asInt(entry(param, 1)), position = own.positionOf(account);
    if (!other || own.positionOf(*other) == 0) return refusedWith(words("gone"));
    // Leaving must be settled before the rank test below, which refuses anyone who names themself,
    // as their position is equal to their own.
    if (action == leaveUnion) return other == &account ? leave(own, account) : notAllowed();
    // A smaller number is a higher position.
    if (!UnionPosition::isOfficer(position) || own.positionOf(*other) <= position) return notAllowed();
    // A vice chairman gets past this line only to expel. An unknown action number from the
    // chairman ends in the last branch of appoint, which refuses it.
    if (action != expel)
        return position == UnionPosition::chairman ? appoint(own, account, *other, action) : notAllowed();
    dropMember(own, *other);
    record(own, words("expelled", {account.babyName, other->babyName}));
    return done();
}

// The chairman's leaving is the end of the union.
Value UnionRules::leave(Union& own, Account& account) {
    if (own.chairman() == account.mid) {
        // The key is copied because own.cid lies inside the element being erased. From here on own
        // is a dangling reference, so nothing may be recorded for the union.
        unions_.erase(int{own.cid});
    } else {
        dropMember(own, account);
        record(own, words("left", {account.babyName}));
    }
    return done();
}

Value UnionRules::appoint(Union& own, Account& chairman, Account& other, int action) {
    // manageMember has already made sure that other is a member, so the index finds an entry and
    // doesn't add one.
    int& position = own.members[other.mid];
    const bool isVice = position == UnionPosition::viceChairman;
    if (action == promote) {
        auto inViceChair = [](const auto& each) { return each.second == UnionPosition::viceChairman; };
        if (isVice) return refusedWith(words("highest"));
        if (std::ranges::count_if(own.members, inViceChair) >= mostViceChairmen) return code(viceChairsTaken);
        position = UnionPosition::viceChairman;
        announce(own, madeVice, {chairman.babyName, other.babyName});
    } else if (action == demote) {
        if (position == UnionPosition::member) return refusedWith(words("lowest"));
        position = UnionPosition::member;
        announce(own, appointed, {chairman.babyName, other.babyName, LangManager::t("commonMember")});
    } else if (action == handOver && isVice) {
        // Swapping keeps one chairman and leaves the number of vice chairmen as it was, so the
        // limit needs no check here.
        std::swap(position, own.members[chairman.mid]);
        announce(own, appointed, {chairman.babyName, other.babyName, LangManager::t("chairman")});
    } else {
        return notAllowed();
    }
    return done();
}

Value UnionRules::getEvents(Union& own, Account&, const Value&) {
    Value events = Value::array();
    for (const Union::Note& event : own.log) events.push_back({{"econtent", event.text}, {"etime", event.time}});
    return listed(events);
}

}  // namespace solvane::standin
