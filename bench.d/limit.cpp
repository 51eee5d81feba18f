// The same scenes by hand: one buffer, one draw call, nothing that a game would need. What a machine can do at best.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <SDL_image.h>
#include <malloc.h>

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <thread>

#include "scene.h"

namespace {

// Draws the scenes straight with OpenGL ES and SDL. For each frame a scene function appends quads
// to Screen::corners, four corners each, and show() uploads them, draws them in one call and
// empties the list. open() must come first: it leaves program, buffers and blending bound for the
// whole run. picture() then binds the one texture that all quads read, and the terrain writes its
// craters into that same texture. main() chooses the scene and repeats drawing and showing until
// the stopwatch ends it.
struct Corner {
    float x, y;
    // Small integers keep a corner at 16 bytes: 8 for the place, 4 for the texel and 4 for the
    // colour.
    std::uint16_t u, v;
    std::uint8_t colour[4];
};

struct Screen {
    SDL_Window* window = nullptr;
    bool offscreen = false;
    std::vector<Corner> corners;

    bool open();
    void show();
    void corner(float x, float y, float u, float v, std::uint8_t alpha) {
        // u and v must lie between 0 and 1: 1 becomes 65535 and 0.5 becomes 32767. The attributes
        // are normalised, so the shader gets fractions back.
        corners.push_back({x,
                           y,
                           static_cast<std::uint16_t>(u * 65535),
                           static_cast<std::uint16_t>(v * 65535),
                           {255, 255, 255, alpha}});
    }
    // An upright piece of the picture.
    void box(float x, float y, float width, float height, float left, float right) {
        // Clockwise from the top left, the order that the indices made in open() count on.
        corner(x, y, left, 0, 255);
        corner(x + width, y, right, 0, 255);
        corner(x + width, y + height, right, 1, 255);
        corner(x, y + height, left, 1, 255);
    }
    // A cell of the atlas about its middle; (a, b) is where a point to its right comes to lie.
    void cell(float x, float y, float a, float b, float alpha, int number) {
        constexpr float half = bench::cell / 2, share = 1.f / bench::cellsAcross;
        const float left = static_cast<float>(number % bench::cellsAcross) * share, right = left + share;
        const float top = static_cast<float>(number / bench::cellsAcross) * share, bottom = top + share;
        const auto shade = static_cast<std::uint8_t>(alpha * 255);
        // a and b are the cosine and sine times the scale, so sums alone give the corners.
        // Unturned, with b = 0, the top left lies at (x - half, y - half); after a quarter turn,
        // with a = 0 and b = half, it lies at (x + half, y - half).
        a *= half, b *= half;
        corner(x - a + b, y - b - a, left, top, shade);
        corner(x + a + b, y + b - a, right, top, shade);
        corner(x + a - b, y + b + a, right, bottom, shade);
        corner(x - a - b, y - b + a, left, bottom, shade);
    }
};

bool Screen::open() {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    window = SDL_CreateWindow("limit", 0, 0, bench::windowWidth, bench::windowHeight, SDL_WINDOW_OPENGL);
    if (!window || !SDL_GL_CreateContext(window)) {
        std::fprintf(stderr, "%s\n", SDL_GetError());
        return false;
    }
    // Acts on the current context, so it follows the context's creation. With 0 a swap doesn't
    // wait for the display.
    SDL_GL_SetSwapInterval(0);
    offscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";

    const GLuint program = glCreateProgram();
    auto attach = [program](GLenum kind, const char* source) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    };
    attach(GL_VERTEX_SHADER, R"(
        attribute vec2 place, texel; attribute vec4 colour; uniform vec2 size; varying vec2 at; varying vec4 shade;
        void main() { at = texel; shade = colour; gl_Position = vec4(place * size + vec2(-1., 1.), 0., 1.); })");
    attach(GL_FRAGMENT_SHADER, R"(
        precision mediump float; varying vec2 at; varying vec4 shade; uniform sampler2D picture;
        void main() { gl_FragColor = texture2D(picture, at) * shade; })");
    const char* names[] = {"place", "texel", "colour"};
    // Locations take effect at linking, so they are bound before it; 0, 1 and 2 are the numbers
    // used for the attribute pointers below.
    for (int i = 0; i < 3; ++i) glBindAttribLocation(program, i, names[i]);
    glLinkProgram(program);
    glUseProgram(program);
    // Turns pixels into clip space together with the shader's shift by (-1, 1): x = 0 gives -1 and
    // x = windowWidth gives 1. The height is negative because y grows downwards here and upwards
    // in GL. The program must be in use already.
    glUniform2f(glGetUniformLocation(program, "size"), 2.f / bench::windowWidth, -2.f / bench::windowHeight);

