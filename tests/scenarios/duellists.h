// Two people in one town, each at a client of his own.
#pragma once
#include <array>
#include <string>

#include "game/battle/battlescene.h"
#include "game/battle/gameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {

// Joko's client is built from Bimo's, so bimo must stay declared before joko. The pointers in both
// aim into the object itself, so a Duellists has to be used where it was constructed and not
// copied.
struct Duellists {
    explicit Duellists(const std::string& name) : bimo(name + "-bimo"), joko(name + "-joko", bimo) {}
    Evening bimo, joko;
    // players() reads this on each call, and startFight() takes the guest from slot 1. Putting
    // another Evening there makes later frames, waits and fights run with that client instead of
    // Joko's.
    std::array<Evening*, 2> both{&bimo, &joko};  // who is in the room

    template <class F>
    static auto as(Evening& who, F deed) {
        return who.player.as(deed);
    }
    void frames(int n) { Player::frames(players(), n); }
    void wait(const std::string& what, const std::function<bool()>& done) { Player::waitFor(players(), what, done); }
    Player::Company players() const { return {&both[0]->player, &both[1]->player}; }
    static bool isOn(Evening& who, const char* screen) {
        return as(who, [&] { return Navigator::instance().activeId() == screen; });
    }
    static GameWorld& world(Evening& who) {
        // A plain auto return would copy the world, so the reference travels in a std::ref and
        // turns back into one at the return. The cast throws std::bad_cast when the active screen
        // is no GameWorld.
        return as(who, [] { return std::ref(dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen())); });
    }
    static CharacterCtrl& fighter(Evening& who, int seat) {
        return as(who, [&] { return std::ref(dynamic_cast<CharacterCtrl&>(*world(who).scene().controllerOf(seat))); });
    }
    void enter(Evening& who, const char* name, int level, int vipLevel = 0) {
        as(who, [&] {
            who.start();
            who.enter(name, level, vipLevel);
            who.player.tap("yxdt");
            who.player.waitFor("createRoomBtn");
        });
    }
    // Both come to the town, and Joko into Bimo's room.
    void openRoom() {
        enter(bimo, "Bimo", 12, 3);
        enter(joko, "Joko", 9, 5);
        // The host waits for his start button before the guest looks for a room, since join()
        // refreshes the list just once.
        as(bimo, [&] {
            bimo.player.tap("createRoomBtn");
            bimo.player.tap("btnS_btHallCreateButton");
            bimo.player.waitFor("startButton");
        });
        join(joko);
    }
    static void join(Evening& who) {  // the only room, from the lobby
        as(who, [&] {
            who.player.tap("refreshBtn");
            who.player.tap("joinButton");
        });
    }
    void startFight() {
        // The guest has to be ready before the host can start, and the 30 frames run both clients
        // so that the word gets across.
        as(*both[1], [&] { both[1]->player.tap("readyButton"); });
        frames(30);
        as(bimo, [&] { bimo.player.tap("startButton"); });
        wait("the fight", [&] { return isOn(bimo, "BATTLEFIELD") && isOn(*both[1], "BATTLEFIELD"); });
    }
};

}  // namespace solvane
