/*
 * Sends what the game asks of a copy server and books its answers before the callers hear of them.
 * Requests go out through send, ask or perform, and pushes are listened to through on or once.
 * Replies that change gold, goods, relives or tries first pass a method of Readers, registered in
 * the constructor, which writes to the shared models and may keep the reply from the callbacks.
 * The hooks of the connection share two members: atStake_ gathers what a line may leave untold
 * until onInit marks it stale, and leaving_ holds the delayed departure that onInit calls off.
 */
#include "game/net/copyserver.h"

#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/cards.h"
#include "game/net/messages/all.h"
#include "game/net/snapshot.h"
#include "game/net/vipmanager.h"
#include "game/shell/hooks.h"
#include "platform/base/numbers.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {

// What replies do before the callbacks hear of them; false: callbacks don't.
struct CopyServer::Readers {
    // A reference, as onEndlessItemReceive has to change atStake_ of the connection itself; the
    // other readers write to the shared models.
    CopyServer& server;

    // The experience is booked and the cards are dealt before the listeners of onGameOver run, so
    // these may read both.
    void onGameOver(fromCopy::GameOver& reply) const {
        selfData().gainInFight(reply.winExp);
        // Without this a pair from the fight before would still be in the set: if player 7 had
        // turned card 3 then, the same card after this fight would count as told before and pay no
        // gold.
        dealCards();
    }

    // The answer of takeCard decides whether the listeners of onLuckyDraw hear of the card. A pair
    // of player and number that comes twice is stopped here, and its gold is paid once.
    bool onLuckDraw(fromCopy::LuckyDraw& reply) const { return takeCard(reply); }

    // Won goods come in a message of their own; takeCard books no more than the gold of a card.
    void addLuckydrawGood(fromCopy::GoodsWon& reply) const { GoodsList::instance().addGoodsByStr(reply.goods); }

    void onEndlessItemReceive(fromCopy::TowerReward& reply) const {
        // The gift announced by expectGift has come, so the line owes none. The other bits stay,
        // and the next onInit doesn't mark goods stale for this gift.
        server.atStake_ &= ~Holding::goods;
        GoodsList::instance().addGoodsByStr(reply.goods);
    }

    // Listeners hear of a change after the list of players has the new weapons; any code but 0
    // changes nothing and ends here.
    bool onPlayerChangeWeaponInFightDone(fromCopy::ChangeWeapon& reply) const {
        if (reply.ret == 0) PlayerDataList::instance().changeWeapon(reply.uid, reply.weaponArr);
        return reply.ret == 0;
    }

    // ---- relives and tries. Balances and counts are the server's, so an answer that comes twice does no harm.

    template <class M>
    void onRelive(M& reply) const {
        // Success is 1 here but 0 in the free relives below. The reply brings the new balance,
        // which replaces the old one instead of being deducted from it.
        if (reply.flag == 1) AccountData::instance().updateKestuCoin(reply.kestuCoin);
    }

    void onFreeReliveTimes(fromCopy::FreeReliveTimes& reply,
                           const Snapshot<toCopy::FreeReliveTimes, Holding::tries>& asked) const {
        // When the snapshot no longer holds, the count in hand stays as it is, though the
        // callbacks still hear the reply.
        if (asked.isTrue()) powers().copyReliveTime = reply.freeleft;
    }

    void onFreeRelive(fromCopy::UseFreeRelive& reply) const {
        // The reply to the deed brings the count that is left, so it is taken without the test
        // that an asked count needs.
        if (reply.flag == 0) powers().copyReliveTime = reply.freeleft;
    }

    void onTowerData(fromCopy::TowerData& reply, const Snapshot<toCopy::TowerData, Holding::tries>& asked) const {
        // One test guards all three values, so they are taken together or not at all.
        if (!asked.isTrue()) return;
        selfData().endlessHighLevel = reply.peakLevel;
        powers().endlessReliveTime = reply.freeRelive;
        // Converting the first number makes the whole subtraction run in double, so it can neither
        // overflow nor wrap around below zero: 2 less 3 is -1 whatever integer types the message
        // has.
        powers().freeEnterEndlessTime = cutToInt(double(reply.challengeTime) - reply.vipTime);
    }

    void onTowerFreeRelive(fromCopy::TowerFreeRelive& reply, const toCopy::TowerFreeRelive&) const {
        // No count is read from this reply, so the one in hand goes down by one: from 2 to 1. It
        // is the number that onTowerData sets from freeRelive.
        if (reply.flag == 0) --powers().endlessReliveTime;
    }

