// solvane [--package FOLDER] [--storage FOLDER] [--size WIDTHxHEIGHT]
#include "app/main.h"

#include <malloc.h>

#include <cstdio>
#include <string>

#include "platform/client.h"
#include "platform/files/files.h"
#include "platform/native/runtime.h"

using namespace solvane;

int main(int argc, char** argv) {
    mallopt(M_TRIM_THRESHOLD, 256 << 20);  // a software renderer takes and gives back much memory in each frame
    Client client;
    Client::Scope here(client);

    FileRoots roots = FileRoots::ofSystem();
    Launch launchOptions;
    for (int i = 1; i < argc; ++i) {
        std::string word = argv[i], value = i + 1 < argc ? argv[i + 1] : "";
        if (word == "--package") {
            roots.package = value, ++i;
        } else if (word == "--storage") {
            roots.storage = value, ++i;
        } else if (word == "--size") {
            std::sscanf(value.c_str(), "%dx%d", &launchOptions.window.width, &launchOptions.window.height);
            ++i;
        } else {
            launchOptions.arguments.push_back(word);
        }
    }
    client.use<Files>(std::make_unique<Files>(roots));
    if (!launch(launchOptions)) return 1;
    launchGame();
    runUntilExit();
}
