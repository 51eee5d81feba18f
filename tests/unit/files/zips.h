// Zip archives for tests: zipOf({{"a.png", "…"}, {"sub/", ""}}).
#pragma once
#include <minizip/zip.h>

#include <fstream>
#include <iterator>

#include "unit/files/temporary.h"

namespace solvane {

// Builds the archive as a file in a temporary folder and returns its bytes. It must be closed
// before it is read back, since closing writes the central directory. Names go in as given: a
// backslash stays one, and a trailing slash marks a folder.
inline std::string zipOf(const std::vector<std::pair<std::string, std::string>>& entries) {
    TemporaryFolder folder;
    std::string path = (folder.path / "archive").string();
    zipFile archive = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    for (auto& [name, bytes] : entries) {
        zip_fileinfo info{};
        zipOpenNewFileInZip64(archive, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9, 0);
        zipWriteInFileInZip(archive, bytes.data(), static_cast<unsigned>(bytes.size()));
        zipCloseFileInZip(archive);
    }
    zipClose(archive, nullptr);
    std::ifstream file(path, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

}  // namespace solvane
