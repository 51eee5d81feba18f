/*
 * Leads couples from proposal through engagement and wedding to divorce. A couple is a pair of
 * bonds, one under each partner's mid, that are written and erased together; a bond with wedding
 * type 0 is an engagement. Proposals and divorce requests wait in two lists until the person asked
 * answers. Robots answer from tick and players by message, but both go through decideProposal and
 * decideDivorce, so the outcome is the same. Each change of a bond is followed by tellState for
 * both partners.
 */
#include "weddings.h"

#include <algorithm>

#include "game/data/friendslist.h"
#include "game/data/weddinggoods.h"
#include "missions.h"
#include "platform/base/text.h"
#include "rentals.h"

namespace solvane::standin {
namespace {

// The onlyID comes from the request and may name something else the account carries, so the type
// is compared too. Null covers both a missing and a wrong item.
const GoodsRecord* held(const Account& account, int onlyID, int typeID) {
    const GoodsRecord* item = account.carried(onlyID);
    return item && item->typeID == typeID ? item : nullptr;
}

}  // namespace

WeddingRules::WeddingRules(Stage& stage) : Feature(stage) {
    onGame(&WeddingRules::propose);
    onGame(&WeddingRules::answerProposal);
    onGame(&WeddingRules::marry);
    onGame(&WeddingRules::info);
    onGame(&WeddingRules::divorce);
    onGame(&WeddingRules::answerDivorce);
    onGame(&WeddingRules::exchangeRing);
}

// Reads without adding an entry. That matters because sendProposal and engage take the mere
// presence of a bond to mean that somebody isn't single.
WeddingRules::Bond WeddingRules::bondOf(const Account& account) const {
    const auto found = bonds_.find(account.mid);
    return found == bonds_.end() ? Bond{} : found->second;
}

int WeddingRules::marryState(const Account& account) const {
    const Bond bond = bondOf(account);
    if (bond.partner == 0) return FriendData::single;
    return bond.weddingType == 0 ? FriendData::engaged : FriendData::wedded;
}

// Looking at one side is enough, since engage and separate treat both bonds alike.
bool WeddingRules::areCouple(const Account& one, const Account& another) const {
    return bondOf(one).partner == another.mid;
}

void WeddingRules::tellState(const Account& account) {
    push(account, fromGame::MarryState{bondOf(account).partner, marryState(account)});
}

void WeddingRules::loggedIn(Link& link) {
    constexpr std::size_t mostTold = 20;  // fit into one message
    tellState(*link.who);
    fromGame::ProposalsWaiting waiting;
    for (const Request& one : proposals_) {
        // New proposals are appended, so when more than twenty wait, the oldest are the ones told.
        if (one.to == link.who->mid && waiting.marryArr.size() < mostTold)
            waiting.marryArr.push_back({one.from, static_cast<int>(one.time), one.word});
    }
    link.send(waiting);
    for (const Request& one : divorces_) {
        if (one.to == link.who->mid) link.send(fromGame::DivorceReceived{one.from, one.word});
    }
}

void WeddingRules::tick() {
    constexpr std::uint32_t thinking = 2;  // s
    const auto isDue = [this](const Request& one) {
        return world.find(one.to)->robot && world.now() >= one.time + thinking;
    };
    // Of copies: an answer changes the lists.
    for (const Request& one : std::vector(proposals_)) {
        // An earlier answer in this loop may have engaged one of the two and removed this
        // proposal. decideProposal then finds nothing and changes nothing.
        if (isDue(one)) decideProposal(*world.find(one.to), one.from, true);
    }
    for (const Request& one : std::vector(divorces_)) {
        if (isDue(one)) decideDivorce(*world.find(one.to), true);
    }
}

// The item is used up only if both its type and its frame fit. A wrong item is left alone and
// counts as no prop.
bool WeddingRules::takeProp(Account& account, int onlyID, int frameID) {
    const GoodsRecord* prop = held(account, onlyID, WeddingGoods::prop);
    return prop && prop->frameID == frameID && world.take(account, onlyID);
}

// The time is what tick measures a robot's delay from, and the word is cut to 150 characters
// before it is stored or sent on.
WeddingRules::Request WeddingRules::request(const Account& from, std::uint32_t to, const std::string& word) const {
    constexpr int longestWord = 150;
    return {from.mid, to, world.now(), firstCharacters(word, longestWord)};
}

// ---- proposals

void WeddingRules::propose(Link& link, const toGame::Propose& asked) {
    link.send(fromGame::Propose{asked.uid, sendProposal(*link.who, asked)});
}

// The prop is taken after all the other checks, so a proposal that can't be sent costs nothing.
// Friendship is looked up only in the sender's own list.
int WeddingRules::sendProposal(Account& from, const toGame::Propose& asked) {
    const Account* to = world.find(asked.uid);
    if (!to || to->babySex == from.babySex || std::ranges::count(from.friends, to->mid) == 0)
        return ProposeCode::senseless;
    if (bonds_.contains(from.mid)) return ProposeCode::notSingle;
    if (bonds_.contains(to->mid)) return ProposeCode::otherNotSingle;
    if (!takeProp(from, asked.onlyID, WeddingGoods::proposalProp)) return ProposeCode::noProp;
    // Proposing again to the same person replaces the older proposal, so at most one waits for
    // each pair in this direction.
    std::erase_if(proposals_, [&](const Request& one) { return one.from == from.mid && one.to == to->mid; });
    const Request& sent = proposals_.emplace_back(request(from, to->mid, asked.word));
    push(*to, fromGame::ProposalReceived{{from.mid, static_cast<int>(sent.time), sent.word}});
    return ProposeCode::sent;
}

void WeddingRules::answerProposal(Link& link, const toGame::AnswerProposal& said) {
    const int code = decideProposal(*link.who, said.uid, said.type == ProposalAnswer::accept);
    link.send(fromGame::AnswerProposal{said.uid, code});
}

// Erasing the proposal is also the test that it existed, so a second answer to it gets lapsed. The
// proposer is pushed a verdict of their own, while the returned code is meant for the one who
// answers.
int WeddingRules::decideProposal(const Account& to, std::uint32_t from, bool yes) {
    const auto isIt = [&](const Request& one) { return one.from == from && one.to == to.mid; };
    if (std::erase_if(proposals_, isIt) == 0) return ProposalVerdict::lapsed;
    const Account& proposer = *world.find(from);
    push(proposer, fromGame::AnswerProposal{to.mid, yes ? ProposalVerdict::wasAccepted : ProposalVerdict::wasRefused});
    if (!yes) return ProposalVerdict::hasRefused;
    engage(proposer, to);
    return ProposalVerdict::hasAccepted;
}

// All other proposals of and to the two lapse, so those that wait are always between singles.
void WeddingRules::engage(const Account& one, const Account& another) {
    // Only the partner is set here, which leaves the couple engaged until marry sets a wedding
    // type. The bonds must stand before the cleanup below, whose test for outdated proposals is
    // whether either side has one.
    bonds_.of(one) = {another.mid};
    bonds_.of(another) = {one.mid};
    std::erase_if(proposals_, [&](const Request& old) { return bonds_.contains(old.from) || bonds_.contains(old.to); });
    tellState(one);
    tellState(another);
}

// ---- the wedding

void WeddingRules::info(Link& link, const toGame::WeddingInfo&) { tellWedding(*link.who); }

void WeddingRules::tellWedding(const Account& account) {
    const Bond bond = bondOf(account);
    push(account, fromGame::WeddingInfo{account.mid, bond.partner, bond.weddingType});
}

void WeddingRules::marry(Link& link, const toGame::Marry& asked) {
    Account& self = *link.who;
    // Types count from 1 and the price list from 0, so type 1 costs MARRYPRICE[0]. This range test
    // has to come before the index in the payment.
    const bool isParty = asked.type >= 1 && asked.type <= std::ssize(WeddingGoods::MARRYPRICE);
    // Payment comes last in the condition, so nobody is charged who isn't engaged or who names an
    // unknown type.
    if (marryState(self) == FriendData::engaged && isParty &&
        world.pay(self, {.kestuCoin = WeddingGoods::MARRYPRICE[asked.type - 1]})) {
        // One partner pays, and both bonds get the same type.
        for (const Account* spouse : {&self, world.find(bondOf(self).partner)}) {
            bonds_.of(*spouse).weddingType = asked.type;
            tellState(*spouse);
            tellWedding(*spouse);
        }
    }
    // The state is read again and not taken from the payment, so somebody already wedded who asks
    // once more gets celebrate without paying.
    const bool isWedded = marryState(self) == FriendData::wedded;
    link.send(fromGame::Marry{self.mid, isWedded ? MarryCode::celebrate : MarryCode::refused});
}

// ---- divorces

void WeddingRules::divorce(Link& link, const toGame::Divorce& asked) {
    Account& self = *link.who;
    const auto reply = [&](int code) { link.send(fromGame::Divorce{self.mid, code}); };
    const Account* partner = world.find(bondOf(self).partner);
    if (!partner) return reply(DivorceCode::single);
    if (asked.type == DivorceKind::byForce) {
        if (!world.pay(self, {.kestuCoin = WeddingGoods::forcedDivorcePrice})) return reply(DivorceCode::tooPoor);
        reply(DivorceCode::divorced);
        push(*partner, fromGame::Divorce{self.mid, DivorceCode::divorced});
        return separate(self);
    }
    if (!takeProp(self, asked.onlyID, WeddingGoods::divorceProp)) return reply(DivorceCode::noProp);
    askForDivorce(self, asked.word);
    reply(DivorceCode::sent);
}

void WeddingRules::askForDivorce(const Account& from, const std::string& word) {
    const Account& partner = *world.find(bondOf(from).partner);
    // A new request replaces the asker's earlier one, so each person has at most one waiting.
    std::erase_if(divorces_, [&](const Request& one) { return one.from == from.mid; });
    push(partner, fromGame::DivorceReceived{from.mid, divorces_.emplace_back(request(from, partner.mid, word)).word});
}

void WeddingRules::answerDivorce(Link& link, const toGame::AnswerDivorce& said) {
    decideDivorce(*link.who, said.type == DivorceAnswer::agree);
}

void WeddingRules::decideDivorce(const Account& asked, bool yes) {
    // The one asked is enough to find the request, since only their partner can have sent it. With
    // no request waiting, an answer does nothing.
    if (std::erase_if(divorces_, [&](const Request& one) { return one.to == asked.mid; }) == 0) return;
    const fromGame::AnswerDivorce verdict{asked.mid, yes ? DivorceAnswer::agree : DivorceAnswer::refuse};
    push(asked, verdict);
    // The partner has to be told before separate, which erases the bond that this lookup needs.
    push(*world.find(bondOf(asked).partner), verdict);
    if (yes) separate(asked);
}

void WeddingRules::separate(const Account& one) {
    // The partner is looked up once at the start, because the loop below erases the bonds. The
    // account itself stays, so the reference remains usable.
    const Account& partner = *world.find(bondOf(one).partner);
    // This runs for both while their bonds still stand, so it has its own loop before the one that
    // erases them.
    for (const Account* each : {&one, &partner}) other<MissionRules>().keepMarriage(*each);
    for (const Account* each : {&one, &partner}) {
        bonds_.erase(each->mid);
        // Requests in both directions go, so none is left to be answered after the couple has
        // parted.
        std::erase_if(divorces_, [&](const Request& old) { return old.from == each->mid; });
        tellState(*each);
    }
}

// ---- rings

void WeddingRules::exchangeRing(Link& link, const toGame::ExchangeRing& asked) {
    Account& self = *link.who;
    const GoodsRecord* ring = held(self, asked.onlyID, WeddingGoods::ring);
    const auto* terms =
        std::ranges::find(WeddingGoods::exchanges, ring ? ring->frameID : 0, &WeddingGoods::Exchange::given);
    // A ring without listed terms and a rented copy are both refused before any roses are counted.
    if (terms == std::end(WeddingGoods::exchanges) || other<RentalRules>().isRentedCopy(asked.onlyID))
        return link.send(fromGame::RingExchanged{self.mid});

    std::map<int, int> taken;  // of each heap, in the order named
    // This first pass only plans what to take. Nothing leaves the account until the roses are
    // known to suffice, so a failed exchange costs nothing.
    int missing = terms->roses;
    for (int onlyID : asked.roses) {
        const GoodsRecord* heap = held(self, onlyID, WeddingGoods::flower);
        // A heap named twice in the request counts once; otherwise its roses would be added up
        // again.
        if (!heap || heap->frameID != WeddingGoods::rose || taken.contains(onlyID)) continue;
        // With 10 roses wanted and heaps of 6 and 9, the first gives 6 and the second 4, which
        // brings missing to 0.
        missing -= taken[onlyID] = std::min(missing, heap->amount);
    }
    if (missing > 0) return link.send(fromGame::RingExchanged{self.mid});
    for (const auto& [onlyID, count] : taken) world.take(self, onlyID, count);
    world.take(self, asked.onlyID);
    // The new ring's frame comes from the exchange table and not from the old ring, which has just
    // been taken away.
    link.send(fromGame::RingExchanged{self.mid, 1, 0, world.give(self, {WeddingGoods::ring, terms->had})});
}

}  // namespace solvane::standin
