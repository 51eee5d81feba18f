// What all servers have in common: connections that speak frames, web pages, and the faults that tests ask for.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine.h"
#include "game/net/wire.h"

namespace solvane::standin {

// What happens to the next answers of a kind. Kinds: "game 3013", "battle 5", "copy 4001" by the id of the reply;
// "GameMember.load" by the gateway's method; "devicelogin.php", "lan.xml" by the last name of a page.
struct Fault {
    enum Kind {
        delay,   // comes `seconds` later, and the next ones of its kind behind it
        stall,   // likewise, and all that follows it on its line waits behind it
        drop,    // never comes
        refuse,  // the connection ends instead
        damage,  // half of it comes
        twice,   // comes, and again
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
    std::optional<Fault> take(const std::string& what, std::uint32_t mid = 0);
    bool has(const std::string& what) const;  // one that no answer has met yet

    // Asked about every answer for which none has been added. `mid` is who gets it, 0 when that isn't known.
    std::function<std::optional<Fault>(const std::string& what, std::uint32_t mid)> otherwise;
    // Hears of every request that comes over a socket: "game 3013". `mid` is who sends it.
    std::function<void(const std::string& what, std::uint32_t mid)> requested;

  private:
    std::map<std::string, std::deque<Fault>> faults_;
};

struct Account;
class World;

// One client on a game, battle or copy server.
class Link : public std::enable_shared_from_this<Link> {
  public:
    Link(std::shared_ptr<Line> line, class SocketHost& host) : line_(std::move(line)), host_(host) {}

    template <class M>
    void send(const M& message) {
        answer(M::id, writeBody(message));
    }
    void close();  // the client sees the connection end, after what was sent before
    Account* who = nullptr;
    std::uint32_t uid() const;  // of `who`, as messages tell it
    // Requests that came before the login: a client may write them while it connects again.
    std::vector<std::pair<int, std::string>> early;

  private:
    friend class SocketHost;
    void answer(int id, std::string body);
    void write(int id, const std::string& body);
    void delay(double seconds, int id, std::string body);
    void stall(double seconds);
    void read(std::string_view bytes);

    std::shared_ptr<Line> line_;
    SocketHost& host_;
    FrameCutter frames_{0};
    std::optional<std::string> stalled_;            // frames that wait
    std::map<int, std::vector<std::string>> late_;  // likewise, of single kinds
    bool open_ = true;
};

// A server: its connections, and what it answers to each request. What has no rule gets no answer.
class SocketHost {
  public:
    // `login`: the request that comes before all others.
    SocketHost(Engine& engine, Faults& faults, World& world, std::string name, int login);
    virtual ~SocketHost() = default;

    int port() const { return port_; }
    const std::string& name() const { return name_; }
    void setUp(bool up);  // false: refuses connections and ends those there are
    template <class M, class F>
    void answer(F rule) {
        const auto read = [rule](Link& link, const std::string& body) {
            M message;
            if (!readBody(body, message)) return false;
            rule(link, message);
            return true;
        };
        if (!rules_.try_emplace(M::id, read).second)
            throw std::logic_error("two rules for " + name_ + ' ' + std::to_string(M::id));
    }
    // The next such request isn't done, for no reason, and answered so.
    template <class Request, class Answer>
    void refuse(const Answer& no) {
        refusals_[Request::id] = {Answer::id, writeBody(no)};
    }
    const std::vector<std::shared_ptr<Link>>& links() const { return links_; }
    Link* linkOf(const Account* account) const;  // or none

  protected:
    virtual void early(Link& link, int id, const std::string& body);  // before the login: ends the connection
    virtual void left(Link& link) = 0;                                // has gone; nothing can be sent any more
    void obey(Link& link, int id, const std::string& body);

    Engine& engine_;
    World& world_;

  private:
    friend class Link;
    void accept(const std::shared_ptr<Line>& line);
    void forget(Link& link);
    void hear(Link& link, int id, const std::string& body);

    Faults& faults_;
    std::string name_;
    int login_;
    int port_ = 0;
    bool up_ = false;
    std::vector<std::shared_ptr<Link>> links_;                                  // in order of coming
    std::map<int, std::function<bool(Link&, const std::string& body)>> rules_;  // false: can't be read
    std::map<int, std::pair<int, std::string>> refusals_;
};

// ---- The web

struct WebReply {
    std::string body;
    int status = 200;
    std::string fault;      // under which kind a test may spoil it; "" = the last name of the page
    std::uint32_t mid = 0;  // who has asked, where that is known
};

// Answers web requests by `reply`. Returns the port, as Engine::serve.
int serveWeb(Engine& engine, Faults& faults, int port, std::function<WebReply(const WebRequest&)> reply);

}  // namespace solvane::standin