    void onTowerTry(fromCopy::TowerBuyTime& reply, const toCopy::TowerBuyTime&) const {
        // A bought try raises the same number that onTowerData works out, so it shows without
        // asking for the tower data again.
        if (reply.flag == 0) ++powers().freeEnterEndlessTime;
    }

    // Hands out a reference, so that the readers change the data of VipManager and not a copy.
    static VipPowerData& powers() { return VipManager::instance().vipPowerData; }
};

CopyServer::CopyServer() : BaseServer("CopyServer") {
    // A reader works only if it is named in this list. onRelive is a template and has to be named
    // once for each of its two messages.
    recv.RegisterCMDFun<CopyReplies>(Readers{*this}, &Readers::onGameOver, &Readers::onLuckDraw,
                                     &Readers::addLuckydrawGood, &Readers::onPlayerChangeWeaponInFightDone,
                                     &Readers::onEndlessItemReceive, &Readers::onRelive<fromCopy::ReliveInNormal>,
                                     &Readers::onRelive<fromCopy::ReliveInBossRoom>, &Readers::onFreeReliveTimes,
                                     &Readers::onFreeRelive, &Readers::onTowerData, &Readers::onTowerFreeRelive,
                                     &Readers::onTowerTry);
}

// ---- The connection

void CopyServer::onInit() {
    // A departure that onClose has planned must not take the player away from the new line.
    // leaving_ is 0 until a first loss.
    FrameClock::instance().cancel(leaving_);
    // The stakes are emptied as they are read, so each is marked once; with none left nothing is
    // marked. After leaveFight, for example, this marks experience and missions.
    if (const Holdings parts = std::exchange(atStake_, 0)) PendingChanges::instance().markStale(parts);
}

void CopyServer::onConnect() {
    BaseServer::onConnect();
    PlayerData& self = selfData();
    // The login goes out as soon as the line stands, so whoever connects has nothing to send for
    // it and may wait with loginSuccessful.
    send(toCopy::Login{self.uid, LoginData::instance().key, self.babyName});
}

void CopyServer::onClose() {
    BaseServer::onClose();
    // What it has given may have been on its way.
    PendingChanges::instance().markStale(Holding::belongings | Holding::membership);
    // The marking above happens in any case; an empty wayBack spares the player just the toast and
    // the change of screen.
    if (wayBack.empty()) return;
    toastByLang("netSafetyError");
    // The way to the hall is short, 0.5 against 5 for other screens. The lambda keeps a copy of
    // wayBack, so a later change of the member doesn't redirect a departure already planned. The
    // handle is kept for onInit.
    leaving_ = after(wayBack == "HALL" ? 0.5 : 5, this, [screen = wayBack] {
        PendingChanges::instance().markStale(Holding::missions);  // no server has heard of what was done meanwhile
        Navigator::instance().show(screen);
    });
}

// The toast comes before the look at wayBack, so a failed connection is told even to a player who
// stays, unlike a loss in onClose.
void CopyServer::onErr(ConnectFailure why) {
    BaseServer::onErr(why);
    toastByLang("netSafetyError");
    if (wayBack.empty()) return;
    LoadingOverlay::instance().hiddenLoading();
    // Whatever screen wayBack names, a line that was never made leads to the hall, and without
    // delay. The loading overlay is hidden first, so that it doesn't cover the hall.
    Navigator::instance().show("HALL");
}

void CopyServer::loginSuccessful(Reply<fromCopy::Login> callback) {
    // Nothing is sent here: the empty Login stands for the one that onConnect sends, and the
    // callback waits for its answer.
    recv.expect(toCopy::Login{}, "", nullptr, callback);
}

// ---- Team rooms

