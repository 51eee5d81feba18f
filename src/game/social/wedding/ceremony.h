// The ceremony, over everything: an opening, then the party with music, fireworks and confetti, until the player has
// touched it twice. Nothing is sent.
#pragma once
#include "game/ui/screenfiles.h"
#include "platform/base/signal.h"
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

class WeddingAni;

class WeddingAniManager : public Owner {
  public:
    static WeddingAniManager& instance() { return Client::of<WeddingAniManager>(); }
    WeddingAniManager();
    ~WeddingAniManager() override;

    void showWeddingByType(int type);  // 1 … 3; ends a ceremony that runs
    void disposeAsset();               // ends all that is seen of one, and gives up its files
    Signal<> ended;                    // a party

  private:
    void start(int type);
    void clear();

    ScreenFiles files_;
    Ref<Node> dlgMark_;
    Ref<WeddingAni> ani_;
    Ref<Group> effects_;  // bursts: they play to their end, also after the party's
};

}  // namespace solvane
