/*
 * Carries letters and the goods in them from one account's box to another's. send checks the
 * request, takes postage and goods from the sender and hands the letter to deliver, which numbers
 * it, stores it and tells the receiver. Goods then belong to the letter until takeGoods moves them
 * into the bag, and reading only shows them. born uses the same path for the letter of welcome.
 */
#include "mail.h"

#include <algorithm>

#include "chat.h"
#include "game/data/shopdatalist.h"
#include "platform/base/text.h"

namespace solvane::standin {

namespace {

// badGoods shares the number 1 with refused, so tooPoor is 2 and noFriend 3.
enum Result { accepted, refused, badGoods = refused, tooPoor, noFriend };
// So that the list and every letter fit into one reply.
constexpr std::size_t mostListed = 50, mostGoods = 4;
constexpr int longestTitle = 40, longestText = 500;

bool holds(const auto& list, const auto& wanted) { return std::count(list.begin(), list.end(), wanted) > 0; }

// Each id stands for one unit: in the bag, unbound and not worn. A letter needs none.
bool canSpare(const Account& account, const std::vector<int>& units) {
    const auto isFree = [&](int onlyID) {
        const GoodsRecord* item = account.carried(onlyID);
        const bool isWorn = std::ranges::any_of(account.worn, [&](const auto& slot) { return slot.second == onlyID; });
        // The amount must cover every mention of the id: 7 named twice needs a heap of two.
        return item && !isWorn && item->isbind == 0 && item->amount >= std::ranges::count(units, onlyID);
    };
    return units.size() <= mostGoods && std::ranges::all_of(units, isFree);
}

}  // namespace

MailRules::MailRules(Stage& stage) : Feature(stage) {
    onGame(&MailRules::send);
    onGame(&MailRules::read);
    onGame(&MailRules::list);
    onGame(&MailRules::takeGoods);
    onGame(&MailRules::remove);
}

void MailRules::born(Account& account) {
    Letter letter{.title = other<ChatRules>().words("welcomeTitle"), .text = other<ChatRules>().words("welcomeText")};
    for (const ItemCount& item : world.reward("welcome letter").goods) {
        // No only id is set here, which makes handOver create the goods when they are taken.
        letter.goods.push_back({.typeID = item.typeID, .frameID = item.frameID, .amount = item.count});
    }
    deliver(account, letter);
}

void MailRules::deliver(const Account& to, Letter letter) {
    // One counter serves all boxes and is kept with them, so a number isn't given out again after
    // a letter is deleted.
    letter.id = ++lastId_;
    letter.time = world.now();
    boxes_.of(to).push_back(std::move(letter));
    push(to, fromGame::NewMail{});
}

void MailRules::send(Link& link, const toGame::SendMail& asked) {
    Account& sender = *link.who;
    const std::uint32_t to = asked.to;
    if (!holds(sender.friends, to)) return link.send(fromGame::SendMail{0, noFriend});
    if (!canSpare(sender, asked.goods)) return link.send(fromGame::SendMail{0, badGoods});
    // Payment is the last check, so a letter refused for its receiver or its goods costs no
    // postage.
    if (!world.pay(sender, {.gameGold = toGame::SendMail::postage})) return link.send(fromGame::SendMail{0, tooPoor});

    Letter letter{.from = sender.mid,
                  .title = firstCharacters(asked.title, longestTitle),
                  .text = firstCharacters(asked.content, longestText)};
    for (int onlyID : asked.goods) {
        // The record is copied before world.take touches it, and the copy counts one unit whatever
        // the heap holds. Its only id stays, for handOver to use.
        letter.goods.push_back(sender.goods.at(onlyID));
        letter.goods.back().amount = 1;
        world.take(sender, onlyID);
    }
    link.send(fromGame::SendMail{0, accepted});
    deliver(*world.find(to), letter);
}

void MailRules::read(Link& link, const toGame::ReadMail& asked) {
    fromGame::ReadMail reply;
    for (const Letter& letter : boxes_.of(*link.who)) {
        // An id that isn't in the player's own box leaves the reply empty.
        if (letter.id != asked.mailId) continue;
        reply.content = letter.text;
        for (const GoodsRecord& goods : letter.goods)
            reply.files.push_back({goods.onlyID, goods.typeID, goods.frameID});
    }
    link.send(reply);
}

// Older letters come into sight as newer ones are deleted.
void MailRules::list(Link& link, const toGame::MailList&) {
    const std::vector<Letter>& box = boxes_.of(*link.who);
    fromGame::MailList reply;
    // The box is stored oldest first, so walking it backwards lists the newest and stops after 50.
    for (auto letter = box.rbegin(); letter != box.rend() && reply.mails.size() < mostListed; ++letter) {
        const Account* sender = world.find(letter->from);
        reply.mails.push_back({letter->id, letter->from, sender ? sender->babyName : "", letter->title,
                               static_cast<int>(letter->time), !letter->goods.empty()});
    }
    link.send(reply);
}

void MailRules::takeGoods(Link& link, const toGame::TakeMailGoods& asked) {
    bool any = false;
    for (Letter& letter : boxes_.of(*link.who)) {
        if (!holds(asked.mailIds, letter.id)) continue;
        // The letter is emptied before its goods are handed over, so asking again finds none. The
        // letter itself stays in the box.
        for (const GoodsRecord& goods : std::exchange(letter.goods, {})) {
            world.arrived(*link.who, handOver(*link.who, goods));
            any = true;
        }
    }
    // One thing received is enough for success, even when other letters named had nothing in them.
    link.send(fromGame::TakeMailGoods{0, any ? accepted : refused});
}

// A unit of a heap joins the receiver's; a thing to wear stays the one that was sent.
std::vector<GoodsRecord> MailRules::handOver(Account& account, const GoodsRecord& goods) {
    if (goods.onlyID == 0 || ShopDataList::instance().getSingleData(goods.typeID, goods.frameID)->isconsum) {
        return world.giveAll(account, {goods.typeID, goods.frameID, goods.amount});
    }
    // The goods keep their old only id as the key, and a record already under that id would be
    // replaced.
    return {account.goods[goods.onlyID] = goods};
}

void MailRules::remove(Link& link, const toGame::DeleteMail& asked) {
    // Goods that were not taken out go with the letter.
    const auto gone =
        std::erase_if(boxes_.of(*link.who), [&](const Letter& letter) { return holds(asked.mailIds, letter.id); });
    link.send(fromGame::DeleteMail{0, gone > 0 ? accepted : refused});
}

}  // namespace solvane::standin
