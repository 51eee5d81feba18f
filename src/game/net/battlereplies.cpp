// What replies of the battle server do to the models, before the callbacks hear of them.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/currency.h"
#include "game/data/goodslist.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/cards.h"
#include "game/net/goodsbooks.h"
#include "game/net/messages/all.h"
#include "game/shell/hooks.h"
#include "game/shell/staticstring.h"
#include "platform/base/log.h"
#include "platform/kit/navigator.h"

namespace solvane {

// What replies do before the callbacks hear of them; false: callbacks don't.
struct BattleServer::Readers {
    BattleServer& server;

    void loginBTSuccessful(fromBattle::Login& reply) const {
        logLine(LogLevel::info, "ProcessCmd", "BattleServer 登录成功");
        selfData().setExp(reply.exp);
        GoodsList::instance().resetBodyGoods(reply.goodsStr);
        if (!reply.btprop.empty()) GoodsList::instance().setPayPorps(reply.btprop);
        selfData().ranking = reply.rank;
    }

    bool loginBTFail(fromBattle::LoginFailed& reply) const {
        logLine(LogLevel::info, "ProcessCmd", "BattleServer 登录失败");
        fromBattle::Login refused;
        refused.ret = 1;
        refused.errCode = reply.errCode;
        server.recv.callUserFun(refused);
        return false;
    }

    void enterRoom(fromBattle::EnterRoom& reply) const {
        const Value told = {{"roomid", reply.roomid}, {"pk_type", reply.pk_type}, {"pk_mode", reply.pk_mode},
                            {"siteID", reply.siteID}, {"team", reply.team},       {"isHouseOwner", reply.isHouseOwner}};
        logLine(LogLevel::info, "BattleServer", writeJson(told));
        server._btRoomOptionsData = reply;
        PlayerDataList& players = PlayerDataList::instance();
        const auto others = std::exchange(server.others_, {});
        if (!std::exchange(server.isFightOver_, false))
            others.empty() ? players.removePlayers() : players.removePlayers(others);
        players.removeLeavingPlayers();
        // Whoever stays on his side isn't led to an opponent. If one was found, the match has been called off.
        constexpr int matched = StaticString::FIGHT_MODE_RANDOM;
        const bool isMatchRoom = players.fightMode == matched && reply.pk_mode == matched;
        if (server.isMatching_ && isMatchRoom && reply.team == selfData().team)
            players.removeOtherTeamPlayers(reply.team);
        selfData().siteID = reply.siteID;
        selfData().team = reply.team;
        selfData().houseOwner = reply.isHouseOwner;
        selfData().ready = 0;
        Navigator& navigator = Navigator::instance();
        if (navigator.activeId() == "BTROOM") navigator.clear();
        navigator.show("BTROOM");
    }

    // Whoever comes may be told, too.
    bool otherEnterRoom(fromBattle::PlayerComes& reply) const {
        if (reply.mid == selfData().uid) return false;
        PlayerDataList& players = PlayerDataList::instance();
        // Within a room everybody keeps a seat of his own: this is said of the one that comes next.
        const bool isOfNext = std::ranges::any_of(players.list(), [&](const auto& player) {
            return (player->uid == reply.mid) != (player->siteID == reply.siteID);
        });
        if (isOfNext && server.others_.empty()) server.others_ = players.list();
        players.addPlayer(reply);
        return true;
    }

    // A fight goes on without him, and shows him once more in its result.
    template <class Leave>
    void onLeave(Leave& reply) const {
        if (const auto player = PlayerDataList::instance().getDataByUID(reply.uid)) player->leaving = true;
    }

    // Both also while this player still sees his cards, and others are back in the room.
    void onReady(fromBattle::PlayerReady& reply) const {
        const PlayerDataList& players = PlayerDataList::instance();
        const bool wasReady = selfData().ready != 0;
        if (const auto player = players.getDataBySiteID(reply.siteID)) player->ready = reply.ready;
        // From now on he may be led into an opponent's room; on team 1 he has been.
        if (!wasReady && selfData().ready != 0 && selfData().team == 0) server.others_ = players.list();
        server.isMatching_ |= selfData().ready != 0;
    }

    void syncBody(fromBattle::SyncBody& reply) const {
        if (reply.siteID == selfData().siteID) return GoodsList::instance().resetBodyGoods(reply.propInfo);
        if (const auto player = PlayerDataList::instance().getDataBySiteID(reply.siteID))
            player->addPropInfo(reply.propInfo);
    }

