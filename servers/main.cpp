/*
 * Reads the command line, starts the servers and keeps them until standard input ends. optionsOf
 * checks the options and the files a world needs; then main either joins the servers of a kept
 * folder or builds its own for this run, and stayAt prints the address and waits. A bad option
 * ends the program with 2, another failure with 1, help or a normal end with 0.
 */
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <random>

#include "game/shell/constants.h"
#include "loopback.h"
#include "platform/base/commandline.h"
#include "sharing.h"

using namespace solvane;

namespace {

constexpr const char* help = R"(standins [OPTION…]      servers for the game on this machine; ./play starts them

Prints their address, which the game takes as SOLVANE_WEB, and runs until its input ends.

  --keep FOLDER        they remember: the world lies in FOLDER/world.json, written every few seconds and at the end.
                       A file that can't be read is set aside. Whoever names the same folder joins the same servers,
                       which end with the last. Without it, all is forgotten
  --edition N          1 Chinese, 2 Vietnamese, 3 Indonesian (the usual one)
  --package FOLDER     the finished resources; else build/package/EDITION
  --resources FOLDER   their sources; else res
  --port N             else 8080; 0 is any free one

With "level-N/" after the address, a new ant begins at that level, with the gear, stars, gold, coins and VIP level that
fit it. Time passes also while they don't run: energy grows back, goods expire, midnight resets what is daily.
)";

// Seconds east of UTC, with summer time if it is in force now: seven hours ahead gives 25200.
int timeZoneHere() {
    const std::time_t now = std::time(nullptr);
    return static_cast<int>(std::localtime(&now)->tm_gmtoff);
}

standin::Options optionsOf(const CommandLine& line) {
    if (!line.others.empty()) throw BadOption("unknown option " + line.others.front());
    // Read first, because the default package folder is named after it: for edition 2 that is
    // build/package/2.
    const int edition = line.number("--edition", 1, Constants::editions, 3);
    standin::Options options{.resources = line.folder("--resources", "res"),
                             .package = line.folder("--package", "build/package/" + std::to_string(edition)),
                             .edition = edition,
                             .webPort = line.number("--port", 0, 65535, 8080),
                             .seed = std::random_device()(),
                             .timeZone = timeZoneHere(),
                             .lesson = true};
    // A world that began without its tables would be kept so.
    for (const std::string& file : {options.resources + "/tables/rewards.tsv", options.package + "/res/xml.data"}) {
        if (!std::filesystem::exists(file)) throw BadOption("there is no " + file);
    }
    return options;
}

// Input is read and thrown away. Only its end counts, which also comes when the program holding
// the other end of a pipe dies.
void stayAt(const std::string& address) {
    std::printf("%s\n", address.c_str());
    // Into a pipe stdout is buffered: without this, a program waiting for the address would get
    // nothing until the end.
    std::fflush(stdout);
    while (std::cin.get() != EOF) continue;
}

}  // namespace

int main(int count, char** words) {
    try {
        const CommandLine line({words + 1, words + count},
                               {"--keep", "--edition", "--package", "--resources", "--port"});
        if (line.wantsHelp) {
            std::fputs(help, stdout);
        } else if (const std::string folder = line.text("--keep", ""); !folder.empty()) {
            stayAt(standin::joinServers(optionsOf(line), folder));
        } else {
            // A local, so the servers answer until stayAt returns, and their destructor stops them
            // after it.
            const standin::LoopbackServers servers(optionsOf(line));
            stayAt(servers.web());
        }
    } catch (const BadOption& error) {
        std::fprintf(stderr, "standins: %s (see --help)\n", error.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "standins: %s\n", error.what());
        return 1;
    }
}
