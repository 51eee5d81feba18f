/*
 * Runs the servers in the thread of the clients they serve, with frames in place of a clock. What
 * a client sends waits among the engine's calls until work() runs, from a client's loop or from
 * run(); what a server answers is posted to the loop of the client that asked. work() puts the
 * servers' own Client in scope, so their settings and time stay apart from the clients'. The
 * constructor builds the stage, admit() then ties clients to it, and run() lets a test reach into
 * it.
 */
#include "servers.h"

#include <set>

#include "game/shell/settings.h"
#include "platform/loop.h"
#include "platform/net/http.h"
#include "platform/net/tcp.h"

namespace solvane::standin {
namespace {

// The engine whose time is counted in frames of its clients.
class StepEngine : public Engine {
  public:
    // At thirty frames a second 0.5 becomes 15 frames, and 0 the present one. Calls for the same
    // frame run in the order they were made, as a multimap keeps equal keys; the bytes of a
    // connection rely on that.
    void later(double seconds, std::function<void()> call) override {
        calls_.emplace(frame_ + std::llround(seconds * framesPerSecond), std::move(call));
    }
    // Port 0 takes the next number above 9000. serve() uses the same counter, so the ports handed
    // out this way differ.
    int listen(int port, Accept accept) override {
        if (port == 0) port = ++lastPort_;
        doors[port] = std::move(accept);
        return port;
    }
    int serve(int port, Pages all) override {
        pages = std::move(all);
        return port == 0 ? ++lastPort_ : port;
    }
    void stopListening(int port) override { doors.erase(port); }

    // Whoever has lived through this frame already begins the next one.
    void frameOf(const void* client) {
        // With two clients the calls A, B, A make one new frame: the second A finds itself in the
        // set, which then starts again with A alone.
        if (through_.contains(client)) {
            through_.clear();
            time_.now = static_cast<double>(++frame_) * frameSeconds;
        }
        through_.insert(client);
    }
    // Does this, then all that is due.
    void work(const std::function<void()>& first = [] {}) {
        Client::Scope here(own_);
        ReleasePool pool;
        // Each due call is taken out of the map before it runs, so it may plant others; one
        // planted with 0 seconds still runs in this pass.
        first();
        while (!calls_.empty() && calls_.begin()->first <= frame_) calls_.extract(calls_.begin()).mapped()();
    }

    std::map<int, Accept> doors;
    Pages pages;

  private:
    // Must stand before time_, which is made inside it.
    Client own_;
    ManualTime& time_ = own_.use<TimeSource>(std::make_unique<ManualTime>());
    std::multimap<std::int64_t, std::function<void()>> calls_;  // by their frame
    std::set<const void*> through_;
    std::int64_t frame_ = 0;
    int lastPort_ = 9000;
};

// Hands events to the next pass of a client's loop, as long as the client lives.
using Post = Callback<std::function<void()>>;

// Both ends of a connection. The client hears nothing from inside its own calls, as with a socket.
class Connection : public TcpLink, public std::enable_shared_from_this<Connection> {
  public:
    Connection(StepEngine& engine, Post post) : engine_(engine), post_(std::move(post)) {}

    void open(int port) {
        engine_.later(0, [self = shared_from_this(), port] {
            const auto door = self->engine_.doors.find(port);
            if (door == self->engine_.doors.end()) return self->post_([self] { self->onFailed(ConnectFailure::io); });
            // Posted before the server learns of the line, so that whatever it writes at once is
            // posted after the news of the connection.
            self->post_([self] { self->onConnected(); });
            auto far = std::make_shared<FarEnd>(self);
            self->far_ = far;
            door->second(far);
        });
    }
    void send(std::string bytes) override {
        tell([bytes = std::move(bytes)](Line& line) { line.received(bytes); });
    }
    void close() override {
        tell([](Line& line) { line.ended(); });
    }

  private:
    // The server's end. It owns the connection, which points back only weakly, so the two don't
    // keep each other alive.
    struct FarEnd : Line {
        explicit FarEnd(std::shared_ptr<Connection> connection) : near(std::move(connection)) {}
        void write(std::string bytes) override {
            near->post_([to = near, bytes = std::move(bytes)] { to->onData(bytes); });
        }
        void close() override {
            // From here on what the client sends is dropped, even if the server still holds this
            // end.
            near->far_.reset();
            near->post_([to = near] { to->onClosed(); });
        }
        std::shared_ptr<Connection> near;
    };

