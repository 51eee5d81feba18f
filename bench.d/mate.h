// Further players: this program again, in processes of their own so that their memory isn't counted.
#pragma once
#include <csignal>
#include <cstdio>
#include <memory>
#include <stdexcept>

#include "game/shell/settings.h"
#include "platform/client.h"
#include "platform/loop.h"
#include "platform/net/http.h"
#include "platform/net/tcp.h"

namespace solvane {

// In place of the scenarios' stand-ins, which need none.
inline void useSockets(const std::string& web) {
    Settings::instance().web = web;
    Client::current().use<TcpNetwork>(TcpNetwork::makeDefault());
    Client::current().use<HttpNetwork>(HttpNetwork::makeDefault());
}

// Starts "PROGRAM WEB ANT", lets it do a frame for each of ours, and ends it with itself.
class Mate : public Owner {
  public:
    Mate(const std::string& web, const std::string& ant)
        : input_(popen(("GALLIUM_NOOP=1 /proc/$PPID/exe " + web + " " + ant + " >/dev/null").c_str(), "we"), pclose) {
        if (!input_) throw std::runtime_error("no other player");
        std::signal(SIGPIPE, SIG_IGN);
        FrameLoop::instance().pollSystem.add(this, [this] {
            std::fputc('.', input_.get());
            std::fflush(input_.get());
        });
    }

    // The other end, in the mate's process.
    struct Pace : Owner {
        Pace() {
            FrameLoop::instance().pollSystem.add(this, [] {
                if (std::getchar() == EOF) std::_Exit(0);
            });
        }
    };

  private:
    std::unique_ptr<FILE, int (*)(FILE*)> input_;
};

}  // namespace solvane
