/*
 * Keeps both dispatchers in one record from Client::of, so that every caller there reaches the
 * same pair.
 */
#include "game/shell/eventcenter.h"

#include "platform/client.h"

namespace solvane {
namespace {
struct Boards {
    Dispatcher php, game;
};
Boards& boards() { return Client::of<Boards>(); }
}  // namespace

Dispatcher& EventCenter::PHPEvent() { return boards().php; }
Dispatcher& EventCenter::GameEvent() { return boards().game; }

}  // namespace solvane
