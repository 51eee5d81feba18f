/*
 * Turns the command line into a running client and stays in its loop until the exit. Options are
 * read first, since they decide which folders Files works on and how the window opens. Then come
 * the launch, the game and the loop, in that order. The program returns 2 for a bad option, 1 when
 * the launch fails, else 0.
 */
#include <cstdio>
#include <string>

#include "app/startup.h"
#include "platform/base/commandline.h"
#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/files/files.h"
#include "platform/journal.h"
#include "platform/native/runtime.h"

using namespace solvane;

namespace {

constexpr const char* help = R"(solvane [OPTION…] [LINK]      the game; ./play builds it and starts it with servers

  --package FOLDER      its resources; else "package" beside the program
  --storage FOLDER      what it keeps: who the device is, settings, newer resources; else the user's data folder.
                        Another storage is another player
  --size WIDTHxHEIGHT   of the window
  --journal FILE        a second log, with the game's time, and messages by name

SOLVANE_WEB in the environment is the address of the servers.
)";

void readSize(const std::string& size, Window::Options& window) {
    // Without the option the window keeps the size it already had.
    if (size.empty()) return;
    constexpr int least = 200, most = 8192;
    const auto sides = split(size, "x");
    const auto width = numberBetween(sides.front(), least, most), height = numberBetween(sides.back(), least, most);
    // The count is checked too, because "800" alone is both front and back and would pass as 800
    // by 800.
    if (sides.size() != 2 || !width || !height) throw BadOption("--size needs a size like 1024x768, not " + size);
    window.width = *width;
    window.height = *height;
}

}  // namespace

int main(int argc, char** argv) {
    Client client;
    // Stands before the first instance() call, so that those below find this client.
    Client::Scope here(client);

    Launch launchOptions;
    std::string journal;
    try {
        const CommandLine line({argv + 1, argv + argc}, {"--package", "--storage", "--size", "--journal"});
        if (line.wantsHelp) {
            std::fputs(help, stdout);
            return 0;
        }
        readSize(line.text("--size", ""), launchOptions.window);
        launchOptions.arguments = line.others;
        journal = line.text("--journal", "");
        const FileRoots usual = FileRoots::ofSystem();
        // Files has to be in the client before the icon is read through it below.
        client.use<Files>(std::make_unique<Files>(
            FileRoots{line.text("--storage", usual.storage), line.folder("--package", usual.package)}));
    } catch (const BadOption& error) {
        std::fprintf(stderr, "solvane: %s (see --help)\n", error.what());
        return 2;
    }
    // A journal that can't be opened costs only a message; the game starts all the same.
    if (!journal.empty() && !keepJournal(journal)) std::fprintf(stderr, "%s can't be written\n", journal.c_str());
    if (const auto icon = Files::instance().read(Files::package("native/Icon.png")))
        launchOptions.window.icon = PixelBitmap::decode(*icon);
    if (!launch(launchOptions)) return 1;
    launchGame();
    runUntilExit();
    return 0;
}
