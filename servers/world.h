// What the servers know: players with their goods and balances, and the rules for both.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "deed.h"
#include "game/battle/core/damage.h"
#include "game/battle/core/shotpower.h"
#include "game/data/playerdata.h"
#include "game/data/records.h"
#include "game/net/messages/goods.h"
#include "platform/base/value.h"
#include "table.h"

namespace solvane::standin {

class Archive;
class Features;
struct Options;

constexpr int secondsOfDay = 86400;
constexpr int mostEnergy = 60;

struct RankFight {
    std::uint32_t time = 0;
    std::uint32_t rival = 0;
    bool won = false, rewarded = false;
    void keep(Archive& archive);
};

// What several features need of a player. What only one needs is that feature's to keep (PerAccount).
struct Account {
    std::uint32_t mid = 0;
    std::string device;           // how it logs in: kind and id there
    std::string key, sessionKey;  // of the login page; of the start-up data, for everything after it
    std::string babyName;         // "" = has no role yet
    int babySex = 0;
    std::string appearance = "1|1|1|1";
    bool robot = false;

    int exp = 0, win = 0, fail = 0, flee = 0;
    int vipLevel = 0, energy = mostEnergy;
    std::int64_t gold = 0, coin = 0, contribution = 0;
    int lessons = 1;  // 0 = the first lesson still waits
    int place = 0;    // the screen that the client says it shows

    std::map<int, GoodsRecord> goods;  // by onlyID
    std::map<std::string, int> worn;   // slot → onlyID
    std::vector<int> props;            // paid for the next fight
    std::vector<int> weapons;          // only ids, to change to in a fight
    std::vector<std::uint32_t> friends;
    std::vector<RankFight> rankFights;
    int rankFightsToday = 0;
    int secondsToday = 0;  // at the game server

    void keep(Archive& archive);
    int level() const;
    int wornIn(const std::string& slot) const;  // only id; 0 = nothing
    // The item, or none. Only what is carried, in the bag or worn, can be spent, changed or given away.
    const GoodsRecord* owned(int onlyID) const;
    const GoodsRecord* carried(int onlyID) const;
    GoodsRecord* owned(int onlyID) { return const_cast<GoodsRecord*>(std::as_const(*this).owned(onlyID)); }
    GoodsRecord* carried(int onlyID) { return const_cast<GoodsRecord*>(std::as_const(*this).carried(onlyID)); }
};

struct ItemCount {
    int typeID = 0, frameID = 0, count = 1;
    bool bound = false;  // can't be sent or lent, and lies in a heap of its own
    void keep(Archive& archive);
};
using Spot = std::array<int, 2>;
// As tables say them: "11/1091 15/1013*10", "560,450|680,450".
std::vector<ItemCount> itemsIn(const std::string& text);
std::vector<Spot> spotsIn(const std::string& text);

struct Reward {
    int exp = 0, gold = 0, coin = 0;
    std::vector<ItemCount> goods;
};

class World {
  public:
    World(const Options& options, Features& all);
    void keep(Archive& archive);
    void start();                                                // after loading: fills an empty arena
    std::vector<TableRow> table(const std::string& file) const;  // of res/: "tables/stages.tsv"
    std::string packed(const std::string& file) const;           // of the package: "web/activities.svg"

    Features& features;                            // features.get<MailRules>(), with feature.h
    void did(Account& account, const Deed& deed);  // tells them all; robots' deeds don't count

    // ---- time and chance
    std::uint32_t now() const;  // Unix time, s
    int today() const;          // days since 1970, where the players live
    void pass(int seconds);     // for Stage: puts the clock forward, and lets happen what is due
    int roll(int most);         // 0 … most
    const auto& anyOf(const auto& list) { return list.at(roll(static_cast<int>(list.size()) - 1)); }
    void seed(unsigned seed) { chance_.seed(seed); }
    std::string newKey();