void CopyServer::showRoomList(int stage, Reply<fromCopy::RoomList> callback) { ask(toCopy::RoomList{stage}, callback); }
void CopyServer::createRoom(int stage, Reply<fromCopy::CreateRoom> callback) {
    // The callback joins the answer that is still owed and the new stage is dropped: createRoom(5)
    // while the room for stage 3 is owed hears of the room for stage 3.
    if (recv.owes(fromCopy::CreateRoom::id)) return once(callback);
    ask(toCopy::CreateRoom{stage}, callback);
}
void CopyServer::sendCreateRoomDone() { send(toCopy::RoomCreated{}); }
void CopyServer::joinInRoom(int roomId, Reply<fromCopy::JoinRoom> callback) { ask(toCopy::JoinRoom{roomId}, callback); }
void CopyServer::quickMatch(int stage, Reply<fromCopy::QuickMatch> callback) {
    ask(toCopy::QuickMatch{stage}, callback);
}
void CopyServer::findRoom(int roomId, int stage, Reply<fromCopy::FindRoom> callback) {
    ask(toCopy::FindRoom{roomId, stage}, callback);
}
void CopyServer::playerReady(bool ready) { send(toCopy::Ready{ready}); }
void CopyServer::closeSite(int seat) { send(toCopy::CloseSite{0, seat}); }
// Opening and closing share one message, told apart by its first number, 1 or 0. Their answers
// therefore share onOpenCloseSite.
void CopyServer::openSite(int seat) { send(toCopy::CloseSite{1, seat}); }
void CopyServer::kickPlayer(std::uint32_t uid) { send(toCopy::KickPlayer{uid}); }
void CopyServer::leaveRoom() { send(toCopy::LeaveRoom{}); }
// Sends the same message as leaveRoom, but first puts on record that experience and missions may
// change unheard. They stay at stake until the next onInit, even if the end of the fight does
// arrive.
void CopyServer::leaveFight() {
    atStake_ |= Holding::experience | Holding::missions;  // its end may be on its way
    leaveRoom();
}
void CopyServer::changeClothes() { send(toCopy::ChangeClothes{}); }
void CopyServer::backToRoomFromCopyGame(Reply<fromCopy::BackToRoom> callback) { ask(toCopy::BackToRoom{}, callback); }
void CopyServer::sendPlayerUseEnergy() { send(toCopy::UseEnergy{}); }
void CopyServer::startGameInRoom(int stage) { send(toCopy::StartGame{stage}); }

void CopyServer::otherJoinInRoom(Reply<fromCopy::OtherJoins> callback) { on(callback); }
void CopyServer::otherLeaveRoom(Reply<fromCopy::LeaveRoom> callback) { on(callback); }
void CopyServer::onKickOut(Reply<fromCopy::KickPlayer> callback) { on(callback); }
void CopyServer::onOpenCloseSite(Reply<fromCopy::CloseSite> callback) { on(callback); }
void CopyServer::onPlayerReady(Reply<fromCopy::Ready> callback) { on(callback); }
void CopyServer::onChangeClothes(Reply<fromCopy::ChangeClothes> callback) { on(callback); }
void CopyServer::onPlayerUseEnergy(Reply<fromCopy::UseEnergy> callback) { on(callback); }
void CopyServer::onGameStart(Reply<fromCopy::StartGame> callback) { on(callback); }

// ---- Boss copies

void CopyServer::sendMapProgress(double ratio) { send(toCopy::MapProgress{static_cast<int>(ratio * 100)}); }
// The end of loading has a message of its own; a progress of 100 percent doesn't replace it.
void CopyServer::sendMapComplete() { send(toCopy::MapLoaded{}); }
void CopyServer::sendGetFirstShoot() { send(toCopy::FirstShot{}); }
void CopyServer::getBornPointFromServer(Reply<fromCopy::BornPoints> callback) { ask(toCopy::BornPoints{}, callback); }
void CopyServer::getBossBorning(Reply<fromCopy::BossBornPoints> callback) { ask(toCopy::BossBornPoints{}, callback); }
// Coordinates lose their fraction toward zero: 12.9 is sent as 12 and -3.7 as -3.
void CopyServer::sendMove(Records records, double x, double y) {
    send(toCopy::Move{std::move(records), static_cast<int>(x), static_cast<int>(y)});
}
void CopyServer::sendUseProp(int type) { send(toCopy::UseProp{type}); }
// The message wants refraction before hits, the other way round than the parameters. bullet and
// refraction are both plain numbers, so the compiler wouldn't notice if they were swapped.
void CopyServer::sendCannonball(double x, double y, int bullet, std::vector<std::array<int, 8>> hits, int refraction) {
    send(toCopy::BombPoint{static_cast<int>(x), static_cast<int>(y), bullet, refraction, std::move(hits)});
}
void CopyServer::sendPlayerDone() { send(toCopy::ActionComplete{}); }
void CopyServer::sendOtherPlayerComplete() { send(toCopy::ShowComplete{}); }
void CopyServer::sendPlayerGiveUp() { send(toCopy::GiveUp{}); }
void CopyServer::sendPlayerDead() { send(toCopy::Dead{}); }
void CopyServer::sendMonsterAttack(int attackSeat, int seat, int dropHp, bool isPow) {
    send(toCopy::MonsterAttack{attackSeat, seat, dropHp, isPow});
}
void CopyServer::sendMonsterShow() { send(toCopy::MonstersShown{}); }
// The callback is empty because the result is told to the listeners of onLuckyDraw, after takeCard
// has filled in isOwn and the name.
void CopyServer::luckyDraw(int card) { perform(toCopy::LuckyDraw{card}, Reply<fromCopy::LuckyDraw>()); }
void CopyServer::sendChangeWeaponDone() { send(toCopy::ChangeWeapon{}); }

