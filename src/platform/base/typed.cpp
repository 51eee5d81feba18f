/*
 * Turns a Value into a compact binary form and back, and packs that form with zlib. Encoder walks
 * the value recursively and writes repeated texts as numbers; Decoder builds up the same tables in
 * the same order, so that a number finds its text, class or earlier value again. The first failure
 * sticks in the decoder's reader, and typedDecode() then gives nothing instead of half a value.
 * typedPack() encodes twice: the value, and then its compressed bytes as a byte array;
 * typedUnpack() undoes both steps.
 */
#include "platform/base/typed.h"

#include <zlib.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <nlohmann/json.hpp>
#include <utility>
#include <vector>

#include "platform/base/bytes.h"

namespace solvane {

// ---- zlib

std::string zlibPack(std::string_view bytes) {
    // Room for the worst case. compress2() takes `size` as the space there is and leaves in it the
    // length written, to which the text is then cut.
    uLongf size = compressBound(static_cast<uLong>(bytes.size()));
    std::string out(size, '\0');
    compress2(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
              static_cast<uLong>(bytes.size()), Z_BEST_COMPRESSION);
    out.resize(size);
    return out;
}

std::optional<std::string> zlibUnpack(std::string_view stream, std::size_t most) {
    z_stream z{};
    if (inflateInit(&z) != Z_OK) return std::nullopt;
    // Frees zlib's inner state on every way out below.
    std::unique_ptr<z_stream, int (*)(z_stream*)> end(&z, inflateEnd);
    z.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(stream.data()));
    z.avail_in = static_cast<uInt>(stream.size());
    std::string out;
    char piece[1 << 14];
    for (;;) {
        z.next_out = reinterpret_cast<Bytef*>(piece);
        z.avail_out = sizeof piece;
        int result = inflate(&z, Z_NO_FLUSH);
        out.append(piece, sizeof piece - z.avail_out);
        // Checked after each piece, so a small stream that swells enormously takes at most one
        // piece more than allowed. It comes before the test for the end, so a complete stream that
        // is too long fails as well.
        if (out.size() > most) return std::nullopt;
        if (result == Z_STREAM_END) return out;
        if (result != Z_OK) return std::nullopt;  // damaged, or the input ends too early
    }
}

// ---- the encoding

namespace {

// These numbers stand in the stream, so their order matters: undefined is 0, text 6, array 9,
// object 10. 7 and 11 have no name, and the decoder fails on them.
enum Marker { undefined, null, no, yes, whole, real, text, date = 8, array, object, bytes = 12 };
// The range of a signed number of 29 bits, which is what u29() can carry. Numbers outside it go
// out as doubles.
constexpr std::int64_t leastWhole = -(1 << 28), mostWhole = (1 << 28) - 1;
constexpr int deepest = 32;

// Writes one value and what it contains. Only texts and the class of objects are written as
// references; equal lists, objects and byte arrays are written out each time.
class Encoder {
  public:
    std::string take() { return out_.take(); }

    void value(const Value& v) {
        if (v.is_boolean()) {
            out_.i8(v.get<bool>() ? yes : no);
        } else if (v.is_number()) {
            number(v.get<double>());
        } else if (v.is_string()) {
            out_.i8(text);
            string(v.get_ref<const std::string&>());
        } else if (v.is_binary()) {
            const auto& raw = v.get_binary();
            out_.i8(bytes);
            // Heads carry a length or count shifted by one; the lowest bit says that the content
            // follows here. 3 bytes give the head 7.
            u29(static_cast<std::uint32_t>(raw.size()) << 1 | 1);
            out_.raw({reinterpret_cast<const char*>(raw.data()), raw.size()});
        } else if (v.is_array()) {
            out_.i8(array);
            u29(static_cast<std::uint32_t>(v.size()) << 1 | 1);
            // An empty name ends the list of named members, which the decoder reads before the
            // entries. [1, 2] becomes 09 05 01 04 01 04 02.
            string("");
            for (const Value& item : v) value(item);
        } else if (v.is_object()) {
            members(v);
        } else {
            out_.i8(null);
        }
    }

