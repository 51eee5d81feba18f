/*
 * Writes and reads numbers in a chosen byte order, whatever the order of the machine. Numbers of
 * both classes go through whole, and each read ends in raw, which checks the bounds and sets the
 * lasting mark of failure.
 */
#include "platform/base/bytes.h"

#include <bit>

namespace solvane {

void ByteWriter::whole(std::uint64_t value, int size) {
    for (int i = 0; i < size; ++i) {
        int byte = order_ == ByteOrder::little ? i : size - 1 - i;
        bytes_ += static_cast<char>(value >> (8 * byte));
    }
}

void ByteWriter::f64(double value) { whole(std::bit_cast<std::uint64_t>(value), 8); }

void ByteWriter::str(std::string_view text) {
    u32(static_cast<std::uint32_t>(text.size() + 1));
    raw(text);
    bytes_ += '\0';
}

void ByteReader::fail() {
    failed_ = true;
    // With the cursor at the end left() is 0, so loops that run until nothing is left stop too.
    at_ = bytes_.size();
}

std::uint64_t ByteReader::whole(int size) {
    std::uint64_t value = 0;
    std::string_view from = raw(size);
    // Goes by what raw gave: after a failure that is empty and the value stays 0.
    for (std::size_t i = 0; i < from.size(); ++i) {
        std::size_t byte = order_ == ByteOrder::little ? i : size - 1 - i;
        value |= std::uint64_t(static_cast<unsigned char>(from[i])) << (8 * byte);
    }
    return value;
}

double ByteReader::f64() { return std::bit_cast<double>(whole(8)); }

std::string ByteReader::str() {
    std::string_view text = raw(u32());
    return std::string(text.substr(0, text.find('\0')));
}

std::string_view ByteReader::raw(std::size_t count) {
    if (failed_ || count > left()) {
        fail();
        return {};
    }
    at_ += count;
    return bytes_.substr(at_ - count, count);
}

int ByteReader::rows(std::int64_t count, std::size_t rowBytes) {
    if (count <= 0) return 0;
    // Divides because count * rowBytes could overflow. With 100 bytes left and rows of 8, up to 12
    // rows pass.
    if (static_cast<std::uint64_t>(count) > left() / (rowBytes ? rowBytes : 1)) {
        fail();
        return 0;
    }
    return static_cast<int>(count);
}

}  // namespace solvane
