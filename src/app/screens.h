// The table of screens: which class shows an id, where its events lead, and what else the client knows of it.
#pragma once
#include <map>
#include <string>

#include "game/net/servermanager.h"
#include "platform/kit/navigator.h"

namespace solvane {

struct ScreenFacts {
    int place = 0;                                       // the code that the game server keeps for it
    ServerManager::Line line = ServerManager::Line::no;  // on which it lives; others end
    void (*leave)() = [] { Navigator::instance().activeScreen()->raise(Event::complete); };  // from the settings
};

class Screens {
  public:
    static Screens& instance() { return Client::of<Screens>(); }
    template <class S>
    void add(const std::string& id, const Navigator::Events& events = {}, const ScreenFacts& facts = {}) {
        Navigator::instance().add<S>(id, events);
        facts_[id] = facts;
    }
    const ScreenFacts& active() { return facts_[Navigator::instance().activeId()]; }

  private:
    std::map<std::string, ScreenFacts> facts_;
};

void registerScreens(Screens& screens);

}  // namespace solvane
