// How far the first lesson is, for the parts of a fight that behave otherwise in it.
#pragma once
#include <string_view>

#include "platform/client.h"

namespace solvane {

// GameEvent::FRESH_GAME carries each as it begins.
struct FreshStep {
    std::string_view name;  // of FreshGuideVlaue; "": the player is left alone
    int value = 0;          // the angle, the power, the skill, or the weapon's frame
    bool closesPicker = false;
};

struct FreshGuideVlaue {
    static constexpr std::string_view GET_WEAPON1 = "getWeapon1", TURN_LEFT = "turnLeft", TURN_RIGHT = "turnRight",
                                      OPEN_SKILLBOX = "openSkillBox", USE_PLANE = "usePlane",
                                      CHANGE_ANGLE = "changeAngle", SHOOT = "shoot", CHANGE_WEAPON = "changeWeapon",
                                      CHANGE_TAB = "changeTab", USE_SKILL = "useSkill", USE_POWER = "usePower",
                                      TURN_POKER = "turnPoker";
    static FreshGuideVlaue& instance() { return Client::of<FreshGuideVlaue>(); }

    FreshStep currentStepData;
    bool inFreshGame = false;
    // The aim stays where the lesson has had it put.
    bool allowsAiming() const { return currentStepData.name.empty() || currentStepData.name == CHANGE_ANGLE; }
};

}  // namespace solvane
