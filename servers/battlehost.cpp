/*
 * Keeps the rooms in which players gather and takes them from waiting to the start of a fight.
 * Ready leads to checkReady(), which calls search() when the room holds one team and load() when
 * it holds both. A search ends in merge() or, after a wait, in addRobots(), and both lead to
 * load(). When all players have told MapLoaded, begin() follows. Each of these steps up to load()
 * raises room.steps, which voids the timers that after() set earlier. Seats 0 and 1 are one team,
 * 2 and 3 the other.
 */
#include "battlehost.h"

#include <algorithm>
#include <numeric>

#include "platform/base/text.h"

namespace solvane::standin {

constexpr int roomLimit = 9999;  // of the numbers that players can type
constexpr std::uint32_t secondsBetweenChanges = 3;

BattleHost::BattleHost(Engine& engine, Faults& faults, World& world)
    : SocketHost(engine, faults, world, "battle", toBattle::Login::id) {
    // Registers a handler for each message type in BattleRequests; the type of the message picks
    // the overload of on(), so a new request needs one.
    BattleRequests::each([this]<class M>() { answer<M>([this](Link& link, const M& asked) { on(link, asked); }); });
}

void BattleHost::on(Link& link, const toBattle::Login& asked) {
    Account* account = world_.find(asked.mid, asked.key);
    if (!account || account->babyName.empty()) return link.send(fromBattle::LoginFailed{1});
    // An account keeps one link: an older one is closed before this one takes over. A link that
    // logs in again is spared.
    if (Link* other = linkOf(account); other && other != &link) other->close();
    link.who = account;
    // A newcomer starts at the foot of the ladder. The arena's handlers use his place there as an
    // index, so he must be on it.
    if (std::find(world_.ranks.begin(), world_.ranks.end(), account->mid) == world_.ranks.end()) {
        world_.ranks.push_back(account->mid);
    }
    fromBattle::Login reply;
    reply.versions = "1";
    reply.exp = account->exp;
    std::vector<std::string> props;
    for (int prop : account->props) props.push_back(std::to_string(prop));
    reply.btprop = solvane::join(props, "|");
    reply.goodsStr = world_.wornItems(*account);
    reply.rank = world_.player(*account)->ranking;
    link.send(reply);
}

// ---- Rooms

BattleHost::Place BattleHost::placeOf(const Link& link) {
    // Searches all seats, as a link does not know its room. Robots have no link and are never
    // found. Without a seat the Place is empty, which callers test before they use it.
    for (auto& [id, room] : rooms_) {
        for (const auto& [seat, player] : room.seats) {
            if (player.link == &link) return {&room, seat};
        }
    }
    return {};
}

BattleHost::Room& BattleHost::open(int type, int mode, const std::string& password) {
    do {
        // Numbers run from 1 to 9999 and then start again at 1, passing over those in use.
        lastRoom_ = lastRoom_ % roomLimit + 1;
    } while (rooms_.contains(lastRoom_));
    Room& room = rooms_[lastRoom_];
    room.id = lastRoom_;
    // Type 0 is one against one, type 1 two against two; any other number asked for counts as 0.
    // Mode 0 is a room for one team that looks for opponents, mode 1 a room for both teams.
    room.type = type == 1;
    room.mode = mode == 1;
    room.password = password;
    return room;
}

// The seats that must be filled before anything starts, in the order in which they are given out.
// In mode 1 the second player therefore lands in the other team.
std::vector<int> BattleHost::seatsOf(const Room& room) {
    if (room.mode == 0) return room.type == 0 ? std::vector{0} : std::vector{0, 1};
    return room.type == 0 ? std::vector{0, 2} : std::vector{0, 2, 1, 3};
}

int BattleHost::freeSeat(const Room& room) {
    for (int seat : seatsOf(room)) {
        if (!room.seats.contains(seat)) return seat;
    }
    return -1;
}

void BattleHost::join(Room& room, Link& link) {
    // Leaving comes first, so that a link never has two seats. Callers must pass a room with a
    // free seat, and not the one where the link sits: if he were alone there, leave() would erase
    // it under the reference.
    leave(link);
    const int seat = freeSeat(room);
    if (room.seats.empty()) room.owner = seat;
    room.seats[seat] = {.who = link.who, .link = &link};
    tellRoom(room, link);
    tell(room, whoSits<fromBattle::PlayerComes>(room, seat), &link);
}

// M is PlayerComes or RobotComes, which share these fields. The seat must be taken.
template <class M>
M BattleHost::whoSits(const Room& room, int seat) const {
    const Seat& taken = room.seats.at(seat);
    M comes;
    world_.fill(comes, *taken.who);
    comes.siteID = seat;
    comes.team = seat / 2;
    comes.ready = taken.ready;
    comes.isHouseOwner = room.owner == seat;
    return comes;
}

void BattleHost::tellRoom(Room& room, Link& link) {
    // The link must already sit in this room, since its own seat is looked up here.
    const int own = placeOf(link).seat;
    fromBattle::EnterRoom entry;
    entry.roomid = room.id;
    entry.siteID = own;
    entry.team = own / 2;
    entry.isHouseOwner = room.owner == own;
    entry.pk_type = room.type;
    entry.pk_mode = room.mode;
    entry.siteStatusArr = {0, 0, 0, 0};
    entry.password = room.password;
    link.send(entry);
    for (const auto& [seat, player] : room.seats) {
        // Robots are passed over for want of a link; addRobots() announces them by a message of
        // their own.
        if (seat != own && player.link) link.send(whoSits<fromBattle::PlayerComes>(room, seat));
    }
    if (room.seats.at(own).ready) link.send(fromBattle::PlayerReady{own, 1});
}

void BattleHost::leave(Link& link) {
    const Place place = placeOf(link);
    if (!place) return;
    Room& room = *place.room;
    room.seats.erase(place.seat);
    // Only seats with a link count, so robots alone do not keep a room. Once it is erased, the
    // reference is dead and nothing may follow.
    const auto next = std::ranges::find_if(room.seats, [](const auto& each) { return each.second.link != nullptr; });
    if (next == room.seats.end()) {
        rooms_.erase(room.id);
        return;
    }
    const bool wasOwner = room.owner == place.seat;
    if (wasOwner) room.owner = next->first;
    // callOff() sends everybody who stays the whole room anew, so nobody needs to be told
    // separately who left.
    if (room.state == matched || room.state == loading) return callOff(room);
    if (room.robots) {
        tell(room, fromBattle::LeaveRobotFight{link.who->mid, place.seat});
    } else {
        tell(room, fromBattle::PlayerLeaves{link.who->mid});
    }
    if (wasOwner) tell(room, fromBattle::RoomOwner{next->second.who->mid});
    if (room.state == searching) callOff(room);
    if (room.state == fighting && !room.robots) {
        // A team that has won ends the fight at once. Only otherwise must the turn move on, if it
        // belonged to the seat that is now empty.
        if (const int team = winner(room); team >= 0) {
            gameOver(room, team);
        } else if (room.turn == place.seat) {
            endTurn(room);
        } else {
            checkSeen(room);
        }
    }
}

void BattleHost::after(Room& room, double seconds, std::function<void(Room&)> call) {
    // Remembers the number of the room and its step, not the room itself, which may be gone by
    // then. If a search sets its timer at step 4 and a merge makes that 5, the timer finds another
    // step and no robots come.
    engine_.later(seconds, [this, id = room.id, step = room.steps, call] {
        auto at = rooms_.find(id);
        if (at != rooms_.end() && at->second.steps == step) call(at->second);
    });
}

void BattleHost::on(Link& link, const toBattle::RoomList& asked) {
    fromBattle::RoomList list;
    for (const auto& [id, room] : rooms_) {
        // 0 lists all rooms, 1 those of mode 0 and 2 those of mode 1.
        if (asked.type > 0 && room.mode != asked.type - 1) continue;
        const bool isWaiting = room.state < loading;
        fromBattle::RoomList::Row row;
        row.roomId = id;
        // The owner's seat must be taken, or at() throws; leave() hands the ownership on for this
        // reason.
        row.roomName = room.seats.at(room.owner).who->babyName;
        row.mode = room.mode;
        row.type = room.type;
        row.currentPlayer = static_cast<int>(room.seats.size());
        row.maxPlayer = room.type == 0 ? 2 : 4;
        row.isFight = !isWaiting;
        row.isJoin = room.state == waiting && freeSeat(room) >= 0;
        row.password = room.password;
        list.roomArr.push_back(row);
    }
    link.send(list);
}

// Whoever waits alone in an open room gets company; else the search begins from a room of the player's own.
void BattleHost::on(Link& link, const toBattle::QuickJoin& asked) {
    for (auto& [id, room] : rooms_) {
        const bool fits = room.state == waiting && room.type == asked.pk_type && room.password.empty();
        // The player's own room is left out, because join() would make him leave it first.
        if (fits && freeSeat(room) >= 0 && placeOf(link).room != &room) return join(room, link);
    }
    join(open(asked.pk_type, 0, ""), link);
}

void BattleHost::on(Link& link, const toBattle::CreateRoom& asked) {
    join(open(asked.pk_type, asked.pk_mode, asked.password), link);
}

void BattleHost::on(Link& link, const toBattle::SeekRoom& asked) {
    enum { begun = 1, full = 2, wrongPassword = 4 };
    auto at = rooms_.find(asked.roomid);
    if (at == rooms_.end()) return link.send(fromBattle::NoSuchRoom{});
    Room& room = at->second;
    // Comes before the refusals: whoever sits here already is just shown the room again, even when
    // it is full or has begun.
    if (placeOf(link).room == &room) return tellRoom(room, link);
    if (room.state != waiting) return link.send(fromBattle::FindRoomError{begun});
    if (freeSeat(room) < 0) return link.send(fromBattle::FindRoomError{full});
    if (room.password != asked.password) return link.send(fromBattle::FindRoomError{wrongPassword});
    join(room, link);
}

void BattleHost::on(Link& link, const toBattle::ChangeRoom&) {
    const Place place = placeOf(link);
    if (!place) return;
    const std::uint32_t now = world_.now();
    // The time is stored even when the change is refused, so each hasty try starts the wait anew.
    // After a try at 100, one at 102 is refused, and so is one at 104; the next can pass at 107.
    if (std::exchange(changed_[link.who], now) + secondsBetweenChanges > now) {
        return link.send(fromBattle::ChangeRoomTooFast{});
    }
    for (auto& [id, room] : rooms_) {
        const bool fits = room.state == waiting && room.type == place.room->type && room.mode == place.room->mode;
        if (&room != place.room && fits && room.password.empty() && freeSeat(room) >= 0) return join(room, link);
    }
    link.send(fromBattle::ChangeRoomError{});
}

void BattleHost::on(Link& link, const toBattle::ChangeClothes&) {
    if (const Place place = placeOf(link))
        tell(*place.room, fromBattle::SyncBody{place.seat, world_.wornItems(*link.who)});
}

void BattleHost::on(Link& link, const toBattle::Chat& said) {
    sayInRoom(link, fromBattle::Chat{link.who->mid, said.chat});
}

void BattleHost::on(Link& link, const toBattle::Face& shown) {
    sayInRoom(link, fromBattle::Face{link.who->mid, shown.type});
}

void BattleHost::on(Link& link, const toBattle::BuyPayProp& asked) {
    link.send(fromBattle::BuyPayProp{asked.propID, world_.buyProp(*link.who, asked.propID) ? 0 : 1});
}
void BattleHost::on(Link& link, const toBattle::CancelPayProp& asked) { world_.returnProp(*link.who, asked.propID); }
void BattleHost::on(Link& link, const toBattle::DelayTest&) { link.send(fromBattle::DelayTest{}); }

// ---- From ready to the fight

void BattleHost::on(Link& link, const toBattle::Ready& asked) {
    const Place place = placeOf(link);
    // From loading on, readiness can no longer change.
    if (!place || place.room->state > matched) return;
    const bool wasReady = std::exchange(place->ready, asked.ready != 0);
    tell(*place.room, fromBattle::PlayerReady{place.seat, place->ready});
    // Repeating the same state must not go further, or a second "ready" would begin the search
    // again and with it the wait for opponents.
    if (place->ready == wasReady) return;
    place->ready ? checkReady(*place.room) : callOff(*place.room);
}

// Of what was looked for or found no fight comes. Opponents who were matched part, and a team that is whole and still
// ready looks on.
void BattleHost::callOff(Room& room) {
    // Before a match there is nobody to part. The raised step stops the timer that would bring
    // robots.
    if (room.state < matched) {
        ++room.steps;
        room.state = waiting;
        return;
    }
    // The links are gathered beforehand, as afterFight() may move players to other rooms; from
    // then on each one's place is looked up again.
    std::vector<Link*> players;
    for (const auto& [seat, player] : room.seats) {
        if (player.link) players.push_back(player.link);
    }
    afterFight(room, room.mode == 0);
    for (Link* player : players) {
        const Place place = placeOf(*player);
        // A team with a gap must get ready anew, while a whole one keeps its marks.
        if (freeSeat(*place.room) >= 0) place->ready = false;
        tellRoom(*place.room, *player);
    }
    // A loop of its own, so that all have been told their rooms before a new search can merge
    // them. The test of the state keeps the second of two teammates from starting the search
    // again.
    for (Link* player : players) {
        if (Room& own = *placeOf(*player).room; own.state == waiting) checkReady(own);
    }
}

void BattleHost::checkReady(Room& room) {
    for (int seat : seatsOf(room)) {
        if (!room.seats.contains(seat) || !room.seats.at(seat).ready) return;
    }
    if (room.mode == 0) return search(room);
    load(room);
}

void BattleHost::search(Room& room) {
    room.state = searching;
    ++room.steps;
    for (auto& [id, other] : rooms_) {
        if (&other == &room || other.state != searching || other.type != room.type) continue;
        // The room that searched longer stays and this one joins it. Must return at once, since
        // merge() erases a room of the map that this loop walks.
        return merge(other, room);
    }
    after(room, patience.opponents, [this](Room& alone) { addRobots(alone); });
}

// Seats 0 and 1 become 2 and 3, or the other way round.
void BattleHost::changeTeam(Room& from, int team, Room& to) {
    for (int seat : {2 * team, 2 * team + 1}) {
        // Moves the whole entry, so link and readiness go along. An empty seat yields nothing, and
        // the seats in the other room must be free.
        if (auto player = from.seats.extract(seat)) {
            player.key() = seat ^ 2;
            to.seats.insert(std::move(player));
        }
    }
}

void BattleHost::merge(Room& room, Room& guests) {
    room.state = matched;
    ++room.steps;
    changeTeam(guests, 0, room);
    // From here on `guests` is gone; its players now sit in seats 2 and 3 of `room`.
    rooms_.erase(guests.id);
    for (const auto& [seat, guest] : room.seats) {
        if (seat < 2) continue;
        for (const auto& [other, host] : room.seats) {
            // The hosts keep their room and seats and only hear who came. The guests have a new
            // room and new seats, so tellRoom() sends them everything.
            if (other < 2) host.link->send(whoSits<fromBattle::PlayerComes>(room, seat));
        }
        tellRoom(room, *guest.link);
    }
    after(room, patience.screens, [this](Room& full) { load(full); });
}

void BattleHost::addRobots(Room& room) {
    room.state = matched;
    ++room.steps;
    room.robots = true;
    for (int seat : {2, 3}) {
        // Each player gets one robot, in the seat opposite: 2 for 0, and 3 for 1 if that is taken.
        if (!room.seats.contains(seat - 2)) continue;
        Account& robot = world_.makeOpponent(*room.seats.at(seat - 2).who);
        if (room.seats.contains(1)) world_.outweighHeals(robot);
        room.seats[seat] = {.who = &robot, .ready = true};
        tell(room, whoSits<fromBattle::RobotComes>(room, seat));
    }
    after(room, patience.screens, [this](Room& full) { load(full); });
}

void BattleHost::load(Room& room) {
    room.state = loading;
    ++room.steps;
    room.ground = world_.pickGround(room.type == 0);
    // Both messages that start a fight carry the same ground, so every client loads the same map.
    auto start = [&]<class M>(M message) {
        message.mapID = room.ground.mapID;
        message.born = room.ground.born;
        tell(room, message);
    };
    if (!room.robots) {
        start(fromBattle::AllReady{});
    } else {
        start(fromBattle::StartRobotFight{});
        if (room.type == 0) {  // from here on the client fights alone
            room.state = fighting;
            return;
        }
    }
    // Reached only while the room is still at this step. Among players, those who have not loaded
    // are named to the room before afterFight() clears up.
    after(room, patience.maps, [this](Room& late) {
        if (late.robots) {
            tell(late, fromBattle::TeamRobotFightTimeout{});
        } else {
            for (const auto& [seat, player] : late.seats) {
                if (!player.loaded) tell(late, fromBattle::MapTimeout{player.who->mid, 0});
            }
        }
        afterFight(late);
    });
}

void BattleHost::on(Link& link, const toBattle::MapProgress& told) {
    if (const Place place = placeOf(link)) {
        tell(*place.room, fromBattle::MapProgress{place.seat, told.percent}, &link);
    }
}

void BattleHost::on(Link& link, const toBattle::MapLoaded&) {
    const Place place = placeOf(link);
    if (!place || place.room->state != loading) return;
    place->loaded = true;
    for (const auto& [seat, player] : place.room->seats) {
        // Seats without a link are not waited for, as robots load nothing. The last player to
        // finish starts the fight.
        if (player.link && !player.loaded) return;
    }
    begin(*place.room);
}

}  // namespace solvane::standin
