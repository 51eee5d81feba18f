// A client whose files lie in a folder of their own, which goes with it.
#pragma once
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "platform/client.h"
#include "platform/files/files.h"

namespace solvane {

struct TemporaryFolder {
    TemporaryFolder() {
        std::string pattern = (std::filesystem::temp_directory_path() / "solvane-XXXXXX").string();
        path = mkdtemp(pattern.data());
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    FileRoots roots() const { return {(path / "storage").string(), (path / "package").string()}; }
    std::filesystem::path path;
};

struct WithFiles : ::testing::Test {
    TemporaryFolder folder;
    Client client;
    Client::Scope here{client};
    Files& files = client.use<Files>(std::make_unique<Files>(folder.roots()));
};

}  // namespace solvane
