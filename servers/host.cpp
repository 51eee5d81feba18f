/*
 * Carries requests from socket lines to the rules of a server, and answers back through the
 * faults. Bytes enter at Link::read, which cuts them into frames; SocketHost::hear then picks a
 * waiting refusal, the rule, or early. Answers pass Link::answer, which takes a fault, and
 * Link::write, which chooses between a delayed kind, a stalled line and the open line. links_ owns
 * the links, and a pending timer holds its link until it has fired. serveWeb puts the same faults
 * on web answers.
 */
#include "host.h"

#include <utility>

#include "platform/base/log.h"
#include "world.h"

namespace solvane::standin {

// Faults of a kind are used up in the order they were added: one with `times` 3 meets three
// answers before the next has its turn. `otherwise` is asked only when none is left.
std::optional<Fault> Faults::take(const std::string& what, std::uint32_t mid) {
    auto at = faults_.find(what);
    if (at == faults_.end() || at->second.empty()) return otherwise ? otherwise(what, mid) : std::nullopt;
    Fault fault = at->second.front();
    if (--at->second.front().times <= 0) at->second.pop_front();
    return fault;
}

bool Faults::has(const std::string& what) const {
    const auto at = faults_.find(what);
    return at != faults_.end() && !at->second.empty();
}

// ---- Link

std::uint32_t Link::uid() const { return who->mid; }

void Link::answer(int id, std::string body) {
    std::optional<Fault> fault = host_.faults_.take(host_.name_ + ' ' + std::to_string(id), who ? who->mid : 0);
    if (!fault) return write(id, body);
    switch (fault->kind) {
        case Fault::delay:
            return delay(fault->seconds, id, std::move(body));
        case Fault::stall:
            stall(fault->seconds);
            return write(id, body);
        case Fault::drop:
            return;
        case Fault::refuse:
            return close();
        case Fault::damage:
            return write(id, body.substr(0, body.size() / 2));
        case Fault::twice:
            write(id, body);
            return write(id, body);
        case Fault::say:
            return write(id, fault->body);
    }
}

void Link::delay(double seconds, int id, std::string body) {
    // The first delayed answer of a kind sets the timer for all that join it: one with 5 seconds
    // that comes 1 second into a wait of 3 goes out at 3, not at 6.
    const auto [late, isFirst] = late_.try_emplace(id);
    late->second.push_back(std::move(body));
    if (!isFirst) return;
    host_.engine_.later(seconds, [self = shared_from_this(), id] {
        // Taken out of the map before writing, or write would find the entry and let the answers
        // wait again.
        const auto all = self->late_.extract(id);
        for (const std::string& each : all.mapped()) self->write(id, each);
    });
}

void Link::write(int id, const std::string& body) {
    // The delayed kind is asked first, which keeps its answers in order. If its timer fires during
    // a stall, they move on to stalled_.
    if (const auto late = late_.find(id); late != late_.end()) {
        late->second.push_back(body);
    } else if (stalled_) {
        *stalled_ += writeFrame(id, body);
    } else if (open_) {
        line_->write(writeFrame(id, body));
    }
}

void Link::stall(double seconds) {
    if (stalled_) return;
    stalled_.emplace();
    host_.engine_.later(seconds, [self = shared_from_this()] {
        std::string frames = *std::exchange(self->stalled_, std::nullopt);
        // What still waits when the link closes is never sent.
        if (self->open_) self->line_->write(std::move(frames));
    });
}

void Link::close() {
    if (!std::exchange(open_, false)) return;
    line_->close();
    // Not at once: whoever closes may still be walking the links.
    host_.engine_.later(0, [self = shared_from_this()] { self->host_.forget(*self); });
}

void Link::read(std::string_view bytes) {
    frames_.add(bytes);
    int id = 0;
    std::string body;
    while (open_ && frames_.next(id, body)) host_.hear(*this, id, body);
}

// ---- SocketHost

SocketHost::SocketHost(Engine& engine, Faults& faults, World& world, std::string name, int login)
    : engine_(engine), world_(world), faults_(faults), name_(std::move(name)), login_(login) {
    setUp(true);
}

void SocketHost::setUp(bool up) {
    if (std::exchange(up_, up) == up) return;
    if (up) {
        // port_ is 0 the first time, for which SystemEngine takes any free port. It is kept, so
        // that servers which come up again are found at the same address.
        port_ = engine_.listen(port_, [this](const std::shared_ptr<Line>& line) { accept(line); });
        return;
    }
    engine_.stopListening(port_);
    for (const auto& link : links_) link->close();
}

void SocketHost::accept(const std::shared_ptr<Line>& line) {
    // Weak in the callbacks: the link owns the line, so a shared pointer there would keep both
    // alive for good.
    const std::weak_ptr<Link> weak = links_.emplace_back(std::make_shared<Link>(line, *this));
    line->received = [weak](std::string_view bytes) {
        if (auto link = weak.lock()) link->read(bytes);
    };
    line->ended = [weak] {
        if (auto link = weak.lock()) link->close();
    };
}

void SocketHost::hear(Link& link, int id, const std::string& body) {
    if (faults_.requested) faults_.requested(name_ + ' ' + std::to_string(id), link.who ? link.who->mid : 0);
    // Serves once, and before the login check and the rule, so no rule acts on this request. The
    // answer can still meet a fault.
    if (const auto refusal = refusals_.extract(id)) return link.answer(refusal.mapped().first, refusal.mapped().second);
    link.who || id == login_ ? obey(link, id, body) : early(link, id, body);
}

void SocketHost::early(Link& link, int, const std::string&) { link.close(); }

void SocketHost::obey(Link& link, int id, const std::string& body) {
    const auto rule = rules_.find(id);
    if (rule == rules_.end()) {
        logLine(LogLevel::debug, name_ + " server", "no rule for request " + std::to_string(id));
    } else if (!rule->second(link, body)) {
        logLine(LogLevel::error, name_ + " server", "can't read request " + std::to_string(id));
    }
}

void SocketHost::forget(Link& link) {
    // Erased first, so that left no longer finds it among links(). The timer set in close keeps
    // the link alive until both are done.
    std::erase(links_, link.shared_from_this());
    left(link);
}

Link* SocketHost::linkOf(const Account* account) const {
    for (const auto& link : links_) {
        // A closed link stays in links_ until forget runs, hence the look at open_.
        if (account && link->who == account && link->open_) return link.get();
    }
    return nullptr;
}

// ---- The web

int serveWeb(Engine& engine, Faults& faults, int port, std::function<WebReply(const WebRequest&)> reply) {
    return engine.serve(port, [&engine, &faults, reply](const WebRequest& request, const WebAnswer& answer) {
        // The request is carried out before its fault is looked up: a dropped answer doesn't undo
        // what it did.
        const auto [body, status, kind, mid] = reply(request);
        const std::string page = request.path.substr(request.path.rfind('/') + 1);
        const std::optional<Fault> fault = faults.take(kind.empty() ? page : kind, mid);
        if (!fault) return answer(status, body, body.size());
        switch (fault->kind) {
            case Fault::delay:
            case Fault::stall:
                return engine.later(fault->seconds, std::bind(answer, status, body, body.size()));
            case Fault::drop:
                return;
            case Fault::refuse:  // after the head of an answer, else clients would quietly ask again
                return answer(status, "", body.size() + 1);
            case Fault::damage:
                return answer(status, body.substr(0, body.size() / 2), body.size());
            case Fault::twice:  // a request over the web has one answer
                return answer(status, body, body.size());
            case Fault::say:
                return answer(status, fault->body, fault->body.size());
        }
    });
}

}  // namespace solvane::standin
