// Files. Every place is a text that can be handed around:
//
//     "storage:res/lan.xml"    the client's own folder, which it may write
//     "package:res/lan.xml"    what came with the program, read only
//
// What follows the colon is relative to its root. A path that would leave it ("..", absolute, with a drive or scheme)
// is refused everywhere: reading gives none, writing fails, and it is logged.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

struct FileRoots {
    std::string storage;  // made when something is first written
    std::string package;

    static FileRoots ofSystem();  // the user's data folder; "package" beside the program
};

class Files {
  public:
    static Files& instance() { return Client::of<Files>(); }
    // Other roots: client.use<Files>(std::make_unique<Files>(FileRoots{…})) before anybody asks for files.
    explicit Files(FileRoots roots = FileRoots::ofSystem());

    bool exists(std::string_view place) const;    // a file or a folder
    bool isFolder(std::string_view place) const;  // "storage:" and "package:" name the roots themselves
    // The direct entries of a folder as places, sorted; nothing when it doesn't exist.
    std::vector<std::string> list(std::string_view folder) const;

    std::optional<std::string> read(std::string_view place) const;  // at once; also in other threads
    // In the background. `done` gets the bytes, or none when the file can't be read, in a later event.
    void readLater(std::string_view place, Callback<const std::optional<std::string>&> done);

    // Replaces the whole file or nothing of it, also when the program is killed meanwhile; makes the folders above it.
    // Only in storage. On disk when the call returns; false (and a log line) when the system refuses.
    bool write(std::string_view place, std::string_view bytes);
    // Moves a file, or each file of a folder, in place of the one that is there; makes the folders above it. Only in
    // storage. False (and a log line) when the system refuses; what hasn't moved yet is where it was.
    bool move(std::string_view from, std::string_view to);
    // Takes a file, or a folder with all that it holds, out of storage. False when there is none.
    bool remove(std::string_view place);
    // What writes have left below a folder of storage when the program was killed in their middle.
    void removeUnfinished(std::string_view folder);

    // The path for libraries that open files themselves; none when the place is refused.
    std::optional<std::string> systemPath(std::string_view place) const;

    // ---- places as texts
    static std::string storage(std::string_view path) { return "storage:" + std::string(path); }
    static std::string package(std::string_view path) { return "package:" + std::string(path); }
    static std::string_view relative(std::string_view place);  // without its root: "res/lan.xml"
    // Joins a path from outside (a list of the server, an archive) to a folder: none when it would leave it. The folder
    // may be a web address too: the path is then percent-encoded.
    static std::optional<std::string> join(std::string_view folder, std::string_view path);

  private:
    FileRoots roots_;
};

bool isWebAddress(std::string_view place);  // http or https
// "package:res/textures/0.5x/UI/UI_1.png" → "UI_1". For web addresses too, as Files::join makes them.
std::string assetName(std::string_view place);
std::string extensionOf(std::string_view place);  // "png", in lower case; "" when there is none

}  // namespace solvane