    void onBTFingRoomError(fromBattle::FindRoomError& reply) const {
        if (reply.code == 1) toastByLang("net_gamestart");
        if (reply.code == 2) toastByLang("net_roomfull");
        if (reply.code == 4 || reply.code == 7) toastByLang("passwordWrong");
        LoadingOverlay::instance().hiddenLoading();
        logLine(LogLevel::info, "查找房间错误", "error type:" + std::to_string(reply.code));
        if (selfData().inFight()) Navigator::instance().show("SHOW_BT_HALL");
    }

    void onBTFingRoomEmpty(fromBattle::NoSuchRoom&) const {
        toastByLang("net_notroom");
        logLine(LogLevel::info, "房间为空", "");
    }

    void onRecv_buy(fromBattle::BuyPayProp& reply, const toBattle::BuyPayProp&) const {
        GoodsList& goods = GoodsList::instance();
        if (reply.isRefused() || !goods.getFightDataByID(reply.propID)) return;
        Currency::spend(Currency::gold, goods.getPriceByFrame(reply.propID));
        goods.payPorpIdArr.push_back(reply.propID);
    }

    // Also without a room entry in between: the same room may play again, and the arena has none.
    template <class Start>
    void onFightBegins(Start&) const {
        server.expectRoom();  // should it be called off
    }

    // Screens show it later, when the last blast has been seen, or never: the server may lead into the room at once.
    void onGameOver(fromBattle::GameOver& reply) const {
        dealCards();
        if (std::exchange(server.isFightOver_, true)) return;
        const PlayerDataList& players = PlayerDataList::instance();
        for (const fromBattle::GameOver::Result& row : reply.list) {
            if (const PlayerDataList::Player player = players.getDataBySiteID(row.siteID)) player->gainInFight(row.exp);
        }
        // Whoever was found for this fight doesn't come into the room.
        const bool isMatched = players.fightMode == StaticString::FIGHT_MODE_RANDOM;
        for (const PlayerDataList::Player& player : players.list()) {
            if (player->isrobot || (isMatched && player->team != selfData().team)) player->leaving = true;
        }
    }

    bool onLuckDraw(fromBattle::LuckyDraw& reply) const { return takeCard(reply); }

    bool onVipLuckyDraw(fromBattle::VipLuckyDraw& reply) const { return takeCard(reply); }

    void addLuckydrawGood(fromBattle::GoodsWon& reply) const { GoodsList::instance().addGoodsByStr(reply.goods); }

    void onGetRankReward(fromBattle::RankReward& reply, const GoodsClaim<toBattle::RankReward>& asked) const {
        if (reply.done != 0) asked.confirm();
    }

    bool onPlayerChangeWeaponInFightDone(fromBattle::ChangeWeapon& reply) const {
        if (reply.ret == 0) PlayerDataList::instance().changeWeapon(reply.uid, reply.weaponArr);
        return reply.ret == 0;
    }

    // Another player's client has made it: what isn't [number, anything, seat] is dropped.
    bool onFightDataInRobot(fromBattle::FightData& reply) const {
        const Value &action = entry(*reply.message, 0), &seat = entry(*reply.message, 2);
        if (!action.is_number() || !seat.is_number()) return false;
        reply.action = asInt(action);
        reply.siteID = asInt(seat);
        return reply.siteID >= 0 && reply.siteID < 4;
    }
};

BattleServer::BattleServer() : BaseServer("BattleServer") {
    recv.RegisterCMDFun<BattleReplies>(
        Readers{*this}, &Readers::loginBTSuccessful, &Readers::loginBTFail, &Readers::enterRoom,
        &Readers::otherEnterRoom, &Readers::onLeave<fromBattle::PlayerLeaves>,
        &Readers::onLeave<fromBattle::LeaveRobotFight>, &Readers::onReady, &Readers::syncBody,
        &Readers::onBTFingRoomError, &Readers::onBTFingRoomEmpty, &Readers::onRecv_buy,
        &Readers::onFightBegins<fromBattle::AllReady>, &Readers::onFightBegins<fromBattle::StartRobotFight>,
        &Readers::onFightBegins<fromBattle::RankFightCount>, &Readers::onGameOver, &Readers::onLuckDraw,
        &Readers::onVipLuckyDraw, &Readers::addLuckydrawGood, &Readers::onGetRankReward,
        &Readers::onPlayerChangeWeaponInFightDone, &Readers::onFightDataInRobot);
}

}  // namespace solvane
