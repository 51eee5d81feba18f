// Two boards for notices between features that don't hold each other.
//
//     EventCenter::GameEvent().add(GameEvent::FRESH_GUIDE_COMPLETE, this, &Lesson::next);
//     EventCenter::GameEvent().dispatch(GameEvent::FRESH_GUIDE_COMPLETE);
#pragma once
#include "platform/base/dispatcher.h"

namespace solvane {

// The notices of the boards, and what they carry.
struct GameEvent {
    static constexpr const char* USE_SKILL = "useSKill";                   // SkillWish
    static constexpr const char* USE_SKILL_COMPLETE = "useSkillComplete";  // SkillUsed
    static constexpr const char* CHANGE_WEAPON = "changeWeapon";           // WeaponWish
    static constexpr const char* CHANGE_WEAPON_COMPLTE = "changeWeaponComplete";
    static constexpr const char* FRESH_GAME = "freshGame";                     // a step of the lesson
    static constexpr const char* FRESH_GUIDE_COMPLETE = "freshGuideComplete";  // the player has done what it asks
    static constexpr const char* MOVE_CONTROL = "moveControl";                 // PadMove
    static constexpr const char* MENU_BUTTON_TOUCH = "menuButtonTouch";        // Ref<MenuButton>
    static constexpr const char* JOIN_BATTLE_ROOM = "joinBattleRoom";
    static constexpr const char* SEARCH_BT_ROOM = "searchBtRoom";
};

struct EventCenter {
    static Dispatcher& PHPEvent();   // every answer of the web gateway: its name, with its text (std::string)
    static Dispatcher& GameEvent();  // between fight, lobby, lessons and menus
};

}  // namespace solvane
