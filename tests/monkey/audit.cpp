/*
 * Examines a client at rest: whether its hall can be used and the game server knows its account,
 * whether maps are still loaded, and whether callbacks, nodes or memory have piled up. The
 * client's side is read from singletons, so the right client must be current; the server's side is
 * read inside servers.run. Growth is judged against an earlier Holdings, or against the first
 * measures that a MemoryWatch has kept.
 */
#include "monkey/audit.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/currency.h"
#include "game/data/logindata.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/progress/guide/pointer.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "harness/memory.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane::monkey {
namespace {

// A node that is missing or on no stage counts as out of reach; findPlace needs the stage.
bool canTouch(const Node* node) {
    Point place;
    return node && node->stage() && findPlace(*node, place);
}

// Counts the node itself as well: a group with two leaves makes 3. Hidden nodes count too.
int nodesIn(const Node& node) {
    int nodes = 1;
    if (const auto* group = dynamic_cast<const Group*>(&node)) {
        for (int i = 0; i < group->count(); ++i) nodes += nodesIn(*group->at(i));
    }
    return nodes;
}

}  // namespace

bool isInWorkingHall(standin::Servers& servers) {
    if (!isOn("HALL") || LoadingOverlay::instance().isShow() || !GameServer::instance().isConnect()) return false;
    const Screen& hall = *Navigator::instance().activeScreen();
    const auto* finger = dynamic_cast<Pointer*>(Display::game().stage().findDeep("guideFinger"));
    const bool isGuided = finger && canTouch(finger->target());
    const bool hasMenu = canTouch(hall.findDeep("missionBtn")) || canTouch(hall.findDeep("menuBtn"));  // perhaps folded
    // A guide whose target can be touched is enough by itself; without one, both the "yxdt" button
    // and a menu button must be in reach.
    if (!isGuided && !(canTouch(hall.findDeep("yxdt")) && hasMenu)) return false;
    bool known = false;
    // `mid` is copied before run starts. The result comes back through a reference to a local, so
    // the lambda must be done when run returns.
    servers.run([&, mid = LoginData::instance().mid](standin::Stage& stage) {
        known = stage.game.linkOf(stage.world.find(mid)) != nullptr;
    });
    return known;
}

std::string balances(standin::Servers& servers) {
    auto told = [](std::int64_t gold, std::int64_t coins) {
        return std::to_string(gold) + " and " + std::to_string(coins);
    };
    const std::string ours = told(Currency::balance(Currency::gold), Currency::balance(Currency::paidCoin));
    // Starts out equal, so an account that the server doesn't find isn't reported as a difference.
    std::string theirs = ours;
    servers.run([&, mid = LoginData::instance().mid](standin::Stage& stage) {
        if (const standin::Account* account = stage.world.find(mid)) theirs = told(account->gold, account->coin);
    });
    return theirs == ours ? ours : ours + ", at the server " + theirs;
}

std::string leftovers() {
    constexpr int mostMaps = 2000;
    std::string found;
    for (int id = 1; id < mostMaps; ++id) {
        const std::string map = "map_" + std::to_string(id);
        if (Assets::sAsset().getBitmapData(map)) found += "\n  " + map + " is still loaded";
    }
    return found;
}

Holdings Holdings::now() {
    // In the order of the fields. They are all int, so a swap would compile unnoticed.
    return {GameServer::instance().bindings() + BattleServer::instance().bindings() + CopyServer::instance().bindings(),
            FrameClock::instance().pendingCalls(),
            AccountData::instance().updateSignal.count() + GoodsList::instance().changed.count() +
                Navigator::instance().changed.count() + FrameLoop::instance().shellFrame.count(),
            nodesIn(Display::game().stage()) + nodesIn(Display::native().stage())};
}

// The allowances are for what begins to listen with its first use, and for what a hall shows only at times.
std::string Holdings::growthSince(const Holdings& first) const {
    auto grown = [](const char* what, int from, int to, int allowance) {
        // With an allowance of 20, growth from 50 to 70 passes and 71 is reported.
        return to <= from + allowance
                   ? ""
                   : "\n  " + (what + (": from " + std::to_string(from)) + " to " + std::to_string(to));
    };
    return grown("callbacks bound to replies", first.replies, replies, 20) +
           grown("delayed calls", first.delayed, delayed, 10) + grown("listeners", first.listeners, listeners, 10) +
           grown("nodes", first.nodes, nodes, 400);
}

// Sounds, letters and the pictures of what is worn are kept once they have been used, so the first rests don't count.
// After them memory has grown when it doesn't come down again.
std::string MemoryWatch::measure() {
    constexpr std::ptrdiff_t warming = 4, inARow = 3;
    constexpr double allowance = 30;  // MB
    // Without the address checker each measure is 0, and no growth is ever found.
    measures_.push_back(static_cast<double>(heldMemory()) / (1 << 20));
    // No verdict before the seventh measure, so the first four and the last three never overlap.
    if (std::ssize(measures_) < warming + inARow) return "";
    const double level = *std::max_element(measures_.begin(), measures_.begin() + warming);
    // The lowest of the last three, so one peak doesn't count. With a level of 200, measures of
    // 260, 225 and 270 pass, as 225 is within 230; with 235 in the middle they are reported.
    const double lately = *std::min_element(measures_.end() - inARow, measures_.end());
    if (lately <= level + allowance) return "";
    return "memory has grown from " + std::to_string(std::lround(level)) + " to " +
           std::to_string(std::lround(lately)) + " MB";
}

}  // namespace solvane::monkey
