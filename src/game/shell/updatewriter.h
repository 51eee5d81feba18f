// Puts the files of one update into storage, in whatever order they arrive, and keeps all of it within bounds. Any
// thread may save, one after the other.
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

class UpdateWriter {
  public:
    static constexpr std::size_t mostBytes = 128 << 20, mostFiles = 10000;  // as they lie in storage

    // `versions`: for each path that the server's log names, the newest version that does.
    explicit UpdateWriter(const std::map<std::string, int>& versions);

    // Saves a file below "res/", unless a later version has brought or will bring it. An archive is unpacked beside
    // itself and left as an empty file, which counts as there. Returns why it failed, or null; of an archive that is
    // damaged or too large nothing is saved.
    const char* save(const std::string& path, std::string bytes);
    static const char* const cantWrite;  // why, when the device has no room or refuses

    // For good: nothing is written any more once it returns, which takes no longer than the file in hand.
    void stop();

  private:
    struct Unpacked {
        std::vector<std::pair<std::string, std::string>> files;  // place and bytes; an archive after its entries
        std::size_t bytes = 0;
    };
    const char* unpack(const std::string& place, std::string bytes, int depth, Unpacked& all) const;

    Files& files_;
    std::mutex mutex_;
    std::atomic<bool> stopped_ = false;
    std::map<std::string, int> named_, newest_;  // versions by place: as the log says; with what archives brought
    std::size_t bytes_ = 0, count_ = 0;          // saved so far
};

}  // namespace solvane
