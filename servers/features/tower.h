// The endless tower: the floors of tables/tower.tsv, tries by the day, gifts for new records, and the champions. A
// climb goes on from the floor reached until one is lost; then it begins at the ground again.
#pragma once
#include "game/net/messages/tower.h"
#include "servers/feature.h"

namespace solvane::standin {

class TowerRules : public Feature {
  public:
    explicit TowerRules(Stage& stage);
    void keep(Archive& archive) override { archive("climbers", climbers_); }
    void started() override;                  // the arena's robots have records too
    void furnish(Account& account) override;  // a record that fits its level
    // The floor reached stays. The try is spent, unless the line has ended before a fight could begin.
    void leftCopy(Link& link) override;
    void newDay() override;

    static constexpr int triesOfADay = 3;
    static constexpr int coinsOfATry = 20, coinsOfARelive = 10, coinsOfAFloor = 2;

    struct Climber {
        int floor = 0, peak = 0, fights = 0;
        int triesUsed = 0, freeRelivesUsed = 0;  // today
        int triesBought = 0;                     // and not used yet
        int randNum = 0;                         // of the floor that is being fought; 0 = none is
        std::uint32_t begun = 0;                 // when a try was last used
        void keep(Archive& a) {
            a("floor", floor)("peak", peak)("fights", fights)("triesUsed", triesUsed)("triesBought", triesBought);
            a("freeRelivesUsed", freeRelivesUsed);
        }
    };
    Climber& climber(const Account& account) { return climbers_.of(account); }
    // What is left.
    int tries(const Account& account) { return freeTries(account) + climber(account).triesBought; }
    int freeRelives(const Account& account);

  private:
    struct Floor {
        int level = 0;  // of the ant for whom it is made
        std::vector<std::array<int, 8>> monsters;
        std::vector<ItemCount> gift;
    };
    Floor floorAt(int number) const;  // from 1, without end
    int giftFloor(const Climber& who) const;
    int freeTries(const Account& account);
    bool isFighting(const Link& link, int floor, int randNum);
    fromCopy::TowerFloor beginFloor(Climber& who);
    fromCopy::TowerFloor openFloor(const Climber& who) const;
    void winFloor(Link& link);

    void data(Link& link, const toCopy::TowerData&);
    void monsters(Link& link, const toCopy::TowerMonsters&);
    void next(Link& link, const toCopy::TowerNext& asked);
    void won(Link& link, const toCopy::TowerWon& asked);
    void lost(Link& link, const toCopy::TowerLost& asked);
    void relive(Link& link, const toCopy::TowerRelive& asked);
    void freeRelive(Link& link, const toCopy::TowerFreeRelive& asked);
    void ranks(Link& link, const toCopy::TowerRanks&);
    void buyTime(Link& link, const toCopy::TowerBuyTime&);
    void flyToTop(Link& link, const toCopy::FlyToTop& asked);

    std::vector<Floor> floors_;
    PerAccount<Climber> climbers_;
};

}  // namespace solvane::standin
