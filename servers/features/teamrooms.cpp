/*
 * Keeps the rooms where players gather for a boss stage, from making and finding one to the start
 * of the fight and the return from it. Most requests look up the sender's place, check his rights,
 * change a seat and tell the room. A player has one seat at most, since createRoom and joinRoom
 * first take him out of the old one. The fight itself is kept by BossFightRules under the room's
 * id, and a room is erased when its last player leaves.
 */
#include "teamrooms.h"

#include <algorithm>

#include "bossfights.h"
#include "game/shell/lang.h"

namespace solvane::standin {

// `taken` joins the two values of Seat::open in what seatsOf sends: 0 closed, 1 open, 2 taken.
constexpr int bossStage = 10, taken = 2;

TeamRoomRules::TeamRoomRules(Stage& stage) : Feature(stage) {
    onCopy(&TeamRoomRules::roomList);
    onCopy(&TeamRoomRules::createRoom);
    onCopy(&TeamRoomRules::roomCreated);
    onCopy(&TeamRoomRules::joinRoom);
    onCopy(&TeamRoomRules::quickMatch);
    onCopy(&TeamRoomRules::findRoom);
    onCopy(&TeamRoomRules::leaveRoom);
    onCopy(&TeamRoomRules::closeSite);
    onCopy(&TeamRoomRules::kickPlayer);
    onCopy(&TeamRoomRules::ready);
    onCopy(&TeamRoomRules::changeClothes);
    onCopy(&TeamRoomRules::useEnergy);
    onCopy(&TeamRoomRules::startGame);
    onCopy(&TeamRoomRules::backToRoom);
}

// ---- a room

int TeamRoomRules::Room::players() const {
    return static_cast<int>(std::ranges::count_if(seats, [](const Seat& seat) { return seat.who != nullptr; }));
}

int TeamRoomRules::Room::size() const { return static_cast<int>(std::ranges::count(seats, true, &Seat::open)); }

int TeamRoomRules::Room::freeSeat() const {
    const auto found = std::ranges::find_if(seats, [](const Seat& seat) { return seat.open && !seat.who; });
    return found == seats.end() ? -1 : static_cast<int>(found - seats.begin());
}

// Searches all rooms, as an account doesn't know its own. The result points into rooms_, whose
// elements don't move, so it holds until that room is erased. Without a seat it is an empty Place,
// which tests as false.
TeamRoomRules::Place TeamRoomRules::placeOf(const Account& account) {
    for (auto& [id, room] : rooms_) {
        const auto found = std::ranges::find(room.seats, &account, &Seat::who);
        if (found != room.seats.end()) return {&room, static_cast<int>(found - room.seats.begin())};
    }
    return {};
}

// The room has no flag of its own for this, so the answer can't drift from the state of the fight.
bool TeamRoomRules::isFighting(const Room& room) const { return other<BossFightRules>().isRunning(room.id); }

std::string TeamRoomRules::nameOf(const Room& room) {
    return LangManager::t(room.stage->cpid == 2 ? "spidercity" : "spritecity");
}

CopyRoomPlayerRecord TeamRoomRules::recordOf(const Place& place) const {
    const Account& who = *place->who;
    return {who.mid,
            who.babyName,
            who.babySex,
            who.level(),
            place.isOwner(),
            "",
            place.seat,
            world.wornItems(who),
            who.energy,
            place->ready,
            world.player(who)->toString(),
            who.exp};
}

std::vector<CopyRoomPlayerRecord> TeamRoomRules::playersOf(Room& room) const {
    std::vector<CopyRoomPlayerRecord> players;
    // The Place serves as the cursor: as its seat number moves on, `place->` reaches the next
    // seat.
    for (Place place{&room}; place.seat < std::ssize(room.seats); ++place.seat) {
        if (place->who) players.push_back(recordOf(place));
    }
    return players;
}

std::vector<int> TeamRoomRules::seatsOf(const Room& room) {
    std::vector<int> states;
    for (const Seat& seat : room.seats) states.push_back(seat.who ? taken : seat.open);
    return states;
}

template <class M>
void TeamRoomRules::tell(const Room& room, const M& message, const Account* but) {
    // Players without a link are passed over; `but` names one who is to be left out, such as a
    // newcomer who gets a fuller answer.
    for (const Seat& seat : room.seats) {
        if (Link* link = copy().linkOf(seat.who); link && seat.who != but) link->send(message);
    }
}

// ---- finding one

void TeamRoomRules::roomList(Link& link, const toCopy::RoomList& asked) {
    fromCopy::RoomList list;
    for (const auto& [id, room] : rooms_) {
        // Full and fighting rooms are listed too, with their state.
        if (!room.listed || room.stage->cpdtlid != asked.cpdtlid) continue;
        // Relies on the owner's seat being filled: unseat() hands the room on when the owner goes,
        // and kickPlayer refuses to remove him.
        const Account& owner = *room.seats[room.owner].who;
        list.rooms.push_back({id, nameOf(room), owner.babyName, room.players(), room.size(), isFighting(room)});
    }
    link.send(list);
}

void TeamRoomRules::quickMatch(Link& link, const toCopy::QuickMatch& asked) {
    // Rooms come in order of id, so the oldest that fits is named. No seat is taken here; that is
    // left to joinRoom.
    for (const auto& [id, room] : rooms_) {
        if (room.stage->cpdtlid == asked.cpdtlid && takesPlayers(room)) return link.send(fromCopy::QuickMatch{1, id});
    }
    link.send(fromCopy::QuickMatch{});
}

void TeamRoomRules::findRoom(Link& link, const toCopy::FindRoom& asked) {
    const auto found = rooms_.find(asked.roomId);
    // Unlike quickMatch, this also finds rooms that are full or fighting, and says so in the
    // answer.
    if (found == rooms_.end() || found->second.stage->cpdtlid != asked.cpdtlid)
        return link.send(fromCopy::FindRoom{0, asked.roomId});
    link.send(fromCopy::FindRoom{1, asked.roomId, isFighting(found->second), found->second.freeSeat() < 0});
}

// ---- coming and going

void TeamRoomRules::createRoom(Link& link, const toCopy::CreateRoom& asked) {
    const auto& stages = CopyList::instance().list();
    const auto stage = std::ranges::find_if(stages, [&](const auto& each) { return each->cpdtlid == asked.cpdtlid; });
    if (stage == stages.end() || (*stage)->stage != bossStage) return link.send(fromCopy::CreateRoom{});
    unseat(*link.who, false);
    // The first id is 1001. The maker gets seat 0, which is the owner's by default, and the room
    // stays unlisted until roomCreated.
    Room& room = rooms_[++lastRoom_];
    room.id = lastRoom_;
    room.stage = *stage;
    room.seats[0].who = link.who;
    link.send(
        fromCopy::CreateRoom{1, room.id, nameOf(room), 1, recordOf({&room}), seatsOf(room), room.stage->difficulty});
}

void TeamRoomRules::roomCreated(Link& link, const toCopy::RoomCreated&) {
    // Until this is set, takesPlayers is false and nobody else can join.
    if (const Place place = placeOf(*link.who)) place.room->listed = true;
}

// Who is refused keeps the seat that he has: the maker of a room asks for room 0.
void TeamRoomRules::joinRoom(Link& link, const toCopy::JoinRoom& asked) {
    const auto found = rooms_.find(asked.roomId);
    // The player's own room must be refused before unseat(): if he were alone in it, leaving would
    // erase it, and `found` with it. Erasing another room leaves `found` valid.
    if (found == rooms_.end() || !takesPlayers(found->second) || placeOf(*link.who).room == &found->second)
        return link.send(fromCopy::JoinRoom{});
    unseat(*link.who, false);
    Room& room = found->second;
    const Place place{&room, room.freeSeat()};
    place->who = link.who;
    link.send(fromCopy::JoinRoom{1, room.id, nameOf(room), playersOf(room), seatsOf(room), room.stage->difficulty});
    // The others need just the newcomer's record; he himself has been sent the whole room.
    tell(room, fromCopy::OtherJoins{recordOf(place)}, link.who);
}

void TeamRoomRules::leftCopy(Link& link) {
    if (!copy().linkOf(link.who)) unseat(*link.who, false);  // unless the player has come again meanwhile
}

void TeamRoomRules::leave(Account& account) { unseat(account, true); }

// Takes the player out of his room and his fight. With tellsPlayer he hears of it himself; the
// requests that he makes of his own accord do without.
void TeamRoomRules::unseat(Account& account, bool tellsPlayer) {
    const Place place = placeOf(account);
    if (!place) return;
    Room& room = *place.room;
    // Emptied before the search for an heir, so that he can't inherit from himself. `place` keeps
    // the seat number, and isOwner() stays true until room.owner changes. The seat is open again
    // afterwards.
    place.vacate();
    const auto heir = std::ranges::find_if(room.seats, [](const Seat& seat) { return seat.who != nullptr; });
    if (place.isOwner() && heir != room.seats.end()) {
        // The lowest filled seat inherits: if the owner leaves seat 0 and players sit in 2 and 3,
        // seat 2 has the room.
        room.owner = static_cast<int>(heir - room.seats.begin());
        heir->ready = false;
    }
    const fromCopy::LeaveRoom gone{1, account.mid, place.seat, room.owner};
    tell(room, gone);
    // The seat is already empty, so tell() didn't reach him.
    if (Link* link = copy().linkOf(&account); link && tellsPlayer) link->send(gone);
    // A copy of the id is passed, since the original lies in the very element that is erased.
    // `room` and `place` must not be used after this.
    if (room.players() == 0) rooms_.erase(int{room.id});
    other<BossFightRules>().withdraw(account);
}

void TeamRoomRules::kickPlayer(Link& link, const toCopy::KickPlayer& asked) {
    const Place owner = placeOf(*link.who);
    Account* kicked = world.find(asked.uid);
    const Place place = kicked ? placeOf(*kicked) : Place{};
    // An unknown or seatless player has a null room, which can't equal the owner's, so he is
    // refused here too.
    if (!owner.isOwner() || place.room != owner.room || kicked == link.who) return;
    if (other<BossFightRules>().takesPart(*kicked)) return leave(*kicked);  // a fight doesn't listen for kicks
    // Told before the seat is emptied, so that the kicked player hears it as well. Emptying it is
    // then enough: the owner stays, so there is neither an heir to find nor a room to erase.
    tell(*place.room, fromCopy::KickPlayer{place.seat});
    place.vacate();
}

// ---- in the room

void TeamRoomRules::closeSite(Link& link, const toCopy::CloseSite& asked) {
    const Place owner = placeOf(*link.who);
    if (!owner.isOwner() || asked.siteId < 0 || asked.siteId >= std::ssize(owner.room->seats)) return;
    const Place place{owner.room, asked.siteId};
    // A filled seat can't be closed, so size() counts every player's seat.
    if (place->who) return;
    place->open = asked.open == 1;
    tell(*place.room, fromCopy::CloseSite{place->open, place.seat});
}

// The owner's word follows the start that he has asked for, and must not outlast the fight.
void TeamRoomRules::ready(Link& link, const toCopy::Ready& told) {
    const Place place = placeOf(*link.who);
    if (!place || other<BossFightRules>().takesPart(*link.who)) return;
    place->ready = told.flag != 0;
    tell(*place.room, fromCopy::Ready{place->ready, place.seat});
}

void TeamRoomRules::changeClothes(Link& link, const toCopy::ChangeClothes&) {
    if (const Place place = placeOf(*link.who))
        tell(*place.room, fromCopy::ChangeClothes{link.uid(), place.seat, world.wornItems(*link.who)});
}

void TeamRoomRules::useEnergy(Link& link, const toCopy::UseEnergy&) {
    if (const Place place = placeOf(*link.who)) tell(*place.room, fromCopy::UseEnergy{place.seat, link.who->energy});
}

void TeamRoomRules::startGame(Link& link, const toCopy::StartGame&) {
    const Place owner = placeOf(*link.who);
    if (!owner.isOwner() || isFighting(*owner.room)) return;
    Room& room = *owner.room;
    // Empty seats and the owner's own don't hold up the start, so an owner can also begin alone.
    const auto waits = [&](const Seat& seat) { return seat.who && seat.who != link.who && !seat.ready; };
    if (std::ranges::any_of(room.seats, waits)) return;
    BossFightRules::Team team{};
    for (std::size_t i = 0; i < team.size(); ++i) {
        // Players keep their seat numbers in the team, with null for an empty seat. Readiness is
        // cleared, so that the next fight needs everybody's word anew.
        team[i] = room.seats[i].who;
        room.seats[i].ready = false;
    }
    other<BossFightRules>().begin(room.id, room.stage, team);
}

void TeamRoomRules::backToRoom(Link& link, const toCopy::BackToRoom&) {
    // Ends his part in the fight but not his hold on the seat, which he has kept all along.
    other<BossFightRules>().withdraw(*link.who);
    const Place place = placeOf(*link.who);
    if (!place) return link.send(fromCopy::BackToRoom{});
    link.send(fromCopy::BackToRoom{1, playersOf(*place.room), seatsOf(*place.room)});
}

}  // namespace solvane::standin
