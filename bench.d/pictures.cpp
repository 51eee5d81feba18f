// Makes the pictures of the benchmarks in the current folder: an atlas of soft discs, a hilly terrain, ten digits.
#include "platform/client.h"
#include "platform/display/painttexture.h"
#include "platform/display/window.h"
#include "platform/text/textbox.h"
#include "scene.h"

using namespace solvane;

// Computes the atlas and the terrain pixel by pixel, and has the client's own text draw the
// digits. save() asks a function for colour and alpha at each place and writes four bytes a pixel,
// row by row. The digits alone go through a window, opened after the first two pictures are saved.
template <class Pixel>  // returns the colour with its alpha
static void save(const char* name, int width, int height, Pixel pixel) {
    PixelBitmap bitmap(width, height);
    std::uint8_t* to = bitmap.data();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const auto [colour, alpha] = pixel(x, y);
            for (int shift = 16; shift >= 0; shift -= 8) *to++ = static_cast<std::uint8_t>(colour >> shift);
            *to++ = static_cast<std::uint8_t>(std::clamp(alpha, 0, 255));
        }
    }
    bitmap.savePng(name);
}

int main() {
    using bench::cell, bench::cellsAcross;
    save("atlas.png", cell * cellsAcross, cell * cellsAcross, [](int x, int y) {
        const auto number = static_cast<unsigned>(y / cell * cellsAcross + x / cell);
        const double fromMiddle = std::hypot(x % cell - cell / 2 + 0.5, y % cell - cell / 2 + 0.5);
        // Alpha is 0 from 30 pixels outwards and full from about 6.4 pixels further in; clamping
        // leaves a soft edge between.
        return std::pair(0x38FA80u + number * 0x030000u - number * 0x0300u, static_cast<int>((30 - fromMiddle) * 40));
    });
    save("terrain.png", bench::terrainWidth, bench::terrainHeight, [](int x, int y) {
        const double hill = 300 + 120 * std::sin(x / 170.0) + 50 * std::sin(x / 47.0);
        // Adds at most 31 to red and to green, so neither spills into its neighbour.
        return std::pair(0x785028u + static_cast<unsigned>((x ^ y) % 32) * 0x10100u, y > hill ? 255 : 0);
    });

    Client client;
    Client::Scope scope(client);
    if (!Window::open({})) return 1;
    // 16 pixels a digit, so that each takes a tenth of the width.
    TextBox digits(10 * 16, 30, "0123456789", 24);
    digits.setFont("DejaVu Sans");
    PaintTexture strip(10 * 16, 30);
    strip.draw(digits);
    strip.read().savePng("digits.png");
}
