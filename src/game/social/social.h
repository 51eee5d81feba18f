// How chat, marquee, friends, mail and weddings join a client.
#pragma once

namespace solvane {

// Puts the real FriendBook in its place, and has all of them follow the session: they hear the game server after each
// login, and forget a player when another logs in. Once, at the launch.
void useSocial();

}  // namespace solvane
