/*
 * Draws batches of textured quads with OpenGL ES 2 and keeps pictures alive when the system takes
 * the context away. The renderer remembers the program, blend mode, clip, target and bound page it
 * has set and skips repeated calls, so this state must be changed through its own methods or put
 * back afterwards. Pages share a counted context record with the renderer; it lists them and tells
 * them whether OpenGL may still be called. A page without a texture holds a source of pixels
 * instead and fills itself when it is next bound. Around a possible loss the calls are leave(),
 * checkContext() and comeBack().
 */
#include "platform/display/gles.h"

#include <GLES2/gl2.h>

#include <cstddef>
#include <cstring>
#include <set>
#include <string>

#include "platform/base/log.h"
#include "platform/base/memory.h"

namespace solvane {

namespace {

// The last two bytes of `look` form a 16-bit number with three signed five-bit steps for red,
// green and blue, where 16 … 31 mean −16 … −1 and one step is 8/255. Bytes 227 and 3 give 227 + 3
// · 256 = 995, which splits into 3, 31 and 0: red +24/255, green −8/255, blue unchanged.
const char* vertexShader = R"(
    attribute vec2 at, uv;
    attribute vec4 tint, look;
    uniform vec4 target;   // pixels → the clip space: scale, then offset
    uniform vec2 page;     // units → 0 … 1
    varying vec2 texel;
    varying vec4 colour;
    varying vec2 how;      // grey, solid
    varying vec3 shift;
    void main() {
        texel = uv * page;
        colour = tint;
        how = look.xy;
        vec3 bits = mod(floor(dot(floor(look.zw * 255. + .5), vec2(1., 256.)) / vec3(1., 32., 1024.)), 32.);
        shift = (bits - 32. * step(16., bits)) * 8. / 255.;
        gl_Position = vec4(at * target.xy + target.zw, 0., 1.);
    })";

// Precedes both fragment shaders. High precision is optional there in OpenGL ES 2, hence the
// question.
const char* fragmentHead = R"(
    #ifdef GL_FRAGMENT_PRECISION_HIGH
    precision highp float;
    #else
    precision mediump float;
    #endif
    varying vec2 texel;
    varying vec4 colour;
    varying vec2 how;
    varying vec3 shift;
    uniform sampler2D pixels;
    )";
// Gives the same as the full shader when `look` is all zero and no colour part exceeds its alpha,
// with less work for each pixel.
const char* plainShader = "void main() { gl_FragColor = texture2D(pixels, texel) * colour; }";
// Without its colour a picture keeps the middle between strongest and weakest part: vivid colours come out alike, so
// all buttons that can't be pressed have nearly the same grey.
const char* fullShader = R"(
    void main() {
        vec4 c = mix(texture2D(pixels, texel), vec4(1.), how.y) * colour;
        c.rgb = clamp(c.rgb + shift * c.a, 0., c.a);
        float grey = (max(c.r, max(c.g, c.b)) + min(c.r, min(c.g, c.b))) / 2.;
        gl_FragColor = vec4(mix(c.rgb, vec3(grey), how.x), c.a);
    })";

