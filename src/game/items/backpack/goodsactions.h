// What a player does with an item of the bag. Each checks what can be checked here, asks the server and says how it
// went, also when the dialog that asked has gone. Nothing happens for no item.
//
// The player goes on meanwhile, also with other items. Of the same one nothing more is asked until the answer is there:
// he is told so.
#pragma once
#include <map>

#include "game/data/goodslist.h"
#include "game/ui/paidstep.h"
#include "game/ui/request.h"
#include "platform/client.h"

namespace solvane {

class GoodsActions : public Owner {
  public:
    using Item = GoodsList::Item;
    static GoodsActions& instance() { return Client::of<GoodsActions>(); }

    void takeOn(const Item& item);
    void takeOff(const Item& item);
    // The props of a wedding lead to the door "weddingProp", with their frame.
    void useProp(const Item& item, Callback<> used = {});
    // Hands in one piece of a kind, such as a ticket, that does nothing by itself. Says only a refusal. `used` hears of
    // it however late the answer is, and when that is lost.
    void useMissionGoods(int typeID, int frameID, Callback<> used);
    void sale(const Item& item);   // one piece, without a question
    void renew(const Item& item);  // asks first

    static bool isUsable(const ShopData& item);
    static bool isSaleable(const GoodsData& item);
    static bool isWearable(const GoodsData& item);  // by this player, now
    static Item energyPotion();                     // the one to drink first; none when the player has none
    // Whoever shares a room with the player sees what he wears: when a bag closes, and when it changes without one.
    static void tellRooms();
    static void tellRoomOfChange();
    static void updatePlayerEnergy();  // asks the game server; the answer goes into PlayerData::energy

  private:
    Request& requestFor(const GoodsData& item);
    bool isBusy(const GoodsData& item);  // and the player is told so
    void setWorn(const GoodsData& item, bool wear);
    void payRenewal(const Item& item, int currency, Offer offer);

    std::map<int, Request> requests_;
    std::map<int, int> putOn_;  // by category, the item that was last asked for
    bool isToldEarly_ = false;  // rooms, of what the server may not have known yet
    Callback<> used_;
    PaidStep handingIn_{{this, [this](bool isTaken) {
                             if (isTaken) used_();
                         }}};
};

}  // namespace solvane
