// What a player can do in a fight besides walking and shooting.
#pragma once
#include <string>
#include <vector>

namespace solvane {

struct FightGoodsData {
    std::string name, info;
    int price = 0;        // game gold
    int expendForce = 0;  // action points
    int frame = 0;        // its id: on the wire, and in the picture "fightgoods" + id
    int type = 0;         // 1 skill, 2 prop that is paid for, 3 special
};

class StaticFightGoods {
  public:
    StaticFightGoods();             // after the texts have been read
    static int pointsFor(int id);   // that it costs; 0 when unknown
    static int healthFrom(int id);  // that it gives at once; 0 unless it heals
    const FightGoodsData* getDataByID(int id) const;
    int getPriceByFrame(int id) const;  // 0 when unknown
    std::vector<FightGoodsData> getListByType(int type) const;

  private:
    std::vector<FightGoodsData> list_;
};

}  // namespace solvane
