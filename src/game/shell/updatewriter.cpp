/*
 * Brings an update into storage in two phases. save() unpacks a download in memory and writes it
 * to a waiting folder named by version; finish() writes the server's log and lets settle() move
 * the folders over. The log files double as markers: whichever of them settle() finds tells it
 * what was broken off, so it can be called again after a crash.
 */
#include "game/shell/updatewriter.h"

#include <algorithm>
#include <set>

#include "game/shell/versionlog.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/files/files.h"
#include "platform/files/zip.h"

namespace solvane {

namespace {
constexpr int deepestArchive = 4;  // in an archive in an archive …
constexpr const char *damaged = "can't be unpacked", *tooLarge = "makes the update too large";
constexpr const char* stopped = "is no longer wanted";

constexpr const char *waiting = "storage:update", *kept = "storage:res";
constexpr const char* keptLog = "storage:res/ChangerLog.xml";
constexpr const char* wholeLog = "storage:update/ChangerLog.xml";  // there while the others move from one to the other
constexpr const char* droppedLog = "storage:dropped.xml";          // there while both are removed

void removeAllBut(const std::set<std::string>& needed, const std::string& folder) {
    Files& files = Files::instance();
    for (const std::string& place : files.list(folder)) {
        if (needed.contains(place)) continue;
        // Goes into the folder first, so that one still holding something needed isn't empty
        // afterwards and stays.
        removeAllBut(needed, place);
        if (files.list(place).empty()) files.remove(place);  // a file, or a folder in which nothing is needed
    }
}

}  // namespace

const char* const UpdateWriter::cantWrite = "can't be written";

UpdateWriter::UpdateWriter(std::string log, const VersionLog& server, int packageVersion, int localVersion)
    : serverLog(std::move(log)),
      files_(Files::instance()),
      versions_(server.lastChanges()),
      localVersion_(localVersion) {
    std::set<std::string> needed;
    for (const auto& [path, version] : versions_) {
        // The lower version counts: with a package of 5 and a local version of 7, files of version
        // 6 may still wait here.
        if (version <= std::min(packageVersion, localVersion)) continue;
        const std::string place = placeOf(path);
        // The entries of an archive aren't in `needed` themselves, so its whole folder is spared.
        needed.insert(place.ends_with(".zip") ? folderOf(path) : place);
    }
    removeAllBut(needed, waiting);
}

// 0: only the log in storage names it.
int UpdateWriter::versionOf(const std::string& path) const {
    const auto found = versions_.find(path);
    return found == versions_.end() ? 0 : found->second;
}

// An archive has a folder of its own: once it has changed, all that it brought goes.
std::string UpdateWriter::folderOf(const std::string& path) const {
    // A plain file of version 12 waits in "update/12", an archive in "update/12." and the hash of
    // its path. settle() reads the number back to order its moves.
    const std::string folder = waiting + ("/" + std::to_string(versionOf(path)));
    return path.ends_with(".zip") ? folder + "." + md5Hex(path) : folder;
}

std::string UpdateWriter::placeOf(const std::string& path) const {
    return Files::join(folderOf(path), path).value_or("");
}

bool UpdateWriter::has(const std::string& path) const {
    const std::string place = placeOf(path);
    return files_.exists(place) && !files_.isFolder(place);
}

void UpdateWriter::stop() {
    // Set before locking: a save() under way sees it between two files and gives up, and the lock
    // then waits for it to leave.
    stopped_ = true;
    const std::lock_guard wait(mutex_);
}

const char* UpdateWriter::save(const std::string& path, std::string bytes) {
    const std::lock_guard lock(mutex_);
    Unpacked all;
    const int version = versionOf(path);
    const std::string folder = folderOf(path);
    // Everything is unpacked before the first write, so an archive that fails here leaves nothing
    // behind.
    if (const char* why = unpack(placeOf(path), std::move(bytes), 1, all)) return why;
    for (const auto& [place, content] : all.files) {
        if (stopped_) return stopped;
        // A lost archive comes back without its files that are there: a later version may have brought them.
        if (version <= localVersion_ && files_.exists(kept + place.substr(folder.size()))) continue;
        if (files_.read(place) == content) continue;  // of a try that broke off: there may be no room beside it
        if (!files_.write(place, content)) return cantWrite;
    }
    // Counted only after the last write, so a try that failed isn't counted again when it is
    // repeated.
    bytes_ += all.bytes;
    count_ += all.files.size();
    return nullptr;
}

// The log goes first: once it is there, the move is decided and settle() can complete it in a
// later run.
bool UpdateWriter::finish() const { return files_.write(wholeLog, serverLog) && settle(); }

bool UpdateWriter::removeEarlier() {
    Files& files = Files::instance();
    // Refuses while a move is under way. Renaming the log is the one step that starts the removal;
    // from then on settle() carries it through.
    return !files.exists(wholeLog) && files.exists(keptLog) && files.move(keptLog, droppedLog) && settle();
}

bool UpdateWriter::settle() {
    Files& files = Files::instance();
    if (files.exists(droppedLog)) {
        // The marker goes last, so a removal that was broken off is repeated.
        for (const char* place : {waiting, kept, droppedLog}) files.remove(place);
    }
    if (!files.exists(wholeLog)) return true;
    // Sorted as numbers, 9 before 12, so that later versions overwrite earlier ones. A multimap,
    // because a plain folder and several archives can share a version.
    std::multimap<int, std::string> folders;
    for (const std::string& place : files.list(waiting)) {
        if (files.isFolder(place)) folders.emplace(toInt(assetName(place)), place);
    }
    for (const auto& [version, folder] : folders) {
        if (!files.move(folder, kept)) return false;
    }
    // Last of the moves: until the log lies in "res/", a new call goes on with the folders that
    // are left.
    if (!files.move(wholeLog, keptLog)) return false;
    files.remove(waiting);
    return true;
}

const char* UpdateWriter::unpack(const std::string& place, std::string bytes, int depth, Unpacked& all) const {
    if (stopped_) return stopped;
    all.bytes += bytes.size();
    // The count is checked before this file is added, hence ">=". An archive's packed bytes count
    // as well: 3 MB that unpack to 10 MB make 13 MB.
    if (bytes_ + all.bytes > mostBytes || count_ + all.files.size() >= mostFiles) return tooLarge;
    if (!place.ends_with(".zip")) {
        all.files.emplace_back(place, std::move(bytes));
        return nullptr;
    }
    ZipReader archive(std::move(bytes));
    // The download itself has depth 1, so archives down to depth 4 are opened and one at 5 is
    // refused.
    if (!archive.valid() || depth > deepestArchive) return damaged;
    for (const ZipReader::Entry& entry : archive.entries()) {
        if (entry.folder) continue;
        const auto target = Files::join(place.substr(0, place.rfind('/')), entry.name);
        if (!target) {
            logLine(LogLevel::error, "ResManager", "refused: " + entry.name + " of " + place);
            // Skips this entry alone; the rest of the archive is still unpacked.
            continue;
        }
        // Checked before unpacking, so an oversized entry never fills the memory. The subtraction
        // can't wrap, as the sum was held to `mostBytes` each time it grew.
        if (entry.size > mostBytes - bytes_ - all.bytes) return tooLarge;
        auto content = archive.read(entry, entry.size);
        if (!content) return damaged;
        if (const char* why = unpack(*target, std::move(*content), depth + 1, all)) return why;
    }
    // Comes after its entries, so has() finds the archive only when they have been written.
    all.files.emplace_back(place, "");
    return nullptr;
}

}  // namespace solvane
