// One node of a kind for each client, such as its toast: made on first use, kept while it is off the stage, ended with
// the client.
#pragma once
#include "platform/base/ref.h"
#include "platform/client.h"

namespace solvane {

template <class T>
T& theOnly() {
    struct Keeper {
        ~Keeper() { node->dispose(); }
        Ref<T> node = make<T>();
    };
    return *Client::of<Keeper>().node;
}

}  // namespace solvane
