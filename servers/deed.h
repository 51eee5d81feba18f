// Something that a player has done and that missions may count. Whoever has the rule says so: World::did.
#pragma once
#include "game/shell/missionreport.h"

namespace solvane::standin {

struct Deed {
    // What can be read off the account (level, friends, marriage) is no deed.
    enum Action {
        propUsed = MissionReport::skillUsed,
        fightPlayed = MissionReport::duelPlayed,
        teamRobotFightPlayed = MissionReport::teamFightPlayed,
        boughtWithGold = MissionReport::boughtWithGold,
        coinsPaid = MissionReport::coinsBought,  // amount: the coins
        itemUsed = MissionReport::itemUsed,
        unionStoreRaised = MissionReport::unionStoreUpgraded,
        unionFounded = MissionReport::unionCreated,
        duelWon = MissionReport::duelWon,
        teamFightWon = MissionReport::teamFightWon,
        foughtBesidePartner = MissionReport::coupleFightPlayed,
        wonBesidePartner = MissionReport::coupleFightWon,
        itemWorn = MissionReport::itemWorn,
        stageWon = MissionReport::stageCleared,    // frameID: the stage
        starsEarned = MissionReport::starsEarned,  // frameID: the stage; amount: the stars
        trainingBegun = MissionReport::tutorialStarted,
        boughtWithCoins = MissionReport::boughtWithCoins,
        stageBegun = MissionReport::guidedCopyStarted,
        strengthened = MissionReport::strengthened,  // amount: the level reached
        towerFloorWon = MissionReport::towerFloorWon
    };
    int action = 0;
    int typeID = 0, frameID = 0;  // of the goods, if it is about any
    int amount = 1;
};

}  // namespace solvane::standin
