// Something that a player has done and that missions may count. Whoever has the rule says so: World::did.
#pragma once

namespace solvane::standin {

struct Deed {
    // The codes of res/tables/actions.tsv. What can be read off the account (level, friends, marriage) is no deed.
    enum Action {
        propUsed = 101,
        fightPlayed = 103,
        teamRobotFightPlayed = 104,
        boughtWithGold = 106,
        coinsPaid = 112,  // amount: the coins
        itemUsed = 121,
        unionStoreRaised = 126,
        unionFounded = 131,
        duelWon = 135,
        teamFightWon = 137,
        foughtBesidePartner = 158,
        wonBesidePartner = 159,
        itemWorn = 163,
        stageWon = 172,     // frameID: the stage
        starsEarned = 174,  // frameID: the stage; amount: the stars
        trainingBegun = 175,
        boughtWithCoins = 176,
        stageBegun = 178,
        strengthened = 179,  // amount: the level reached
        towerFloorWon = 181
    };
    int action = 0;
    int typeID = 0, frameID = 0;  // of the goods, if it is about any
    int amount = 1;
};

}  // namespace solvane::standin
