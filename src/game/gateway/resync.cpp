/*
 * Keeps a set of stale parts and empties it in rounds. wake() starts a pulse, look() waits for a
 * good moment, and ask() turns to the sources whose part is stale. The last answer or the end of
 * patience leads to endRound(), which decides what stays stale and how long to rest. A round's
 * callbacks belong to round_, so dropping them cuts off late answers.
 */
#include "game/gateway/resync.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"

namespace solvane {

Resync::Resync() {
    PendingChanges::instance().stale.add(this, [this](Holdings parts) {
        stale_ |= parts;
        wake();
    });
    add(Holding::goods, {this, [this](const Ends& ends) { goods_.begin(ends.known, ends.lost, ends.lost); }});
    GameServer::instance().goodsPart.add(this, [this] {
        if (patience_.running()) wait();
    });
    add(Holding::balances, {this, &Resync::askAccount});
    add(Holding::experience, {this, &Resync::askRole});
    add(Holding::energy, {this, &Resync::askEnergy});
}

// The start has asked for all but the energy.
void Resync::begin() {
    isPlaying_ = true;
    stale_ |= Holding::energy;
    wake();
}

void Resync::end() {
    isPlaying_ = false;
    stale_ = 0;
    patience_.stop();
    round_.dropCallbacks();
    pulse_.stop();
    PendingChanges::instance().forget();
}

void Resync::wake() {
    constexpr int pulse = 500;  // ms
    // Anything newly stale is looked at with the next pulse, whatever rest earlier losses had
    // brought.
    rest_ = losses_ = 0;
    if (isPlaying_ && !pulse_.running()) pulse_.start(pulse, 0, this, &Resync::look);
}

void Resync::look() {
    if (isDone()) return pulse_.stop();
    // Counts pulses: with rest_ at 2 the first look leaves 1 and returns, the second reaches 0 and
    // may ask.
    if (patience_.running() || --rest_ > 0) return;
    if (GameServer::instance().isConnect() && !PendingChanges::instance().isUnderWay()) ask();
}

void Resync::ask() {
    revision_ = PendingChanges::instance().revision();
    lost_ = 0;
    // Patience and all isOwed marks are set before the first question, since an answer may come
    // within the call: heard() would then find nobody else owed and end the round too early.
    wait();
    for (Source& source : sources_) source.isOwed = (source.part & stale_) != 0;
    for (Source& source : sources_) {
        if (!source.isOwed) continue;
        // The callbacks hold a reference to the source. A later add() leaves it valid because
        // sources_ is a deque.
        source.ask({{&round_, [this, &source] { heard(source, false); }},
                    {&round_, [this, &source] { heard(source, true); }}});
    }
}

// On a thin line a full bag takes longer than a player's patience, and so may each message of it.
void Resync::wait() {
    patience_.start(patienceMilliseconds, 1, this,
                    [this] { GameServer::instance().isReceiving() ? wait() : endRound(); });
}

void Resync::heard(Source& source, bool isLost) {
    source.isOwed = false;
    if (isLost) lost_ |= source.part;
    if (std::ranges::none_of(sources_, &Source::isOwed)) endRound();
}

// A server that can't tell isn't asked twice a second.
void Resync::endRound() {
    constexpr int mostPulses = 120, mostTries = 6;
    patience_.stop();
    round_.dropCallbacks();
    for (const Source& source : sources_) lost_ |= source.isOwed ? source.part : 0;
    // In pulses of half a second: the first loss rests 2, the second 4, the sixth 64.
    rest_ = lost_ == 0 ? 0 : std::min(1 << ++losses_, mostPulses);
    stale_ &= lost_ | PendingChanges::instance().changedSince(revision_);
    // Of the other parts one that no server tells keeps nothing else waiting.
    if (losses_ >= mostTries) stale_ &= Holding::goods | Holding::balances | Holding::experience | Holding::energy;
    PendingChanges::instance().resynced(stale_);
}

// ---- what is asked here. A balance that has changed meanwhile may be older than the change.

void Resync::askAccount(const Ends& ends) {
    // Noted when asking and compared on the reply: a balance booked in between moves revision(),
    // and the reply is given up as lost.
    auto answered = [ends, before = AccountData::instance().revision()](const Value& reply) {
        AccountData& account = AccountData::instance();
        if (!succeeded(reply) || account.revision() != before) return ends.lost();
        account.updateAccountAry(member(reply, "account"));
        ends.known();
    };
    Remoting::instance().getAccount({{&round_, answered}, ends.lost});
}

void Resync::askRole(const Ends& ends) {
    auto answered = [this, ends, before = selfData().exp()](const Value& reply) {
        const std::optional<int> points = readValue<PlayerCard>(reply).role.exp;
        // Equal points don't prove that nothing happened, so changes noted since the round began
        // count too.
        const Holdings changed = PendingChanges::instance().changedSince(revision_);
        if (!points || selfData().exp() != before || (changed & Holding::experience) != 0) return ends.lost();
        if (*points != before) selfData().setExp(*points);
        ends.known();
    };
    Remoting::instance().getMemStatus(LoginData::instance().mid, {{&round_, answered}, ends.lost});
}

void Resync::askEnergy(const Ends& ends) {
    GameServer::instance().sentMsgToGetEnergy({{&round_, [ends] { ends.known(); }}, ends.lost});
}

}  // namespace solvane