// Heard one time, so it has to be set again before each fight, while the listeners set with on
// below stay.
void CopyServer::onBossFightPlay(Reply<fromCopy::FightBegins> callback) { once(callback); }
void CopyServer::onMapProgress(Reply<fromCopy::MapProgress> callback) { on(callback); }
void CopyServer::onRecvShooter(Reply<fromCopy::Shooter> callback) { on(callback); }
void CopyServer::onSwitchCtrl(Reply<fromCopy::SwitchControl> callback) { on(callback); }
void CopyServer::onPlayerMove(Reply<fromCopy::Move> callback) { on(callback); }
void CopyServer::onBindUseProp(Reply<fromCopy::UseProp> callback) { on(callback); }
void CopyServer::onChangeWeaponDone(Reply<fromCopy::ChangeWeapon> callback) { on(callback); }
void CopyServer::onCannonballBomb(Reply<fromCopy::BombPoint> callback) { on(callback); }
void CopyServer::onPlayerGiverUp(Reply<fromCopy::GiveUp> callback) { on(callback); }
void CopyServer::onPlayerTimeout(Reply<fromCopy::Timeout> callback) { on(callback); }
void CopyServer::onPlayerDead(Reply<fromCopy::Dead> callback) { on(callback); }
void CopyServer::onPlayerExitCopyGame(Reply<fromCopy::PlayerExits> callback) { on(callback); }
void CopyServer::playerRelivePublic(Reply<fromCopy::OtherRelives> callback) { on(callback); }
void CopyServer::onBossAttack(Reply<fromCopy::BossAttack> callback) { on(callback); }
void CopyServer::monsterShootAttack(Reply<fromCopy::MonsterShooterAttack> callback) { on(callback); }
void CopyServer::onMonsterAttack(Reply<fromCopy::MonsterAttack> callback) { on(callback); }
void CopyServer::onRecvMonsterCount(Reply<fromCopy::MonsterCount> callback) { on(callback); }
void CopyServer::onGameOver(Reply<fromCopy::GameOver> callback) { on(callback); }
void CopyServer::onLuckyDraw(Reply<fromCopy::LuckyDraw> callback) { on(callback); }

// ---- Relives

void CopyServer::sendReliveInBossRoom(Reply<fromCopy::ReliveInBossRoom> callback) {
    // Names tries as the part that this deed touches, the same part that the snapshots of free
    // relives and tower data carry.
    perform(toCopy::ReliveInBossRoom{}, callback, Holding::tries);
}
void CopyServer::selfReliveInBossRoom(Reply<fromCopy::ReliveInBossRoom> callback) { on(callback); }
void CopyServer::sendReliveInNormal(Reply<fromCopy::ReliveInNormal> callback) {
    perform(toCopy::ReliveInNormal{}, callback, Holding::tries);
}
void CopyServer::playerReliveInNormal(Reply<fromCopy::ReliveInNormal> callback) { on(callback); }
void CopyServer::getFreeReliveTimes(Reply<fromCopy::FreeReliveTimes> callback) {
    // The request type has to be the one that the reader onFreeReliveTimes takes. The callback may
    // be left out when just the count in the models is wanted.
    ask(Snapshot<toCopy::FreeReliveTimes, Holding::tries>{}, callback);
}
void CopyServer::useFreeRelive(int type, Reply<fromCopy::UseFreeRelive> callback) {
    perform(toCopy::UseFreeRelive{type}, callback, Holding::tries);
}
void CopyServer::onFreeRelive(Reply<fromCopy::UseFreeRelive> callback) { on(callback); }

// ---- Endless tower

