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

class IGuideProcess;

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

// The finger that shows new players the way, and the arrow for the others.
class HallGuide {
  public:
    static HallGuide& instance() { return Client::of<HallGuide>(); }
    virtual ~HallGuide() = default;
    virtual void point(Node& /*target*/, const std::string& /*text*/) {}
    virtual void stop() {}
    // Something to do for who stays in the hall for a while without a mission, and for who has one.
    virtual void offer(Node& /*building*/, Node& /*missions*/) {}
    virtual std::string missionFlag() { return {}; }          // what the current mission wants: "copyMission" …
    virtual void showStep(Node& /*target*/, int /*step*/) {}  // of the current mission
    virtual void setProcess(IGuideProcess* /*screen*/) {}     // who continues a mission's way; none when it goes
};

// Where the finger points next: "mission", "shop", "forge", "backpack", "btRoom", "copyGame".
struct GuidePlace {
    static GuidePlace& instance() { return Client::of<GuidePlace>(); }
    std::string pos = "mission";
    bool inGuide = false;  // the player has asked for the way: it is shown once at any level
};

class HallServices {
  public:
    static HallServices& instance() { return Client::of<HallServices>(); }
    virtual ~HallServices() = default;
    virtual void entered() {}  // the player stands in the hall: mail is looked for, a waiting proposal shown
    virtual bool opensEighthSlot(int vipLevel) { return vipLevel >= 2; }  // of the loadout
};

}  // namespace solvane
