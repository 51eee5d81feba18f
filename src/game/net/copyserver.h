// The connection with a copy server: team rooms and boss copies, relives in copies for one, the endless tower and the
// union boss. Made when a feature needs it, closed when that leaves; logs in by itself.
//
// Requests stand here, and so do the pushes that somebody listens to.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/net/baseserver.h"
#include "game/net/messages/boss.h"
#include "game/net/messages/login.h"
#include "game/net/messages/teamroom.h"
#include "game/net/messages/tower.h"
#include "game/net/messages/unionboss.h"
#include "platform/client.h"

namespace solvane {

class CopyServer : public BaseServer {
  public:
    static CopyServer& instance() { return Client::of<CopyServer>(); }
    CopyServer();

    // The screen to which a lost connection leads, after a toast; one that can't be made leads to the hall. With "" the
    // player stays where he is in both cases, and hears nothing of a loss. Set by whoever connects, and by whoever
    // takes the connection over.
    std::string wayBack = "HALL";

    void loginSuccessful(Reply<fromCopy::Login> callback);  // of the line that is being made

    // ---- team rooms; stages by their cpdtlid
    void showRoomList(int stage, Reply<fromCopy::RoomList> callback);
    // While an answer is owed, hears that one: a second room would take the place of the first.
    void createRoom(int stage, Reply<fromCopy::CreateRoom> callback);
    void sendCreateRoomDone();
    void joinInRoom(int roomId, Reply<fromCopy::JoinRoom> callback);
    void quickMatch(int stage, Reply<fromCopy::QuickMatch> callback);
    void findRoom(int roomId, int stage, Reply<fromCopy::FindRoom> callback);
    void playerReady(bool ready);
    void closeSite(int seat);
    void openSite(int seat);
    void kickPlayer(std::uint32_t uid);
    void leaveRoom();
    void leaveFight();  // while it runs: for the list of rooms
    void changeClothes();
    void backToRoomFromCopyGame(Reply<fromCopy::BackToRoom> callback);
    void sendPlayerUseEnergy();
    void startGameInRoom(int stage);

    void otherJoinInRoom(Reply<fromCopy::OtherJoins> callback);
    void otherLeaveRoom(Reply<fromCopy::LeaveRoom> callback);
    void onKickOut(Reply<fromCopy::KickPlayer> callback);
    void onOpenCloseSite(Reply<fromCopy::CloseSite> callback);
    void onPlayerReady(Reply<fromCopy::Ready> callback);
    void onChangeClothes(Reply<fromCopy::ChangeClothes> callback);
    void onPlayerUseEnergy(Reply<fromCopy::UseEnergy> callback);
    void onGameStart(Reply<fromCopy::StartGame> callback);

    // ---- boss copies
    void sendMapProgress(double ratio);  // 0 … 1
    void sendMapComplete();
    void sendGetFirstShoot();
    void getBornPointFromServer(Reply<fromCopy::BornPoints> callback);
    void getBossBorning(Reply<fromCopy::BossBornPoints> callback);
    void sendMove(Records records, double x, double y);
    void sendUseProp(int type);
    void sendCannonball(double x, double y, int bullet, std::vector<std::array<int, 8>> hits, int refraction = 0);
    void sendPlayerDone();
    void sendOtherPlayerComplete();
    void sendPlayerGiveUp();
    void sendPlayerDead();
    void sendMonsterAttack(int attackSeat, int seat, int dropHp, bool isPow);
    void sendMonsterShow();
    void luckyDraw(int card);
    void sendChangeWeaponDone();

    void onBossFightPlay(Reply<fromCopy::FightBegins> callback);  // once
    void onMapProgress(Reply<fromCopy::MapProgress> callback);
    void onRecvShooter(Reply<fromCopy::Shooter> callback);
    void onSwitchCtrl(Reply<fromCopy::SwitchControl> callback);
    void onPlayerMove(Reply<fromCopy::Move> callback);
    void onBindUseProp(Reply<fromCopy::UseProp> callback);
    void onChangeWeaponDone(Reply<fromCopy::ChangeWeapon> callback);
    void onCannonballBomb(Reply<fromCopy::BombPoint> callback);
    void onPlayerGiverUp(Reply<fromCopy::GiveUp> callback);
    void onPlayerTimeout(Reply<fromCopy::Timeout> callback);
    void onPlayerDead(Reply<fromCopy::Dead> callback);
    void onPlayerExitCopyGame(Reply<fromCopy::PlayerExits> callback);
    void playerRelivePublic(Reply<fromCopy::OtherRelives> callback);
    void onBossAttack(Reply<fromCopy::BossAttack> callback);
    void monsterShootAttack(Reply<fromCopy::MonsterShooterAttack> callback);
    void onMonsterAttack(Reply<fromCopy::MonsterAttack> callback);
    void onRecvMonsterCount(Reply<fromCopy::MonsterCount> callback);
    void onGameOver(Reply<fromCopy::GameOver> callback);
    void onLuckyDraw(Reply<fromCopy::LuckyDraw> callback);

