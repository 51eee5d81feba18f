// Loopback servers in one thread: sockets that speak frames, a web server, timers, and the faults that tests ask for.
#pragma once
#include <array>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/net/wire.h"

namespace solvane::standin {

// The thread's work. All servers hang on one.
class Engine {
  public:
    Engine();
    ~Engine();
    void run();   // until stop()
    void stop();  // from any thread, as post()
    void post(std::function<void()> call);
    void later(double seconds, std::function<void()> call);  // once, unless the engine ends before

    struct Io;
    Io& io() { return *io_; }

  private:
    std::unique_ptr<Io> io_;
};
struct Socket;
struct Acceptor;

// What happens to the next answers of a kind. Kinds: "game 3013", "battle 5", "copy 4001" by the id of the reply;
// "GameMember.load" by the gateway's method; "devicelogin.php", "lan.xml" by the last name of a page.
struct Fault {
    enum Kind {
        delay,   // comes `seconds` later
        drop,    // never comes
        refuse,  // the connection ends instead
        damage,  // half of it comes
        say      // `body` comes in its place
    };
    Kind kind = drop;
    double seconds = 0;
    std::string body;
    int times = 1;
};

class Faults {
  public:
    void add(const std::string& what, Fault fault) { faults_[what].push_back(std::move(fault)); }
    std::optional<Fault> take(const std::string& what);

  private:
    std::map<std::string, std::deque<Fault>> faults_;
};

struct Account;

// One client on a game, battle or copy server.
class Link : public std::enable_shared_from_this<Link> {
  public:
    Link(std::unique_ptr<Socket> socket, class SocketHost& host);
    ~Link();

    template <class M>
    void send(const M& message) {
        answer(M::id, writeBody(message));
    }
    void close();  // the client sees the connection end, after what was sent before
    Account* who = nullptr;
    // Requests that came before the login: a client may write them while it connects again.
    std::vector<std::pair<int, std::string>> early;

  private:
    friend class SocketHost;
    void answer(int id, std::string body);
    void write(std::string bytes);
    void writeNext();
    void readMore();

    std::unique_ptr<Socket> socket_;
    SocketHost& host_;
    FrameCutter frames_{0};
    std::array<char, 4096> buffer_;
    std::deque<std::string> out_;
    bool closing_ = false, open_ = true;
};

class SocketHost {
  public:
    SocketHost(Engine& engine, Faults& faults, std::string name, int port = 0);
    virtual ~SocketHost();

    int port() const { return port_; }
    void setUp(bool up);  // false: refuses connections and ends those there are
    int clients() const { return static_cast<int>(links_.size()); }

  protected:
    virtual void received(Link& link, int id, const std::string& body) = 0;
    virtual void left(Link& link) = 0;  // has gone; nothing can be sent any more
    const std::set<std::shared_ptr<Link>>& links() const { return links_; }
    Link* linkOf(const Account* account) const;  // or none

  private:
    friend class Link;
    void acceptNext();
    void forget(Link& link);

    Engine& engine_;
    Faults& faults_;
    std::string name_;
    int port_ = 0;
    std::unique_ptr<Acceptor> acceptor_;
    std::set<std::shared_ptr<Link>> links_;
};

// Reads a request by the list of a server's messages and hands it to host.on(link, message). False when it is unknown
// or damaged.
template <class Requests, class Host>
bool dispatch(Host& host, Link& link, int id, const std::string& body) {
    bool done = false;
    Requests::each([&]<class M>() {
        if (M::id != id || done) return;
        M message;
        if (!readBody(body, message)) return;
        done = true;
        host.on(link, message);
    });
    return done;
}

// ---- The web

struct WebRequest {
    std::string method, path;  // "/api/x.php", decoded
    std::map<std::string, std::string> query, form;
};
struct WebReply {
    std::string body;
    int status = 200;
    std::string fault;  // under which kind a test may spoil it
};

class WebHost {
  public:
    using Handler = std::function<WebReply(const WebRequest&)>;
    WebHost(Engine& engine, Faults& faults, Handler handler, int port = 0);
    ~WebHost();
    int port() const { return port_; }

  private:
    friend class WebLink;
    void acceptNext();

    Engine& engine_;
    Faults& faults_;
    Handler handler_;
    int port_ = 0;
    std::unique_ptr<Acceptor> acceptor_;
};

}  // namespace solvane::standin
