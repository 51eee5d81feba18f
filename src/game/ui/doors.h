// Dialogs and screens that are opened by name, since they live in a folder above who opens them. src/app/doors.cpp has
// the table of the dialogs, src/app/screens.cpp that of the screens.
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "platform/client.h"

namespace solvane {

class Group;

class Doors {
  public:
    static Doors& instance() { return Client::of<Doors>(); }
    // Puts the dialog over the screen. `value` is the door's own: the level of "levelUp" …; 0 for most.
    using Open = void (*)(Group& screen, int value);
    void add(std::string name, Open open) { doors_[std::move(name)] = open; }
    bool open(std::string_view name, Group& screen, int value = 0) const;  // false when there is no such door

  private:
    std::map<std::string, Open, std::less<>> doors_;
};

// The only two places that tell a player of a door that is closed.
void openDialog(std::string_view name, Group& screen, int value = 0);
bool openScreen(std::string_view id);  // returns whether there is such a screen

}  // namespace solvane
