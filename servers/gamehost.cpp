#include "gamehost.h"

#include <algorithm>

#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "platform/base/log.h"
#include "platform/base/text.h"

namespace solvane::standin {

constexpr std::size_t goodsInAFrame = 60;  // a frame holds 16 KB
constexpr int energyOfAStage = 3, mostEnergy = 60;
constexpr int refused = 1;
constexpr std::size_t mostEarly = 20;  // requests before a login

namespace {

int idOf(const Link& link) { return static_cast<int>(link.who->mid); }

// Energy of the potions.
int energyIn(int frameID) { return frameID == 1011 ? 10 : frameID == 1021 ? 20 : 40; }

}  // namespace

GameHost::GameHost(Engine& engine, Faults& faults, World& world) : SocketHost(engine, faults, "game"), world_(world) {
    world_.arrived = [this](Account& account, const std::vector<GoodsRecord>& goods) {
        if (Link* link = linkOf(&account)) link->send(fromGame::BagUpdate{0, goods});
    };
}

void GameHost::received(Link& link, int id, const std::string& body) {
    if (!link.who && id != toGame::Login::id) {
        if (link.early.size() == mostEarly) return link.close();
        link.early.emplace_back(id, body);
        return;
    }
    if (!dispatch<GameRequests>(*this, link, id, body)) {
        logLine(LogLevel::error, "game server", "can't read request " + std::to_string(id));
    }
}

void GameHost::on(Link& link, const toGame::Login& asked) {
    Account* account = world_.find(static_cast<std::uint32_t>(asked.mid), asked.key);
    if (!account) return link.close();
    if (Link* other = linkOf(account); other && other != &link) {
        other->send(fromGame::LoginRepeat{});
        other->close();
        other->who = nullptr;
    }
    link.who = account;
    link.send(fromGame::LoginDone{});
    for (const auto& [id, body] : std::exchange(link.early, {})) received(link, id, body);
}

void GameHost::on(Link& link, const toGame::ServerList&) { link.send(fromGame::ServerList{0, servers}); }

void GameHost::on(Link& link, const toGame::AllocateServer& asked) {
    auto at = std::find_if(servers.begin(), servers.end(), [&](const ServerData& s) { return s.svtype == asked.type; });
    link.send(fromGame::AllocateServer{0, at == servers.end() ? 0 : at->serverID});
}

void GameHost::on(Link& link, const toGame::ScreenPlace& told) { link.who->place = told.place; }

// ---- Energy, VIP, exchange

void GameHost::on(Link& link, const toGame::Energy&) { link.send(fromGame::Energy{idOf(link), 0, link.who->energy}); }

void GameHost::on(Link& link, const toGame::ConsumeEnergy&) {
    const bool enough = link.who->energy >= energyOfAStage;
    if (enough) link.who->energy -= energyOfAStage;
    link.send(fromGame::ConsumeEnergy{idOf(link), enough ? 0 : -1, link.who->energy});
}

void GameHost::on(Link& link, const toGame::Exchange&) { link.send(fromGame::Exchange{}); }

void GameHost::on(Link& link, const toGame::VipLevel& asked) {
    const Account* other = world_.find(static_cast<std::uint32_t>(asked.who));
    link.send(fromGame::VipLevel{idOf(link), asked.who, other ? other->vipLevel : 0});
}

void GameHost::on(Link& link, const toGame::VipView& asked) {
    const int level = link.who->vipLevel;
    link.send(fromGame::VipView{idOf(link), level, 0, std::min(level + 1, 10), 100 * (level + 1), asked.level});
}
void GameHost::on(Link& link, const toGame::VipGifts&) { link.send(fromGame::VipGifts{idOf(link)}); }
void GameHost::on(Link& link, const toGame::AutoFightTimes&) { link.send(fromGame::AutoFightTimes{idOf(link)}); }
void GameHost::on(Link& link, const toGame::UseAutoFight&) { link.send(fromGame::UseAutoFight{idOf(link), -1}); }

// ---- Goods

void GameHost::on(Link& link, const toGame::AllGoods&) {
    fromGame::AllGoods part{idOf(link), fromGame::AllGoods::more, {}};
    for (const auto& [onlyID, goods] : link.who->goods) {
        part.list.push_back(goods);
        if (part.list.size() < goodsInAFrame) continue;
        link.send(part);
        part.list.clear();
    }
    part.status = fromGame::AllGoods::last;
    link.send(part);
}

void GameHost::on(Link& link, const toGame::BodyGoods&) {
    fromGame::BodyGoods body{idOf(link)};
    for (const auto& [slot, onlyID] : link.who->worn) {
        auto at = std::find(bodySlots.begin(), bodySlots.end(), lowerCase(slot));
        if (at != bodySlots.end()) body.worn[static_cast<std::size_t>(at - bodySlots.begin())] = onlyID;
    }
    link.send(body);
}

void GameHost::on(Link& link, const toGame::WearGoods& asked) {
    fromGame::WearGoods reply{idOf(link), refused};
    // Expired items are taken off by the names of BodyGoods.
    const std::string slot = asked.position == "weddingring" ? "weddingRing" : asked.position;
    if (world_.wear(*link.who, slot, asked.wear != 0 ? asked.onlyID : 0)) {
        reply.result = 0;
        reply.position = asked.position;
        if (asked.wear != 0) {
            reply.onlyID = asked.onlyID;
            reply.goods = link.who->goods.at(asked.onlyID);
        }
    }
    link.send(reply);
}

void GameHost::on(Link& link, const toGame::SellGoods& asked) {
    Account& owner = *link.who;
    fromGame::SellGoods reply{idOf(link), refused, asked.onlyID, asked.count, 0};
    auto at = owner.goods.find(asked.onlyID);
    if (at != owner.goods.end() && asked.count > 0) {
        const int quality = ShopDataList::instance().getSingleData(at->second.typeID, at->second.frameID)->quality;
        if (world_.take(owner, asked.onlyID, asked.count)) {
            reply.flag = 0;
            reply.money = ShopData::getSellPrice(quality) * asked.count;
            owner.gold += reply.money;
        }
    }
    link.send(reply);
}

void GameHost::on(Link& link, const toGame::Buy& asked) {
    fromGame::Buy reply{idOf(link)};
    reply.ret = world_.buy(*link.who, asked.type, asked.props, reply.money, reply.goods);
    link.send(reply);
}

void GameHost::on(Link& link, const toGame::Renew& asked) {
    fromGame::Renew reply{idOf(link)};
    reply.ret = world_.renew(*link.who, asked.props, reply.money, reply.goods);
    link.send(reply);
}

void GameHost::on(Link& link, const toGame::UseGoods& asked) {
    Account& owner = *link.who;
    fromGame::UseGoods reply{.uid = idOf(link)};
    auto at = owner.goods.find(asked.onlyID);
    if (at == owner.goods.end()) return link.send(reply);
    const GoodsRecord item = at->second;
    const Reward held = world_.reward(std::to_string(item.typeID) + '/' + std::to_string(item.frameID));
    if (item.typeID == 26) {
        owner.gold += held.gold;
        reply.rest = writeBody(fromGame::GoldUsed{held.gold});
    } else if (item.typeID == 25) {
        reply.rest = writeBody(fromGame::PackUsed{world_.grant(owner, held)});
    } else if (item.typeID == 42) {
        reply.value = owner.energy + energyIn(item.frameID);
        owner.energy = std::min(mostEnergy, reply.value);
    } else {
        return link.send(reply);
    }
    world_.take(owner, asked.onlyID);
    reply.flag = 1;
    reply.onlyID = asked.onlyID;
    link.send(reply);
}

void GameHost::on(Link& link, const toGame::Strengthen&) { link.send(fromGame::Strengthen{idOf(link)}); }
void GameHost::on(Link& link, const toGame::Transfer&) { link.send(fromGame::Transfer{idOf(link)}); }
void GameHost::on(Link& link, const toGame::Synthesis&) { link.send(fromGame::Synthesis{idOf(link)}); }
void GameHost::on(Link& link, const toGame::Addition&) { link.send(fromGame::Addition{idOf(link)}); }

// ---- Warehouse and rental

void GameHost::on(Link& link, const toGame::MoveToStorage&) { link.send(fromGame::MoveToStorage{0, refused}); }
void GameHost::on(Link& link, const toGame::OfferForRent&) { link.send(fromGame::OfferForRent{0, refused}); }
void GameHost::on(Link& link, const toGame::WithdrawOffer&) { link.send(fromGame::WithdrawOffer{0, refused}); }
void GameHost::on(Link& link, const toGame::RentGoods&) { link.send(fromGame::RentGoods{0, refused}); }
void GameHost::on(Link& link, const toGame::RentList&) { link.send(fromGame::RentList{}); }

// ---- Chat and invitations

void GameHost::on(Link& link, const toGame::ChatToFriend& said) {
    if (Link* other = linkOf(world_.find(static_cast<std::uint32_t>(said.friendId)))) {
        other->send(fromGame::ChatToFriend{idOf(link), said.type, said.text, link.who->babyName});
    }
}

// Lines for the room are for those who stand on the same screen.
void GameHost::on(Link& link, const toGame::LoudSpeaker& said) {
    for (const auto& other : links()) {
        if (!other->who || (said.type == toGame::LoudSpeaker::room && other->who->place != link.who->place)) continue;
        other->send(fromGame::LoudSpeaker{idOf(link), said.type, said.onlyID, link.who->babyName, said.text});
    }
}

void GameHost::on(Link& link, const toGame::ChatToUnion& said) {
    link.send(fromGame::ChatToUnion{idOf(link), link.who->babyName, said.text});
}

void GameHost::on(Link& link, const toGame::OnlinePlayers&) {
    fromGame::OnlinePlayers online;
    for (const auto& other : links()) {
        if (!other->who || other.get() == &link) continue;
        online.players.push_back({idOf(*other), other->who->babyName, other->who->level(), 0, 3});
    }
    if (!online.players.empty()) link.send(online);
    link.send(fromGame::OnlinePlayersEnd{});
}

void GameHost::on(Link& link, const toGame::InviteToFight& asked) {
    if (Link* other = linkOf(world_.find(static_cast<std::uint32_t>(asked.mid)))) {
        other->send(fromGame::InvitedToFight{idOf(link), asked.roomId, asked.pkType, asked.serverId, link.who->babyName,
                                             asked.password});
    }
}

void GameHost::on(Link& link, const toGame::PlayersWithoutUnion&) {
    link.send(fromGame::PlayersWithoutUnion{});
    link.send(fromGame::PlayersWithoutUnionEnd{});
}

// ---- Mail and weddings

void GameHost::on(Link& link, const toGame::SendMail&) { link.send(fromGame::SendMail{0, 3}); }
void GameHost::on(Link& link, const toGame::ReadMail&) { link.send(fromGame::ReadMail{}); }
void GameHost::on(Link& link, const toGame::MailList&) { link.send(fromGame::MailList{}); }
void GameHost::on(Link& link, const toGame::TakeMailGoods&) { link.send(fromGame::TakeMailGoods{0, refused}); }
void GameHost::on(Link& link, const toGame::DeleteMail&) { link.send(fromGame::DeleteMail{}); }
void GameHost::on(Link& link, const toGame::Propose& asked) { link.send(fromGame::Propose{asked.uid, 3}); }
void GameHost::on(Link& link, const toGame::Marry&) { link.send(fromGame::Marry{idOf(link)}); }
void GameHost::on(Link& link, const toGame::WeddingInfo&) { link.send(fromGame::WeddingInfo{idOf(link), 0, -1}); }
void GameHost::on(Link& link, const toGame::Divorce&) { link.send(fromGame::Divorce{idOf(link), 3}); }
void GameHost::on(Link& link, const toGame::ExchangeRing&) { link.send(fromGame::RingExchanged{idOf(link)}); }

}  // namespace solvane::standin