struct Factors {
    GLenum source, destination;
};
// Colours come with their alpha multiplied in, so the source factor of normal blending is one.
// White at half alpha (0.5 everywhere) over opaque red gives 0.5 + 1 · 0.5 = 1 for red and 0.5 for
// green and blue.
Factors factors(Blend blend) {
    switch (blend) {
        case Blend::none:
            return {GL_ONE, GL_ZERO};
        case Blend::erase:
            return {GL_ZERO, GL_ONE_MINUS_SRC_ALPHA};
        case Blend::addex:
            return {GL_DST_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
        case Blend::screen:
            return {GL_ONE, GL_ONE_MINUS_SRC_COLOR};
        case Blend::add:
            return {GL_ONE, GL_ONE};
        case Blend::mask:
            return {GL_ZERO, GL_SRC_ALPHA};
        case Blend::inherit:
        case Blend::normal:
            break;
    }
    return {GL_ONE, GL_ONE_MINUS_SRC_ALPHA};
}

class GlesRenderer final : public Renderer {
    struct Page;
    // The context as its pages see it. They may outlive it.
    struct Context : RefCounted {
        std::function<void()> makeCurrent;
        // Plain pointers: a page enters itself when it is made and leaves in its destructor.
        std::set<Page*> pages;
        const TexturePage* bound = nullptr;
        // False once the renderer is gone; pages that live on then make no more OpenGL calls.
        bool alive = true;
        bool mayBeLost = false;  // between leave() and comeBack()
    };

    struct Page final : TexturePage {
        Page(Ref<Context> context, int width, int height, const void* pixels, GLenum format = GL_RGBA,
             GLint filter = GL_LINEAR)
            : context_(std::move(context)), format_(format), filter_(filter) {
            width_ = width;
            height_ = height;
            context_->pages.insert(this);
            fill(pixels);
        }
        ~Page() override {
            // Works without the renderer too, since the page holds its own reference to the
            // context record.
            context_->pages.erase(this);
            release();
        }
        void fill(const void* pixels) {
            const LargePieces pieces;  // a software renderer takes the picture's memory from the heap
            // Has to come before bind(), which would otherwise ask the source again and end up
            // here once more.
            missed = nullptr;
            glGenTextures(1, &handle_);
            bind();
            for (GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
                // OpenGL ES 2 by itself samples textures whose sides aren't powers of two only
                // when they are clamped.
                glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
            }
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter_);  // first: it says whether halves will come
            glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format_), width_, height_, 0, format_, GL_UNSIGNED_BYTE,
                         pixels);
            // Pages filled after leave() has gone through the list must look after their own copy.
            if (context_->mayBeLost) keep();
        }
        void fill(const PixelBitmap& bitmap) {
            // A source may have failed or give another size. The replacement has the page's size,
            // so this repeats only once.
            if (bitmap.width() != width_ || bitmap.height() != height_) return fill(PixelBitmap(width_, height_));
            fill(bitmap.data());
            // With this filter a texture lacking its smaller levels is incomplete and can't be
            // sampled properly, so the bitmap must bring them along.
            if (filter_ != GL_LINEAR) fillHalves(bitmap.halves());
        }
        void fillHalves(std::span<const PixelBitmap> halves) {
            for (int level = 1; const PixelBitmap& half : halves) {
                glTexImage2D(GL_TEXTURE_2D, level++, GL_RGBA, half.width(), half.height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                             half.data());
            }
        }
        void release() {
            if (!context_->alive) return;
            context_->makeCurrent();
            // Otherwise this page when refilled, or a new one at the same address, would pass for
            // bound and bind() would do nothing.
            if (context_->bound == this) context_->bound = nullptr;
            if (frameBuffer_) glDeleteFramebuffers(1, &frameBuffer_);
            glDeleteTextures(1, &handle_);
            handle_ = frameBuffer_ = 0;
        }
        void bind() {
            if (context_->bound == this) return;
            // The vacant page gets its texture here, at first use; fill() calls bind() again, then
            // with a handle and without a source.
            if (missed) return fill(missed());
            glBindTexture(GL_TEXTURE_2D, handle_);
            context_->bound = this;
        }
        void write(const PixelBitmap& piece, int x, int y) override;
        void bindFrameBuffer() {
            if (frameBuffer_) return glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
            bind();  // it may be vacant
            glGenFramebuffers(1, &frameBuffer_);
            glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle_, 0);
        }

        // It was written or drawn onto.
        void changed() {
            // The file no longer shows what the page holds, so it mustn't be used to restore it.
            again = nullptr;
            if (context_->mayBeLost) keep();
        }
        void keep() {
            // A vacant page has its source already. White pages aren't copied; after a loss they
            // start from a fresh bitmap.
            if (handle_ == 0 || format_ != GL_RGBA) return;
            keepFile();
            // Reading back is the dearer way, taken only when there is no file to decode. The
            // bitmap is moved out, so this source serves for one call.
            if (!kept) kept = [bitmap = std::make_shared<PixelBitmap>(read())] { return std::move(*bitmap); };
        }
        void keepFile() {
            // Replaces whatever was kept before, so that keep() after a change doesn't hold on to
            // old pixels.
            std::string file = again ? again() : "";
            kept = file.empty() ? nullptr : decoderOf(std::move(file));
        }
        void lose() {
            // It was vacant before the loss, and its source is still good.
            if (missed) return;
            // Only forgotten, not deleted: the names belonged to the lost context, and in the new
            // one they may stand for something else.
            handle_ = frameBuffer_ = 0;
            if (!kept) keepFile();  // it wasn't told that the app leaves
            // With nothing to restore from, an empty bitmap is the source, which fill() replaces
            // by one of the page's size.
            missed = kept ? std::exchange(kept, nullptr) : [] { return PixelBitmap(); };
        }

        PixelSource missed;  // while it is vacant
        PixelSource kept;    // in case that the context is lost

      private:
        PixelBitmap read() const;

        GLuint frameBuffer_ = 0;  // once it has been drawn onto
        Ref<Context> context_;
        GLenum format_;  // GL_LUMINANCE_ALPHA: one byte for all colours
        GLint filter_;
    };

    struct Program {
        GLuint id = 0;
        GLint target = 0, page = 0;
        int targetNumber = -1;  // for which `target` was set
    };

  public:
    explicit GlesRenderer(std::function<void()> makeCurrent) {
        context_->makeCurrent = std::move(makeCurrent);
        context_->makeCurrent();
        begin();
    }

    // In a new context.
    void begin() {
        const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        software_ = name && std::strstr(name, "llvmpipe");
        plain_ = link(plainShader);
        full_ = link(fullShader);
        glReleaseShaderCompiler();  // there are no others
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &longestSide_);
        // Texture coordinates are 16-bit numbers in units, so the far edge of a page, its side
        // times the units per pixel, must not exceed 65535.
        longestSide_ = std::min(longestSide_, 65535 / Texture::Units::perPixel);

        std::vector<GLushort> indices;
        for (int corner = 0; corner < mostQuads * 4; corner += 4) {
            // Two triangles for each quad, sharing the corners 0 and 2. The second quad gets 4, 5,
            // 6, 4, 6, 7. This buffer never changes; draw() picks ranges from it.
            for (int i : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<GLushort>(corner + i));
        }
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(GLushort)),
                     indices.data(), GL_STATIC_DRAW);
        // Stays bound for good: the attributes below refer to it, and draw() puts its corners into
        // whatever buffer is bound here.
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[1]);
        auto attribute = [](int index, int parts, GLenum type, bool fraction, std::size_t offset) {
            glVertexAttribPointer(index, parts, type, fraction, sizeof(Vertex), reinterpret_cast<const void*>(offset));
            glEnableVertexAttribArray(index);
        };
        // The numbers 0 … 3 follow the order in which link() binds the names.
        attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, x));
        attribute(1, 2, GL_UNSIGNED_SHORT, false, offsetof(Vertex, u));
        attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, colour));
        attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, look));
        glEnable(GL_BLEND);
        glEnable(GL_SCISSOR_TEST);
        // Three such pixels take 6 bytes; the default alignment of 4 would expect each row to
        // start after 8.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 2);  // rows of a white page
        warmUp();
    }

    ~GlesRenderer() override {
        context_->makeCurrent();
        glDeleteBuffers(2, buffers_);
        glDeleteProgram(plain_.id);
        glDeleteProgram(full_.id);
        // After this the pages still around skip their clean-up, as their textures can't be
        // reached any more.
        context_->alive = false;
    }

    Ref<TexturePage> makePage(const PixelBitmap& bitmap, std::span<const PixelBitmap> halves) override {
        // Callers must be ready for null: no pixels, no extent, or a side that is too long.
        if (!bitmap.data() || !takes(bitmap.width(), bitmap.height())) return nullptr;
        context_->makeCurrent();
        auto page = make<Page>(context_, bitmap.width(), bitmap.height(), bitmap.data(), GL_RGBA,
                               halves.empty() ? GL_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
        page->fillHalves(halves);
        return page;
    }

    Ref<TexturePage> makeCanvas(int width, int height) override {
        if (!takes(width, height)) return nullptr;
        context_->makeCurrent();
        auto page = make<Page>(context_, width, height, nullptr);
        // Holds the previous target while another one is set, since `target_` may have been its
        // last reference.
        const Ref<TexturePage> target = target_;
        setTarget(page.get());
        clear(0, 0);
        setTarget(target.get());
        return page;
    }

    Ref<TexturePage> makeWhitePage(int width, int height) override {
        if (!takes(width, height)) return nullptr;
        context_->makeCurrent();
        // Two bytes for each pixel, all zero: transparent until something is written.
        const std::vector<std::uint8_t> clear(std::size_t(2) * width * height);
        return make<Page>(context_, width, height, clear.data(), GL_LUMINANCE_ALPHA);
    }

    void vacate(TexturePage& page, PixelSource pixels) override {
        static_cast<Page&>(page).release();
        static_cast<Page&>(page).missed = std::move(pixels);
    }
    void refill(TexturePage& page, const PixelBitmap& pixels) override {
        if (!vacant(page)) return;
        context_->makeCurrent();
        // Also drops the source that the page was waiting with, so it won't be asked.
        static_cast<Page&>(page).fill(pixels);
    }
    bool vacant(const TexturePage& page) const override { return page.handle() == 0; }

    void leave() override {
        // Set first, because checkContext() does nothing without it. Pages changed from now on
        // renew their copies themselves.
        context_->mayBeLost = true;
        checkContext();
        for (Page* page : context_->pages) page->keep();
    }
    void checkContext() override {
        if (!context_->mayBeLost) return;
        context_->makeCurrent();
        // A new context doesn't know the old program's name, which tells that everything in the
        // old one is gone.
        if (glIsProgram(plain_.id) || !glGetString(GL_VERSION)) return;  // without any context the app is about to end
        // Pages must let go of their old names before begin() makes new ones in the same number
        // range.
        for (Page* page : context_->pages) page->lose();
        context_->bound = nullptr;
        target_ = nullptr;
        // Fits no target with an extent, so the next setTarget() binds and counts anew even if the
        // window has kept its size.
        width_ = 0;
        program_ = 0;
        blend_ = Blend::inherit;
        begin();
        // Comes last, so that listeners find a renderer that works again.
        lost.dispatch();
    }
    void comeBack() override {
        context_->mayBeLost = true;  // also when nobody has said so
        checkContext();
        context_->mayBeLost = false;
        // The copies have served their purpose and would only take memory. Lost pages have moved
        // theirs to `missed` by now.
        for (Page* page : context_->pages) page->kept = nullptr;
    }

    void setTarget(TexturePage* canvas) override {
        context_->makeCurrent();
        const int width = canvas ? canvas->width() : windowWidth, height = canvas ? canvas->height() : windowHeight;
        if (target_ == canvas && width == width_ && height == height_) return;  // drivers take their time for this
        // The software renderer keeps what overlapping passes have shown, deleted pages too, until as many overlap
        // again.
        if (software_) glFinish();
        // Drawing onto a canvas is noted when it stops being the target, while its texture holds
        // all that was drawn.
        if (target_) static_cast<Page&>(*target_).changed();
        target_ = Ref<TexturePage>(canvas);
        width_ = width;
        height_ = height;
        // Tells both programs that their `target` uniform is out of date.
        ++targetNumber_;
        canvas ? static_cast<Page*>(canvas)->bindFrameBuffer() : glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, 0, width_, height_);
        // The same box means another scissor rectangle on a target of another height or direction,
        // so the old one can't be relied on.
        clip_ = {};
    }

    void clear(Colour colour, float alpha) override {
        context_->makeCurrent();
        // Multiplies the alpha in, as in all pages: 0xFF8000 at alpha 0.5 becomes 0.5, about 0.25
        // and 0.
        auto part = [&](int shift) { return static_cast<float>(colour >> shift & 255) / 255 * alpha; };
        glClearColor(part(16), part(8), part(0), alpha);
        // The scissor limits clearing as well.
        clip({0, 0, width_, height_});
        glClear(GL_COLOR_BUFFER_BIT);
    }

    void draw(std::span<const Vertex> corners, std::span<const Batch> batches) override {
        context_->makeCurrent();
        // Four corners for each quad, in the order of the index buffer, and no more than
        // `mostQuads` quads in one call, for which there are indices.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size_bytes()), corners.data(), GL_STREAM_DRAW);
        for (const Batch& batch : batches) {
            use(batch.plain ? plain_ : full_, batch.page);
            clip(batch.clip);
            if (batch.blend != blend_) {
                const Factors f = factors(blend_ = batch.blend);
                glBlendFunc(f.source, f.destination);
            }
            // `first` and `count` are in quads. A batch with first 2 and count 3 skips 2 · 6
            // indices, 24 bytes, and draws 18.
            glDrawElements(GL_TRIANGLES, batch.count * 6, GL_UNSIGNED_SHORT,
                           reinterpret_cast<const void*>(batch.first * 6 * sizeof(GLushort)));
            ++drawCalls;
        }
    }

    PixelBitmap read(TexturePage* canvas) override;

  private:
    static Program link(const char* fragment);
    bool takes(int width, int height) {
        if (width > 0 && height > 0 && width <= longestSide_ && height <= longestSide_) return true;
        logLine(LogLevel::error, "renderer",
                "no texture of " + std::to_string(width) + " × " + std::to_string(height) + " pixels");
        return false;
    }
    void use(Program& program, TexturePage* page) {
        if (program_ != program.id) glUseProgram(program_ = program.id);
        // Uniforms belong to one program, so each remembers the target it was last set for; the
        // other may be several targets behind.
        if (program.targetNumber != targetNumber_) {
            program.targetNumber = targetNumber_;
            // On a window 800 wide sx is 0.0025, so pixel 0 goes to −1 and pixel 800 to 1.
            const float sx = 2.f / static_cast<float>(width_), sy = 2.f / static_cast<float>(height_);
            // A canvas has its first row at the bottom, where uploaded pages have theirs, too.
            target_ ? glUniform4f(program.target, sx, sy, -1, -1) : glUniform4f(program.target, sx, -sy, -1, 1);
        }
        // Without a page the last texture stays bound; corners marked as fully solid ignore what
        // is sampled from it.
        if (!page) return;
        static_cast<Page*>(page)->bind();
        const float across = static_cast<float>(page->width() * Texture::Units::perPixel);
        const float down = static_cast<float>(page->height() * Texture::Units::perPixel);
        glUniform2f(program.page, 1 / across, 1 / down);
    }

    // Drivers translate a program when it first draws, which would hold up the first frame.
    void warmUp() {
        const Ref<TexturePage> page = makePage(PixelBitmap(1, 1), {});
        // All corners at the same place: the quad covers nothing, but the driver has to prepare
        // the program.
        const Vertex corners[4] = {};
        for (bool plain : {true, false}) {
            const Batch nothing{.page = page.get(), .clip = {0, 0, 1, 1}, .plain = plain, .count = 1};
            draw(corners, {&nothing, 1});
        }
        // Waits until the driver is really done, or the work might still fall into the first
        // frame.
        glFinish();
    }
    void clip(const PixelBox& box) {
        if (box == clip_) return;
        clip_ = box;
        // OpenGL counts window rows from the bottom: in a window 600 high, a box at y 10 with
        // height 20 starts at 570. Canvases are drawn the other way up and take y as it is.
        glScissor(box.x, target_ ? box.y : height_ - box.y - box.height, box.width, box.height);
    }

    Ref<Context> context_ = make<Context>();
    Program plain_, full_;
    GLuint buffers_[2] = {0, 0};
    GLint longestSide_ = 0;
    bool software_ = false;
    Ref<TexturePage> target_;     // none: the window
    int width_ = 0, height_ = 0;  // of the target
    int targetNumber_ = 0;
    GLuint program_ = 0;
    PixelBox clip_;
    Blend blend_ = Blend::inherit;
};

