// Between two screens nobody listens to a server: what it says meanwhile is kept, and heard in order by the next one.
#pragma once
#include <deque>
#include <functional>

#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

class BaseServer;

class Intermission {
  public:
    static Intermission& instance() { return Client::of<Intermission>(); }
    void begin(const BaseServer& server) { server_ = &server; }
    void end() {
        server_ = nullptr;
        while (!server_ && !kept_.empty()) {
            const auto reply = std::move(kept_.front());
            kept_.pop_front();
            FrameLoop::instance().run(reply);
        }
    }

    // ---- for the session
    bool keeps(const BaseServer& server, std::function<void()> reply) {
        if (server_ == &server) kept_.push_back(std::move(reply));
        return server_ == &server;
    }
    void lineEnded(const BaseServer& server) {
        if (server_ != &server) return;
        server_ = nullptr;
        kept_.clear();
    }

  private:
    const BaseServer* server_ = nullptr;
    std::deque<std::function<void()>> kept_;
};

}  // namespace solvane
