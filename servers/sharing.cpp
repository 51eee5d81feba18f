/*
 * Lets processes share one set of servers by three locks in a folder. Each guest holds guests.lock
 * shared while it lives; the servers hold running.lock throughout, and door.lock while they start.
 * joinServers() takes guests, door and running in this order, forks the servers if running.lock is
 * free, then waits at the door and reads the address. The servers end on a signal, or once they
 * can take guests.lock for themselves.
 */
#include "sharing.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <system_error>
#include <thread>

#include "kept.h"
#include "platform/client.h"
#include "table.h"

namespace solvane::standin {
namespace {

using namespace std::chrono_literals;

constexpr auto betweenLooks = 100ms;  // for guests
// 30 looks 100 ms apart: a save about every three seconds.
constexpr int looksOfASave = 30;

volatile std::sig_atomic_t stopped = 0;

// A lock stays as long as any process has this opening of the file.
class LockFile {
  public:
    explicit LockFile(const std::string& path) : file_(open(path.c_str(), O_RDWR | O_CREAT, 0600)) {
        if (file_ < 0) throw std::system_error(errno, std::generic_category(), path);
    }
    LockFile(const LockFile&) = delete;
    ~LockFile() { close(); }

    void waitFor(int kind) {
        if (flock(file_, kind) != 0) throw std::system_error(errno, std::generic_category(), "locking");
    }
    bool take() { return flock(file_, LOCK_EX | LOCK_NB) == 0; }
    void close() {
        if (file_ >= 0) ::close(file_);
        file_ = -1;
    }

  private:
    int file_;
};

// `running` and `door` are held. The door opens when the address is there.
void serve(const Options& options, const std::string& folder, LockFile& running, LockFile& door) {
    std::signal(SIGPIPE, SIG_IGN);
    for (int signal : {SIGTERM, SIGINT, SIGHUP}) std::signal(signal, [](int) { stopped = 1; });
    Client client;
    Client::Scope here(client);
    LockFile guests(folder + "/guests.lock");
    {
        KeptServers kept(options, folder);
        // The temporary stream closes with this statement, so the address is on file before the
        // door opens.
        std::ofstream(folder + "/address") << kept.servers().web();
        door.close();
        for (int look = 1; !stopped && !guests.take(); ++look) {
            std::this_thread::sleep_for(betweenLooks);
            if (look % looksOfASave == 0) kept.save();
        }
        kept.save();
    }
    running.close();  // before a guest who has come too late is let in: he starts the next ones
}

[[noreturn]] void becomeServers(const Options& options, const std::string& folder, LockFile& running, LockFile& door) {
    setsid();
    const int nothing = open("/dev/null", O_RDWR);
    for (int stream : {STDIN_FILENO, STDOUT_FILENO}) dup2(nothing, stream);
    try {
        serve(options, folder, running, door);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "standins: %s\n", error.what());
        _exit(1);
    }
    // Unlike exit(), this leaves alone the exit handlers and unwritten buffers copied from the
    // parent.
    _exit(0);
}

}  // namespace

std::string joinServers(const Options& options, const std::string& folder) {
    std::filesystem::create_directories(folder);
    static LockFile guest(folder + "/guests.lock");
    guest.waitFor(LOCK_SH);
    {
        LockFile door(folder + "/door.lock"), running(folder + "/running.lock");
        door.waitFor(LOCK_EX);
        if (running.take()) {
            // Otherwise an old address would be taken for that of servers which failed to start.
            std::filesystem::remove(folder + "/address");
            // The child's copies of door and running keep both locks when the parent closes its
            // own.
            if (fork() == 0) {
                // The child shares the guest's opening of the file; if it kept it, the servers
                // would wait for themselves to leave.
                guest.close();
                becomeServers(options, folder, running, door);
            }
        }
    }
    LockFile door(folder + "/door.lock");
    door.waitFor(LOCK_EX);  // until they answer, or have failed
    std::string address = readFile(folder + "/address");
    if (address.empty()) throw std::runtime_error("the servers haven't started");
    return address;
}

}  // namespace solvane::standin
