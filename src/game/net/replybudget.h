// What replies cost: whatever a line can carry, it mustn't hold up the game. So only so much is heard between two
// frames, also of what has waited.
#pragma once
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

class ReplyBudget : public Owner {
  public:
    static constexpr int ofAFrame = 1 << 17;  // bytes of replies
    static constexpr int ofAReply = 200;      // likewise: each takes time, however short it is
    static ReplyBudget& instance() { return Client::of<ReplyBudget>(); }
    ReplyBudget() {
        FrameLoop::instance().pollSystem.add(this, [this] { spent_ = 0; });
    }

    int cost = 0;  // of the one that is being heard
    // Gives what all sessions have heard in this pass of the loop, with these. It may come in many pieces.
    int spend(int bytes) { return spent_ += bytes; }

  private:
    int spent_ = 0;
};

}  // namespace solvane
