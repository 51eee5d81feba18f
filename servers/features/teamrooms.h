// Rooms in which up to four players gather for a boss stage. Their fight is BossFightRules'; afterwards they come back
// one by one, and the room takes nobody new until the last has.
#pragma once
#include <array>

#include "game/data/copylist.h"
#include "game/net/messages/teamroom.h"
#include "servers/feature.h"

namespace solvane::standin {

class TeamRoomRules : public Feature {
  public:
    explicit TeamRoomRules(Stage& stage);
    void leftCopy(Link& link) override;

    void leave(Account& account);  // room and fight; all who were there hear of it, the player too

  private:
    struct Seat {
        Account* who = nullptr;
        bool open = true, ready = false;
    };
    struct Room {
        int id = 0;
        Ref<CopyDetailData> stage;
        std::array<Seat, 4> seats;
        int owner = 0;        // seat
        bool listed = false;  // its maker has come in

        int players() const;
        int size() const;      // seats that aren't closed
        int freeSeat() const;  // −1 = none
    };
    struct Place {
        Room* room = nullptr;
        int seat = 0;
        Seat* operator->() const { return &room->seats[seat]; }
        explicit operator bool() const { return room != nullptr; }
        bool isOwner() const { return room && room->owner == seat; }
        void vacate() const { room->seats[seat] = {}; }
    };

    Place placeOf(const Account& account);
    bool isFighting(const Room& room) const;
    bool takesPlayers(const Room& room) const { return room.listed && !isFighting(room) && room.freeSeat() >= 0; }
    static std::string nameOf(const Room& room);
    CopyRoomPlayerRecord recordOf(const Place& place) const;
    std::vector<CopyRoomPlayerRecord> playersOf(Room& room) const;
    static std::vector<int> seatsOf(const Room& room);
    template <class M>
    void tell(const Room& room, const M& message, const Account* but = nullptr);
    void unseat(Account& account, bool tellsPlayer);

    void roomList(Link& link, const toCopy::RoomList& asked);
    void createRoom(Link& link, const toCopy::CreateRoom& asked);
    void roomCreated(Link& link, const toCopy::RoomCreated&);
    void joinRoom(Link& link, const toCopy::JoinRoom& asked);
    void quickMatch(Link& link, const toCopy::QuickMatch& asked);
    void findRoom(Link& link, const toCopy::FindRoom& asked);
    void leaveRoom(Link& link, const toCopy::LeaveRoom&) { unseat(*link.who, false); }
    void closeSite(Link& link, const toCopy::CloseSite& asked);
    void kickPlayer(Link& link, const toCopy::KickPlayer& asked);
    void ready(Link& link, const toCopy::Ready& told);
    void changeClothes(Link& link, const toCopy::ChangeClothes&);
    void useEnergy(Link& link, const toCopy::UseEnergy&);
    void startGame(Link& link, const toCopy::StartGame&);
    void backToRoom(Link& link, const toCopy::BackToRoom&);

    std::map<int, Room> rooms_;
    int lastRoom_ = 1000;
};

}  // namespace solvane::standin
