// The connection with the game server, which lasts from the start until the logout.
//
// It logs in by itself, stays alive, comes back after a drop, and logs the player out when that is in vain. Requests
// stand here, and so do the pushes that somebody listens to (bind them again after each login):
//
//     GameServer::instance().buy(0, rows, {this, &BuyDlg::onBought});
//     GameServer::instance().beInvite({this, &Invitations::onInvited});
#pragma once
#include <string>
#include <vector>

#include "game/net/baseserver.h"
#include "game/net/messages/chat.h"
#include "game/net/messages/directory.h"
#include "game/net/messages/goods.h"
#include "game/net/messages/login.h"
#include "game/net/messages/mail.h"
#include "game/net/messages/rental.h"
#include "game/net/messages/wedding.h"
#include "platform/client.h"

namespace solvane {

class GameServer : public BaseServer {
  public:
    static GameServer& instance() { return Client::of<GameServer>(); }
    GameServer();

    // These live as long as the session; all callbacks end with init().
    Signal<int> online;  // the player's time begins to count; with the minutes of today, −1 before the server has said
    Signal<> offline;    // it stands still
    Signal<> newMail;
    Signal<> goodsPart;  // of the list of all goods has come

    void close() override;  // also ends attempts to come back

    // ---- goods. Replies change bag and balances before their callbacks hear of them, also when nobody listens.
    void getAllGoods(Reply<fromGame::AllGoods> callback);
    void getMemBody(Reply<fromGame::BodyGoods> callback);
    void setMemBody(const std::string& position, bool wear, int onlyID, Reply<fromGame::WearGoods> callback = {});
    void sellGoods(int onlyID, int count, Reply<fromGame::SellGoods> callback);
    void buy(int type, std::vector<toGame::Buy::Row> props, Reply<fromGame::Buy> callback);
    void useGoods(int onlyID, Reply<fromGame::UseGoods> callback);
    void renew(std::vector<toGame::Renew::Row> props, Reply<fromGame::Renew> callback);
    void strenthen(int onlyID, std::vector<toGame::Stones> stones, Reply<fromGame::Strengthen> callback);
    // Without stones it is paid with paid coins.
    void transfer(int fromOnlyID, int toOnlyID, std::vector<toGame::Stones> stones, Reply<fromGame::Transfer> callback);
    void onSynthesis(int onlyID, int stoneOnlyID, int pay, Reply<fromGame::Synthesis> callback);
    void onAddition(int onlyID, int stoneOnlyID, int pay, Reply<fromGame::Addition> callback);

    // ---- servers, place, energy, VIP, exchange
    void getServerList(Reply<fromGame::ServerList> callback = {});  // fills AllRoomData
    void getServerIDByType(int type, Reply<fromGame::AllocateServer> callback);
    void sendScreenPlace(int place);
    void sentMsgToGetEnergy(Reply<fromGame::Energy> callback = {});
    void getPlayerEnergy(Reply<fromGame::Energy> callback);                // hears the next answer; sends nothing
    void sentConsumeEnergy(Reply<fromGame::ConsumeEnergy> callback = {});  // for a stage
    void getConsumeEnergy(Reply<fromGame::ConsumeEnergy> callback);        // hears every answer; sends nothing
    // When it succeeds, what is given leaves the bag.
    void exchangePropMessage(int propid, std::vector<toGame::Exchange::Row> given, Reply<fromGame::Exchange> callback);
    void getSomeOneVipLevel(std::uint32_t uid, Reply<fromGame::VipLevel> callback = {});
    void getVipViewInfo(int level, Reply<fromGame::VipView> callback);
    void getVipLevelGift(int level, Reply<fromGame::VipGifts> callback);
    void getAutoFightTimes(Reply<fromGame::AutoFightTimes> callback = {});  // free ones, into VipPowerData
    void useAutoFight(Reply<fromGame::UseAutoFight> callback);

