// Players who gather for a boss and fight it: the ways to list, room and fight.
//
//     Team team("spider", {"Bimo", "Sari"}, spiderCity, 19);
//     team.gather();
//     team.start();
//     while (team.awaitTurn()) team.shoot();
#pragma once
#include "game/copies/boss/bossworld.h"
#include "scenarios/company.h"
#include "scenarios/copyways.h"

namespace solvane {

void openTeamList(Player& player, const City& city, bool hero = false);  // from the hub
void createTeamRoom(Player& player);                                     // from the list
void joinTeamRoom(Player& player);                                       // likewise, by quick play

class Team : public Company {
  public:
    // All stand before the list of rooms, with ants of this level.
    Team(const std::string& name, const std::vector<std::string>& ants, const City& city, int level, bool hero = false,
         const Player::Options& options = {});

    // In a room of this one, who then has seat 0; the others follow in their order.
    void gather(std::size_t owner = 0);
    void start(std::size_t owner = 0);  // from there until the first turn is near

    BossWorld* world(std::size_t who);    // none outside of the fight
    std::optional<std::size_t> onTurn();  // who has control; throws when two have
    bool awaitTurn();                     // until somebody has; false: the fight is over instead
    void shoot();                         // who has it does, with his skills and well
    void pass();
};

}  // namespace solvane
