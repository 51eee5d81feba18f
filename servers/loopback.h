// The stand-ins on ports of this machine, in a thread of their own and in real time: for ./play, and for tests of the
// way through real sockets.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "stage.h"

namespace solvane::standin {

class LoopbackServers {
  public:
    explicit LoopbackServers(const Options& options);  // they answer when it returns; throws when they can't
    ~LoopbackServers();
    std::string web() const;  // for Settings::web

    void run(const std::function<void(Stage&)>& call);  // in their thread; waits for its end
    void fault(const std::string& what, const Fault& fault);

  private:
    struct Thread;
    std::unique_ptr<Thread> thread_;
};

}  // namespace solvane::standin