GlesRenderer::Program GlesRenderer::link(const char* fragment) {
    Program program;
    program.id = glCreateProgram();
    auto attach = [&](GLenum kind, std::initializer_list<const char*> parts) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, static_cast<GLsizei>(parts.size()), parts.begin(), nullptr);
        glCompileShader(shader);
        glAttachShader(program.id, shader);
        glDeleteShader(shader);  // lives on in the program
    };
    attach(GL_VERTEX_SHADER, {vertexShader});
    attach(GL_FRAGMENT_SHADER, {fragmentHead, fragment});
    int index = 0;
    // Takes effect only at linking, so it has to precede it.
    for (const char* name : {"at", "uv", "tint", "look"}) glBindAttribLocation(program.id, index++, name);
    glLinkProgram(program.id);
    GLint linked = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char text[1000] = "";
        glGetProgramInfoLog(program.id, sizeof text, nullptr, text);
        logLine(LogLevel::fatal, "renderer", std::string("the shader doesn't work here: ") + text);
    }
    program.target = glGetUniformLocation(program.id, "target");
    program.page = glGetUniformLocation(program.id, "page");
    return program;
}

void GlesRenderer::Page::write(const PixelBitmap& piece, int x, int y) {
    if (!context_->alive || !piece.data()) return;
    context_->makeCurrent();
    // OpenGL ES 2 takes whole rows only: what sticks out is left out by copying.
    const int left = std::max(0, -x), right = std::min(piece.width(), width_ - x);
    const int top = std::max(0, -y), bottom = std::min(piece.height(), height_ - y);
    if (left >= right || top >= bottom) return;
    const std::size_t size = format_ == GL_RGBA ? 4 : 2;  // of a pixel; in white ones any colour equals the alpha
    std::vector<std::uint8_t> pixels(size * (right - left) * (bottom - top));
    std::uint8_t* to = pixels.data();
    for (int line = top; line < bottom; ++line) {
        // For two-byte pixels this starts at the third byte, so blue and alpha are taken.
        const std::uint8_t* from = piece.data() + std::size_t(4) * (line * piece.width() + left) + (4 - size);
        for (int column = left; column < right; ++column, from += 4, to += size) std::memcpy(to, from, size);
    }
    // Fills a vacant page first, so that the piece lands on its picture.
    bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x + left, y + top, right - left, bottom - top, format_, GL_UNSIGNED_BYTE,
                    pixels.data());
    changed();
}

