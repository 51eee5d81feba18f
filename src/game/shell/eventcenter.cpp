#include "game/shell/eventcenter.h"

#include "platform/client.h"

namespace solvane {
namespace {
struct Boards {
    Dispatcher socket, php, game;
};
Boards& boards() { return Client::of<Boards>(); }
}  // namespace

Dispatcher& EventCenter::SocketEvent() { return boards().socket; }
Dispatcher& EventCenter::PHPEvent() { return boards().php; }
Dispatcher& EventCenter::GameEvent() { return boards().game; }

}  // namespace solvane
