/*
 * Finds dialogs in a table of functions and screens in the Navigator, and answers an unknown name
 * of either kind with the same tip.
 */
#include "game/ui/doors.h"

#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {
void sayClosed() { TextTip::instance().showByLang("unpoen"); }
}  // namespace

// Stays silent about an unknown name; openDialog() turns the false into the tip.
bool Doors::open(std::string_view name, Group& screen, int value) const {
    const auto door = doors_.find(name);
    if (door == doors_.end()) return false;
    door->second(screen, value);
    return true;
}

void openDialog(std::string_view name, Group& screen, int value) {
    if (!Doors::instance().open(name, screen, value)) sayClosed();
}

bool openScreen(std::string_view id) {
    Navigator& navigator = Navigator::instance();
    if (!navigator.knows(id)) {
        sayClosed();
        return false;
    }
    navigator.show(id);
    return true;
}

}  // namespace solvane
