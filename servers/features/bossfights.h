// Fights of teams against a boss. In a round every living ant shoots, in the order of the seats; then boss and helpers
// act. The clients say where shells land and what helpers do to their own ant; turns, all other losses and the end are
// decided here. Each step waits until every client has shown it, but not for ever (Patience).
//
// The shots of fewer than three ants hurt monsters as much as those of three.
#pragma once
#include <deque>
#include <optional>
#include <set>

#include "bossside.h"
#include "servers/feature.h"

namespace solvane::standin {

class BossFightRules : public Feature {
  public:
    explicit BossFightRules(Stage& stage);

    // ---- for the rooms
    using Team = std::array<Account*, 4>;  // by seat
    void begin(int room, const Ref<CopyDetailData>& stage, const Team& team);
    bool isRunning(int room) const { return fights_.contains(room); }  // until the last has withdrawn
    bool takesPart(const Account& account) { return static_cast<bool>(placeOf(account)); }
    void withdraw(const Account& account);

    // ---- for CopyRules, where free ones are asked for
    bool mayRelive(const Account& account);
    void relive(Link& link);  // who may

    // ---- for tests
    std::deque<int> nextSkills;                           // of whichever boss attacks next, before chance decides again
    Combatant* combatant(const Account& with, int seat);  // in that player's fight; or none

  private:
    struct Fighter : Combatant {
        Account* who = nullptr;
        ToldPower power;
        bool hasShown = false;  // the running step
        int cards = 0;          // left to turn
    };
    enum Step { loading, placing, shooting, monstersActing, lost, won };
    struct Fight {
        int room;
        Ref<CopyDetailData> stage;
        BossSide monsters;
        std::map<int, Fighter> fighters{};  // by seat
        Step step = loading;
        int steps = 0;        // what was planned for an earlier one is void
        int shooter = -1;     // seat
        bool gaveUp = false;  // the shooter
        bool wasLost = false;
        std::set<int> turned{};  // cards

        std::map<int, Combatant*> living();  // ants
        Combatant* at(int seat);             // or none
    };
    struct Place {
        Fight* fight = nullptr;
        int seat = 0;
        Fighter* operator->() const { return &fight->fighters.at(seat); }
        explicit operator bool() const { return fight != nullptr; }
        bool isIn(Step step) const { return fight && fight->step == step; }
        bool isShooter() const { return isIn(shooting) && fight->shooter == seat; }
    };

    Place placeOf(const Account& account);
    template <class M>
    void tell(const Fight& fight, const M& message, const Account* but = nullptr) {
        for (const auto& [seat, fighter] : fight.fighters) {
            if (Link* link = copy().linkOf(fighter.who); link && fighter.who != but) link->send(message);
        }
    }

    // ---- steps (bossfights.cpp)
    void enter(Fight& fight, Step step);
    void goOnAfter(Fight& fight, double seconds);
    void shown(const Place& place);
    void goOnIfShown(Fight& fight);
    void goOn(Fight& fight);
    void dropLateComers(int room);
    void nextTurn(Fight& fight);
    void playersTurn(Fight& fight);
    void monstersTurn(Fight& fight);

    void mapProgress(Link& link, const toCopy::MapProgress& told);
    void mapLoaded(Link& link, const toCopy::MapLoaded&);
    void bornPoints(Link& link, const toCopy::BornPoints&);
    void bossBornPoints(Link& link, const toCopy::BossBornPoints&);
    void firstShot(Link& link, const toCopy::FirstShot&);
    void actionComplete(Link& link, const toCopy::ActionComplete&);
    void showComplete(Link& link, const toCopy::ShowComplete&);
    void monstersShown(Link& link, const toCopy::MonstersShown&);
    void giveUp(Link& link, const toCopy::GiveUp&);

    // ---- what ants do, and the end (bossdeeds.cpp)
    void move(Link& link, const toCopy::Move& told);
    void useProp(Link& link, const toCopy::UseProp& told);
    void changeWeapon(Link& link, const toCopy::ChangeWeapon&);
    void bombPoint(Link& link, const toCopy::BombPoint& told);
    void monsterAttack(Link& link, const toCopy::MonsterAttack& told);
    void fell(Link& link, const toCopy::Dead&);
    void gameOver(Fight& fight, bool isWon);
    void reliveForCoins(Link& link, const toCopy::ReliveInBossRoom&);
    void luckyDraw(Link& link, const toCopy::LuckyDraw& asked);

    std::map<int, Fight> fights_;  // by room
    int steps_ = 0;                // of all fights
};

}  // namespace solvane::standin