  private:
    // Seven bits to a byte, the highest bit meaning that more follows; a fourth byte gives all its
    // eight bits, which makes 3 * 7 + 8 = 29. 300 is written as 82 2C.
    void u29(std::uint32_t n) {
        n &= 0x1FFFFFFF;
        if (n >= 1 << 21) {
            out_.i8(0x80 | n >> 22);
            out_.i8(0x80 | n >> 15);
            out_.i8(0x80 | n >> 8);
            out_.i8(n);
            return;
        }
        if (n >= 1 << 14) out_.i8(0x80 | n >> 14);
        if (n >= 1 << 7) out_.i8(0x80 | n >> 7);
        out_.i8(n & 0x7F);
    }

    void number(double n) {
        // Looks at the value and not at its kind: 5 and 5.0 are both written as whole.
        // Not-a-number fails the comparisons and goes out as a double.
        if (n >= leastWhole && n <= mostWhole && n == std::trunc(n)) {
            out_.i8(whole);
            u29(static_cast<std::uint32_t>(static_cast<std::int32_t>(n)));
        } else {
            out_.i8(real);
            out_.f64(n);
        }
    }

    void string(const std::string& s) {
        // Member names and text values share one table, numbered in order of first use. The empty
        // text never enters it, here as in the decoder; otherwise all later numbers would be off
        // by one.
        auto [at, fresh] = s.empty() ? std::pair(texts_.end(), true) : texts_.try_emplace(s, texts_.size());
        if (fresh) {
            u29(static_cast<std::uint32_t>(s.size()) << 1 | 1);
            out_.raw(s);
        } else {
            u29(at->second << 1);
        }
    }

    // A nameless class whose members are all dynamic; from the second object on it is named by its number, 0.
    void members(const Value& v) {
        out_.i8(object);
        if (traitsWritten_) {
            u29(1);
        } else {
            // 11 is binary 1011: object written here, class written here, not external, dynamic;
            // the bits above count no fixed members. {"a": 1} becomes 0A 0B 01 03 61 04 01 01.
            u29(11);
            string("");
            // Set before the members are written, because an object among them must already refer
            // to the class: the decoder has it in its table by then.
            traitsWritten_ = true;
        }
        for (const auto& item : v.items()) {
            if (item.key().empty()) continue;  // "" ends the list
            string(item.key());
            value(item.value());
        }
        string("");
    }

    ByteWriter out_{ByteOrder::big};
    std::map<std::string, std::uint32_t> texts_;
    bool traitsWritten_ = false;
};

// Fills values in place, so that later references can point at earlier parts of the result.
class Decoder {
  public:
    explicit Decoder(std::string_view from) : in_(from, ByteOrder::big) {}
    bool failed() const { return in_.failed(); }

    void value(Value& out, int depth = 1) {
        // Each value costs one unit, even null, and counts for the depth before anything of it is
        // read.
        if (!reach(depth) || !spend(1)) return;
        switch (in_.u8()) {
            case undefined:
            case null:
                // `out` is still the null it was made as.
                break;
            case no:
                out = false;
                break;
            case yes:
                out = true;
                break;
            case whole:
                // Moves bit 28 up to the sign and back down: 1FFFFFFF becomes FFFFFFF8, then -1.
                out = static_cast<std::int32_t>(u29() << 3) >> 3;
                break;
            case real:
                out = in_.f64();
                break;
            case text:
                out = string();
                break;
            case date:
                // `made` lives to the end of the if statement, so its destructor enters the value
                // as known only after it has been filled. The cases below rely on the same.
                if (Reference made{*this, out, depth}) out = in_.f64();
                break;
            case array:
                if (Reference made{*this, out, depth}) items(out, made.header, depth);
                break;
            case object:
                if (Reference made{*this, out, depth}) members(out, made.header, depth);
                break;
            case bytes:
                if (Reference made{*this, out, depth}) {
                    std::string_view raw = in_.raw(made.header);
                    if (spend(raw.size())) out = Value::binary({raw.begin(), raw.end()});
                }
                break;
            default:
                in_.fail();
        }
    }

