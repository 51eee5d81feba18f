// From the login to the first screen: tables, the player's record, a role for whoever has none, the game server, the
// bag.
#pragma once
#include <memory>

#include "game/gateway/createrole.h"
#include "game/gateway/readselfdata.h"
#include "game/net/goodsreading.h"
#include "platform/base/signal.h"
#include "platform/loop.h"

namespace solvane {

// One for each login.
class DataInit : public Owner {
  public:
    enum class State { STATE_INIT_DATA, STATE_CREATE_ROLE, STATE_CONNECT_SERVER, STATE_COMPLETE };
    Signal<State> dataInitStateSignal;

    void init();

  private:
    void makeRole();
    void confirmRole();
    void onRole(const Value& answer);
    void roleKnown();
    void giveUp(const char* why);
    void onServers(const Value& answer);
    void onSocket(const std::string& signal);
    void awaitGoods();
    void connectAgain();

    ReadSelfData reader_;
    std::unique_ptr<CreateRole> form_;
    GoodsReading goods_;
    Timer silence_;
    bool hasConnectedAgain_ = false;
};

}  // namespace solvane