    GLuint buffers[2];
    glGenBuffers(2, buffers);
    std::vector<std::uint16_t> indices;
    // 16383 quads use corners up to 65531, which 16 bits can hold. A frame must not have more
    // quads than that, for there are no indices beyond them.
    for (int quad = 0; quad < 16383; ++quad) {
        // Two triangles that share a diagonal: quad 2 gives 8, 9, 10 and 10, 11, 8.
        for (int i : {0, 1, 2, 2, 3, 0}) indices.push_back(static_cast<std::uint16_t>(quad * 4 + i));
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    // The attribute pointers below refer to whichever array buffer is bound when they are set. It
    // stays bound, so show() can refill it.
    glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
    // With a buffer bound, GL takes the pointer for a distance in bytes from its start.
    auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Corner), offset(offsetof(Corner, x)));
    glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, true, sizeof(Corner), offset(offsetof(Corner, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Corner), offset(offsetof(Corner, colour)));
    for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    // Takes one byte of the colour: the red of 0x336699 is 51 and becomes 0.2.
    auto part = [](int shift) { return static_cast<float>(bench::background >> shift & 255) / 255; };
    glClearColor(part(16), part(8), part(0), 1);
    return true;
}

void Screen::show() {
    glClear(GL_COLOR_BUFFER_BIT);
    // Fresh storage for each frame, so the driver needn't wait until the last frame's corners have
    // been drawn.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)), corners.data(),
                 GL_STREAM_DRAW);
    // Six indices for four corners: 1000 quads are 4000 corners and 6000 indices. The null is the
    // start of the bound index buffer.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(corners.size() / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
    // The capacity stays, so later frames of the same size don't allocate.
    corners.clear();
    if (offscreen) glFinish();  // nobody else waits for the picture there
    SDL_GL_SwapWindow(window);
}

// Uploads a picture and keeps its pixels.
SDL_Surface* picture(const char* name) {
    SDL_Surface* read = IMG_Load(name);
    // Ends the process instead of returning null, so callers use the result unchecked.
    if (!read) {
        std::fprintf(stderr, "%s\n", SDL_GetError());
        std::exit(1);
    }
    // RGBA32 means the bytes lie in the order red, green, blue, alpha, as the upload below expects
    // them.
    SDL_Surface* pixels = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(read);
    GLuint texture;
    glGenTextures(1, &texture);
    // Stays bound to unit 0, from which the shader's sampler reads by default.
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, pixels->w, pixels->h, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels->pixels);
    // The default filter wants mipmaps, and none are made here; with it the texture would be
    // incomplete and read as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // In ES 2 a texture whose sides aren't powers of two is complete only with clamped edges.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return pixels;
}

void sprites(Screen& screen, int f) {
    for (int i = 0; i < bench::sprites; ++i) {
        const bench::Pose s = bench::sprite(f, i);
        screen.cell(s.x, s.y, std::cos(s.turn), std::sin(s.turn), s.alpha, s.cell);
    }
}

// The children rest in their groups: their sines are taken once.
struct Child {
    float x, y, a, b, alpha;
    int cell;
};

void tree(Screen& screen, int f, const std::vector<Child>& children) {
    // Runs on through both loops without going back, so the children must lie group after group.
    const Child* c = children.data();
    for (int g = 0; g < bench::groups; ++g) {
        const bench::Pose pose = bench::group(f, g);
        const float a = std::cos(pose.turn) * pose.scale, b = std::sin(pose.turn) * pose.scale;
        for (int i = 0; i < bench::childrenOfGroup; ++i, ++c) {
            // The group turns and scales the child's place, then shifts it. Multiplying the two
            // pairs like complex numbers adds the turns and multiplies the scales: 30 degrees at
            // scale 2 and 15 degrees at scale 0.5 make 45 degrees at scale 1.
            screen.cell(pose.x + a * c->x - b * c->y, pose.y + b * c->x + a * c->y, a * c->a - b * c->b,
                        b * c->a + a * c->b, pose.alpha * c->alpha, c->cell);
        }
    }
}

void numbers(Screen& screen, int f, float digitWidth, float digitHeight) {
    for (int label = 0; label < bench::labels; ++label) {
        char digits[8];
        std::snprintf(digits, sizeof digits, "%06d", bench::number(f, label));
        auto x = static_cast<float>(bench::labelX(label));
        const auto y = static_cast<float>(bench::labelY(label));
        for (const char* digit = digits; *digit; ++digit, x += digitWidth) {
            // The picture holds the ten digits side by side in equal widths: a 7 reaches from 0.7
            // to 0.8.
            const float left = static_cast<float>(*digit - '0') / 10;
            screen.box(x, y, digitWidth, digitHeight, left, left + 0.1f);
        }
    }
}

