// What the user interface asks of the features above it. Each does nothing until src/app puts the real one in place
// (Client::use).
#pragma once
#include <string>
#include <string_view>

#include "game/shell/hooks.h"
#include "game/shell/reply.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

// A screen or dialog that can run its part of the guide. `step` names the moment, such as "useProp" or "forge"; "" is
// the start.
class IGuideProcess {
  public:
    virtual ~IGuideProcess() = default;
    virtual void guideProcess(std::string_view step = {}) = 0;
};

// The web gateway, as dialogs ask it.
class GatewayQuestions {
  public:
    using Answer = Reply<Value>;
    static GatewayQuestions& instance() { return Client::of<GatewayQuestions>(); }
    virtual ~GatewayQuestions() = default;
    virtual void sendFeedback(const std::string& /*text*/, Answer /*answer*/) {}
    virtual void askNotice(Answer /*answer*/) {}
    virtual void checkIdentity(const std::string& /*name*/, const std::string& /*number*/, Answer /*answer*/) {}
};

// The fight that is on the screen.
class RunningFight {
  public:
    static RunningFight& instance() { return Client::of<RunningFight>(); }
    virtual ~RunningFight() = default;
    virtual void leave() {}  // as the player wishes, for where its screen's line in src/app/screens.cpp says
};

// Minutes that the player has been online, as the missions count them.
class OnlineTime {
  public:
    static OnlineTime& instance() { return Client::of<OnlineTime>(); }
    virtual ~OnlineTime() = default;
    virtual int minutes() { return 0; }
};

}  // namespace solvane
