/*
 * Packs fight records into messages, and messages into frames, and takes both apart again.
 * FrameCutter keeps the unread stream in stream_ and its position in at_; next() is called until
 * it returns false, which is also when used bytes are removed.
 */
#include "game/net/wire.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/base/typed.h"

namespace solvane {

void WireReader::records(Records& list) {
    std::string_view packed = in_.raw(static_cast<std::size_t>(in_.rows(in_.u32())));
    // Failing leaves the list untouched and makes readBody() return false. The limit below grows
    // with the input: 100 packed bytes may become 4048, and from 3175 on the cap of 65536 holds.
    if (in_.failed()) return;
    // Bytes unpacked. Another player's client may have packed any number; honest records shrink to a third.
    const std::size_t most = std::min<std::size_t>(1 << 16, 2048 + 20 * packed.size());
    std::optional<Value> held = typedUnpack(packed, most);
    if (!held || !held->is_array()) {
        in_.fail();
        return;
    }
    list = std::make_shared<const Value>(std::move(*held));
}

void WireWriter::records(const Records& list) {
    // nullptr travels as a packed empty array, because the reader accepts nothing but an array.
    std::string packed = typedPack(list ? *list : Value::array());
    out_.u32(static_cast<std::uint32_t>(packed.size()));
    out_.raw(packed);
}

std::string writeFrame(int id, std::string_view body) {
    if (body.size() > mostBodyBytes) return {};
    ByteWriter out;
    out.raw("IC");
    out.i16(id);
    out.i8(1);
    out.i8(1);
    out.i16(static_cast<int>(body.size()));
    out.i8(0);
    out.raw(body);
    return out.take();
}

void FrameCutter::clear() {
    stream_.clear();
    at_ = 0;
}

bool FrameCutter::next(int& id, std::string& body) {
    while (stream_.size() - at_ >= PACKET_HEADER_SIZE) {
        std::string_view rest = std::string_view(stream_).substr(at_);
        if (rest.substr(0, 2) != "IC") {
            at_ += 2;
            continue;
        }
        ByteReader head(rest.substr(2));
        int command = head.i16();
        head.i16();  // versions
        int length = head.i16();
        if (command < lowestId_ || command >= 32000 || length < 0 || length > static_cast<int>(mostBodyBytes)) {
            at_ += PACKET_HEADER_SIZE;
            continue;
        }
        // The body is still arriving. at_ stays on the header, so the next call reads this frame
        // again from its start.
        if (rest.size() < PACKET_HEADER_SIZE + static_cast<std::size_t>(length)) break;
        id = command;
        body.assign(rest.substr(PACKET_HEADER_SIZE, static_cast<std::size_t>(length)));
        at_ += PACKET_HEADER_SIZE + static_cast<std::size_t>(length);
        if (at_ == stream_.size()) clear();
        return true;
    }
    // With 20 bytes held and a first frame of 14, the second call finds 6, too few for a header,
    // drops the 14 and keeps the 6.
    if (at_ > 0) {
        stream_.erase(0, at_);
        at_ = 0;
    }
    return false;
}

}  // namespace solvane
