/*
 * Adds a log sink that writes each line to a freshly opened file, with the loop's seconds in front
 * and the level's name from warnning upwards.
 */
#include "platform/journal.h"

#include <fstream>
#include <iomanip>
#include <memory>

#include "platform/base/log.h"
#include "platform/loop.h"

namespace solvane {

bool keepJournal(const std::string& path) {
    // Shared with the sink, which keeps the file open after this function returns.
    const auto file = std::make_shared<std::ofstream>(path);
    *file << std::fixed << std::setprecision(2);
    addJournalSink([file](LogLevel level, std::string_view category, std::string_view text) {
        *file << std::setw(9) << FrameLoop::instance().seconds() << "  ";
        if (level >= LogLevel::warnning) *file << levelName(level) << ' ';
        *file << category << ": " << text << std::endl;  // on the disk also when the game crashes next
    });
    return file->good();
}

}  // namespace solvane
