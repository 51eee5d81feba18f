/*
 * Seeds and draws go to the client's one SeededRandom, so their order matters.
 */
#include "game/shell/randomnum.h"

#include "platform/base/numbers.h"
#include "platform/client.h"

namespace solvane {

void RandomNum::setNext(int seed) { Client::of<SeededRandom>().setNext(seed); }
int RandomNum::myrand(int min, int max) { return Client::of<SeededRandom>().draw(min, max); }

}  // namespace solvane