// Works on the surface's own pixels, which must outlive it. The alphas are held a second time, one
// byte a pixel, to answer what is solid.
class Terrain {
  public:
    explicit Terrain(SDL_Surface* pixels)
        : colours_(static_cast<std::uint32_t*>(pixels->pixels)), width_(pixels->w), height_(pixels->h) {
        // Read as a little-endian number the alpha is the top byte: 0xFF285078 is an opaque brown.
        for (int i = 0; i < width_ * height_; ++i) alphas_.push_back(static_cast<std::uint8_t>(colours_[i] >> 24));
    }
    void frame(Screen& screen, int f) {
        times.frame(
            f, [this](int x, int y) { cut(x, y); },
            // What every game must heed: maps differ in size, shells leave them, and edges are soft. A trace of ground
            // stops a shell, but carries nobody, so yes or no a pixel wouldn't do.
            [this](int x, int y) {
                return x >= 0 && y >= 0 && x < width_ && y < height_ &&
                       alphas_[static_cast<std::size_t>(y) * width_ + x] > 1;
            });
        screen.box(static_cast<float>(bench::terrainX(f)), bench::terrainY, bench::terrainWidth, bench::terrainHeight,
                   0, 1);
    }
    bench::TerrainTimes times;

  private:
    void cut(int x, int y) {
        constexpr int radius = bench::craterRadius;
        // Clips the crater to the terrain. With a radius of 40 and x = 10, left is 0 and not -30,
        // and right is 51, one past the last column.
        const int left = std::max(0, x - radius), right = std::min(bench::terrainWidth, x + radius + 1);
        const int top = std::max(0, y - radius), bottom = std::min(bench::terrainHeight, y + radius + 1);
        // ES 2 can't skip the rest of a row while uploading, so the rows are packed closely here
        // first.
        patch_.clear();
        for (int row = top; row < bottom; ++row) {
            // Half the disc's width in this row: with a radius of 40 and 24 rows from the middle
            // it is 32.
            const auto half = static_cast<int>(std::sqrt(static_cast<float>(radius * radius - (row - y) * (row - y))));
            const int from = std::max(left, x - half), to = std::min(right, x + half + 1);
            const std::size_t line = static_cast<std::size_t>(row) * bench::terrainWidth;
            // Near an edge the disc's part of a row can lie wholly outside; the difference would
            // then be negative and memset would take it for a huge length.
            if (from < to) {
                std::memset(&alphas_[line + from], 0, to - from);
                std::memset(&colours_[line + from], 0, (to - from) * sizeof *colours_);
            }
            // The whole row of the square goes along, untouched pixels too, since the upload is a
            // rectangle.
            patch_.insert(patch_.end(), &colours_[line + left], &colours_[line + right]);
        }
        glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, right - left, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE,
                        patch_.data());
    }

    std::uint32_t* colours_;
    int width_, height_;
    std::vector<std::uint8_t> alphas_;
    std::vector<std::uint32_t> patch_;
};

}  // namespace

int main(int, char**) {
    // Freed memory up to 256 MiB stays with the process, and blocks under 2 MiB come from the
    // heap, so buffers that come and go needn't be fetched from the system again.
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 2 << 20);
    Screen screen;
    if (!screen.open()) return 1;
    bench::Stopwatch watch;
    SDL_Event event;
    auto run = [&](auto draw, const bench::TerrainTimes* times = nullptr) {
        int f = 0;
        do {
            // Events are taken and dropped, which keeps the queue from filling up.
            while (SDL_PollEvent(&event)) {
            }
            draw(f++);
            screen.show();
        } while (watch.shown(times));
    };
    if (bench::scene == 'a') {
        picture("atlas.png");
        run([&](int f) { sprites(screen, f); });
    } else if (bench::scene == 'b') {
        picture("atlas.png");
        std::vector<Child> children;
        for (int i = 0; i < bench::groups * bench::childrenOfGroup; ++i) {
            // Group after group, as tree() walks through them: with 20 children to a group, number
            // 23 would be child 3 of group 1.
            const bench::Pose c = bench::child(i / bench::childrenOfGroup, i % bench::childrenOfGroup);
            children.push_back({c.x, c.y, std::cos(c.turn) * c.scale, std::sin(c.turn) * c.scale, c.alpha, c.cell});
        }
        run([&](int f) { tree(screen, f, children); });
    } else if (bench::scene == 'c') {
        const SDL_Surface* digits = picture("digits.png");
        run([&](int f) { numbers(screen, f, static_cast<float>(digits->w) / 10, static_cast<float>(digits->h)); });
    } else {
        Terrain terrain(picture("terrain.png"));
        run([&](int f) { terrain.frame(screen, f); }, &terrain.times);
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(60));  // whoever started us reads our memory
}
