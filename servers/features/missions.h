// The first lesson and the missions. What a player does is counted by the client's own rules, so that both come to the
// same numbers.
//
// The client shows new missions first, so one opens only when it can be done: the player has its level, the stage, the
// goods or the company that it takes. What can't be done opens when nothing else is left.
#pragma once
#include "game/data/missiondata.h"
#include "servers/feature.h"

namespace solvane::standin {

class MissionRules : public Feature {
  public:
    explicit MissionRules(Stage& stage);

    bool teaches = false;  // new ants begin with the lesson; else they count as having had it

    void keep(Archive& archive) override { archive("standings", standings_); }
    void born(Account& account) override;
    void furnish(Account& account) override;
    void did(Account& account, const Deed& deed) override;
    void newDay() override;
    Value getMission(Account& account, const Value&);
    Value told(const Account& account);  // how those stand that the client knows
    Value getMissionPrize(Account& account, const Value& param);
    void keepMarriage(const Account& account);  // before it ends: what it has done for missions stays done

  private:
    using Goals = std::vector<SubMissionData>;
    struct Mission {
        enum Type { main = 1, daily, topUp };
        int id = 0, type = main, level = 0, contribution = 0;
        Goals goals;
        Reward reward;
        std::array<std::vector<ItemCount>, 2> bySex;
    };
    struct Standing {
        std::map<int, int> counts;  // by goal
        bool claimed = false, isOpen = false;
        void keep(Archive& a) { a("counts", counts)("claimed", claimed)("open", isOpen); }
    };

    Value openFreshPack(Account& account, const Value&);
    Value getNewWeapon(Account& account, const Value&);

    Standing& standing(const Account& account, const Mission& mission) { return standings_.of(account)[mission.id]; }
    bool isOpen(const Account& account, const Mission& mission);
    void open(const Account& account);  // what can be done now; the client hears of it
    bool canBeDone(const Account& account, const Mission& mission);
    bool canBeDone(const Account& account, const SubMissionData& goal) const;
    bool holds(const Account& account, int typeID, int frameID) const;
    bool hasNothingElse(const Account& account);
    Goals goalsOf(const Account& account, const Mission& mission);  // as they stand
    int starsOf(const Account& account, int stage) const;
    int readOff(const Account& account, const SubMissionData& goal) const;
    void count(const Account& account, const ReportedAction& action);
    bool handIn(Account& account, const Goals& goals, const Value& onlyIDs);

    std::vector<Mission> missions_;
    PerAccount<std::map<int, Standing>> standings_;  // by mission
};

}  // namespace solvane::standin
