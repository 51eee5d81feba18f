// The game server: goods, directory, chat, invitations. What has no rules here yet is refused or empty.
#pragma once
#include "game/data/allroomdata.h"
#include "game/net/messages/all.h"
#include "host.h"
#include "world.h"

namespace solvane::standin {

class GameHost : public SocketHost {
  public:
    GameHost(Engine& engine, Faults& faults, World& world);

    std::vector<ServerData> servers;  // told to every client

  protected:
    void received(Link& link, int id, const std::string& body) override;
    void left(Link&) override {}

  private:
    template <class Requests, class Host>
    friend bool standin::dispatch(Host& host, Link& link, int id, const std::string& body);

    template <class M>
    void on(Link&, const M&) {}
    void on(Link& link, const toGame::Login& asked);
    void on(Link& link, const toGame::ServerList&);
    void on(Link& link, const toGame::AllocateServer& asked);
    void on(Link& link, const toGame::ScreenPlace& told);
    void on(Link& link, const toGame::Energy&);
    void on(Link& link, const toGame::ConsumeEnergy&);
    void on(Link& link, const toGame::Exchange& asked);
    void on(Link& link, const toGame::VipLevel& asked);
    void on(Link& link, const toGame::VipView& asked);
    void on(Link& link, const toGame::VipGifts&);
    void on(Link& link, const toGame::AutoFightTimes&);
    void on(Link& link, const toGame::UseAutoFight&);

    void on(Link& link, const toGame::AllGoods&);
    void on(Link& link, const toGame::BodyGoods&);
    void on(Link& link, const toGame::WearGoods& asked);
    void on(Link& link, const toGame::SellGoods& asked);
    void on(Link& link, const toGame::Buy& asked);
    void on(Link& link, const toGame::UseGoods& asked);
    void on(Link& link, const toGame::Renew& asked);
    void on(Link& link, const toGame::Strengthen&);
    void on(Link& link, const toGame::Transfer&);
    void on(Link& link, const toGame::Synthesis&);
    void on(Link& link, const toGame::Addition&);

    void on(Link& link, const toGame::MoveToStorage&);
    void on(Link& link, const toGame::OfferForRent&);
    void on(Link& link, const toGame::WithdrawOffer&);
    void on(Link& link, const toGame::RentGoods&);
    void on(Link& link, const toGame::RentList&);

    void on(Link& link, const toGame::ChatToFriend& said);
    void on(Link& link, const toGame::LoudSpeaker& said);
    void on(Link& link, const toGame::ChatToUnion& said);
    void on(Link& link, const toGame::OnlinePlayers&);
    void on(Link& link, const toGame::InviteToFight& asked);
    void on(Link& link, const toGame::PlayersWithoutUnion&);

    void on(Link& link, const toGame::SendMail&);
    void on(Link& link, const toGame::ReadMail&);
    void on(Link& link, const toGame::MailList&);
    void on(Link& link, const toGame::TakeMailGoods&);
    void on(Link& link, const toGame::DeleteMail&);
    void on(Link& link, const toGame::Propose& asked);
    void on(Link& link, const toGame::Marry&);
    void on(Link& link, const toGame::WeddingInfo&);
    void on(Link& link, const toGame::Divorce&);
    void on(Link& link, const toGame::ExchangeRing&);

    World& world_;
};

}  // namespace solvane::standin
