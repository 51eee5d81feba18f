/*
 * Keeps one session with the game server running and turns each call of the game's dialogs into a
 * message on it. A connection logs in as soon as it stands; a drop leads to reconnect(), a failed
 * attempt to onErr(), which either waits and tries again or ends in giveUp() and the logout. These
 * paths share failures_, the count of attempts begun. Below them, questions go out through ask,
 * requests that change what the player holds through perform, and messages whose answer nobody
 * awaits through send, while on and once send nothing and just bind a listener.
 */
#include "game/net/gameserver.h"

#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/goodsbooks.h"
#include "game/net/snapshot.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/numbers.h"

namespace solvane {

constexpr int keepAliveMilliseconds = 9000, retryMilliseconds = 3000, mostRetries = 3;

namespace {
// Read afresh at each use, so a login as somebody else needs no word to this class. Login and mail
// identify the player by this number, the other requests by uid().
std::uint32_t mid() { return LoginData::instance().mid; }
}  // namespace

// ---- The connection

void GameServer::onInit() {
    // A new session starts with its full number of attempts and as a login the server hasn't
    // accepted yet, whatever the session before left here.
    failures_ = 0;
    wasKnown_ = false;
}

void GameServer::onConnect() {
    // What the last line owed is lost with it.
    goods_.clear();
    // Both lists are filled frame by frame. A half left from the old line would otherwise be
    // joined to the first answer on the new one.
    players_.clear();
    PlayerData& self = selfData();
    // The login goes out before online is dispatched, so whatever its listeners send comes after
    // it.
    send(toGame::Login{mid(), LoginData::instance().key, self.level(), self.babyName});
    online.dispatch(-1);
    Notifier::instance().hideSticky();
    BaseServer::onConnect();
}

// A drop with failures_ at 0 is answered by an attempt without any wait. A close while attempts
// are under way goes to onErr() as an io failure instead, and so takes the wait and counts towards
// the limit.
void GameServer::onClose() {
    offline.dispatch();
    Notifier::instance().sticky(LangManager::t("reconnect"));
    BaseServer::onClose();
    // A line that was closed from this side stays closed: neither a new attempt nor a failure
    // follows.
    if (initiativeClose) return;
    // A server that accepts and closes before it has answered the login is one that can't be reached.
    failures_ == 0 ? reconnect() : onErr(ConnectFailure::io);
}

void GameServer::reconnect() {
    // Counted before connect(), so that a failure of this very attempt already finds itself in the
    // count.
    ++failures_;
    connect();
}

void GameServer::onErr(ConnectFailure why) {
    // Example after a drop: the immediate attempt makes failures_ 1. If it fails, 1, 2 and 3 each
    // pass the test and bring one more attempt after 3000 ms; the last of them makes it 4, and its
    // failure falls through to giveUp(). Failures other than io aren't retried at all.
    if (why == ConnectFailure::io && failures_ <= mostRetries)
        return retry_.start(retryMilliseconds, 1, this, &GameServer::reconnect);
    // Listeners of offline must bear repeats: after a drop they have heard it from onClose(), hear
    // it here, and hear it again from close() within giveUp().
    offline.dispatch();
    BaseServer::onErr(why);
    giveUp(why == ConnectFailure::io ? "netError" : "netSafetyError");
}

// The word comes last: the logout takes down the game's display, and with it what is shown there.
void GameServer::giveUp(const char* textKey) {
    // Takes away the notice that onClose() put up. It is sticky, and after this no onConnect()
    // comes to hide it.
    Notifier::instance().hideSticky();
    close();
    SessionControl::instance().logout();
    toastByLang(textKey);
}

void GameServer::close() {
    offline.dispatch();
    // Both timers would outlive the line: one would go on sending signs of life, the other would
    // open the connection again after a logout.
    keepAlive_.stop();
    retry_.stop();
    BaseServer::close();
    dropConnection();
    initiativeClose = true;
}

void GameServer::heartbeat() {
    // The count of 0 lets the timer repeat until close() stops it. The debug setting is looked at
    // on each tick, not at the start, so switching it works on a running connection; in debug the
    // ticks go on but send nothing.
    keepAlive_.start(keepAliveMilliseconds, 0, this, [this] {
        if (!Constants::debug()) send(toGame::KeepAlive{});
    });
}

// Who has come, a level: all of it changes the union's record. A hundred members hear it at once, and don't ask at
// once.
void GameServer::hearOfUnion() {
    constexpr double mostMilliseconds = 8000;
    // News that arrives during the wait needs no timer of its own, since the one mark to come
    // covers it. Restarting instead would let a stream of news put the mark off again and again.
    if (unionNews_.running()) return;
    // The wait is drawn anew each time: a draw of 0.25 gives 2000 ms, one of 0.5 gives 4000 ms.
    // The timer fires once, and just marks the membership stale; no question is sent from here.
    unionNews_.start(cutToInt(Random::instance().next() * mostMilliseconds), 1, this,
                     [] { PendingChanges::instance().markStale(Holding::membership); });
}

// ---- Goods

void GameServer::getAllGoods(Reply<fromGame::AllGoods> callback) { ask(toGame::AllGoods{uid()}, callback); }
void GameServer::getMemBody(Reply<fromGame::BodyGoods> callback) { ask(toGame::BodyGoods{uid()}, callback); }
void GameServer::setMemBody(const std::string& position, bool wear, int onlyID, Reply<fromGame::WearGoods> callback) {
    perform(toGame::WearGoods{uid(), position, wear, onlyID}, callback);
}
void GameServer::sellGoods(int onlyID, int count, Reply<fromGame::SellGoods> callback) {
    perform(toGame::SellGoods{uid(), onlyID, count}, callback);
}
void GameServer::buy(int type, std::vector<toGame::Buy::Row> props, Reply<fromGame::Buy> callback) {
    // Besides the goods, a purchase names the membership as a holding it touches, as the warehouse
    // and rental requests do.
    perform(toGame::Buy{uid(), type, std::move(props)}, callback, Holding::membership);
}
void GameServer::useGoods(int onlyID, Reply<fromGame::UseGoods> callback) {
    perform(toGame::UseGoods{uid(), onlyID}, callback);
}
void GameServer::renew(std::vector<toGame::Renew::Row> props, Reply<fromGame::Renew> callback) {
    perform(toGame::Renew{uid(), std::move(props)}, callback);
}
void GameServer::strenthen(int onlyID, std::vector<toGame::Stones> stones, Reply<fromGame::Strengthen> callback) {
    perform(toGame::Strengthen{uid(), onlyID, std::move(stones)}, callback);
}
void GameServer::transfer(int fromOnlyID, int toOnlyID, std::vector<toGame::Stones> stones,
                          Reply<fromGame::Transfer> callback) {
    // Source first, then target. Both are plain ints, so a swap would compile and move the values
    // the wrong way.
    perform(GoodsClaim<toGame::Transfer>{{uid(), fromOnlyID, toOnlyID, std::move(stones)}}, callback);
}
void GameServer::onSynthesis(int onlyID, int stoneOnlyID, int pay, Reply<fromGame::Synthesis> callback) {
    // The fields are named because three ints stand side by side and a mix-up would go unnoticed.
    // The names must keep the order in which the message declares them.
    perform(toGame::Synthesis{.uid = uid(), .onlyID = onlyID, .stoneOnlyID = stoneOnlyID, .pay = pay}, callback);
}
void GameServer::onAddition(int onlyID, int stoneOnlyID, int pay, Reply<fromGame::Addition> callback) {
    perform(toGame::Addition{.uid = uid(), .onlyID = onlyID, .stoneOnlyID = stoneOnlyID, .pay = pay}, callback);
}

// ---- Servers, place, energy, VIP, exchange

void GameServer::getServerList(Reply<fromGame::ServerList> callback) { ask(toGame::ServerList{uid()}, callback); }
void GameServer::getServerIDByType(int type, Reply<fromGame::AllocateServer> callback) {
    // The level is taken at the moment of asking, so a player who has risen since the last call is
    // placed by the new one.
    ask(toGame::AllocateServer{uid(), selfData().level(), type}, callback);
}
void GameServer::sendScreenPlace(int place) { send(toGame::ScreenPlace{place}); }
void GameServer::sentMsgToGetEnergy(Reply<fromGame::Energy> callback) {
    ask(Snapshot<toGame::Energy, Holding::energy>{{uid()}}, callback);
}
// Bound for a single answer, whoever asked for it; to hear another, bind again. getConsumeEnergy()
// differs in that its listener stays.
void GameServer::getPlayerEnergy(Reply<fromGame::Energy> callback) { once(callback); }
void GameServer::sentConsumeEnergy(Reply<fromGame::ConsumeEnergy> callback) {
    perform(toGame::ConsumeEnergy{uid()}, callback);
}
void GameServer::getConsumeEnergy(Reply<fromGame::ConsumeEnergy> callback) { on(callback); }
void GameServer::exchangePropMessage(int propid, std::vector<toGame::Exchange::Row> given,
                                     Reply<fromGame::Exchange> callback) {
    perform(toGame::Exchange{uid(), propid, std::move(given)}, callback);
}
void GameServer::getSomeOneVipLevel(std::uint32_t who, Reply<fromGame::VipLevel> callback) {
    ask(toGame::VipLevel{uid(), who}, callback);
}
void GameServer::getVipViewInfo(int level, Reply<fromGame::VipView> callback) {
    ask(toGame::VipView{uid(), level}, callback);
}
void GameServer::getVipLevelGift(int level, Reply<fromGame::VipGifts> callback) {
    perform(GoodsClaim<toGame::VipGifts>{{uid(), level}}, callback);
}
void GameServer::getAutoFightTimes(Reply<fromGame::AutoFightTimes> callback) {
    ask(Snapshot<toGame::AutoFightTimes, Holding::vip>{{uid()}}, callback);
}
void GameServer::useAutoFight(Reply<fromGame::UseAutoFight> callback) {
    // Names the same holding as the Snapshot in getAutoFightTimes(), because a use changes the
    // number that one asks for. Keep the two in step.
    perform(toGame::UseAutoFight{uid()}, callback, Holding::vip);
}

// ---- Warehouse and rental

void GameServer::getUnionTostorage(int onlyID, int target, Reply<fromGame::MoveToStorage> callback) {
    perform(toGame::MoveToStorage{uid(), onlyID, target}, callback, Holding::membership);
}
void GameServer::toRentalStorageResult(int onlyID, int period, int price, Reply<fromGame::OfferForRent> callback) {
    perform(toGame::OfferForRent{uid(), onlyID, period, price}, callback, Holding::membership);
}
void GameServer::toMyStorFromeUnionStorResult(int onlyID, Reply<fromGame::WithdrawOffer> callback) {
    perform(toGame::WithdrawOffer{uid(), onlyID}, callback, Holding::membership);
}
void GameServer::getRentGoodsResult(int onlyID, std::uint32_t owner, Reply<fromGame::RentGoods> callback) {
    perform(toGame::RentGoods{uid(), onlyID, owner}, callback, Holding::membership);
}
void GameServer::getAllRentingGoods(Reply<fromGame::RentList> callback) { ask(toGame::RentList{uid()}, callback); }

// ---- Chat and invitations

void GameServer::sendChatToFriend(std::uint32_t friendId, const std::string& text) {
    send(toGame::ChatToFriend{.friendId = friendId, .text = text});
}
bool GameServer::sendLoudSpeaker(const std::string& text, int onlyID) {
    // The reply is left empty on purpose: the text comes back as a push, and those who show it
    // have bound themselves with onLoudSpeaker(). The result of perform is passed on so that the
    // caller can keep the text when it hasn't left.
    return perform(toGame::LoudSpeaker{toGame::LoudSpeaker::world, text, onlyID, uid()},
                   Reply<fromGame::LoudSpeaker>());
}
void GameServer::sendChatToRoom(const std::string& text) {
    // The same message as the loudspeaker's, with the room as its range and 0 for the item. It
    // goes through send, so the caller isn't told whether it left.
    send(toGame::LoudSpeaker{toGame::LoudSpeaker::room, text, 0});
}
void GameServer::sendChatToUnion(const std::string& text) { send(toGame::ChatToUnion{text}); }
void GameServer::onChatToFriend(Reply<fromGame::ChatToFriend> callback) { on(callback); }
void GameServer::onUnionSpeaker(Reply<fromGame::ChatToUnion> callback) { on(callback); }
void GameServer::onLoudSpeaker(Reply<fromGame::LoudSpeaker> callback) { on(callback); }
void GameServer::getLoudSpeakFromServer(Reply<fromGame::SystemMessage> callback) { on(callback); }
void GameServer::getOnlineUser(Reply<fromGame::OnlinePlayersEnd> callback) {
    // Asking again while an answer is still coming in also drops the rows gathered so far.
    players_.clear();  // of an answer whose end was lost
    ask(toGame::OnlinePlayers{}, callback);
}
void GameServer::inviteNoUnionPlayers(Reply<fromGame::PlayersWithoutUnion> callback) {
    candidates_.clear();  // of an answer whose end was lost
    ask(toGame::PlayersWithoutUnion{}, callback);
}
void GameServer::onNoUnionPlayers(Reply<fromGame::PlayersWithoutUnion> callback) { on(callback); }
void GameServer::inviteFriend(std::uint32_t who, int roomId, int pkType, int serverId, const std::string& password) {
    send(toGame::InviteToFight{who, roomId, pkType, serverId, password});
}
void GameServer::beInvite(Reply<fromGame::InvitedToFight> callback) { on(callback); }
void GameServer::acceptInvite(bool accept) {
    // Either answer carries just the player's own uid, neither the inviter nor the room.
    if (accept) {
        send(toGame::AcceptInvitation{uid()});
    } else {
        send(toGame::RefuseInvitation{uid()});
    }
}

// ---- Mail

bool GameServer::sendMail(std::uint32_t to, const std::string& title, const std::string& content,
                          std::vector<int> goods, Reply<fromGame::SendMail> callback) {
    // The sender is mid(), not uid(), as in all mail requests here. A false result means that no
    // reply will come, so the caller should keep the letter open.
    return perform(toGame::SendMail{mid(), to, title, content, std::move(goods)}, callback);
}
void GameServer::readMail(int mailId, Reply<fromGame::ReadMail> callback) {
    ask(toGame::ReadMail{mid(), mailId}, callback);
}
void GameServer::getMailList(Reply<fromGame::MailList> callback) { ask(toGame::MailList{mid()}, callback); }
void GameServer::getMailFile(std::vector<int> mailIds, Reply<fromGame::TakeMailGoods> callback) {
    perform(GoodsClaim<toGame::TakeMailGoods>{{mid(), std::move(mailIds)}}, callback);
}
void GameServer::delMail(std::vector<int> mailIds, Reply<fromGame::DeleteMail> callback) {
    perform(toGame::DeleteMail{mid(), std::move(mailIds)}, callback);
}

// ---- Weddings

bool GameServer::weddingSendPopMarryMsg(std::uint32_t who, int onlyID, const std::string& word,
                                        Reply<fromGame::Propose> callback) {
    return perform(toGame::Propose{who, onlyID, word}, callback, Holding::marriage);
}
bool GameServer::weddingSendPopAnswer(int type, std::uint32_t who, Reply<fromGame::AnswerProposal> callback) {
    // The message takes the person first and the type second, the reverse of the parameters.
    return perform(toGame::AnswerProposal{who, type}, callback, Holding::marriage);
}
void GameServer::weddingMarryMe(int type, Reply<fromGame::Marry> callback) {
    perform(toGame::Marry{type}, callback, Holding::marriage);
}
void GameServer::weddingGetWeddingMsg(Reply<fromGame::WeddingInfo> callback) { ask(toGame::WeddingInfo{}, callback); }
bool GameServer::weddingSendDivorceMsg(int type, int onlyID, const std::string& word,
                                       Reply<fromGame::Divorce> callback) {
    // Like the proposal and both answers, this hands on whether the letter has left;
    // weddingMarryMe() and weddingExchangeRing() drop that result, so their callers learn the
    // outcome from the reply.
    return perform(toGame::Divorce{type, onlyID, word}, callback, Holding::marriage);
}
bool GameServer::weddingSendDivorceAnswer(int type, Reply<fromGame::AnswerDivorce> callback) {
    return perform(toGame::AnswerDivorce{type}, callback, Holding::marriage);
}
void GameServer::weddingExchangeRing(int onlyID, std::vector<int> roses, Reply<fromGame::RingExchanged> callback) {
    perform(toGame::ExchangeRing{onlyID, std::move(roses)}, callback);
}

}  // namespace solvane
