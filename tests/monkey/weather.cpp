#include "monkey/weather.h"

#include <algorithm>

#include "game/net/messagenames.h"
#include "platform/base/numbers.h"

namespace solvane::monkey {

using standin::Fault;

namespace {

// Requests and their answers have the same name: "game 3013" is "Buy".
std::string nameOf(const std::string& what, std::string (*nameIn)(const std::string&, int)) {
    // "game 3013" gives the session "GameServer", and a found "toGame::Buy 3013" is cut to
    // "::Buy". Without the direction in front, a request and its answer compare equal.
    const std::size_t gap = what.find(' ');
    const std::string session = static_cast<char>(what[0] - 'a' + 'A') + what.substr(1, gap - 1) + "Server";
    const std::string name = nameIn(session, toInt(what.substr(gap + 1)));  // "toGame::Buy 3013"
    const std::size_t colons = name.find("::");
    return colons == std::string::npos ? "" : name.substr(colons, name.find(' ') - colons);
}

}  // namespace

Weather::Weather(unsigned seed, standin::Servers& servers) : dice_(seed), servers_(servers) {
    servers_.run([this](standin::Stage& stage) {
        refused_ = &stage.gateway.refused;
        stage.faults.otherwise = [this](const std::string& what, std::uint32_t mid) { return spoil(what, mid); };
        stage.faults.requested = [this](const std::string& what, std::uint32_t mid) {
            heard(what);
            // Each request overwrites the one before, so at most one is marked at a time.
            const bool isAnswered = kind_ != stormy || !dice_.chance(0.05);
            unanswered_ = isAnswered ? "" : nameOf(what, requestName) + std::to_string(mid);
        };
    });
}

// The hooks hold this object's address, so they must be gone before it is.
Weather::~Weather() {
    servers_.run([](standin::Stage& stage) { stage.faults = {}; });
}

std::optional<Fault> Weather::spoil(const std::string& what, std::uint32_t mid) {
    const bool isWeb = what.find(' ') == std::string::npos;
    if (isWeb) heard(what);
    const std::string whose = what + " for " + std::to_string(mid);
    // These first two faults were settled earlier and come in any weather. A change of weather
    // takes back a planned refusal, but not a planned silence.
    if (!isWeb && !unanswered_.empty() && nameOf(what, replyName) + std::to_string(mid) == unanswered_) {
        did("drops " + whose);
        return Fault{.kind = Fault::drop};
    }
    if (what == refuses_ && refused_->empty()) {
        refuses_.clear();
        did("refuses " + whose);
        return Fault{.kind = Fault::say, .body = "false"};
    }
    if (kind_ == fine || !dice_.chance(kind_ == slow ? 0.25 : 0.15)) return std::nullopt;

    if (kind_ == slow || dice_.chance(0.4)) {
        // Some outlast a player's patience, a few that of a transfer.
        const int tenths = dice_.chance(0.1) ? dice_.between(100, 600) : dice_.between(2, 40);
        did("delays " + whose + " by " + std::to_string(tenths * 100) + " ms");
        // Keeps the longest wait, from which second() takes one a call: after 3.7 s it is -0.3 at
        // the fourth call, and fine weather is over only then.
        late_ = std::max(late_, tenths / 10.0);
        return Fault{.kind = dice_.chance(0.5) ? Fault::stall : Fault::delay, .seconds = tenths / 10.0};
    }
    if (isWeb && dice_.chance(0.3)) {
        // The name goes to the gateway and is kept here too. This answer still passes; "false" is
        // said when the name comes again and the gateway's copy is empty.
        refuses_ = *refused_ = what;
        return std::nullopt;
    }
    // Off the web, an answer that escapes the cut goes through whole; only web answers are dropped
    // here.
    const bool cut = dice_.chance(0.4);
    if (!cut && !isWeb) return std::nullopt;
    did((cut ? "cuts the line at " : "drops ") + whose);
    return Fault{.kind = cut ? Fault::refuse : Fault::drop};
}

void Weather::set(Kind kind) {
    kind_ = kind;
    servers_.run([this](standin::Stage&) { *refused_ = refuses_ = ""; });
}

void Weather::second() {
    --late_;
    if (kind_ != stormy || !dice_.chance(0.02)) return;
    servers_.run([this](standin::Stage& stage) {
        standin::SocketHost* const hosts[] = {&stage.game, &stage.battle, &stage.copy};
        const standin::SocketHost& host = *dice_.oneOf(hosts);
        // The host is drawn before its links are known, so a throw that hits an idle server cuts
        // nothing.
        if (host.links().empty()) return;
        const auto link = dice_.oneOf(host.links());
        const std::uint32_t mid = link->who ? link->who->mid : 0;
        did("cuts the line of " + std::to_string(mid) + " to the " + host.name() + " server");
        link->close();
    });
}

}  // namespace solvane::monkey
