/*
 * Starts a program with two socket pairs, one for the talk on its descriptors 3 and 4 and one for
 * its standard error, and exchanges bytes with it without blocking. start() hands the far ends to
 * the child and keeps the near ones in the ChildProcess. write() queues what the socket won't
 * take, and read() pushes that on before it collects answers, so the owner has to keep calling
 * read(). Destroying the object kills the child's process group and reaps the child. Where
 * programs can't be started this way, the methods do nothing.
 */
#include "platform/native/childprocess.h"

#if (defined(__linux__) && !defined(__ANDROID__)) || defined(__APPLE__)

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <utility>

extern char** environ;

namespace solvane {

namespace {

// Sockets in place of pipes: writing to one whose reader has died raises no signal.
struct Line {
    int ours = -1, theirs = -1;
    Line() {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) return;
        ours = ends[0];
        theirs = ends[1];
        // A copy of our end in another program would keep the connection open after we have closed
        // it.
        fcntl(ours, F_SETFD, FD_CLOEXEC);
    }
    ~Line() {
        for (int end : {ours, theirs}) {
            if (end >= 0) ::close(end);
        }
    }
    int keep() { return std::exchange(ours, -1); }
};

// In a process group of its own, with `complaints` as 2, `socket` as 3 and 4 and none of our other files. Returns its
// id, or 0.
pid_t spawn(const std::vector<char*>& words, int socket, int complaints) {
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // Comes before 3 and 4 are filled, since `complaints` may itself be one of those numbers.
    posix_spawn_file_actions_adddup2(&files, complaints, 2);
    for (int ours : {3, 4}) posix_spawn_file_actions_adddup2(&files, socket, ours);
    for (int standard : {0, 1}) posix_spawn_file_actions_addopen(&files, standard, "/dev/null", O_RDWR, 0);
    posix_spawnattr_t how;
    posix_spawnattr_init(&how);
#ifdef __APPLE__
    posix_spawnattr_setflags(&how, POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_CLOEXEC_DEFAULT);
#else
    posix_spawnattr_setflags(&how, POSIX_SPAWN_SETPGROUP);
    posix_spawn_file_actions_addclosefrom_np(&files, 5);
#endif
    pid_t id = 0;
    const int error = posix_spawnp(&id, words[0], &files, &how, words.data(), environ);
    posix_spawnattr_destroy(&how);
    posix_spawn_file_actions_destroy(&files);
    return error == 0 ? id : 0;
}

// All that has come; false when the other end is closed.
bool receive(int socket, std::string& appendTo) {
    for (;;) {
        char piece[1 << 16];
        const ssize_t got = recv(socket, piece, sizeof piece, MSG_DONTWAIT);
        // 0 means that the other end is closed, EAGAIN only that nothing more is there for now.
        // Errors other than these two count as the end.
        if (got <= 0) return got < 0 && (errno == EAGAIN || errno == EINTR);
        appendTo.append(piece, static_cast<std::size_t>(got));
    }
}

}  // namespace

std::unique_ptr<ChildProcess> ChildProcess::start(const std::string& program,
                                                  const std::vector<std::string>& arguments) {
    std::vector<char*> words{const_cast<char*>(program.c_str())};
    for (const std::string& argument : arguments) words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);

    Line line, complaints;
    if (line.ours < 0 || complaints.ours < 0) return nullptr;
    const pid_t id = spawn(words, line.theirs, complaints.theirs);
    // The far ends close here with the two Lines. If we kept them, recv() would never report that
    // the child has gone.
    return id == 0 ? nullptr : std::make_unique<ChildProcess>(id, line.keep(), complaints.keep());
}

bool ChildProcess::wouldRunAsRoot() { return geteuid() == 0; }

ChildProcess::~ChildProcess() {
    for (int socket : {socket_, complaints_}) ::close(socket);
    // The minus sign addresses the whole group, which bears the child's id. This has to precede
    // waitpid(), which would otherwise wait for a program that is still running.
    kill(-id_, SIGKILL);
    while (waitpid(id_, nullptr, 0) < 0 && errno == EINTR) continue;
}

void ChildProcess::write(std::string_view bytes) {
    unsent_ += bytes;
    if (unsent_.empty()) return;
    const ssize_t sent = send(socket_, unsent_.data(), unsent_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    // What wasn't taken stays in front: if 4 of 10 bytes go out, the other 6 precede whatever is
    // written next.
    if (sent > 0) unsent_.erase(0, static_cast<std::size_t>(sent));
}

bool ChildProcess::read(std::string& appendTo) {
    write({});
    const bool lives = receive(socket_, appendTo);
    receive(complaints_, complained_);  // also what nobody will read, or it would wait for us
    complained_.resize(std::min<std::size_t>(complained_.size(), 1000));
    return lives;
}

}  // namespace solvane

#else

namespace solvane {

std::unique_ptr<ChildProcess> ChildProcess::start(const std::string&, const std::vector<std::string>&) { return {}; }
bool ChildProcess::wouldRunAsRoot() { return false; }
ChildProcess::~ChildProcess() = default;
void ChildProcess::write(std::string_view) {}
bool ChildProcess::read(std::string&) { return false; }

}  // namespace solvane

#endif
