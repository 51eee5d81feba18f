// Zip archives in memory. An archive inside an archive is just another one: ZipReader(*outer.read(entry)).
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace solvane {

class ZipReader {
  public:
    struct Entry {
        std::string name;  // with "/" between folders, as the archive says: join it with Files::join, never by hand
        bool folder = false;
        std::size_t size = 0;        // unpacked, as the archive claims
        std::uint64_t position = 0;  // in the archive; for read()
    };

    explicit ZipReader(std::string bytes);
    ~ZipReader();

    bool valid() const { return archive_ != nullptr; }  // false: no zip archive or a damaged list; no entries then
    const std::vector<Entry>& entries() const { return entries_; }
    // None for a damaged entry and for one that unpacks to more than `most` bytes.
    std::optional<std::string> read(const Entry& entry, std::size_t most = std::size_t(256) << 20);

  private:
    struct Archive;
    std::unique_ptr<Archive> archive_;
    std::vector<Entry> entries_;
};

}  // namespace solvane
