/*
 * Books the successes of union calls into the client's own data. Amounts from a reply are written
 * straight into myUnion() and selfData(), and showRecord() then dispatches `refreshed` so that
 * open dialogs redraw from there. Founding and joining know too little of the new union for that,
 * so they end in enterOwnUnion(), which has UnionManager ask for the whole record. Leaving needs
 * no answer beyond its success and only clears local state.
 */
#include "game/union/unionbooks.h"

#include <algorithm>

#include "game/data/currency.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/texttip.h"
#include "game/union/common/levelup.h"
#include "game/union/unionmanager.h"
#include "platform/base/numbers.h"

namespace solvane {

namespace {

void showRecord() { UnionManager::getInstance().refreshed.dispatch(); }

// The union's screen asks for the record and shows the hall; wherever else the player is, it is asked for here.
void enterOwnUnion() {
    // If a listener of the signal has asked UnionManager already, the query below replaces that
    // one and still answers its asker.
    UnionManager::getInstance().joinedOrLeft.dispatch();
    UnionManager::getInstance().isHaveUnion();
}

}  // namespace

// ---- ways in and out

void bookFounding(bool withPaidCoin) {
    // Mind the pairing: BY_COIN is the price in paidCoin, COIN the price in gold.
    Currency::spend(withPaidCoin ? Currency::paidCoin : Currency::gold,
                    withPaidCoin ? UnionFounding::BY_COIN : UnionFounding::COIN);
    MissionReport::instance().report(MissionReport::unionCreated);
    TextTip::instance().showByLang("createUnionOK");
    enterOwnUnion();
}

void bookJoining(const Value& reply) {
    selfData().cid = asInt(member(reply, "list"));
    TextTip::instance().showByLang("unionInvitedTip1");
    enterOwnUnion();
}

void bookLeaving(const Value&) {
    UnionManager::getInstance().leftUnion();
    MissionReport::instance().getMissionState();
}

// ---- as a member

void bookLevelUp(GameTable::Building building, const Value& reply) {
    const UnionLadder ladder = UnionLadder::of(building);
    // The price depends on the level left behind, so the old level is kept while the new one is
    // written through `ladder` into the record. From 3 to 4, price(3) leaves the fund and no query
    // follows; if the reply says 5, price(3) is only a stopgap until the query's answer replaces
    // the record.
    const int before = std::exchange(ladder.level, asInt(member(reply, "clevel")));
    myUnion().cdevote = std::max(0, myUnion().cdevote - ladder.levels.price(before));
    if (building == GameTable::store) MissionReport::instance().report(MissionReport::unionStoreUpgraded);
    TextTip::instance().showByLang("uplevelOK");
    showRecord();
    // Somebody else has raised it meanwhile, so another price was paid.
    if (ladder.level != before + 1) UnionManager::getInstance().isHaveUnion();
}

void bookDonation(GameTable::Gift gift, const Value& reply) {
    const int fund = asInt(member(member(reply, "cinfo"), "cdevote"));
    const int own = asInt(member(member(reply, "minfo"), "mdevote"));
    // Must run before the new totals are stored, as it compares them with the old ones. Except for
    // `contribution`, a gift that raised neither total gets no tip: fund 500 and own 40, answered
    // by 500 and 40, stay silent.
    if (gift == GameTable::contribution || fund > myUnion().cdevote || own > myContribution()) {
        TextTip::instance().showByLang("endowOK");
    }
    myUnion().cdevote = fund;
    selfData().mdevote = own;
    showRecord();
    if (gift == GameTable::paidCoin) PaymentHooks::instance().getActivityState();  // what is left of them
}

void bookWorship(const Value& reply) {
    const int added = asInt(member(reply, "addedDevote"));
    changeContribution(added);
    TextTip::instance().show(LangManager::t("worshipReceiveMyDevote", {added}));
    showRecord();
}

void bookDemands(int level, int power) {
    myUnion().reqlevel = level;
    myUnion().reqcap = power;
    TextTip::instance().showByLang("editOK");
}

void bookBossReward(const fromCopy::UnionFightReward& reply) {
    if (reply.flag == 1) return TextTip::instance().showByLang("unionFightTip4");
    // Added as double, since the sum of two ints could overflow before cutToInt sees it.
    myUnion().cdevote = cutToInt(double(myUnion().cdevote) + reply.devote);
    TextTip::instance().show(LangManager::t("unionFightTip2", {reply.devote}));
    showRecord();
}

}  // namespace solvane
