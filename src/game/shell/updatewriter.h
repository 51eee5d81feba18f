// Puts the files of one update into storage, in whatever order they arrive, and keeps all of it within bounds. "res/"
// changes only when all are there. Until then they wait in "update/", in folders by the newest version that names them,
// also while the app is closed. Any thread may save, one after the other.
#pragma once
#include <atomic>
#include <cstddef>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace solvane {

class Files;
struct VersionLog;

class UpdateWriter {
  public:
    static constexpr std::size_t mostBytes = 128 << 20, mostFiles = 10000;  // for one writer, as they lie in storage

    // Goes on where an earlier run has stopped. What this update doesn't need of it is removed, since it takes room:
    // the server may have changed a file or taken a version back, or a newer app has been installed. `localVersion` is
    // that of "res/", else the package's.
    UpdateWriter(std::string log, const VersionLog& server, int packageVersion, int localVersion);
    const std::string serverLog;  // as the server has sent it

    bool has(const std::string& path) const;  // whether this file has arrived

    // Saves a file below "res/". An archive is unpacked beside itself and left as an empty file, which counts as there.
    // Returns why it failed, or null; of an archive that is damaged or too large nothing is saved.
    const char* save(const std::string& path, std::string bytes);
    static const char* const cantWrite;  // why, when the device has no room or refuses

    // For good: nothing is written any more once it returns, which takes no longer than the file in hand.
    void stop();

    // All have arrived: takes them to "res/", later versions over earlier ones, and then the server's log. False when
    // the device refuses.
    bool finish() const;
    // Makes room: removes the earlier updates, and what waits, since it counts on them. False when there are none, or
    // some of the new files are among them already.
    static bool removeEarlier();
    // Ends either if it was broken off in its middle: until then "res/" is of no version.
    static bool settle();

  private:
    struct Unpacked {
        std::vector<std::pair<std::string, std::string>> files;  // place and bytes; an archive after its entries
        std::size_t bytes = 0;
    };
    int versionOf(const std::string& path) const;
    std::string folderOf(const std::string& path) const;  // where it waits as it will lie in "res/"
    std::string placeOf(const std::string& path) const;
    const char* unpack(const std::string& place, std::string bytes, int depth, Unpacked& all) const;

    Files& files_;
    std::mutex mutex_;
    std::atomic<bool> stopped_ = false;
    const std::map<std::string, int> versions_;  // by path, as the log says
    const int localVersion_;
    std::size_t bytes_ = 0, count_ = 0;  // saved so far
};

}  // namespace solvane