// As they lie on the card, with their alpha multiplied in; empty, logged, when it doesn't give them.
PixelBitmap GlesRenderer::Page::read() const {
    GLint before = 0;
    GLuint reader = 0;
    // This can run in the midst of drawing, when a vacant page is bound and filled after leave();
    // the target's frame buffer must be back afterwards.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_FRAMEBUFFER, reader);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle_, 0);
    PixelBitmap bitmap;
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) {
        bitmap = PixelBitmap(width_, height_);
        glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.data());
    } else {
        logLine(LogLevel::error, "renderer", "a picture can't be read, and would be lost");
    }
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &reader);
    return bitmap;
}

// Unlike the reading of a page for safekeeping, this gives colours with the alpha divided out
// again, and the top row first.
PixelBitmap GlesRenderer::read(TexturePage* canvas) {
    const Ref<TexturePage> target = target_;
    setTarget(canvas);
    PixelBitmap bitmap(width_, height_);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.data());
    const std::size_t row = std::size_t(4) * width_;
    // Swaps rows from both ends; of 5 rows two pairs change places and the middle one stays.
    for (int y = 0; !canvas && y < height_ / 2; ++y) {  // the window's first row is the lowest one
        std::swap_ranges(bitmap.data() + row * y, bitmap.data() + row * (y + 1),
                         bitmap.data() + row * (height_ - 1 - y));
    }
    for (std::size_t i = 0; i < row * height_; i += 4) {
        std::uint8_t* pixel = bitmap.data() + i;
        // The window counts as opaque, whatever alpha drawing has left there.
        if (!canvas) pixel[3] = 255;
        if (pixel[3] == 0 || pixel[3] == 255) continue;
        for (int c = 0; c < 3; ++c) {
            // Rounded division: 64 at alpha 128 gives (16320 + 64) / 128 = 128. Colours above
            // their alpha, which adding can leave, would exceed 255 and are capped.
            pixel[c] = static_cast<std::uint8_t>(std::min(255, (pixel[c] * 255 + pixel[3] / 2) / pixel[3]));
        }
    }
    setTarget(target.get());
    return bitmap;
}

}  // namespace

// `makeCurrent` must work already, since the constructor calls it and then builds the programs and
// buffers.
std::unique_ptr<Renderer> makeGlesRenderer(std::function<void()> makeCurrent) {
    return std::make_unique<GlesRenderer>(std::move(makeCurrent));
}

}  // namespace solvane
