// One player: the one who is logged in, or anybody else on the screen.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/gatewayrecords.h"
#include "game/data/goodslist.h"
#include "platform/base/signal.h"
#include "platform/base/value.h"

namespace solvane {

// What a player brings into a fight, in the order in which all tables of the game name it.
struct Ability {
    int attack = 0, defence = 0, agility = 0, luck = 0, damage = 0, armour = 0;
    int HP = 0;
    int actionPoints = 0;             // of a turn
    int strengthen = 0;               // levels of all that is worn
    int necklace = 0;                 // % of the level's blood
    int operator[](int index) const;  // 0 attack … 9 necklace
};

// What can be said of a player in plain values.
struct PlayerFacts {
    // ---- who it is
    std::uint32_t uid = 0;
    std::string name;      // of the account
    int sex = 0;           // of the account
    std::string babyName;  // of the ant
    int babySex = 0;       // 0 boy, else girl
    std::string img, home, webSid;
    std::string appearence = "1|1|1|1", born = "xxxx-xx-xx", reside = "------";
    int age = 0;
    bool isAdult = false;
    int vipLevel = 0;

    // ---- what it has done
    int win = 0, fail = 0, runaway = 0, kill = 0, ranking = 0, endlessHighLevel = 0;
    int energy = 60;            // for copies, of 60; written by setEnergy()
    int isfreshpack = 0;        // 0 = the first lesson still waits
    bool isFreshGuide = false;  // the first lesson was in this run
    bool isSigned = false;      // today

    // ---- in a room
    int siteID = 0;  // seat
    int team = 0, ready = 0, houseOwner = 0, delay = 0;
    bool isrobot = false, leaving = false;
    bool ownsRoom() const { return houseOwner != 0; }

    // ---- union and marriage
    int cid = 0;  // union; 0 = none
    std::string cname;
    int mdevote = 0, mhonour = 0, position = 0, online = 0;
    std::uint32_t partnerID = 0;
};

class PlayerData : public RefCounted, public PlayerFacts {
  public:
    // Nobody again, with the same listeners: before somebody logs in.
    void forget();

    int marryState() const { return marryState_; }  // 1 married, 2 engaged, 3 single
    void setMarryState(int state);                  // reports it to the missions

    // ---- experience
    int exp() const { return exp_; }
    void setExp(int exp);
    // What the end of a fight brings. It may be told so late that it has been read meanwhile: then it is read again.
    void gainInFight(int points);
    int level() const;
    Signal<> updateSignal;  // exp was set
    Signal<int> levelUp;    // to this level; only of the player who is logged in

    // What a new player is given on reaching this level: so many packs; 0 = nothing.
    static int giftsOfLevel(int level);

    void setEnergy(int points);
    Signal<> energySignal;  // it was set

    bool inFight() const { return inFight_; }
    void setInFight(bool inFight);  // what was rented and is over leaves the bag only after a fight

    const SignCalendar& signData() const { return signData_; }
    void setSignData(const SignCalendar& data);
    Signal<> signedSiganal, unsignedSignal;  // one of them with each record: whether today is signed

    // ---- worn items and what follows from them; computed anew at each call
    GoodsList::Items getPropData() const;
    GoodsList::Item getWeapon() const;  // or none
    Ability ability();                  // refreshes hasSkill and hasSuit too
    int HP() { return ability().HP; }
    int totalAblility();  // combat power
    std::vector<int> hasSkill;
    std::vector<SuitWorn> hasSuit;

    // ---- as servers tell it
    // JSON of the profile. What is missing, "", 0 or false changes nothing; a text that can't be read is logged.
    void addInfo(std::string_view json);
    std::string toString() const;  // the same JSON
    void addOtherInfo(const RoleRecord& role);
    void addOtherInfo(const Value& role);  // the same, as it came
    void addData(const MemberRow& row);
    void addPropInfo(std::string_view wornItems);  // JSON; "" changes nothing
    void addOtherPropInfo(const std::vector<GoodsRecord>& worn);
    void changeWeapon(const GoodsRecord& weapon);  // of others

  private:
    GoodsList::Items worn_;  // of others; the own ones are in the bag
    SignCalendar signData_;
    int exp_ = 0, marryState_ = 3;
    int expOfFight_ = 0;  // as the fight has found it, or left it
    bool inFight_ = false;
};

}  // namespace solvane
