// Picture files, by libdeflate, libpng and SDL_image.
#include <SDL.h>
#include <SDL_image.h>
#include <libdeflate.h>
#include <png.h>

#include <cstring>
#include <memory>

#include "platform/display/bitmap.h"

namespace solvane {

namespace {
constexpr int longestSide = 8192;

unsigned numberIn(std::string_view bytes, std::size_t at, std::size_t size) {
    unsigned value = 0;
    for (char byte : bytes.substr(std::min(at, bytes.size()), size)) value = value << 8 | std::uint8_t(byte);
    return value;
}

// The size that a file announces, checked before anything of it is made.
bool tooLarge(std::string_view bytes) {
    auto number = [&](std::size_t at, std::size_t size) { return numberIn(bytes, at, size); };
    if (bytes.starts_with("\x89PNG")) return number(16, 4) > longestSide || number(20, 4) > longestSide;
    if (!bytes.starts_with("\xFF\xD8")) return false;
    // A JPEG is a row of segments: FF, kind, length. The first of the kinds C0 … CF, less three, holds the size.
    for (std::size_t at = 2; at < bytes.size();) {
        const unsigned kind = number(at + 1, 1);
        const bool segment = number(at, 1) == 0xFF && kind > 1 && kind != 0xFF && (kind < 0xD0 || kind > 0xD9);
        if (segment && kind >> 4 == 0xC && kind != 0xC4 && kind != 0xC8 && kind != 0xCC) {
            return number(at + 5, 2) > longestSide || number(at + 7, 2) > longestSide;
        }
        at += segment ? 2 + number(at + 2, 2) : 1;
    }
    return false;
}

// A PNG as the packer writes it: 8-bit RGBA, all of it in one chunk, no pixel told by its neighbours. Then unpacking is
// all there is to do, and libdeflate needs a tenth of zlib's time where colours go on for long. Empty for any other.
PixelBitmap decodePlainPng(std::string_view bytes) {
    constexpr std::size_t head = 8 + 25, least = 2 * 12;  // signature and IHDR; IDAT and IEND when they are empty
    constexpr std::string_view kind("\x08\x06\0\0\0", 5);
    const std::size_t length = numberIn(bytes, head, 4);
    if (bytes.size() < head + least || length > bytes.size() - head - least) return {};
    const std::string_view body = bytes.substr(head + 8, length), after = bytes.substr(head + 12 + length);
    if (bytes.substr(24, 5) != kind || bytes.substr(head + 4, 4) != "IDAT" || after.substr(4, 4) != "IEND") return {};
    const int width = static_cast<int>(numberIn(bytes, 16, 4)), height = static_cast<int>(numberIn(bytes, 20, 4));
    if (width == 0 || height == 0) return {};

    const std::size_t row = std::size_t(4) * width;
    PixelMemory pixels((row + 1) * height);
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (!unpacker ||
        libdeflate_zlib_decompress(unpacker.get(), body.data(), body.size(), pixels.data(), pixels.size(), nullptr))
        return {};
    std::uint8_t* to = pixels.data();
    for (const std::uint8_t* from = to; to < pixels.data() + row * height; from += row + 1, to += row) {
        if (*from != 0) return {};  // a filter
        std::memmove(to, from + 1, row);
    }
    return {width, height, std::move(pixels)};
}

// Straight into the bitmap: a surface of SDL in between would take the memory of a large picture once more.
PixelBitmap decodePng(std::string_view bytes) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return {};
    file.format = PNG_FORMAT_RGBA;
    PixelBitmap bitmap(static_cast<int>(file.width), static_cast<int>(file.height));
    if (!png_image_finish_read(&file, nullptr, bitmap.data(), 0, nullptr)) return {};
    return bitmap;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

PixelBitmap decodeJpeg(std::string_view bytes) {
    static const int ready = IMG_Init(IMG_INIT_JPG);  // by itself it would start in several threads at once
    (void)ready;
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    Surface read(IMG_LoadJPG_RW(source), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!read) return {};
    const Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba) return {};
    PixelBitmap bitmap(rgba->w, rgba->h);
    for (int y = 0; y < rgba->h; ++y) {
        std::memcpy(bitmap.data() + static_cast<std::size_t>(y) * rgba->w * 4,
                    static_cast<const char*>(rgba->pixels) + static_cast<std::size_t>(y) * rgba->pitch, rgba->w * 4);
    }
    return bitmap;
}
}  // namespace

PixelBitmap PixelBitmap::decode(std::string_view bytes) {
    if (tooLarge(bytes)) return {};
    if (bytes.starts_with("\x89PNG")) {
        PixelBitmap plain = decodePlainPng(bytes);
        return plain.empty() ? decodePng(bytes) : std::move(plain);
    }
    return bytes.starts_with("\xFF\xD8") ? decodeJpeg(bytes) : PixelBitmap();
}

bool PixelBitmap::savePng(const std::string& path) const {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.width = static_cast<png_uint_32>(width_);
    file.height = static_cast<png_uint_32>(height_);
    file.format = PNG_FORMAT_RGBA;
    file.flags = PNG_IMAGE_FLAG_FAST;  // a third of the time, and hardly larger
    return !empty() && png_image_write_to_file(&file, path.c_str(), 0, data(), 0, nullptr);
}

}  // namespace solvane