void CopyServer::getEndlessData(Reply<fromCopy::TowerData> callback) {
    // Without a callback this still refreshes the peak level, the free relives and the tries,
    // through onTowerData.
    ask(Snapshot<toCopy::TowerData, Holding::tries>{}, callback);
}
void CopyServer::onEndlessData(Reply<fromCopy::TowerData> callback) { on(callback); }
void CopyServer::getEndlessMonsterData(Reply<fromCopy::TowerMonsters> callback) {
    // Performed and not merely asked, although it fetches data, because it uses up a try.
    perform(toCopy::TowerMonsters{}, callback, Holding::tries);
}
// Only going on to the next floor has an answer to wait for; with the other two ends the callback
// in next is not used.
void CopyServer::sendEndlessResult(TowerEnd end, int level, int randNum, Reply<fromCopy::TowerNext> next) {
    switch (end) {
        case WINANDNEXT:
            perform(toCopy::TowerNext{level, randNum}, next, Holding::tries);
            return;
        case WINANDBACK:
            return send(toCopy::TowerWon{level, randNum});
        case LOSSANDBACK:
            return send(toCopy::TowerLost{level, randNum});
    }
}
void CopyServer::endlessRelive(int level, int randNum, Reply<fromCopy::TowerRelive> callback) {
    // No reader books this answer, so the callback finds the models as they were; vipFreeRelive,
    // by contrast, is counted first.
    perform(toCopy::TowerRelive{level, randNum}, callback, Holding::tries);
}
void CopyServer::onEndlessRelive(Reply<fromCopy::TowerRelive> callback) { on(callback); }
void CopyServer::vipFreeRelive(int level, int randNum, Reply<fromCopy::TowerFreeRelive> callback) {
    perform(toCopy::TowerFreeRelive{level, randNum}, callback, Holding::tries);
}
void CopyServer::onVipFreeRelive(Reply<fromCopy::TowerFreeRelive> callback) { on(callback); }
void CopyServer::sendFlyToTop(int level, Reply<fromCopy::FlyToTop> callback) {
    perform(toCopy::FlyToTop{level}, callback, Holding::tries);
}
void CopyServer::getEndlessRankList(Reply<fromCopy::TowerRanks> callback) { ask(toCopy::TowerRanks{}, callback); }
void CopyServer::sendEndlessBuyTime(Reply<fromCopy::TowerBuyTime> callback) {
    // onTowerTry has added the bought try by the time the callback runs.
    perform(toCopy::TowerBuyTime{}, callback, Holding::tries);
}

// ---- Union boss

void CopyServer::sendUnionFightInfo() { send(toCopy::UnionFightInfo{}); }
void CopyServer::sendUnionFightStart(Reply<fromCopy::UnionFightStart> callback) {
    ask(toCopy::UnionFightStart{}, callback);
}
void CopyServer::sendUnionFightActionComplete() { send(toCopy::UnionFightActionComplete{}); }
// Unlike sendCannonball this carries neither hits nor refraction, just the point, cut to whole
// numbers, and the bullet.
void CopyServer::sendUnionFightBombPoint(double x, double y, int bullet) {
    send(toCopy::UnionFightBombPoint{static_cast<int>(x), static_cast<int>(y), bullet});
}
void CopyServer::sendUnionFightUseProp(int type) { send(toCopy::UnionFightUseProp{type}); }
void CopyServer::sendUnionFightRankList(Reply<fromCopy::UnionFightRanks> callback) {
    ask(toCopy::UnionFightRanks{}, callback);
}
void CopyServer::sendUnionFightGetReward(Reply<fromCopy::UnionFightReward> callback) {
    // The reward touches what the player has in the union, hence membership and not tries.
    perform(toCopy::UnionFightReward{}, callback, Holding::membership);
}
void CopyServer::sendUnionFightChangeWeaponDone() { send(toCopy::UnionFightChangeWeapon{}); }
// The messages of the union boss have no readers: from here on listeners get them as they came,
// and booking is up to them.
void CopyServer::onUnionFightInfo(Reply<fromCopy::UnionFightInfo> callback) { on(callback); }
void CopyServer::onUnionFightState(Reply<fromCopy::UnionFightState> callback) { on(callback); }
void CopyServer::onUnionFightSwitch(Reply<fromCopy::UnionFightSwitch> callback) { on(callback); }
void CopyServer::onUnionFightBombPoint(Reply<fromCopy::UnionFightBombPoint> callback) { on(callback); }
void CopyServer::onUnionFightBossAttack(Reply<fromCopy::UnionFightBossAttack> callback) { on(callback); }
void CopyServer::onUnionFightTimeOut(Reply<fromCopy::UnionFightTimeOver> callback) { on(callback); }
void CopyServer::onUnionFightBossDead(Reply<fromCopy::UnionFightBossDead> callback) { on(callback); }
void CopyServer::onUnionFightDevoteMsg(Reply<fromCopy::UnionFightDevote> callback) { on(callback); }

}  // namespace solvane
