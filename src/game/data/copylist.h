// Stages of the copies, who comes there, and how well the player has done.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/display/geometry.h"

namespace solvane {

class XmlNode;

// Monsters of one role in a stage.
struct CopyMonster {
    int roleid = 0;
    int qty = 0;          // in all
    int produce_cd = 0;   // turns between two waves
    int produce_num = 0;  // a wave
    std::vector<Point> bornPoints;
    std::optional<Point> getRandomBronpoint() const;  // none: the game picks a place
};

struct CopyDetailData : RefCounted {
    int cpid = 0;        // city: 1, 2, 3
    int cpdtlid = 0;     // number of the stage, as servers know it
    int difficulty = 0;  // 1 normal, 2 hero
    int stage = 0;       // 1 … 10; at 10 a boss waits for a team
    int mapid = 0;
    std::string winCondition, loseCondition, taskTips;
    int powerTips = 0;        // time limit, minutes
    std::string taskContent;  // how many monsters to defeat
    std::vector<CopyMonster> monsterList;
    int owner_grade = -1;  // the player's best, in stars; −1 = not passed

    bool isBoss() const { return stage == 10; }
};

const char* cityScreen(int cpid);  // the city's map; "HALL" when there is no such city

class CopyList {
  public:
    static CopyList& instance() { return Client::of<CopyList>(); }
    void loadData(const XmlNode& copylist);

    const std::vector<Ref<CopyDetailData>>& list() const { return list_; }
    Ref<CopyDetailData> getCopyData(int cpid, int difficulty, int stage) const;  // or none
    void setGradeData(const Value& grades);                    // {stage number: stars}; others keep theirs
    Signal<> graded;                                           // by it
    int countGradeByCpId(int cpid, int difficulty = 1) const;  // stars
    Ref<CopyDetailData> currentCopyData;                       // played now or picked last; none at first

  private:
    std::vector<Ref<CopyDetailData>> list_;
};

struct CopyMonsterRole {
    int roleid = 0, spiece_type = 0;
    std::string rolename, roledesc;
    int blood = 0, isBoss = 0;
    std::string remake;     // the kind of monster that is built
    int influ_through = 0;  // 0 = can't be hit
    int attack_type = 0;    // 1 comes close, 2 keeps off
    int attack_dist = 0, max_move = 0, width = 0, height = 0;
    std::vector<int> attr;  // defence, attack, agility, luck, armour, damage
};

class CopyMonsterRoleList {
  public:
    static CopyMonsterRoleList& instance() { return Client::of<CopyMonsterRoleList>(); }
    void loadData(const XmlNode& roleinfos);
    const CopyMonsterRole* getRoleById(int id) const;  // or none
    const CopyMonsterRole* getRoleBySpieceType(int type) const;

  private:
    std::vector<CopyMonsterRole> list_;
};

}  // namespace solvane
