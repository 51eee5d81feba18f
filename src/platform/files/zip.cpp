/*
 * Gives minizip a string to read as if it were a file, lists the entries once in the constructor
 * and unpacks single ones on demand. The library works through a table of callbacks, and these
 * move one Cursor over the bytes. Listing and unpacking share that cursor and the library's notion
 * of a current file, so read() first jumps back to the position noted while listing. Failures come
 * out as an empty list or as nullopt.
 */
#include "platform/files/zip.h"

#include <minizip/unzip.h>

#include <algorithm>
#include <cstring>
#include <string_view>

#include "platform/base/text.h"

namespace solvane {

namespace {

// The archive as the library reads it: a file that lies in memory.
struct Cursor {
    std::string_view bytes;
    ZPOS64_T at = 0;
};
Cursor& cursor(voidpf stream) { return *static_cast<Cursor*>(stream); }

// The opaque pointer is the Cursor given in the table; returned here, it becomes the stream that
// the other callbacks get.
voidpf openMemory(voidpf opaque, const void*, int) { return opaque; }
uLong readMemory(voidpf, voidpf stream, void* to, uLong size) {
    Cursor& c = cursor(stream);
    // At the end the rest is handed out: with 100 bytes and the cursor at 90, a wish for 32 gives
    // 10. The difference can't wrap, as seekMemory() keeps the cursor within the bytes.
    size = static_cast<uLong>(std::min<ZPOS64_T>(size, c.bytes.size() - c.at));
    std::memcpy(to, c.bytes.data() + c.at, size);
    c.at += size;
    return size;
}
uLong writeMemory(voidpf, voidpf, const void*, uLong) { return 0; }
ZPOS64_T tellMemory(voidpf, voidpf stream) { return cursor(stream).at; }
long seekMemory(voidpf, voidpf stream, ZPOS64_T offset, int origin) {
    Cursor& c = cursor(stream);
    ZPOS64_T from = origin == ZLIB_FILEFUNC_SEEK_CUR ? c.at : origin == ZLIB_FILEFUNC_SEEK_END ? c.bytes.size() : 0;
    // Compared by subtraction, so that a huge offset can't overflow a sum. From 90 of 100 bytes,
    // 10 is allowed and leads to the very end, 11 is refused.
    if (offset > c.bytes.size() - from) return -1;
    c.at = from + offset;
    return 0;
}
int closeMemory(voidpf, voidpf) { return 0; }
int errorOfMemory(voidpf, voidpf) { return 0; }

}  // namespace

struct ZipReader::Archive {
    explicit Archive(std::string from) : bytes(std::move(from)), place{bytes} {
        zlib_filefunc64_def memory{openMemory, readMemory,  writeMemory,   tellMemory,
                                   seekMemory, closeMemory, errorOfMemory, &place};
        file = unzOpen2_64("", &memory);
    }
    ~Archive() {
        if (file) unzClose(file);
    }
    // Must stay before the cursor, which views these bytes and is initialized after them. The
    // library also keeps a pointer to the cursor, so an Archive must not move.
    std::string bytes;
    Cursor place;
    unzFile file;
};

ZipReader::ZipReader(std::string bytes) : archive_(std::make_unique<Archive>(std::move(bytes))) {
    unzFile file = archive_->file;
    if (!file) {
        archive_ = nullptr;
        return;
    }
    for (int state = unzGoToFirstFile(file); state == UNZ_OK; state = unzGoToNextFile(file)) {
        unz_file_info64 info;
        unz64_file_pos at;
        if (unzGetCurrentFileInfo64(file, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) break;
        // The first query gives the length of the name, the second one fills a buffer of just that
        // length.
        std::string name(info.size_filename, '\0');
        unzGetCurrentFileInfo64(file, &info, name.data(), static_cast<uLong>(name.size()), nullptr, 0, nullptr, 0);
        if (unzGetFilePos64(file, &at) != UNZ_OK) break;
        // Before the folder test, so that "maps\" counts as a folder too.
        name = replaceAll(name, "\\", "/");
        bool folder = name.ends_with('/');
        entries_.push_back(
            {std::move(name), folder, static_cast<std::size_t>(info.uncompressed_size), at.pos_in_zip_directory});
    }
    // A list that breaks off would pass for a smaller archive.
    unz_global_info64 all;
    if (unzGetGlobalInfo64(file, &all) == UNZ_OK && all.number_entry == entries_.size()) return;
    entries_.clear();
    archive_ = nullptr;
}

ZipReader::~ZipReader() = default;

std::optional<std::string> ZipReader::read(const Entry& entry, std::size_t most) {
    unz64_file_pos at{entry.position, 0};
    if (!archive_ || unzGoToFilePos64(archive_->file, &at) != UNZ_OK) return std::nullopt;
    if (unzOpenCurrentFile(archive_->file) != UNZ_OK) return std::nullopt;
    std::string bytes;
    char piece[1 << 14];
    int count;
    // The limit is tested between pieces, so no more than `most` plus one piece is ever held,
    // whatever size the archive claims.
    while ((count = unzReadCurrentFile(archive_->file, piece, sizeof piece)) > 0 && bytes.size() <= most) {
        bytes.append(piece, static_cast<std::size_t>(count));
    }
    // Closing comes first in the condition, so it happens in any case, and it reports a wrong
    // checksum. A count of 0 is the proper end, a negative one an error.
    bool whole = unzCloseCurrentFile(archive_->file) == UNZ_OK && count == 0 && bytes.size() == entry.size;
    if (!whole || bytes.size() > most) return std::nullopt;
    return bytes;
}

}  // namespace solvane
