// Binary data, written and read field by field.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace solvane {

enum class ByteOrder { little, big };

class ByteWriter {
  public:
    explicit ByteWriter(ByteOrder order = ByteOrder::little) : order_(order) {}

    // Whole numbers keep their low bits.
    void i8(std::int32_t value) { whole(static_cast<std::uint32_t>(value), 1); }
    void i16(std::int32_t value) { whole(static_cast<std::uint32_t>(value), 2); }
    void i32(std::int32_t value) { whole(static_cast<std::uint32_t>(value), 4); }
    void u32(std::uint32_t value) { whole(value, 4); }
    void f64(double value);
    // u32 count of UTF-8 bytes + 1, the bytes, one NUL.
    void str(std::string_view text);
    void raw(std::string_view bytes) { bytes_ += bytes; }

    const std::string& bytes() const { return bytes_; }
    std::string take() { return std::move(bytes_); }

  private:
    void whole(std::uint64_t value, int size);

    std::string bytes_;
    ByteOrder order_;
};

// A cursor over bytes that it doesn't own. Reading past the end sets a mark that stays, gives 0 or "" and touches
// nothing: read a whole message, then ask failed() once before using any of it.
class ByteReader {
  public:
    explicit ByteReader(std::string_view bytes, ByteOrder order = ByteOrder::little) : bytes_(bytes), order_(order) {}

    std::int32_t i8() { return static_cast<std::int8_t>(whole(1)); }
    std::int32_t i16() { return static_cast<std::int16_t>(whole(2)); }
    std::int32_t i32() { return static_cast<std::int32_t>(whole(4)); }
    std::uint32_t u8() { return static_cast<std::uint32_t>(whole(1)); }
    std::uint32_t u32() { return static_cast<std::uint32_t>(whole(4)); }
    double f64();
    std::string str();  // as ByteWriter::str writes it; the value ends before the first NUL
    std::string_view raw(std::size_t count);

    // Checks a number of rows that was just read against the bytes that are left, each row taking at least `rowBytes`.
    // Gives it back; a negative one as 0; one that can't fit fails and gives 0, so that nothing large is reserved.
    int rows(std::int64_t count, std::size_t rowBytes = 1);

    std::size_t left() const { return bytes_.size() - at_; }
    bool failed() const { return failed_; }
    void fail();

  private:
    std::uint64_t whole(int size);

    std::string_view bytes_;
    std::size_t at_ = 0;
    ByteOrder order_;
    bool failed_ = false;
};

}  // namespace solvane
