// The ways to a fight: every door that leads into a room.
#include <algorithm>

#include "fights/fight.h"
#include "game/data/allroomdata.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/net/servermanager.h"
#include "platform/kit/navigator.h"
#include "scenarios/teamway.h"

namespace solvane::fights {

// Unless a room was kept, the first of a shuffled order become the fighters. Who opens a room and
// who comes follows from their places in fighters_, which begins with the same people as `all`.
void Fight::gather() {
    if (gatherAgain()) return;
    std::vector<std::size_t> all = {0, 1, 2, 3};
    // Each place from the last down swaps with one at or before it: i = 3 draws from places 0 to
    // 3, i = 1 from 0 and 1.
    for (std::size_t i = all.size() - 1; i > 0; --i) std::swap(all[i], all[dice_.seed() % (i + 1)]);
    // Even those who won't fight go to the hall, or they might stay behind in an earlier room.
    for (std::size_t who : all) toHall(who);
    const std::size_t count = kind_ == twoAgainstTwo || kind_ == boss ? 4 : 2;
    for (std::size_t who : all) {
        if (fighters_.size() < count) fighters_.push_back({who});
    }
    if (kind_ == boss) return gatherTeam();

    const int type = kind_ == duel ? 0 : 1, mode = isMatched_ || kind_ == besideRobots ? 0 : 1;
    // Matched sides sit in rooms of their own. With four fighters seats is 2, so places 0 and 2
    // open rooms, and 1 and 3 come to them; a matched duel has seats of 1, and both open one.
    const std::size_t seats = isMatched_ ? count / 2 : count;
    for (std::size_t who : all) toLobby(who);
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t host = i / seats * seats;
        if (i == host) {
            open(all[i], type, mode);
        } else {
            // The range relies on the order of Door: the later doors are drawn only where the room
            // is neither matched nor for robots.
            const int last = isMatched_ || kind_ == besideRobots ? search : invitedInArena;
            come(all[i], all[host], type, static_cast<Door>(dice_.between(lobby, last)));
        }
    }
}

// False means that nobody has stayed together and gather() must begin anew. Otherwise those who
// stayed are the first fighters, and the gaps are filled by number: with 2 and 0 together and four
// needed, 1 and 3 come to the room of 2.
bool Fight::gatherAgain() {
    if (town_.together.empty()) return false;
    note("in the same room again");
    ++tally_.counts["rooms that were kept after a fight"];
    for (std::size_t who : town_.together) fighters_.push_back({who});
    const std::size_t count = kind_ == twoAgainstTwo || kind_ == boss ? 4 : 2;
    for (std::size_t who = 0; who < town_.people.size() && fighters_.size() < count; ++who) {
        if (std::ranges::count(town_.together, who) > 0) continue;
        toHall(who);  // whoever has left in the end is replaced
        if (kind_ == boss) {
            joinTeam(who);
        } else {
            toLobby(who);
            come(who, fighters_[0].who, kind_ == duel ? 0 : 1, static_cast<Door>(dice_.between(lobby, invitedInArena)));
        }
        fighters_.push_back({who});
    }
    return true;
}

// Works from wherever he is; who is in the hall already only lets the time pass.
void Fight::toHall(std::size_t who) {
    Player& player = town_.people[who].player;
    as(who, [&] {
        player.seconds(1);
        if (!isOn("HALL")) FrameLoop::instance().run([] { Navigator::instance().show("HALL"); });
        player.waitFor("the hall", [] { return isOn("HALL"); });
        player.seconds(1);
    });
}

// ---- rooms of fights between players

void Fight::toLobby(std::size_t who) {
    // He must be in the hall, where the button is. The lobby's own button doesn't prove that the
    // connection stands, and open() and come() talk to the battle server directly, so both are
    // awaited.
    Player& player = town_.people[who].player;
    as(who, [&] {
        player.tap("yxdt");
        player.waitFor("createRoomBtn");
        player.waitFor("the battle server", [] { return BattleServer::instance().isConnect(); });
        player.seconds(0.5);
    });
}

// The number is read only once the start button is there, from the host's own client.
int Fight::open(std::size_t host, int type, int mode) {
    return as(host, [&] {
        BattleServer::instance().createRoom(mode, type);
        town_.people[host].player.waitFor("startButton");
        return BattleServer::instance()._btRoomOptionsData.roomid;
    });
}