    // ---- warehouse and rental; refusals have been shown when the callback hears of them
    void getUnionTostorage(int onlyID, int target, Reply<fromGame::MoveToStorage> callback);
    void toRentalStorageResult(int onlyID, int period, int price, Reply<fromGame::OfferForRent> callback);
    void toMyStorFromeUnionStorResult(int onlyID, Reply<fromGame::WithdrawOffer> callback);
    void getRentGoodsResult(int onlyID, std::uint32_t owner, Reply<fromGame::RentGoods> callback);
    void getAllRentingGoods(Reply<fromGame::RentList> callback);

    // ---- chat and invitations
    void sendChatToFriend(std::uint32_t friendId, const std::string& text);
    // For gold; false when it can't leave now. It comes back to everybody, the speaker too.
    bool sendLoudSpeaker(const std::string& text, int onlyID = 0);
    void sendChatToRoom(const std::string& text);
    void sendChatToUnion(const std::string& text);
    void onChatToFriend(Reply<fromGame::ChatToFriend> callback);
    void onUnionSpeaker(Reply<fromGame::ChatToUnion> callback);
    void onLoudSpeaker(Reply<fromGame::LoudSpeaker> callback);
    void getLoudSpeakFromServer(Reply<fromGame::SystemMessage> callback);
    void getOnlineUser(Reply<fromGame::OnlinePlayersEnd> callback);
    void inviteNoUnionPlayers(Reply<fromGame::PlayersWithoutUnion> callback);  // asks who they are
    void onNoUnionPlayers(Reply<fromGame::PlayersWithoutUnion> callback);      // more of them, with those before
    void inviteFriend(std::uint32_t mid, int roomId, int pkType, int serverId, const std::string& password);
    void acceptInvite(bool accept);
    void beInvite(Reply<fromGame::InvitedToFight> callback);

    // ---- mail; results are shown. Items that go with a letter leave the bag when the server has taken it
    // False when it hasn't left: it may be sent again.
    bool sendMail(std::uint32_t to, const std::string& title, const std::string& content, std::vector<int> goods,
                  Reply<fromGame::SendMail> callback = {});
    void readMail(int mailId, Reply<fromGame::ReadMail> callback);
    void getMailList(Reply<fromGame::MailList> callback);
    void getMailFile(std::vector<int> mailIds, Reply<fromGame::TakeMailGoods> callback = {});
    void delMail(std::vector<int> mailIds, Reply<fromGame::DeleteMail> callback = {});

    // ---- weddings. Props, roses and rings leave the bag when the server has taken them. Letters give false when they
    // haven't left.
    template <class M>
    void onWeddingMarry(Reply<M> callback) {  // every such reply or push
        on(callback);
    }
    bool weddingSendPopMarryMsg(std::uint32_t uid, int onlyID, const std::string& word,
                                Reply<fromGame::Propose> callback);
    bool weddingSendPopAnswer(int type, std::uint32_t uid, Reply<fromGame::AnswerProposal> callback);
    void weddingMarryMe(int type, Reply<fromGame::Marry> callback);
    void weddingGetWeddingMsg(Reply<fromGame::WeddingInfo> callback = {});
    bool weddingSendDivorceMsg(int type, int onlyID, const std::string& word, Reply<fromGame::Divorce> callback);
    bool weddingSendDivorceAnswer(int type, Reply<fromGame::AnswerDivorce> callback);
    void weddingExchangeRing(int onlyID, std::vector<int> roses, Reply<fromGame::RingExchanged> callback);

  protected:
    void onInit() override;
    void onConnect() override;
    void onErr(ConnectFailure why) override;
    void onClose() override;

  private:
    struct Readers;  // what replies do to the models

    void reconnect();
    void heartbeat();  // from now on, a sign of life every few seconds
    void hearOfUnion();
    void giveUp(const char* textKey);

    int failures_ = 0;       // attempts to come back since the last success
    bool wasKnown_ = false;  // the server has accepted this login before
    Timer keepAlive_, retry_, unionNews_;
    // Halves of replies that come in several frames.
    std::vector<GoodsRecord> goods_;
    std::vector<fromGame::OnlinePlayer> players_;
    std::vector<fromGame::PlayersWithoutUnion::Row> candidates_;

    std::vector<int> missingOffers_;  // what is lent, and was missing in the last list of offers
};

}  // namespace solvane
