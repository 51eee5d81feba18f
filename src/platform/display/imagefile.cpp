// Picture files, by SDL_image.
#include <SDL.h>
#include <SDL_image.h>

#include <cstring>
#include <memory>

#include "platform/display/bitmap.h"

namespace solvane {

namespace {
constexpr int longestSide = 8192;

// The size that a PNG announces, checked before anything of it is made.
bool tooLarge(std::string_view bytes) {
    if (bytes.size() < 24 || bytes.substr(1, 3) != "PNG") return false;
    auto number = [&](int at) {
        unsigned value = 0;
        for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(bytes[at + i]);
        return value;
    };
    return number(16) > longestSide || number(20) > longestSide;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
}  // namespace

PixelBitmap PixelBitmap::decode(std::string_view bytes) {
    if (bytes.empty() || tooLarge(bytes)) return {};
    static const int ready =
        IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // by itself it would start in several threads at once
    (void)ready;
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    const bool png = IMG_isPNG(source) != 0;
    Surface read(png ? IMG_LoadPNG_RW(source) : IMG_isJPG(source) ? IMG_LoadJPG_RW(source) : nullptr, SDL_FreeSurface);
    SDL_RWclose(source);
    if (!read || read->w > longestSide || read->h > longestSide) return {};
    Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba) return {};
    PixelBitmap bitmap(rgba->w, rgba->h);
    for (int y = 0; y < rgba->h; ++y) {
        std::memcpy(bitmap.data() + static_cast<std::size_t>(y) * rgba->w * 4,
                    static_cast<const char*>(rgba->pixels) + static_cast<std::size_t>(y) * rgba->pitch, rgba->w * 4);
    }
    return bitmap;
}

bool PixelBitmap::savePng(const std::string& path) const {
    if (empty() || !data()) return false;
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(data()), width_, height_, 32,
                                                       width_ * 4, SDL_PIXELFORMAT_RGBA32),
                    SDL_FreeSurface);
    return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

}  // namespace solvane
