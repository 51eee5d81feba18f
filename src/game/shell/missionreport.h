// What missions count, and where every feature tells them of it.
#pragma once
#include "platform/client.h"

namespace solvane {

class MissionReport {
  public:
    // The action codes of the mission tables. Behind each: what its report carries beside the code.
    enum Action : int {
        skillUsed = 101,  // pframe: the skill or prop
        neverCounted = 102,
        duelPlayed = 103,
        teamFightPlayed = 104,
        boughtWithGold = 106,
        coinsBought = 112,  // pcate: the amount of this one top-up
        alwaysZero = 114,
        itemHeld = 115,  // pcate, pframe
        levelReached = 117,
        itemUsed = 121,  // pcate, pframe
        unionJoined = 122,
        unionStoreUpgraded = 126,
        unionCreated = 131,
        duelFought = 134,  // right after duelPlayed
        duelWon = 135,
        teamFightFought = 136,  // right after teamFightPlayed
        teamFightWon = 137,
        minutesOnline = 143,  // pcate: the minutes
        married = 148,
        engaged = 149,
        coupleFightPlayed = 158,
        coupleFightWon = 159,
        itemWorn = 163,      // pcate, pframe, count 1; after anyItemWorn
        friendsHad = 170,    // count: all of them
        stageCleared = 172,  // pframe: the stage
        starsEarned = 174,   // pframe: the stage; count: the stars
        tutorialStarted = 175,
        boughtWithCoins = 176,    // pcate 1; after boughtWithGold
        guidedCopyStarted = 178,  // pframe 11, then again with 15
        strengthened = 179,       // count: the new level
        anyItemWorn = 180,        // pcate 1
        towerFloorWon = 181,
        // Only the server knows what these count; their names say where the guide leads for them.
        ofFights = 119,
        ofUnions = 123,
        ofCopies = 132,
        ofAmounts = 133,
        ofCopiesToo = 177,
    };

    static MissionReport& instance() { return Client::of<MissionReport>(); }
    virtual ~MissionReport() = default;  // does nothing until src/app puts the missions in its place

    // The player has done something: report(MissionReport::itemUsed, item.typeID, item.frameID). A count above 0 is
    // the goal's new total; without one the goal advances by a step.
    virtual void report(int /*action*/, int /*pcate*/ = 0, int /*pframe*/ = 0, int /*count*/ = 0) {}
    // Fetches the missions anew, after something that takes progress back, as leaving a union does.
    virtual void getMissionState() {}
};

}  // namespace solvane
