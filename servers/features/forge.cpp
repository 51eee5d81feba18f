/*
 * Improves a player's equipment in four ways, each at the price of stones, coins or gold. Every
 * request wraps the named goods in a Piece, which joins the catalogue's facts to a pointer into
 * the account, so changes made through it land in the player's own record. Checks come first, then
 * payment, then the change, so a request that doesn't fit costs nothing. Rented items are turned
 * into id 0 and fail those same checks.
 */
#include "forge.h"

#include <algorithm>

#include "game/data/currency.h"
#include "game/data/forging.h"
#include "game/data/shopdatalist.h"
#include "platform/base/text.h"
#include "rentals.h"

namespace solvane::standin {

namespace {

constexpr int succeeds = 1, transferFailed = 2;

// An item of a player, with what the catalogue says of it.
struct Piece : GoodsData {
    Piece(Account& owner, int id) {
        record = owner.carried(id);
        if (record) updateGoodsInfo(*record);
    }
    ItemKind kind() const { return {typeID, frameID}; }

    // The level is written to the record and then read back into the piece. The loop in strengthen
    // needs this, since it asks for the new level and the next price right after.
    void setLevel(int field, int level) {
        setField(record->synthesisLevel, field, level);
        resolveSynthesis(record->synthesisLevel);
    }
    void setStrength(int level) { setLevel(isWeapon ? 3 : 5, level); }  // of damage or of armour
    static void setField(std::string& numbers, int field, int value) {
        std::vector<std::string> fields = split(numbers, "|");
        // Fills up to seven fields with zeros, so that field may be 0 to 6: level 5 in field 3 of
        // "1|2" gives "1|2|0|5|0|0|0".
        fields.resize(7, "0");
        fields[field] = std::to_string(value);
        numbers = join(fields, "|");
    }