    // ---- relives
    void sendReliveInBossRoom(Reply<fromCopy::ReliveInBossRoom> callback);
    void selfReliveInBossRoom(Reply<fromCopy::ReliveInBossRoom> callback);  // a free relive brings it too
    void sendReliveInNormal(Reply<fromCopy::ReliveInNormal> callback);
    void playerReliveInNormal(Reply<fromCopy::ReliveInNormal> callback);
    void getFreeReliveTimes(Reply<fromCopy::FreeReliveTimes> callback = {});
    void useFreeRelive(int type, Reply<fromCopy::UseFreeRelive> callback);
    void onFreeRelive(Reply<fromCopy::UseFreeRelive> callback);

    // ---- endless tower
    enum TowerEnd { WINANDNEXT, WINANDBACK, LOSSANDBACK };
    void expectGift() { atStake_ |= Holding::goods; }  // of the floor that is won
    void getEndlessData(Reply<fromCopy::TowerData> callback = {});
    void onEndlessData(Reply<fromCopy::TowerData> callback);
    void getEndlessMonsterData(Reply<fromCopy::TowerMonsters> callback);  // costs a try
    void sendEndlessResult(TowerEnd end, int level, int randNum,
                           Reply<fromCopy::TowerNext> next = {});  // of WINANDNEXT
    void endlessRelive(int level, int randNum, Reply<fromCopy::TowerRelive> callback);
    void onEndlessRelive(Reply<fromCopy::TowerRelive> callback);
    void vipFreeRelive(int level, int randNum, Reply<fromCopy::TowerFreeRelive> callback);
    void onVipFreeRelive(Reply<fromCopy::TowerFreeRelive> callback);
    void sendFlyToTop(int level, Reply<fromCopy::FlyToTop> callback);
    void getEndlessRankList(Reply<fromCopy::TowerRanks> callback);
    void sendEndlessBuyTime(Reply<fromCopy::TowerBuyTime> callback);

    // ---- union boss
    void sendUnionFightInfo();
    void sendUnionFightStart(Reply<fromCopy::UnionFightStart> callback);
    void sendUnionFightActionComplete();
    void sendUnionFightBombPoint(double x, double y, int bullet);
    void sendUnionFightUseProp(int type);
    void sendUnionFightRankList(Reply<fromCopy::UnionFightRanks> callback);
    void sendUnionFightGetReward(Reply<fromCopy::UnionFightReward> callback);
    void sendUnionFightChangeWeaponDone();
    void onUnionFightInfo(Reply<fromCopy::UnionFightInfo> callback);
    void onUnionFightState(Reply<fromCopy::UnionFightState> callback);
    void onUnionFightSwitch(Reply<fromCopy::UnionFightSwitch> callback);
    void onUnionFightBombPoint(Reply<fromCopy::UnionFightBombPoint> callback);
    void onUnionFightBossAttack(Reply<fromCopy::UnionFightBossAttack> callback);
    void onUnionFightTimeOut(Reply<fromCopy::UnionFightTimeOver> callback);
    void onUnionFightBossDead(Reply<fromCopy::UnionFightBossDead> callback);
    void onUnionFightDevoteMsg(Reply<fromCopy::UnionFightDevote> callback);

  protected:
    void onInit() override;
    void onConnect() override;
    void onErr(ConnectFailure why) override;
    void onClose() override;

  private:
    struct Readers;  // what replies do to the models

    int leaving_ = 0;       // the delayed call that takes the player away after a loss
    Holdings atStake_ = 0;  // what this line may still tell of
};

}  // namespace solvane
