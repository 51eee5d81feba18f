// The bodies of messages. Each message is a struct that names its fields once, in order, for reading and writing:
//
//     struct Renew {
//         static constexpr int id = Command::CLIENT_COMMAND_RENEW;
//         std::uint32_t uid = 0;
//         int ret = 0;
//         std::vector<Row> rows;  // with a fields() of its own
//         void fields(auto& w) {
//             w.i32(uid, ret);
//             w.rows16(rows);
//         }
//     };
//
// Where a body branches, fields() asks what it has read (or is to write) so far. The client and the stand-in servers
// share the structs.
#pragma once
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "game/net/command.h"
#include "platform/base/bytes.h"
#include "platform/base/value.h"

namespace solvane {

// Records of a fight, a list. Shared by all who hear a message, so nobody changes it; nullptr is an empty one.
using Records = std::shared_ptr<const Value>;

namespace detail {
template <class W, class Row>
void wireRow(W& w, Row& row) {
    if constexpr (std::is_same_v<Row, int>) {
        w.i32(row);
    } else if constexpr (requires { std::tuple_size<Row>::value; }) {
        for (int& number : row) w.i32(number);
    } else if constexpr (std::is_same_v<Row, std::string>) {
        w.str(row);
    } else {
        row.fields(w);
    }
}
}  // namespace detail

class WireReader {
  public:
    explicit WireReader(std::string_view body) : in_(body) {}

    // Each takes one field or several that follow one another.
    void i8(auto&... values) { ((values = in_.i8()), ...); }
    void i16(auto&... values) { ((values = in_.i16()), ...); }
    void i32(auto&... values) { ((values = in_.i32()), ...); }
    void u32(auto&... values) { ((values = in_.u32()), ...); }
    void str(auto&... values) { ((values = in_.str()), ...); }
    // Records of a fight: a compressed list. What can't be read is a failure of the message.
    void records(Records& list);

    // All that is left, for bodies that only the receiver's models can explain.
    void rest(std::string& bytes) { bytes = in_.raw(in_.left()); }

    // A count and that many rows: structs with fields(), int and arrays of int (as i32) or std::string.
    template <class Row>
    void rows16(std::vector<Row>& rows) {
        sized(rows, in_.i16());
    }
    template <class Row>
    void rows32(std::vector<Row>& rows) {
        sized(rows, in_.i32());
    }
    // A count and that many numbers, all i16.
    void shorts(std::vector<int>& numbers) {
        numbers.assign(static_cast<std::size_t>(in_.rows(in_.i16(), 2)), 0);
        for (int& number : numbers) number = in_.i16();
    }

    bool failed() const { return in_.failed(); }

  private:
    template <class Row>
    void sized(std::vector<Row>& rows, int count) {
        rows.assign(static_cast<std::size_t>(in_.rows(count)), Row{});
        for (Row& row : rows) {
            if (in_.failed()) break;
            detail::wireRow(*this, row);
        }
    }
    ByteReader in_;
};

class WireWriter {
  public:
    void i8(const auto&... values) { (out_.i8(values), ...); }
    void i16(const auto&... values) { (out_.i16(values), ...); }
    void i32(const auto&... values) { (out_.i32(values), ...); }
    void u32(const auto&... values) { (out_.u32(values), ...); }
    void str(const auto&... values) { (out_.str(values), ...); }
    void records(const Records& list);
    void rest(const std::string& bytes) { out_.raw(bytes); }

    template <class Row>
    void rows16(std::vector<Row>& rows) {
        i16(size(rows));
        each(rows);
    }
    template <class Row>
    void rows32(std::vector<Row>& rows) {
        i32(size(rows));
        each(rows);
    }
    void shorts(const std::vector<int>& numbers) {
        i16(size(numbers));
        for (int number : numbers) i16(number);
    }

    std::string take() { return out_.take(); }

  private:
    template <class Row>
    static int size(const std::vector<Row>& rows) {
        return static_cast<int>(rows.size());
    }
    template <class Row>
    void each(std::vector<Row>& rows) {
        for (Row& row : rows) detail::wireRow(*this, row);
    }
    ByteWriter out_;
};

// Messages without fields, and those that only say whose they are.
template <int Id>
struct EmptyMessage {
    static constexpr int id = Id;
    void fields(auto&) {}
};
template <int Id>
struct UidMessage {
    static constexpr int id = Id;
    std::uint32_t uid = 0;
    void fields(auto& w) { w.i32(uid); }
};

template <class... M>
struct MessageList {
    static constexpr std::size_t size = sizeof...(M);
    // f.template operator()<M>() for each.
    template <class F>
    static void each(F&& f) {
        (f.template operator()<M>(), ...);
    }
};

template <class M>
std::string writeBody(const M& message) {
    WireWriter out;
    const_cast<M&>(message).fields(out);  // writing changes nothing
    return out.take();
}

// False when the body is too short or a field can't be what it says. Unread bytes at the end are legal.
template <class M>
bool readBody(std::string_view body, M& message) {
    WireReader in(body);
    message.fields(in);
    return !in.failed();
}

// ---- Frames: "IC", id i16, version 1, sub-version 1, length i16, code 0, body.

constexpr std::size_t PACKET_HEADER_SIZE = 9;
constexpr std::size_t PACKET_BUFFER_SIZE = 16384;
constexpr std::size_t mostBodyBytes = PACKET_BUFFER_SIZE - PACKET_HEADER_SIZE - 1;  // readers skip longer ones

// Empty when the body is too long for a frame.
std::string writeFrame(int id, std::string_view body);

// Cuts a stream into frames, skipping what isn't one.
class FrameCutter {
  public:
    // Servers also take id 0, with which a client logs in to a battle server.
    explicit FrameCutter(int lowestId = 1) : lowestId_(lowestId) {}
    void add(std::string_view bytes) { stream_ += bytes; }
    // The next complete frame; false when more bytes are needed.
    bool next(int& id, std::string& body);
    void clear();
    bool isEmpty() const { return stream_.empty(); }

  private:
    int lowestId_;
    std::string stream_;
    std::size_t at_ = 0;
};

}  // namespace solvane