    GoodsRecord* record = nullptr;  // none when the player has no such item in the bag; it is then good for nothing
};

int countOf(const std::vector<toGame::Stones>& stones) {
    int count = 0;
    for (const toGame::Stones& heap : stones) count += heap.count;
    return count;
}

}  // namespace

ForgeRules::ForgeRules(Stage& stage) : Feature(stage) {
    onGame(&ForgeRules::strengthen);
    onGame(&ForgeRules::transfer);
    onGame(&ForgeRules::synthesis);
    onGame(&ForgeRules::addition);
}

int ForgeRules::takeStones(Account& owner, const std::vector<toGame::Stones>& stones, ItemKind kind) {
    // Counts are summed by id before anything is taken, so a heap named twice can't pay for more
    // than it holds. An empty list gives 0 as well, which callers read as a refusal.
    std::map<int, int> wanted;
    for (const auto& [onlyID, count] : stones) {
        const Piece heap(owner, onlyID);
        if (count <= 0 || heap.kind() != kind || (wanted[onlyID] += count) > heap.amount) return 0;
    }
    for (const auto& [onlyID, count] : wanted) world.take(owner, onlyID, count);
    return countOf(stones);
}

int ForgeRules::unlessRented(int onlyID) { return other<RentalRules>().isRentedCopy(onlyID) ? 0 : onlyID; }

bool ForgeRules::pay(Account& owner, int currency, int price) {
    // Whatever isn't gold is charged in coins.
    return world.pay(owner, currency == Currency::gold ? Cost{.gameGold = price} : Cost{.kestuCoin = price});
}

void ForgeRules::strengthen(Link& link, const toGame::Strengthen& asked) {
    Piece item(*link.who, unlessRented(asked.onlyID));
    // A next price of 0 means that there is no higher level, so no stones are taken for an item
    // already at the top.
    const bool fits = Forging::isForgeable(item) && item.strengthen == 1 && item.nextStrengthenExp() > 0;
    const int stones = fits ? takeStones(*link.who, asked.stones, Forging::strengthStone) : 0;
    if (stones == 0) return link.send(fromGame::Strengthen{link.uid()});
    int& exp = item.record->strengthenExp;
    exp += stones * Forging::expOfAStone;
    // One request may raise several levels, each reported as a deed of its own. With 30 points and
    // levels that cost 10 and then 15, two are gained and 5 points stay. exp refers to the record,
    // so the rest is kept there.
    while (item.nextStrengthenExp() > 0 && exp >= item.nextStrengthenExp()) {
        exp -= item.nextStrengthenExp();
        item.setStrength(item.strengthenNum + 1);
        world.did(*link.who, {Deed::strengthened, item.typeID, item.frameID, item.strengthenNum});
    }
    // At the highest level there is nothing left to save for, and the surplus is dropped.
    if (item.nextStrengthenExp() == 0) exp = 0;
    link.send(fromGame::Strengthen{link.uid(), succeeds, item.onlyID, item.record->synthesisLevel, exp});
}

void ForgeRules::transfer(Link& link, const toGame::Transfer& asked) {
    Account& owner = *link.who;
    Piece source(owner, unlessRented(asked.fromOnlyID)), target(owner, unlessRented(asked.toOnlyID));
    // An item named as both source and target is refused here too, since its level can't be above
    // itself.
    const bool fits = source.canTransfer == 1 && target.canTransfer == 1 && source.typeID == target.typeID &&
                      source.strengthenNum > target.strengthenNum;
    const bool byStones = !asked.stones.empty();
    // fits stands first, so that a pair that doesn't match costs nothing. The number of stones has
    // to be exact and is compared before takeStones, which would already have taken them.
    const bool paid = fits && (byStones ? countOf(asked.stones) == Forging::stonesOfATransfer &&
                                              takeStones(owner, asked.stones, Forging::transferStone) > 0
                                        : pay(owner, Currency::paidCoin, source.getShiftKestuCoin()));
    if (!paid) return link.send(fromGame::Transfer{link.uid()});
    // The stones are spent by now, so a failed transfer loses them, while both items stay as they
    // were. Who pays in coins skips the roll.
    if (byStones && world.roll(99) >= source.getShiftProbability()) {
        return link.send(fromGame::Transfer{link.uid(), transferFailed});
    }
    target.setStrength(source.strengthenNum);
    source.setStrength(0);
    // The experience goes with the level, which the reply has no place to say.
    if (source.strengthenExp != 0 || target.strengthenExp != 0) {
        // The target's own experience is replaced, not added to, and the source is left with none.
        target.record->strengthenExp = std::exchange(source.record->strengthenExp, 0);
        world.arrived(owner, {*source.record, *target.record});
    }
    link.send(fromGame::Transfer{link.uid(), succeeds, source.onlyID, target.onlyID, source.record->synthesisLevel,
                                 target.record->synthesisLevel});
}

void ForgeRules::synthesis(Link& link, const toGame::Synthesis& asked) {
    Piece item(*link.who, unlessRented(asked.onlyID));
    const Piece stone(*link.who, asked.stoneOnlyID);
    const Forging::Attribute* attribute = Forging::synthesisOf(stone.kind());
    const std::optional<int> price = Forging::synthesisPrice(stone.frameID, asked.pay);
    // The null check must come before attribute is used. The stone has to be of a higher level
    // than the item has reached, yet it adds only one: a stone of level 4 brings an item from 2 to
    // 3, and a stone of level 2 does nothing for it.
    if (item.synthesis != 1 || !attribute || !price || item.*attribute->level >= Forging::stoneLevel(stone.frameID)) {
        return link.send(fromGame::Synthesis{link.uid()});
    }
    if (!pay(*link.who, asked.pay, *price))
        return link.send(fromGame::Synthesis{link.uid(), fromGame::synthesisTooPoor});
    world.take(*link.who, stone.onlyID);
    item.setLevel(attribute->field, item.*attribute->level + 1);
    link.send(fromGame::Synthesis{link.uid(), succeeds, *item.record});
}

// A stone makes up for a quarter of the span in which such items come, at most.
void ForgeRules::addition(Link& link, const toGame::Addition& asked) {
    const Piece item(*link.who, unlessRented(asked.onlyID)), stone(*link.who, asked.stoneOnlyID);
    const Forging::Attribute* attribute = Forging::additionOf(stone.kind());
    if (!item.record || !item.isEquipment || !attribute) return link.send(fromGame::Addition{link.uid()});
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(item.typeID, item.frameID);
    // The catalogue gives both ends of the span, the item's own record its present value.
    const int now = item.*attribute->value, least = (*kind).*attribute->value, most = (*kind).*attribute->most;
    if (now >= most) return link.send(fromGame::Addition{link.uid(), fromGame::additionAtBound});
    if (!pay(*link.who, asked.pay, Forging::additionPrice(asked.pay))) {
        return link.send(fromGame::Addition{link.uid(), fromGame::additionTooPoor});
    }
    world.take(*link.who, stone.onlyID);
    // The gain is at least 1 and stops at the upper end. With a span of 10 to 30 the roll is given
    // 20 / 4 = 5, and an item at 29 ends at 30 whatever is rolled.
    Piece::setField(item.record->attribute, attribute->field, std::min(most, now + 1 + world.roll((most - least) / 4)));
    link.send(fromGame::Addition{link.uid(), succeeds, *item.record});
}

}  // namespace solvane::standin
