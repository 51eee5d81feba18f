#include "app/doors.h"

#include "game/ui/doors.h"
#include "platform/display/node.h"

namespace solvane {

namespace {

// The door of a dialog that needs nothing but to be put there.
template <class Dialog>
void plain(Group& screen, int) {
    screen.add(make<Dialog>());
}

}  // namespace

void registerDoors([[maybe_unused]] Doors& doors) {
    // ---- items: "backpack"

    // ---- copies: "inviteFriends"

    // ---- missions: "mission"

    // ---- rewards: "levelUp", "freshGifts", "vip", "signIn", "exchange", "activity"

    // ---- unions: "donate"

    // ---- chat, friends, mail: "chat", "friends", "mail"

    // ---- weddings: "wedding"
}

}  // namespace solvane
