// A client whose files lie in a folder of their own, which goes with it.
#pragma once
#include <gtest/gtest.h>

#include "harness/temporary.h"
#include "platform/client.h"
#include "platform/files/files.h"

namespace solvane {

struct WithFiles : ::testing::Test {
    TemporaryFolder folder;
    Client client;
    Client::Scope here{client};
    Files& files = client.use<Files>(std::make_unique<Files>(folder.roots()));
};

}  // namespace solvane
