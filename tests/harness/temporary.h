// A folder that nobody else knows, and that goes with all that is in it.
#pragma once
#include <stdlib.h>

#include <filesystem>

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

}  // namespace solvane
