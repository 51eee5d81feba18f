// A table of res/: one row is one thing, columns are split by tabs, the first line names them.
#pragma once
#include <map>
#include <string>
#include <vector>

namespace solvane::standin {

using TableRow = std::map<std::string, std::string>;

// Empty, with a line in the log, when the file can't be read.
std::vector<TableRow> readTable(const std::string& file);
// What a row says in the language of the edition.
std::string wordsOf(const TableRow& row);
// The whole file, or "".
std::string readFile(const std::string& file);

}  // namespace solvane::standin