    // The far end is looked up when the notice is due. A send right after open() stands behind the
    // opening in the queue, and so finds it.
    void tell(std::function<void(Line&)> notice) {
        engine_.later(0, [self = shared_from_this(), notice = std::move(notice)] {
            if (const auto far = self->far_.lock()) notice(*far);
        });
    }

    StepEngine& engine_;
    Post post_;
    std::weak_ptr<Line> far_;  // the server holds it
};

// One client's way to the servers. They work before each pass of its loop.
class Way : public Owner {
  public:
    explicit Way(StepEngine& to) : engine(to) {
        // Fetched once, under the scope set by admit(): events are posted from inside work(),
        // where the servers' client is in scope.
        FrameLoop& loop = FrameLoop::instance();
        post = {this, [&loop](std::function<void()> event) { loop.post(std::move(event)); }};
        loop.shellFrame.add(this, [this] { engine.frameOf(this); });
        loop.pollSystem.add(this, [this] { engine.work(); });
    }
    StepEngine& engine;
    Post post;
};

class StepTcp : public TcpNetwork {
  public:
    explicit StepTcp(Way& way) : way_(way) {}
    // The host is ignored; the port alone finds the door.
    std::shared_ptr<TcpLink> open(const std::string&, int port) override {
        auto connection = std::make_shared<Connection>(way_.engine, way_.post);
        connection->open(port);
        return connection;
    }

  private:
    Way& way_;
};

class StepHttp : public HttpNetwork {
  public:
    StepHttp(Way& way, std::string web) : way_(way), web_(std::move(web)) {}
    void send(const Ref<HttpRequest>& request) override {
        if (!request->url().starts_with(web_)) return way_.post([request] { request->onFailed("no such server"); });
        // web_ ends with a slash and substr() keeps it, so the path begins with one.
        const WebRequest asked(request->url().substr(web_.size() - 1), request->body());
        auto answer = [post = way_.post, request](int status, const std::string& body, std::size_t length) {
            // Fewer bytes than announced, say 60 of 100, count as a broken line. The event takes a
            // copy of the body, as the reference needn't last until the client's loop comes to it.
            post([=] { body.size() == length ? request->onDone(status, body) : request->onFailed("the line broke"); });
        };
        way_.engine.later(0, [&engine = way_.engine, asked, answer] { engine.pages(asked, answer); });
    }
    void cancel(HttpRequest&) override {}  // it no longer listens

  private:
    Way& way_;
    std::string web_;
};

}  // namespace

// The stage refers to the engine, so it is declared after it and destroyed before it.
struct Servers::Steps {
    StepEngine engine;
    std::optional<Stage> stage;
    int edition = 0;
};

Servers::Servers(const Options& options) : steps_(std::make_unique<Steps>()) {
    steps_->edition = options.edition;
    steps_->engine.work([&] {
        Settings::instance().edition = options.edition;
        steps_->stage.emplace(steps_->engine, options);
    });
}

Servers::~Servers() = default;

void Servers::admit(Client& client) {
    Client::Scope here(client);
    Settings::instance().web = web();
    Settings::instance().edition = steps_->edition;
    // StepTcp and StepHttp keep a reference to this Way, so it has to exist first.
    Way& way = client.use<Way>(std::make_unique<Way>(steps_->engine));
    client.use<TcpNetwork>(std::make_unique<StepTcp>(way));
    client.use<HttpNetwork>(std::make_unique<StepHttp>(way, web()));
}

std::string Servers::web() const { return steps_->stage->web; }

void Servers::run(const std::function<void(Stage&)>& call) {
    steps_->engine.work();  // they know all that has been sent
    steps_->engine.work([&] { call(*steps_->stage); });
}

// By way of run(), what clients have already sent is handled before the fault counts.
void Servers::fault(const std::string& what, const Fault& fault) {
    run([&](Stage& stage) { stage.faults.add(what, fault); });
}

}  // namespace solvane::standin
