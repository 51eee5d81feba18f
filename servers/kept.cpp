/*
 * Starts servers from a saved world and writes the world back when its text has changed. The
 * constructor tries again with a new world only after UnreadableWorld; other failures go to the
 * caller.
 */
#include "kept.h"

#include <cstdio>
#include <filesystem>

namespace solvane::standin {

constexpr const char* worldFile = "storage:world.json";

KeptServers::KeptServers(Options options, const std::string& folder) : files_({.storage = folder}) {
    try {
        if (files_.exists(worldFile)) {
            options.saved = files_.read(worldFile).value_or("");
            if (options.saved.empty()) throw UnreadableWorld("it is empty, or can't be opened");
        }
        servers_.emplace(options);
    } catch (const UnreadableWorld& error) {
        setAside(error.what());
        options.saved.clear();
        servers_.emplace(options);
    }
}

void KeptServers::setAside(const std::string& reason) {
    std::string place;
    // Takes the first free number, so that files set aside earlier aren't overwritten.
    for (int n = 1; place.empty() || files_.exists(place); ++n) {
        place = Files::storage("world.unreadable-" + std::to_string(n) + ".json");
    }
    const std::string path = files_.systemPath(place).value();
    std::filesystem::rename(files_.systemPath(worldFile).value(), path);
    std::fprintf(stderr, "The saved world can't be read: %s.\nIt is kept as %s, and a new world begins.\n",
                 reason.c_str(), path.c_str());
}

void KeptServers::save() {
    std::string world;
    servers_->run([&](Stage& stage) { world = stage.save(); });
    // A failed write leaves written_ as it was, so the next save tries again.
    if (world != written_ && files_.write(worldFile, world)) written_ = std::move(world);
}

}  // namespace solvane::standin
