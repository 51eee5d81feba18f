// How far the files of screens are, for whoever has to tell others.
#pragma once
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

struct LoadingProgress {
    static Signal<double>& changed() { return Client::of<LoadingProgress>().share; }
    Signal<double> share;  // of the batch that is being loaded; 1 = all of it is there
};

}  // namespace solvane
