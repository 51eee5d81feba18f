/*
 * Reads the tab-separated tables into rows keyed by column name, and picks the text for the
 * edition in the current settings.
 */
#include "table.h"

#include <fstream>
#include <sstream>

#include "game/shell/constants.h"
#include "platform/base/log.h"
#include "platform/base/text.h"

namespace solvane::standin {

std::string readFile(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    std::ostringstream bytes;
    bytes << in.rdbuf();
    return in ? bytes.str() : "";
}

std::vector<TableRow> readTable(const std::string& file) {
    std::vector<TableRow> rows;
    std::vector<std::string> names;
    for (const std::string& line : split(readFile(file), "\n")) {
        std::vector<std::string> cells = split(line, "\t");
        if (names.empty()) {
            names = cells;
            continue;
        }
        if (line.empty()) continue;
        TableRow row;
        // A short line is filled up with "", and cells beyond the heading are dropped, so at()
        // throws only for a column the heading lacks.
        for (std::size_t i = 0; i < names.size(); ++i) row[names[i]] = i < cells.size() ? cells[i] : "";
        rows.push_back(std::move(row));
    }
    if (rows.empty()) logLine(LogLevel::error, "stand-ins", "no table: " + file);
    return rows;
}

std::string wordsOf(const TableRow& row) {
    // A cell can't hold a line break, so the tables write it as a backslash and an n.
    constexpr const char* languages[] = {"zh", "vi", "id"};
    return replaceAll(row.at(Constants::ofEdition(languages)), "\\n", "\n");
}

}  // namespace solvane::standin
