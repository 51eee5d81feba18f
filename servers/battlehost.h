// The battle server: lobby, rooms, fights of players and against robots, cards, and the arena.
//
// Seats 0 and 1 are team 0, seats 2 and 3 team 1; one against one uses 0 and 2. In a matching room only team 0 gathers:
// when it is ready, another ready room becomes its team 1, or robots do after a while. A free room needs no search.
#pragma once
#include <array>
#include <map>
#include <set>

#include "game/net/messages/all.h"
#include "host.h"
#include "patience.h"
#include "world.h"

namespace solvane::standin {

class BattleHost : public SocketHost {
  public:
    BattleHost(Engine& engine, Faults& faults, World& world);
    Patience patience;

  protected:
    void left(Link& link) override { leave(link); }

  private:
    struct Seat {
        Account* who = nullptr;
        Link* link = nullptr;  // none for robots
        bool ready = false, loaded = false, landed = false, seen = false;
        // ---- in a fight
        RoleAttr attributes{};
        ToldPower power;
        int hp = 0, mostHp = 0, anger = 0;
        bool hasHit = false;
        int cards = 0;  // left to turn
        Reward prize;   // what a card holds
    };
    enum State { waiting, searching, matched, loading, fighting, dealing };
    struct Room {
        int id = 0, type = 0, mode = 0;
        std::string password;
        std::map<int, Seat> seats;  // those that are taken
        int owner = 0;              // seat
        State state = waiting;
        int steps = 0;  // changes of state and turns: what was planned for an earlier one is void
        int turn = 0;   // seat
        bool shot = false, robots = false;
        std::set<int> turned;  // cards
        World::Ground ground;
        bool lives(int seat) const { return seats.contains(seat) && seats.at(seat).hp > 0; }
    };
    struct Place {
        Room* room = nullptr;
        int seat = 0;
        Seat* operator->() const { return &room->seats.at(seat); }
        explicit operator bool() const { return room != nullptr; }
    };

    // ---- rooms
    Place placeOf(const Link& link);
    Room& open(int type, int mode, const std::string& password);
    static std::vector<int> seatsOf(const Room& room);  // that players can take
    static int freeSeat(const Room& room);              // −1 = none
    void join(Room& room, Link& link);
    void leave(Link& link);
    void tellRoom(Room& room, Link& link);  // its number and everybody in it
    template <class M>
    M whoSits(const Room& room, int seat) const;  // as the others are told
    static void changeTeam(Room& from, int team, Room& to);
    template <class M>
    void tell(Room& room, const M& message, const Link* but = nullptr) {
        for (const auto& [seat, player] : room.seats) {
            if (player.link && player.link != but) player.link->send(message);
        }
    }
    // Whoever speaks hears it, too, and in the arena, which has no rooms, only he.
    template <class M>
    void sayInRoom(Link& link, const M& message) {
        const Place place = placeOf(link);
        place ? tell(*place.room, message) : link.send(message);
    }
    // Calls unless the room has gone on to another step, or has closed.
    void after(Room& room, double seconds, std::function<void(Room&)> call);
    void checkReady(Room& room);
    void search(Room& room);
    void merge(Room& room, Room& guests);
    void addRobots(Room& room);
    void callOff(Room& room);

    // ---- fights
    void load(Room& room);
    void begin(Room& room);
    void firstTurn(Room& room);
    void startTurn(Room& room, int seat);
    void endTurn(Room& room);
    void checkSeen(Room& room);
    static int winner(const Room& room);  // team, −1 = undecided
    void gameOver(Room& room, int team);
    // Teams that were matched go their own ways.
    void afterFight(Room& room, bool stayReady = false);
    template <class Card>
    void drawCard(Link& link, int card);

    // ---- requests
    template <class M>
    void on(Link&, const M&) {}  // nothing comes of all others
    void on(Link& link, const toBattle::Login& asked);
    void on(Link& link, const toBattle::RoomList& asked);
    void on(Link& link, const toBattle::QuickJoin& asked);
    void on(Link& link, const toBattle::CreateRoom& asked);
    void on(Link& link, const toBattle::SeekRoom& asked);
    void on(Link& link, const toBattle::Ready& asked);
    void on(Link& link, const toBattle::ChangeRoom&);
    void on(Link& link, const toBattle::ChangeClothes&);
    void on(Link& link, const toBattle::Chat& said);
    void on(Link& link, const toBattle::Face& shown);
    void on(Link& link, const toBattle::BuyPayProp& asked);
    void on(Link& link, const toBattle::CancelPayProp& asked);
    void on(Link& link, const toBattle::DelayTest&);
    void on(Link& link, const toBattle::MapProgress& told);
    void on(Link& link, const toBattle::MapLoaded&);
    void on(Link& link, const toBattle::Move& told);
    void on(Link& link, const toBattle::BombPoint& told);
    void on(Link& link, const toBattle::Landed&);
    void on(Link& link, const toBattle::ActionComplete&);
    void on(Link& link, const toBattle::Overtime&);
    void on(Link& link, const toBattle::FellOff&);
    void on(Link& link, const toBattle::UseProp& told);
    void on(Link& link, const toBattle::LuckyDraw& asked);
    void on(Link& link, const toBattle::VipLuckyDraw& asked);
    void on(Link& link, const toBattle::CardsOver&);
    void on(Link& link, const toBattle::ChangeWeapon&);
    void on(Link& link, const toBattle::RobotFightOver& told);
    void on(Link& link, const toBattle::FightData& told);
    void on(Link& link, const toBattle::TeamRobotFightOver& told);
    // arena.cpp
    void on(Link& link, const toBattle::Top50&);
    void on(Link& link, const toBattle::RankAroundMe&);
    void on(Link& link, const toBattle::RankFightCount&);
    void on(Link& link, const toBattle::RankFightResult& told);
    void on(Link& link, const toBattle::RankHistory&);
    void on(Link& link, const toBattle::RankReward& asked);
    void on(Link& link, const toBattle::RankEquip& asked);
    void on(Link& link, const toBattle::ActivityFights&);
    void on(Link& link, const toBattle::ActivityLevels&);
    fromBattle::RankRow rankRow(std::size_t index);

    std::map<int, Room> rooms_;
    int lastRoom_ = 0;
    std::map<Account*, std::uint32_t> changed_;  // when somebody has changed rooms last, s
};

}  // namespace solvane::standin
