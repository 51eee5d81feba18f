// What hall, lobby, rooms and arena ask of folders that they can't include. Each does nothing until src/app puts the
// real one in place (Client::use).
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

// Dialogs that other folders build, by name: "chat", "exchange", "backpack", "mission", "mail", "friends", "activity",
// "signIn", "vip", "wedding", "inviteFriends", "levelUp", "freshGifts".
class Doors {
  public:
    static Doors& instance() { return Client::of<Doors>(); }
    virtual ~Doors() = default;
    // Puts the dialog over the screen. False when nobody has built it yet.
    virtual bool open(std::string_view /*name*/, Group& /*screen*/) { return false; }
};

// The only two places that tell a player of a door that is still closed.
void openDialog(std::string_view name, Group& screen);
bool openScreen(std::string_view id);  // returns whether there is such a screen

class HallServices {
  public:
    static HallServices& instance() { return Client::of<HallServices>(); }
    virtual ~HallServices() = default;
    virtual void entered() {}  // the player stands in the hall: mail is looked for, a waiting proposal shown
};

}  // namespace solvane
