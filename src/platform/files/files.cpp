/*
 * Turns places such as "storage:a/b" into system paths below one of two roots and works on the
 * files there. The members of Files that touch the disk get their path from systemPath(), which
 * has namesOf() check what follows the root. Those that change something also ask for the
 * "storage:" prefix. write() fills a file beside the target and renames it; list() hides such
 * files, and removeUnfinished() deletes those left behind. join(), assetName() and extensionOf()
 * work on the text alone.
 */
#include "platform/files/files.h"

#include <SDL_filesystem.h>
#include <fcntl.h>
#include <unistd.h>
#ifdef _WIN32
#include <io.h>
#include <sys/stat.h>
#endif

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>

#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/files/workers.h"

namespace fs = std::filesystem;

namespace solvane {

namespace {

constexpr std::string_view unfinished = ".part~";

// The path with "/" between its names and without "." and empty ones; none when it would leave the folder it is joined
// to.
std::optional<std::vector<std::string>> namesOf(std::string_view path) {
    // Backslashes go first, so that the checks below see one separator: "res\a//./b.xml" gives
    // res, a, b.xml, and "\a" is refused as absolute just like "/a".
    std::string slashed = replaceAll(std::string(path), "\\", "/");
    // The colon stands for drives and schemes. Bytes are compared unsigned, or those of UTF-8
    // names could be negative and count as control characters.
    bool odd = std::any_of(slashed.begin(), slashed.end(), [](unsigned char c) { return c < 32 || c == ':'; });
    if (odd || slashed.starts_with('/')) return std::nullopt;
    std::vector<std::string> names = split(slashed, "/");
    std::erase_if(names, [](const std::string& name) { return name.empty() || name == "."; });
    // Refused even where the path would stay inside, as in "a/../b". An empty path passes with no
    // names: it is the root itself.
    if (std::find(names.begin(), names.end(), "..") != names.end()) return std::nullopt;
    return names;
}

// The system may take fewer bytes than offered: of 10 it takes 4, and the next round offers the
// other 6. An interrupted call is repeated; a count of 0 is a failure, as the loop might otherwise
// never end.
bool writeWhole(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

#ifdef _WIN32
int create(const fs::path& path) {
    return ::_wopen(path.c_str(), _O_WRONLY | _O_CREAT | _O_TRUNC | _O_BINARY | _O_NOINHERIT, _S_IREAD | _S_IWRITE);
}
bool syncFile(int file) { return ::_commit(file) == 0; }
void syncFolder(const fs::path&) {}
#else
// For the user alone: the device's key lies here, too.
int create(const fs::path& path) { return ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600); }
bool syncFile(int file) { return ::fsync(file) == 0; }

// A new name is on disk only when its folder is. Some systems can't do this, which is no reason to fail.
void syncFolder(const fs::path& path) {
    int folder = ::open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    ::fsync(folder);
    ::close(folder);
}
#endif

// Beside the old file first, then in its place: whoever looks sees the old content or the new one.
bool replaceFile(const fs::path& path, std::string_view bytes) {
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    // In the same folder, so that the rename stays within one file system. The process number
    // keeps two running programs from writing into the same unfinished file.
    const fs::path beside = fs::path(path) += "." + std::to_string(::getpid()) + std::string(unfinished);
    int file = create(beside);
    if (file < 0) return false;
    // The bytes must be on disk before the rename, or a power cut could leave the new name with
    // incomplete content.
    bool good = writeWhole(file, bytes) && syncFile(file);
    // close() stands first so that it is called after a failed write too; its own error also
    // counts.
    good = ::close(file) == 0 && good;
    if (good) fs::rename(beside, path, error);
    good = good && !error;
    if (good) {
        syncFolder(path.parent_path());
    } else {
        fs::remove(beside, error);
    }
    return good;
}

}  // namespace

// Copies a text that SDL allocated and frees the original; null becomes an empty string.
static std::string take(char* text) {
    std::unique_ptr<char, void (*)(void*)> owned(text, SDL_free);
    return text ? text : "";
}

// SDL makes the folder, and gives none when there is no room for it: here it stays the same one, for when there is.
static std::string dataFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    if (home && data && *data != '/') {  // to be ignored, but SDL takes an empty one for the root
        SDL_setenv("XDG_DATA_HOME", (std::string(home) + "/.local/share").c_str(), 1);
        // Asked for again, because the old pointer may no longer be valid once the variable is
        // set.
        data = std::getenv("XDG_DATA_HOME");
    }
    if (std::string made = take(SDL_GetPrefPath("", "Solvane")); !made.empty()) return made;
    if (data) return std::string(data) + "/Solvane/";
    return home ? std::string(home) + "/.local/share/Solvane/" : "./";
}

// SDL's base path ends with a separator, so "package" can be appended directly.
FileRoots FileRoots::ofSystem() { return {dataFolder(), take(SDL_GetBasePath()) + "package"}; }

Files::Files(FileRoots roots) : roots_(std::move(roots)) {}

std::optional<std::string> Files::systemPath(std::string_view place) const {
    // The root is what relative() cuts off, colon included: "storage:res/lan.xml" splits into
    // "storage:" and "res/lan.xml". Without a colon the root is empty and the place is refused
    // below.
    std::string_view path = relative(place), root = place.substr(0, place.size() - path.size());
    auto names = namesOf(path);
    if (!names || (root != "storage:" && root != "package:")) {
        logLine(LogLevel::error, "Files", "refused: " + std::string(place));
        return std::nullopt;
    }
    return (fs::path(root == "storage:" ? roots_.storage : roots_.package) / ::solvane::join(*names, "/")).string();
}

