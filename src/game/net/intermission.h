// Between two screens nobody listens to a server: what it says meanwhile is kept, and heard in order by the next one.
#pragma once
#include <deque>
#include <functional>

#include "game/net/hearing.h"
#include "platform/loop.h"

namespace solvane {

class BaseServer;

class Intermission : public Owner {
  public:
    static Intermission& instance() { return Client::of<Intermission>(); }
    void begin(const BaseServer& server) {
        server_ = &server;
        isOver_ = false;
    }
    void end() {
        if (server_ && !std::exchange(isOver_, true)) hear();
    }

    // ---- for the session
    bool keeps(const BaseServer& server, std::function<void()> reply) {
        if (server_ == &server) kept_.push_back({std::move(reply), Hearing::instance().cost});
        return server_ == &server;
    }
    void lineEnded(const BaseServer& server) {
        if (server_ != &server) return;
        server_ = nullptr;
        kept_.clear();
    }

  private:
    struct Reply {
        std::function<void()> hear;
        int cost;
    };
    void hear() {
        for (int heard = 0; isOver_ && !kept_.empty() && heard < Hearing::mostAtOnce;) {
            const Reply next = std::move(kept_.front());
            kept_.pop_front();
            heard += Hearing::instance().cost = next.cost;
            FrameLoop::instance().run(next.hear);
        }
        if (!isOver_) return;  // one has begun the next intermission
        if (kept_.empty()) {
            server_ = nullptr;
        } else {
            FrameLoop::instance().post([rest = Callback<>(this, &Intermission::hear)] { rest(); });
        }
    }

    const BaseServer* server_ = nullptr;  // whose replies are kept
    bool isOver_ = false;                 // they are being heard
    std::deque<Reply> kept_;
};

}  // namespace solvane
