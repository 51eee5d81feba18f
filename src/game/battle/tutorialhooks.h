// The first lesson, as a fight asks it what may be done just now.
#pragma once
#include <string_view>

#include "platform/client.h"

namespace solvane {

class TutorialHooks {
  public:
    static TutorialHooks& instance() { return Client::of<TutorialHooks>(); }
    virtual ~TutorialHooks() = default;
    virtual bool running() { return false; }
    virtual bool allows(std::string_view /*deed*/) { return true; }  // "move", "fire", "useSkill" …
    virtual void done(std::string_view /*deed*/) {}
};

}  // namespace solvane
