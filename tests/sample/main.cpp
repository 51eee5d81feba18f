// The sample scene as a program: in a window, or with "--pictures FOLDER" played off screen.
#include <cstdio>
#include <exception>
#include <string_view>

#include "harness/player.h"
#include "platform/display/display.h"
#include "platform/native/runtime.h"
#include "sample/tour.h"

using namespace solvane;

static int playAlone(const std::string& folder) {
    Player player("sample", {.pictures = folder});
    tourSample(player);
    std::printf("Pictures are in %s\n", folder.c_str());
    return 0;
}

static int playInWindow() {
    // The client is declared before its scope, so on each return the scope ends first.
    Client client;
    Client::Scope here(client);
    if (!launch({})) return 1;
    Display::game().start();
    Display::game().stage().add(make<SampleScene>());
    runUntilExit();
    return 0;
}

// Only exactly two arguments, the first "--pictures", play off screen; with anything else the
// window opens. An exception from either way ends here with its message and code 1, the same code
// as a launch that fails.
int main(int argc, char** argv) try {
    if (argc == 3 && std::string_view(argv[1]) == "--pictures") return playAlone(argv[2]);
    return playInWindow();
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
