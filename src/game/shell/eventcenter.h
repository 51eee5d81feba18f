// Three boards for notices between features that don't hold each other.
//
//     EventCenter::GameEvent().add("freshGuideComplete", this, &Lesson::next);
//     EventCenter::GameEvent().dispatch("freshGuideComplete");
#pragma once
#include "platform/base/dispatcher.h"

namespace solvane {

struct EventCenter {
    static Dispatcher& SocketEvent();  // news from the game server that nobody asked for
    static Dispatcher& PHPEvent();     // every answer of the web gateway: its name, with its text (std::string)
    static Dispatcher& GameEvent();    // between fight, lobby, lessons and menus
};

}  // namespace solvane
