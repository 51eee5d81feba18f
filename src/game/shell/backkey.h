// The device's back key asks whether to leave the app, unless a dialog has taken it.
#pragma once
#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

struct BackKey {
    static BackKey& instance() { return Client::of<BackKey>(); }
    Callback<> taker;  // has the key for as long as its owner lives
};

}  // namespace solvane
