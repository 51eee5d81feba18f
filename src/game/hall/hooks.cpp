/*
 * Opens dialogs through Doors and screens through Navigator; a dialog that doesn't open or an
 * unknown screen id gets the same "closed" tip, and openScreen also returns false.
 */
#include "game/hall/hooks.h"

#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {
void sayClosed() { TextTip::instance().showByLang("unpoen"); }
}  // namespace

void openDialog(std::string_view name, Group& screen) {
    if (!Doors::instance().open(name, screen)) sayClosed();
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
