#include "monkey/weather.h"

namespace solvane::monkey {

using standin::Fault;

Weather::Weather(unsigned seed, standin::Servers& servers) : dice_(seed), servers_(servers) {
    servers_.run([this](standin::Stage& stage) {
        stage.faults.otherwise = [this](const std::string& what, std::uint32_t mid) { return spoil(what, mid); };
        stage.faults.requested = [this](const std::string& what) { heard(what); };
    });
}

Weather::~Weather() {
    servers_.run([](standin::Stage& stage) { stage.faults = {}; });
}

std::optional<Fault> Weather::spoil(const std::string& what, std::uint32_t mid) {
    const bool isWeb = what.find(' ') == std::string::npos;
    if (isWeb) heard(what);
    if (kind_ == fine || !dice_.chance(kind_ == slow ? 0.25 : 0.15)) return std::nullopt;

    const std::string whose = what + " for " + std::to_string(mid);
    if (kind_ == slow || dice_.chance(0.4)) {
        // Some outlast a player's patience, a few that of a transfer.
        const int tenths = dice_.chance(0.1) ? dice_.between(100, 600) : dice_.between(2, 40);
        did("delays " + whose + " by " + std::to_string(tenths * 100) + " ms");
        return Fault{.kind = dice_.chance(0.5) ? Fault::stall : Fault::delay, .seconds = tenths / 10.0};
    }
    if (isWeb && dice_.chance(0.3)) {
        did("refuses " + whose);
        return Fault{.kind = Fault::say, .body = "false"};
    }
    const bool cut = dice_.chance(0.4);
    did((cut ? "cuts the line at " : "drops ") + whose);
    return Fault{.kind = cut ? Fault::refuse : Fault::drop};
}

void Weather::second() {
    if (kind_ != stormy || !dice_.chance(0.02)) return;
    servers_.run([this](standin::Stage& stage) {
        standin::SocketHost* const hosts[] = {&stage.game, &stage.battle, &stage.copy};
        const standin::SocketHost& host = *dice_.oneOf(hosts);
        if (host.links().empty()) return;
        const auto link = dice_.oneOf(host.links());
        const std::uint32_t mid = link->who ? link->who->mid : 0;
        did("cuts the line of " + std::to_string(mid) + " to the " + host.name() + " server");
        link->close();
    });
}

}  // namespace solvane::monkey
