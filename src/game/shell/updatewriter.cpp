#include "game/shell/updatewriter.h"

#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/files/zip.h"

namespace solvane {

namespace {
constexpr int deepestArchive = 4;  // in an archive in an archive …
constexpr const char *damaged = "can't be unpacked", *tooLarge = "makes the update too large";
constexpr const char* stopped = "is no longer wanted";

std::string placeOf(const std::string& path) { return Files::join("storage:res", path).value_or(""); }
}  // namespace

const char* const UpdateWriter::cantWrite = "can't be written";

UpdateWriter::UpdateWriter(const std::map<std::string, int>& versions) : files_(Files::instance()) {
    for (const auto& [path, version] : versions) named_[placeOf(path)] = version;
    newest_ = named_;
}

void UpdateWriter::stop() {
    stopped_ = true;
    const std::lock_guard wait(mutex_);
}

const char* UpdateWriter::save(const std::string& path, std::string bytes) {
    const std::lock_guard lock(mutex_);
    Unpacked all;
    if (const char* why = unpack(placeOf(path), std::move(bytes), 1, all)) return why;
    const int version = named_[placeOf(path)];
    for (const auto& [place, content] : all.files) {
        if (stopped_) return stopped;
        int& newest = newest_[place];
        if (newest > version) continue;
        newest = version;
        if (!files_.write(place, content)) return cantWrite;
    }
    bytes_ += all.bytes;
    count_ += all.files.size();
    return nullptr;
}

const char* UpdateWriter::unpack(const std::string& place, std::string bytes, int depth, Unpacked& all) const {
    if (stopped_) return stopped;
    all.bytes += bytes.size();
    if (bytes_ + all.bytes > mostBytes || count_ + all.files.size() >= mostFiles) return tooLarge;
    if (!place.ends_with(".zip")) {
        all.files.emplace_back(place, std::move(bytes));
        return nullptr;
    }
    ZipReader archive(std::move(bytes));
    if (!archive.valid() || depth > deepestArchive) return damaged;
    for (const ZipReader::Entry& entry : archive.entries()) {
        if (entry.folder) continue;
        const auto target = Files::join(place.substr(0, place.rfind('/')), entry.name);
        if (!target) {
            logLine(LogLevel::error, "ResManager", "refused: " + entry.name + " of " + place);
            continue;
        }
        if (entry.size > mostBytes - bytes_ - all.bytes) return tooLarge;
        auto content = archive.read(entry, entry.size);
        if (!content) return damaged;
        if (const char* why = unpack(*target, std::move(*content), depth + 1, all)) return why;
    }
    all.files.emplace_back(place, "");
    return nullptr;
}

}  // namespace solvane