bool Files::exists(std::string_view place) const {
    auto path = systemPath(place);
    std::error_code error;
    // The error code keeps the call from throwing: a refused place and one the system can't look
    // up both count as not there.
    return path && fs::exists(*path, error);
}

bool Files::isFolder(std::string_view place) const {
    auto path = systemPath(place);
    std::error_code error;
    return path && fs::is_directory(*path, error);
}

std::vector<std::string> Files::list(std::string_view folder) const {
    std::vector<std::string> places;
    auto path = systemPath(folder);
    if (!path) return places;
    std::string before(folder);
    // Entries continue the folder as it was given: "storage:" yields "storage:a.xml",
    // "storage:res" yields "storage:res/a.xml".
    if (!before.ends_with(':') && !before.ends_with('/')) before += '/';
    std::error_code error;
    for (fs::directory_iterator entry(*path, error), end; !error && entry != end; entry.increment(error)) {
        std::string name = entry->path().filename().string();
        if (!name.ends_with(unfinished)) places.push_back(before + name);
    }
    std::sort(places.begin(), places.end());
    return places;
}

std::optional<std::string> Files::read(std::string_view place) const {
    auto path = systemPath(place);
    std::error_code error;
    if (!path || !fs::is_regular_file(*path, error)) return std::nullopt;
    // Opened at its end, so that tellg() gives the size for the buffer; then back to the start.
    std::ifstream file(*path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string bytes(static_cast<std::size_t>(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return std::nullopt;
    return bytes;
}

void Files::readLater(std::string_view place, Callback<const std::optional<std::string>&> done) {
    // Both functions share this result. The job fills it before the event that reads it is posted,
    // so it needs no lock. The place is copied, since the caller's text may be gone by the time
    // the job runs.
    auto bytes = std::make_shared<std::optional<std::string>>();
    Workers::instance().run([this, bytes, from = std::string(place)] { *bytes = read(from); },
                            [bytes, done = std::move(done)] { done(*bytes); });
}

bool Files::write(std::string_view place, std::string_view bytes) {
    auto path = place.starts_with("storage:") ? systemPath(place) : std::nullopt;
    if (path && replaceFile(*path, bytes)) return true;
    logLine(LogLevel::error, "Files", "could not write " + std::string(place));
    return false;
}

bool Files::move(std::string_view from, std::string_view to) {
    if (isFolder(from)) {
        // Each entry keeps its name below the target: from "storage:a" to "storage:b",
        // "storage:a/x" becomes "storage:b/x". Folders inside go the same way by recursion. The
        // first failure ends it, and what has moved until then stays moved.
        return std::ranges::all_of(list(from), [&](const std::string& place) {
            return move(place, std::string(to) + place.substr(from.size()));
        });
    }
    const bool areStored = from.starts_with("storage:") && to.starts_with("storage:");
    const auto path = areStored ? systemPath(from) : std::nullopt, target = areStored ? systemPath(to) : std::nullopt;
    std::error_code error;
    if (path && target) {
        fs::create_directories(fs::path(*target).parent_path(), error);
        fs::rename(*path, *target, error);
        if (!error) return true;
    }
    logLine(LogLevel::error, "Files", "could not move " + std::string(from));
    return false;
}

bool Files::remove(std::string_view place) {
    auto path = place.starts_with("storage:") ? systemPath(place) : std::nullopt;
    std::error_code error;
    // On an error remove_all() returns the largest number there is, so the count alone would look
    // like success.
    return path && fs::remove_all(*path, error) > 0 && !error;
}

void Files::removeUnfinished(std::string_view folder) {
    const auto path = folder.starts_with("storage:") ? systemPath(folder) : std::nullopt;
    if (!path) return;
    // Two codes: a file that can't be deleted must not end the walk through the others.
    std::error_code error, ignored;
    for (fs::recursive_directory_iterator entry(*path, error), end; !error && entry != end; entry.increment(error)) {
        if (entry->path().filename().string().ends_with(unfinished)) fs::remove(entry->path(), ignored);
    }
}

std::string_view Files::relative(std::string_view place) {
    std::size_t colon = place.find(':');
    return colon == place.npos ? place : place.substr(colon + 1);
}

std::optional<std::string> Files::join(std::string_view folder, std::string_view path) {
    auto names = namesOf(path);
    // A path without names, such as "" or "./", would give the folder itself, so it is refused.
    if (!names || names->empty()) return std::nullopt;
    // Name by name, so that the slashes between them stay separators.
    if (isWebAddress(folder)) std::transform(names->begin(), names->end(), names->begin(), percentEncode);
    std::string place(folder);
    if (!place.empty() && !place.ends_with(':') && !place.ends_with('/')) place += '/';
    return place + ::solvane::join(*names, "/");
}

bool isWebAddress(std::string_view place) { return place.starts_with("http://") || place.starts_with("https://"); }

// The last name of a place, as a file would be called.
static std::string fileName(std::string_view place) {
    bool web = isWebAddress(place);
    if (web) place = place.substr(0, place.find_first_of("?#"));
    if (place.ends_with('/')) place.remove_suffix(1);
    std::size_t before = place.find_last_of("/:");
    std::string_view name = before == place.npos ? place : place.substr(before + 1);
    // Decoded only after the split, so that an encoded slash stays part of the name.
    return web ? percentDecode(name) : std::string(name);
}

std::string assetName(std::string_view place) {
    std::string name = fileName(place);
    // Only the last dot counts: "a.tar.gz" gives "a.tar". Without a dot, rfind() gives npos and
    // the whole name stays.
    return name.substr(0, name.rfind('.'));
}

std::string extensionOf(std::string_view place) {
    std::string name = fileName(place);
    std::size_t dot = name.rfind('.');
    return dot == name.npos ? "" : lowerCase(name.substr(dot + 1));
}

}  // namespace solvane