  private:
    struct Known {
        const Value* value;  // none while it is still being read
        std::size_t cost;
        int levels;  // below it
    };
    struct Traits {
        bool dynamic = false;
        std::vector<std::string> members;
    };

    // Reads the head of a value that may be a reference to an earlier one, and then copies that. Else it is true, and
    // the new value is known to later references once it is complete.
    class Reference {
      public:
        Reference(Decoder& d, Value& out, int depth)
            : decoder_(d),
              out_(out),
              start_(d.spent_),
              depth_(depth),
              reachedBefore_(std::exchange(d.reached_, depth)) {
            std::uint32_t head = d.u29();
            header = head >> 1;
            fresh_ = head & 1;
            if (fresh_) {
                // The number is taken before the content is read, so an outer value comes before
                // those inside it. Until the destructor runs the entry has no value, and a value
                // that refers to itself fails.
                index_ = d.known_.size();
                d.known_.push_back({nullptr, 0, 0});
            } else if (header < d.known_.size() && d.known_[header].value && d.spend(d.known_[header].cost) &&
                       d.reach(depth + d.known_[header].levels)) {
                out = *d.known_[header].value;
            } else {
                d.in_.fail();
            }
        }
        ~Reference() {
            // The cost leaves out the one unit for the value itself, which a reference pays for
            // itself in value(). The levels count from the value down: one at depth 2 that reached
            // depth 4 has 2, so a reference to it at depth 31 would reach 33 and fail.
            if (fresh_) decoder_.known_[index_] = {&out_, decoder_.spent_ - start_, decoder_.reached_ - depth_};
            // Gives the enclosing value its own maximum back, raised by what was reached in here.
            decoder_.reached_ = std::max(decoder_.reached_, reachedBefore_);
        }
        explicit operator bool() const { return fresh_; }
        std::uint32_t header;

      private:
        Decoder& decoder_;
        Value& out_;
        std::size_t start_, index_ = 0;
        int depth_, reachedBefore_;
        bool fresh_;
    };

    // References could blow a short message up without end.
    bool spend(std::size_t cost) {
        spent_ += cost;
        if (spent_ > mostTypedBytes) in_.fail();
        return !in_.failed();
    }

    // What a reference brings along lies as deep as if it had been written there.
    bool reach(int depth) {
        reached_ = std::max(reached_, depth);
        if (depth > deepest) in_.fail();
        return !in_.failed();
    }

    std::uint32_t u29() {
        std::uint32_t n = 0;
        for (int i = 0; i < 3; ++i) {
            std::uint32_t byte = in_.u8();
            n = n << 7 | (byte & 0x7F);
            if (byte < 0x80) return n;
        }
        // The fourth byte has no mark for more; all its bits count.
        return n << 8 | in_.u8();
    }

    std::string string() {
        std::uint32_t head = u29();
        if (head & 1) {
            std::string s(in_.raw(head >> 1));
            // Must match Encoder::string(): only texts that aren't empty get a number.
            if (!s.empty()) texts_.push_back(s);
            return s;
        }
        if (head >> 1 >= texts_.size() || !spend(texts_[head >> 1].size())) {
            in_.fail();
            return "";
        }
        return texts_[head >> 1];
    }

