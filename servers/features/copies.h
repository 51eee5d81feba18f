// Stages fought alone: stars, prizes and coming back to life. Nothing is kept or granted yet.
#pragma once
#include "game/net/messages/boss.h"
#include "game/net/messages/teamroom.h"
#include "servers/feature.h"

namespace solvane::standin {

class CopyRules : public Feature {
  public:
    explicit CopyRules(Stage& stage);

  private:
    void reliveInNormal(Link& link, const toCopy::ReliveInNormal&);
    void freeReliveTimes(Link& link, const toCopy::FreeReliveTimes&);
    void useFreeRelive(Link& link, const toCopy::UseFreeRelive&);
    Value getCopyGrade(Account&, const Value&);
};

}  // namespace solvane::standin