void Fight::come(std::size_t guest, std::size_t host, int type, Door door) {
    // Indexed by Door, so the names must keep its order.
    const char* const doors[] = {"the lobby", "a search", "another room", "an invitation in the hall",
                                 "an invitation in the arena"};
    ++tally_.counts[std::string("came by ") + doors[door]];
    note(Town::nameOf(guest) + " comes by " + doors[door]);
    // Taken from the host's client before the guest moves: the same call within as(guest) gives
    // the guest's own room.
    const auto room = as(host, [] { return BattleServer::instance()._btRoomOptionsData; });
    if (door == anotherRoom) {
        comeFromAnotherRoom(guest, room.roomid, type, room.pk_mode);
    } else if (door == invitedInHall || door == invitedInArena) {
        // He has come from the lobby, but both invitations start from the hall; for the arena he
        // walks on from there.
        toHall(guest);
        if (door == invitedInArena) {
            as(guest, [&] {
                Player& player = town_.people[guest].player;
                player.tap("mrt");
                player.waitFor("rows");
                player.tap("rankOtherBtn");
                player.waitFor("the rival's ant", [] { return PlayerDataList::instance().list().size() == 2; });
            });
        }
        comeInvited(guest, host);
    } else {
        as(guest, [&] {
            door == search ? BattleServer::instance().quickJoin(type) : BattleServer::instance().seekRoom(room.roomid);
        });
    }
    // All doors end here. The screen alone wouldn't do, since somebody who changes rooms has seen
    // BTROOM before, so the number must be the host's as well.
    as(guest, [&] {
        town_.people[guest].player.waitFor("the room", [&] {
            return isOn("BTROOM") && BattleServer::instance()._btRoomOptionsData.roomid == room.roomid;
        });
    });
}

// Where somebody sits already.
void Fight::comeFromAnotherRoom(std::size_t guest, int room, int type, int mode) {
    // The first who is neither guest nor fighter lends a room. The guest is checked by himself
    // because gatherAgain() adds him to the fighters only afterwards. If all four fight, `other`
    // ends at 4, past the last, and the guest opens the first room himself.
    std::size_t other = 0;
    while (other == guest || std::ranges::count(fighters_, other, &Fighter::who) > 0) ++other;
    if (other < town_.people.size()) {
        toHall(other);
        toLobby(other);
        const int first = open(other, type, mode);
        as(guest, [&] { BattleServer::instance().seekRoom(first); });
    } else {
        as(guest, [&] { BattleServer::instance().createRoom(mode, type); });
    }
    as(guest, [&] {
        Player& player = town_.people[guest].player;
        player.waitFor("the first room", [&] { return isOn("BTROOM") && player.see("changeRoomButton"); });
        player.seconds(1);
        player.tap("changeRoomButton");
        player.waitFor("the other room", [&] { return BattleServer::instance()._btRoomOptionsData.roomid == room; });
    });
    if (other < town_.people.size()) toHall(other);  // or the next one might change to his room
}

void Fight::comeInvited(std::size_t guest, std::size_t host) {
    // Read in the guest's client, as selfData() in the host's is the host.
    const std::uint32_t uid = as(guest, [] { return selfData().uid; });
    as(host, [&] {
        const AllRoomData& directory = AllRoomData::instance();
        // The invitation names the server as well as the room, so without an entry in the
        // directory there is nothing to send.
        const auto* server = directory.getSerByRoomID(directory.roomID, ServerManager::BATTLE);
        if (!server) throw std::runtime_error("nobody can be invited from this room");
        GameServer::instance().inviteFriend(uid, directory.roomID, PlayerDataList::instance().pk_type, server->serverID,
                                            "");
    });
    as(guest, [&] {
        Player& player = town_.people[guest].player;
        player.waitFor("btnYes");
        player.seconds(0.5);
        player.tap("btnYes");
    });
}

// ---- teams

void Fight::gatherTeam() {
    // Kept in the town because everyone who joins must open the same list, even a replacement in a
    // later fight. Stage 3, for example, is spriteCity for heroes: not below 2, and odd.
    town_.stage = static_cast<int>(dice_.seed() % 4);
    for (std::size_t i = 0; i < fighters_.size(); ++i) {
        // The first fighter must have created the room before the others look for it in the list.
        if (i > 0) {
            joinTeam(fighters_[i].who);
            continue;
        }
        as(fighters_[i].who, [&] {
            Player& player = town_.people[fighters_[i].who].player;
            openCopyHub(player);
            openTeamList(player, town_.stage < 2 ? spiderCity : spriteCity, town_.stage % 2 == 1);
            createTeamRoom(player);
        });
    }
}

void Fight::joinTeam(std::size_t who) {
    as(who, [&] {
        Player& player = town_.people[who].player;
        openCopyHub(player);
        openTeamList(player, town_.stage < 2 ? spiderCity : spriteCity, town_.stage % 2 == 1);
        joinTeamRoom(player);
    });
}

// ---- the start

void Fight::start() {
    for (int i = 0; i < 30; ++i) frame();
    // Backwards, so that the first fighter, who has opened a room, comes last. The test precedes
    // the decrement: with four fighters i runs 3, 2, 1, 0 and ends without wrapping round.
    for (std::size_t i = fighters_.size(); i-- > 0;) {
        as(fighters_[i].who, [&] {
            Player& player = town_.people[fighters_[i].who].player;
            if (kind_ != boss) return FrameLoop::instance().run([] { BattleServer::instance().selfReady(true); });
            if (!selfData().ownsRoom()) player.tap("readyBtn");  // then the countdown begins by itself
        });
        frame();
    }
    // A client may have no world yet, so that is asked before its controller; the fight counts as
    // begun when all fighters have both.
    wait("the fight", [&] {
        return std::ranges::all_of(fighters_,
                                   [&](const Fighter& f) { return world(f) && world(f)->localController(); });
    });
}

}  // namespace solvane::fights