    // Named members of arrays aren't in use: they are read and left out.
    void items(Value& out, std::uint32_t count, int depth) {
        for (std::string name = string(); !name.empty() && !in_.failed(); name = string()) {
            // Kept rather than dropped, since a later reference may name such a value or a part of
            // it. A deque doesn't move its elements when it grows.
            value(aside_.emplace_back(), depth + 1);
        }
        owed_ += count;  // of all arrays that are open: each needs a byte at least
        // Checked before the list is allocated. With 1000 bytes left a list may claim 900 entries,
        // but if its first entry is a list that claims 200, 899 + 200 are owed and decoding fails.
        // Checking each list alone would let nested ones claim the same bytes again and again.
        if (owed_ > in_.left()) return in_.fail();
        // Made at full size at once, so that the entries don't move while known_ points at them.
        out = Value::array_t(count);
        for (Value& item : out) {
            --owed_;
            value(item, depth + 1);
            if (in_.failed()) return;
        }
    }

    void members(Value& out, std::uint32_t header, int depth) {
        // The pointer stays good while the members add classes of their own, because traits_ is a
        // deque.
        const Traits* kind = traits(header);
        out = Value::object();
        if (!kind) return;
        for (std::size_t i = 0; i < kind->members.size() && !in_.failed(); ++i) put(out, kind->members[i], depth);
        if (!kind->dynamic) return;
        for (std::string name = string(); !name.empty() && !in_.failed(); name = string()) put(out, name, depth);
    }

    void put(Value& out, const std::string& name, int depth) {
        // Once its class is known, an object can bring in many fixed names again with few bytes of
        // input, so each member is charged for its name and a flat 16.
        if (!spend(name.size() + 16)) return;
        if (out.contains(name)) return in_.fail();  // a reference may point into the first one
        value(out[name], depth + 1);
    }

    // `header` without its lowest bit: inline, external, dynamic, number of fixed members.
    const Traits* traits(std::uint32_t header) {
        if (!(header & 1)) {
            if (header >> 1 < traits_.size()) return &traits_[header >> 1];
            in_.fail();
            return nullptr;
        }
        std::uint32_t count = header >> 3;
        // Each name needs at least one byte, so a larger count can't be true.
        if (header & 2 || count > in_.left()) {
            in_.fail();
            return nullptr;
        }
        Traits kind{(header & 4) != 0, {}};
        // Not used, but it has to be read: it may take a number in texts_.
        string();  // the name of the class
        for (std::uint32_t i = 0; i < count && !in_.failed(); ++i) kind.members.push_back(string());
        return &traits_.emplace_back(std::move(kind));
    }

    ByteReader in_;
    // Texts, values and classes are numbered separately, each from 0.
    std::vector<std::string> texts_;
    std::vector<Known> known_;
    std::deque<Traits> traits_;
    std::deque<Value> aside_;
    std::size_t spent_ = 0, owed_ = 0;
    int reached_ = 0;  // the deepest level inside the value that is being read
};

}  // namespace

std::string typedEncode(const Value& value) {
    Encoder encoder;
    encoder.value(value);
    return encoder.take();
}

std::optional<Value> typedDecode(std::string_view bytes) {
    Decoder decoder(bytes);
    Value value;
    // Reads one value; bytes behind it aren't looked at.
    decoder.value(value);
    if (decoder.failed()) return std::nullopt;
    return value;
}

std::string typedPack(const Value& value) {
    std::string packed = zlibPack(typedEncode(value));
    return typedEncode(Value::binary({packed.begin(), packed.end()}));
}

std::optional<Value> typedUnpack(std::string_view bytes, std::size_t most) {
    std::optional<Value> carrier = typedDecode(bytes);
    if (!carrier || !carrier->is_binary()) return std::nullopt;
    const auto& packed = carrier->get_binary();
    // `most` limits the unpacked bytes only. The decoder keeps its own limits on cost and depth,
    // for the carrier as well as for the content.
    auto unpacked = zlibUnpack({reinterpret_cast<const char*>(packed.data()), packed.size()}, most);
    return unpacked ? typedDecode(*unpacked) : std::nullopt;
}

}  // namespace solvane