    // ---- accounts; none ever ends or moves
    Account& login(const std::string& device);                   // makes one on the first visit
    Account& create(const std::string& name, int sex, int exp);  // a player with a role, for tests and robots
    void giveRole(Account& account, const std::string& name, int sex);
    // Lets a new ant begin at a level, past the first lesson, with the gear, gold, coins and place in the arena that
    // fit it, and with what the features add.
    void furnish(Account& account, int level, int vipLevel = 0);
    // Strengthens and sets what it wears as players of its level have done: the stages are made for that.
    void temper(Account& account);
    std::vector<Account*> players();  // all who have an ant and aren't robots
    Account* find(std::uint32_t mid);
    Account* find(std::uint32_t mid, const std::string& key);  // with one of its keys
    Account* named(const std::string& babyName);               // robots take nobody's name

    // ---- goods; what a function gives back is to be told to the player
    // days −1 = as shops sell it. A heap comes as one record, things to wear one by one.
    std::vector<GoodsRecord> giveAll(Account& account, ItemCount item, int days = -1);
    GoodsRecord give(Account& account, ItemCount item, int days = -1);  // of a heap, or of one thing
    bool take(Account& account, int onlyID, int count = 1);             // false when there aren't as many
    std::vector<GoodsRecord> grant(Account& account, const Reward& reward);
    bool wear(Account& account, const std::string& slot, int onlyID);  // 0 takes off; false when it doesn't fit
    Reward reward(const std::string& what, int level = 0) const;       // a row of rewards.tsv

    bool pay(Account& account, const Cost& cost);  // all of it, or nothing and false
    // Props for the next fight, as many as the loadout has boxes.
    static constexpr std::size_t mostProps = 8;
    bool buyProp(Account& account, int prop);
    bool returnProp(Account& account, int prop);

    // ---- as messages tell a player
    Ref<PlayerData> player(const Account& account) const;  // with all that is worn
    std::string wornItems(const Account& account) const;   // JSON
    void fill(BattleRoomPlayerRecord& record, const Account& account) const;

    // ---- fights
    RoleAttr attributes(const Account& account) const;  // what it brings into one
    // Takes nothing. spill: the shell has only landed beside the victim.
    Blow strike(const RoleAttr& attacker, const RoleAttr& victim, const ShotPower& power = {}, bool spill = false);
    struct Ground {
        int mapID = 0;
        std::array<Spot, 4> born{};
    };
    Ground pickGround(bool isDuel);  // two who fight alone see each other from the start
    // A robot for a player who found nobody: of his level, dressed no better, of the other sex and under a tin hat so
    // that the two can be told apart, and with a blunt weapon until he has won a few fights.
    Account& makeOpponent(const Account& player);
    // For the fight of four, where a robot heals by 1000, more than a beginner's whole blood: gives it blood for three
    // such heals and so much less armour that it still falls after as many hits.
    void outweighHeals(Account& robot);
    // Dressed in the best that so much experience allows, so many pieces of it at most.
    Account& makeRobot(int exp, int sex, std::size_t pieces = allPieces);
    std::vector<std::uint32_t> ranks;  // the arena, best first

    // Something has come into a player's bag that no reply tells.
    std::function<void(Account&, const std::vector<GoodsRecord>&)> arrived;

  private:
    static constexpr std::size_t allPieces = 7;
    void outfit(Account& account, const std::string& name, int sex);  // as on its first day
    void dress(Account& account, std::size_t pieces);
    void remember(Account& account);  // fights of its past, other ones than anybody else's
    void fillArena();

    std::string resources_, package_;
    std::map<std::uint32_t, Account> accounts_;
    std::map<std::string, Reward> rewards_, perLevel_;
    struct Map {
        int id;
        std::array<std::vector<Spot>, 2> sides;
    };
    std::vector<Map> maps_;
    std::size_t lastMap_ = 0;  // where the last fight took place
    std::mt19937 chance_;
    int lastGoods_ = 1000;
    int timeZone_, ahead_ = 0;  // s
    int day_ = 0;               // the last that has begun
};

}  // namespace solvane::standin
