/*
 * Sends a typed line and calls left when it has gone. A refusal shows a tip and doesn't call left,
 * so the window keeps the draft; the same holds while a question about gold is unanswered. Each
 * kind of line has its own condition: a pause, gold or a union.
 */
#include "game/social/chat/chatsender.h"

#include "game/data/accountdata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/net/roomline.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

// Lobby and arena are connected with a battle server too, but sit in none of its rooms.
bool isInRoom() {
    const std::string& screen = Navigator::instance().activeId();
    return BattleServer::instance().isConnect() && screen != "SHOW_BT_HALL" && screen != "RANK";
}

}  // namespace

void ChatSender::sendCurrent(const std::string& message, const Callback<>& left) {
    if (isInRoom()) {
        BattleServer::instance().sendMsg(RoomLine::write(message));
        return left();
    }
    // The pause begins with a line through the game server; lines in a room neither start it nor
    // wait for it.
    if (pause_.running()) return TextTip::instance().show(LangManager::replace("error15", LIMIT_TIME));
    GameServer::instance().sendChatToRoom(message);
    pause_.start(LIMIT_TIME * 1000, 1);
    left();
}

void ChatSender::sendWorld(const std::string& message, bool isMeant, const Callback<>& left) {
    if (isMeant && (hasPaid_ || BattleServer::instance().isConnect())) return pay(message, left);
    // Asked before the question, so that nobody agrees to a price he can't pay. pay checks again,
    // as gold and connection may have changed before the answer.
    if (!canPay()) return;
    Notifier::instance().question(LangManager::replace("useGoldSendMsg", LOUDER_COIN),
                                  {this, [this, message, left] { pay(message, left); }});
}

bool ChatSender::canPay() const {
    if (AccountData::instance().gameGold() >= LOUDER_COIN) return true;
    TextTip::instance().showByLang("rechargeGold");
    return false;
}

void ChatSender::pay(const std::string& message, const Callback<>& left) {
    if (!canPay()) return;
    GameServer& server = GameServer::instance();
    if (!server.isConnect()) return TextTip::instance().showByLang("netSafetyError");
    if (!server.sendLoudSpeaker(message)) return TextTip::instance().showByLang("goodsNoAnswer");
    // The gold is taken off only after the line was accepted: 1200 become 700. A refused line
    // leaves both the balance and hasPaid_ as they were.
    AccountData& account = AccountData::instance();
    account.setGameGold(account.gameGold() - LOUDER_COIN);
    hasPaid_ = true;
    left();
}

void ChatSender::sendUnion(const std::string& message, const Callback<>& left) {
    if (selfData().cid == 0) return TextTip::instance().showByLang("notJoinUnion");
    GameServer::instance().sendChatToUnion(message);
    // It comes back to every member, so who doesn't hear it may be none any more.
    constexpr int patience = 5000;  // ms
    // Further lines don't prolong a wait that is running; it counts from the first unanswered one.
    if (!unionSilence_.running())
        unionSilence_.start(patience, 1, this, [] { PendingChanges::instance().markStale(Holding::membership); });
    left();
}

}  // namespace solvane
