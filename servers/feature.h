// The rules of one feature of the game: see README.md. features.cpp makes one of each, and they live as long as the
// stage, so their callbacks need no owner.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "archive.h"
#include "host.h"
#include "patience.h"
#include "world.h"

namespace solvane::standin {

struct Stage;

// What a feature knows of each player; as T's defaults for one whom it hasn't met.
template <class T>
struct PerAccount : std::map<std::uint32_t, T> {
    T& of(const Account& account) { return (*this)[account.mid]; }
};

class Feature {
  public:
    explicit Feature(Stage& stage);  // the place to say which requests it answers, and to read tables
    virtual ~Feature() = default;

    // ---- What it hears, in the order of features.cpp
    virtual void keep(Archive&) {}     // names what outlasts the run
    virtual void started() {}          // all features are there and loaded: make what the world still lacks
    virtual void born(Account&) {}     // a player has made an ant
    virtual void furnish(Account&) {}  // a new ant begins at its level() and vipLevel: add what it would have
    virtual void loggedIn(Link&) {}    // to the game server, which has said so; also after a broken line
    virtual void left(Account&) {}     // the game server
    virtual void leftCopy(Link&) {}    // the copy server; nothing can be sent to it any more
    virtual void did(Account&, const Deed&) {}
    virtual void newDay() {}  // once, however many have passed
    virtual void tick() {}    // every second, and when the clock has jumped: hold stored times against world.now()

  protected:
    // ---- What it answers. `link.who` and the account have logged in. Two rules for one request are an error.
    template <class F, class M>
    void onGame(void (F::*rule)(Link&, const M&)) {
        game().answer<M>(bound(rule));
    }
    template <class F, class M>
    void onCopy(void (F::*rule)(Link&, const M&)) {
        copy().answer<M>(bound(rule));
    }
    template <class F>
    void onMethod(const std::string& name, Value (F::*rule)(Account&, const Value& param)) {
        addMethod(name, [self = static_cast<F*>(this), rule](Account& account, const Value& param) {
            return (self->*rule)(account, param);
        });
    }
    // `path`: the end of the address, "create_order.php" or "web/index.php". Anybody may ask.
    template <class F>
    void onPage(const std::string& path, WebReply (F::*rule)(const WebRequest&)) {
        addPage(path, [self = static_cast<F*>(this), rule](const WebRequest& asked) { return (self->*rule)(asked); });
    }

    // ---- What it can do
    // By the game server. False when the player isn't there.
    template <class M>
    bool push(const Account& account, const M& message) {
        Link* link = game().linkOf(&account);
        if (link) link->send(message);
        return link != nullptr;
    }
    template <class M>
    void pushToAll(const M& message) {
        for (const Account* account : online()) push(*account, message);
    }
    std::vector<Account*> online() const;  // at the game server, in order of coming
    bool isOnline(const Account& account) const;
    template <class F>
    F& other() const;                                        // from started() on
    void later(double seconds, std::function<void()> call);  // forgotten at the end of the run; see tick()
    const Patience& patience() const;
    SocketHost& game() const;
    SocketHost& copy() const;

    World& world;

  private:
    template <class F, class M>
    auto bound(void (F::*rule)(Link&, const M&)) {
        return [self = static_cast<F*>(this), rule](Link& link, const M& asked) { (self->*rule)(link, asked); };
    }
    void addMethod(const std::string& name, std::function<Value(Account&, const Value&)> rule);
    void addPage(const std::string& path, std::function<WebReply(const WebRequest&)> rule);

    Stage& stage_;
};

// All of them.
class Features {
  public:
    void make(Stage& stage);  // features.cpp
    void keep(Archive& archive);

    template <class F>
    F& get() const {
        for (const Entry& entry : all_) {
            if (auto* found = dynamic_cast<F*>(entry.feature.get())) return *found;
        }
        throw std::logic_error("a feature that features.cpp hasn't made yet");
    }
    template <class... P, class... A>
    void tell(void (Feature::*event)(P...), A&... about) {
        for (const Entry& entry : all_) (*entry.feature.*event)(about...);
    }

  private:
    struct Entry {
        std::string name;  // in the saved world
        std::unique_ptr<Feature> feature;
    };
    template <class F>
    void add(const char* name, Stage& stage) {
        all_.push_back({name, std::make_unique<F>(stage)});
    }
    std::vector<Entry> all_;
};

template <class F>
F& Feature::other() const {
    return world.features.get<F>();
}

}  // namespace solvane::standin
