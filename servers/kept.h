// Stand-ins that remember: their world lies in the file world.json of a folder.
#pragma once
#include <optional>
#include <string>

#include "loopback.h"
#include "platform/files/files.h"

namespace solvane::standin {

class KeptServers {
  public:
    // They go on from the file. One that can't be read is set aside under another name, which stderr is told, and a new
    // world begins. Throws when they can't start.
    KeptServers(Options options, const std::string& folder);
    LoopbackServers& servers() { return *servers_; }
    // If anything has changed. Killed meanwhile, they find the file as it was before.
    void save();

  private:
    void setAside(const std::string& reason);

    Files files_;
    std::optional<LoopbackServers> servers_;
    std::string written_;
};

}  // namespace solvane::standin
