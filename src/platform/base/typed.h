// Typed objects of the wire, and zlib.
//
// Records of a fight travel as a Value in a compact binary encoding (big-endian inside), compressed. Everything that a
// peer sends is limited: size, depth, references.
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/value.h"

namespace solvane {

constexpr std::size_t mostTypedBytes = 1 << 20;

// zlib streams (with their header).
std::string zlibPack(std::string_view bytes);
// None when damaged, cut off or larger than `most` bytes.
std::optional<std::string> zlibUnpack(std::string_view stream, std::size_t most);

// One value. Whole numbers and doubles both become numbers, dates the number of their milliseconds, byte arrays the
// binary kind; null and undefined are null.
std::string typedEncode(const Value& value);
std::optional<Value> typedDecode(std::string_view bytes);

// The form in which records travel: a byte array that holds the compressed encoding of the value.
std::string typedPack(const Value& value);
std::optional<Value> typedUnpack(std::string_view bytes, std::size_t most = mostTypedBytes);

}  // namespace solvane
