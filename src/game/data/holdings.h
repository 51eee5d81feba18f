// What a player owns, in the parts in which servers tell it: a sum of these.
#pragma once

namespace solvane {

using Holdings = unsigned;
namespace Holding {
constexpr Holdings goods = 1, balances = 2, experience = 4, energy = 8, missions = 16;
constexpr Holdings loadout = 32;     // props and spare weapons for the next fight
constexpr Holdings membership = 64;  // of a union, with contribution and rentals
constexpr Holdings stars = 128;      // of stages
constexpr Holdings tries = 256;      // what is left of free lives and tries in copies
constexpr Holdings calendar = 512;
constexpr Holdings marriage = 1024;
constexpr Holdings vip = 2048;  // the level, and what is left of free automatic fights
constexpr int parts = 12;
constexpr Holdings all = (1 << parts) - 1;
constexpr Holdings belongings =
    goods | balances | experience | energy | missions | loadout;  // what most requests change
}  // namespace Holding

}  // namespace solvane
