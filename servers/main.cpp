// standins [--resources res] [--package build/package/3] [--edition 3] [--port 8080]
//
// Runs until its input ends or it is stopped, and prints the address for SOLVANE_WEB.
#include <cstdio>
#include <iostream>
#include <map>
#include <random>

#include "loopback.h"
#include "platform/base/numbers.h"

int main(int count, char** words) {
    std::map<std::string, std::string> said = {
        {"--resources", "res"}, {"--package", "build/package/3"}, {"--edition", "3"}, {"--port", "8080"}};
    for (int i = 1; i + 1 < count; i += 2) {
        if (!said.contains(words[i])) {
            std::fprintf(stderr, "unknown: %s\n", words[i]);
            return 1;
        }
        said[words[i]] = words[i + 1];
    }
    try {
        solvane::standin::LoopbackServers servers({.resources = said["--resources"],
                                                   .package = said["--package"],
                                                   .edition = solvane::toInt(said["--edition"]),
                                                   .webPort = solvane::toInt(said["--port"]),
                                                   .seed = std::random_device()()});
        std::printf("%s\n", servers.web().c_str());
        std::fflush(stdout);
        while (std::cin.get() != EOF) continue;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "the stand-in servers can't start: %s\n", error.what());
        return 1;
    }
}
