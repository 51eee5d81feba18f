/*
 * Tracks what each account has paid in coins and derives from it the VIP level, the gifts that may
 * be taken and the free automatic fights. A coinsPaid deed raises the stored sum, and that raises
 * the level kept in the account, on which gifts and fights depend. Viewing a gift and taking it
 * ask the same mayTakeGift, so both go by one rule. Gifts taken stay recorded for good, while the
 * count of fights starts again with each new day.
 */
#include "vip.h"

#include <algorithm>

#include "game/data/viptable.h"

namespace solvane::standin {

VipRules::VipRules(Stage& stage) : Feature(stage) {
    onGame(&VipRules::level);
    onGame(&VipRules::view);
    onGame(&VipRules::gifts);
    onGame(&VipRules::autoFightTimes);
    onGame(&VipRules::useAutoFight);
}

void VipRules::newDay() {
    for (auto& [mid, player] : players_) player.autoFightsUsed = 0;
}

// ---- levels

int VipRules::paid(const Account& account) {
    return std::max(players_.of(account).paid, VipTable::threshold(account.vipLevel));
}

void VipRules::did(Account& account, const Deed& deed) {
    if (deed.action != Deed::coinsPaid) return;
    // The sum builds on paid and not on the stored number. If the threshold of the current level
    // is 100 and nothing is stored, a payment of 50 gives 150.
    const int sum = paid(account) + deed.amount;
    players_.of(account).paid = sum;
    // One payment may lift the account by several levels. The maximum is tested first, so no
    // threshold beyond the last level is asked for.
    while (account.vipLevel < VipTable::MAX_VIP_LEVEL && sum >= VipTable::threshold(account.vipLevel + 1))
        ++account.vipLevel;
}

void VipRules::level(Link& link, const toGame::VipLevel& asked) {
    const Account* other = world.find(asked.who);
    // An unknown player is reported as level 0, so the asker still gets a reply.
    link.send(fromGame::VipLevel{link.uid(), asked.who, other ? other->vipLevel : 0});
}

// ---- gifts

static std::string giftOf(int level) { return "VIP " + std::to_string(level); }

bool VipRules::mayTakeGift(const Account& account, int level) {
    // The level comes from the request, hence the lower bound. Gifts of lower levels stay open
    // until each is taken.
    return level >= 1 && level <= account.vipLevel && !players_.of(account).giftsTaken.contains(level);
}

void VipRules::view(Link& link, const toGame::VipView& asked) {
    const Account& account = *link.who;
    // At the highest level next stays there, so its threshold can still be looked up.
    const int next = std::min(account.vipLevel + 1, VipTable::MAX_VIP_LEVEL);
    const auto counted = static_cast<std::uint32_t>(paid(account));
    fromGame::VipView reply{link.uid(), account.vipLevel, counted, next, VipTable::threshold(next), asked.level};
    reply.isReward = mayTakeGift(account, asked.level);
    // The goods are listed even for a level not reached yet, with isReward false; once the gift is
    // taken the list stays empty.
    if (!players_.of(account).giftsTaken.contains(asked.level)) {
        for (const ItemCount& gift : world.reward(giftOf(asked.level)).goods)
            reply.giftArr.push_back({gift.typeID, gift.frameID, gift.count});
    }
    link.send(reply);
}

void VipRules::gifts(Link& link, const toGame::VipGifts& asked) {
    Account& account = *link.who;
    fromGame::VipGifts reply{link.uid()};
    if (mayTakeGift(account, asked.level)) {
        // The level is marked here, so a repeated request fails mayTakeGift and gets a reply
        // without flag or goods.
        players_.of(account).giftsTaken.insert(asked.level);
        const std::vector<GoodsRecord> given = world.grant(account, world.reward(giftOf(asked.level)));
        world.arrived(account, given);
        reply.flag = 1;
        for (const GoodsRecord& goods : given) reply.giftArr.push_back(goods.onlyID);
    }
    link.send(reply);
}

// ---- automatic fights

int VipRules::autoFightsLeft(const Account& account) {
    return std::max(0, VipTable::amount(VipTable::AUTO_FIGHT, account.vipLevel) - players_.of(account).autoFightsUsed);
}

void VipRules::autoFightTimes(Link& link, const toGame::AutoFightTimes&) {
    link.send(fromGame::AutoFightTimes{link.uid(), autoFightsLeft(*link.who)});
}

void VipRules::useAutoFight(Link& link, const toGame::UseAutoFight&) {
    const int left = autoFightsLeft(*link.who);
    if (left > 0) ++players_.of(*link.who).autoFightsUsed;
    // left was read before the count went up, so the last free fight answers 0, and a request with
    // none left answers -1.
    link.send(fromGame::UseAutoFight{link.uid(), left - 1});
}

}  // namespace solvane::standin
