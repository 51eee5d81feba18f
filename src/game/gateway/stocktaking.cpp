/*
 * Checks everything a player owns when Deeds raises a doubt, and repeats it until a round has
 * passed undisturbed. ask() sets the counts, known() takes an answer off them, lost() throws the
 * round away and rests, and overdue() steps in when time runs out. The deeds are settled in
 * known() alone, once nothing is missing.
 */
#include "game/gateway/stocktaking.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/deeds.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"
#include "platform/client.h"

namespace solvane {

Stocktaking& Stocktaking::instance() { return Client::of<Stocktaking>(); }

Stocktaking::Stocktaking() {
    Deeds::instance().doubt.add(this, [this] {
        isWanted_ = true;
        wake();
    });
}

void Stocktaking::begin() {
    isPlaying_ = true;
    // The start has asked for all but the energy.
    energy_.start(patienceMilliseconds, 1, this, [] { Deeds::instance().raiseDoubt(); });
    // The timer already runs, so even an immediate answer can stop it. A lost answer does nothing
    // by itself: the timer then raises the doubt.
    askEnergy({{this, [this] { energy_.stop(); }}, {}});
    wake();
}

void Stocktaking::end() {
    isPlaying_ = isWanted_ = false;
    stopAsking();
    pulse_.stop();
    energy_.stop();
    Deeds::instance().forget();
}

void Stocktaking::wake() {
    constexpr int pulse = 500;  // ms
    rest_ = losses_ = 0;
    if (isPlaying_ && isWanted_ && !pulse_.running()) pulse_.start(pulse, 0, this, &Stocktaking::look);
}

void Stocktaking::look() {
    if (!isWanted_) return pulse_.stop();
    if (missing_ > 0 || --rest_ > 0) return;
    if (GameServer::instance().isConnect() && !Deeds::instance().isUnderWay()) ask();
}

void Stocktaking::ask() {
    changes_ = Deeds::instance().changes();
    isTrue_ = true;
    // The four asked here are goods, account, role and energy; with 3 added parts missing_ starts
    // at 7. Both counts are set before the first question, as an answer may come within the call.
    missingHere_ = 4;
    missing_ = missingHere_ + static_cast<int>(parts_.size());
    patience_.start(patienceMilliseconds, 1, this, &Stocktaking::overdue);
    const Callback<> heard(&round_, [this] { known(); });
    auto heardHere = [this] {
        --missingHere_;
        known();
    };
    const Ends ends{{&round_, heardHere}, {&round_, [this] { lost(); }}};
    goods_.begin(ends.known, ends.lost);
    askAccount(ends);
    askRole(ends);
    askEnergy(ends);
    isWhole_ = true;
    // A lost part counts as answered but leaves a gap, while losing one of the four ends the round
    // at once.
    auto partLost = [this] {
        isWhole_ = false;
        known();
    };
    for (const auto& part : parts_) part({heard, {&round_, partLost}});
}

void Stocktaking::stopAsking() {
    missing_ = 0;
    patience_.stop();
    round_.dropCallbacks();
}

void Stocktaking::known() {
    if (--missing_ > 0) return;
    // In half a minute, or two where nobody answers: then a part that a server won't tell keeps nothing else in doubt.
    constexpr int mostGaps = 6;
    // Five rounds with gaps are repeated, after rests of 2, 4, 8, 16 and 32 pulses, 31 seconds in
    // all if no wake() comes between. The sixth is accepted with its gap.
    if (!isWhole_ && ++gaps_ < mostGaps) return lost();
    stopAsking();
    losses_ = 0;
    if (!isTrue_ || Deeds::instance().changes() != changes_) return;  // the next look begins anew
    gaps_ = 0;
    Deeds::instance().settle();
    isWanted_ = false;
}

// A part without an answer is as good as lost.
void Stocktaking::overdue() {
    // Without one of the four nothing can be settled. If only added parts are missing, missing_ =
    // 1 lets known() finish as if the last had just come.
    if (missingHere_ > 0) return lost();
    isWhole_ = false;
    missing_ = 1;
    known();
}

// A server that can't tell isn't asked twice a second.
void Stocktaking::lost() {
    constexpr int mostPulses = 120;
    stopAsking();
    rest_ = std::min(1 << ++losses_, mostPulses);
}

// ---- what is asked here. A balance that has changed meanwhile may be older than the change.

void Stocktaking::askAccount(const Ends& ends) {
    auto answered = [this, ends, before = AccountData::instance().revision()](const Value& reply) {
        AccountData& account = AccountData::instance();
        if (!succeeded(reply)) return ends.lost();
        // Once false, isTrue_ stays so for the round, and neither this reply nor a later one of
        // askRole() is taken over. It still counts as known, so the round runs to its end.
        isTrue_ &= account.revision() == before && Deeds::instance().changes() == changes_;
        if (isTrue_) account.updateAccountAry(member(reply, "account"));
        ends.known();
    };
    Remoting::instance().getAccount({{&round_, answered}, ends.lost});
}

void Stocktaking::askRole(const Ends& ends) {
    auto answered = [this, ends, before = selfData().exp()](const Value& reply) {
        const std::optional<int> points = readValue<PlayerCard>(reply).role.exp;
        if (!points) return ends.lost();
        isTrue_ &= selfData().exp() == before && Deeds::instance().changes() == changes_;
        if (isTrue_ && *points != before) selfData().setExp(*points);
        ends.known();
    };
    Remoting::instance().getMemStatus(LoginData::instance().mid, {{&round_, answered}, ends.lost});
}

// Only the arrival counts here; the energy itself isn't handled in this callback.
void Stocktaking::askEnergy(const Ends& ends) {
    GameServer::instance().sentMsgToGetEnergy({{&round_, [ends] { ends.known(); }}, ends.lost});
}

}  // namespace solvane
