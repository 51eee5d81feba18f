// The window by SDL2, with its OpenGL ES 2 context. SDL_VIDEODRIVER=offscreen gives both without a screen.
#include "platform/display/window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <string_view>

#include "platform/base/log.h"
#include "platform/base/memory.h"
#include "platform/base/numbers.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/gles.h"
#include "platform/display/painter.h"

namespace solvane {

namespace {

constexpr int usualWidth = 1365, usualHeight = 768;

void drawDisplays(double share) {
    Painter& painter = Painter::instance();
    const Renderer& renderer = Renderer::instance();
    painter.begin(nullptr, renderer.windowWidth, renderer.windowHeight);
    Renderer::instance().clear(Window::instance().background, 1);
    Display::game().draw(share);
    Display::native().draw(share);
    painter.end();
}

class NoWindow final : public Window {
  public:
    int width() const override { return static_cast<int>(stageWidth); }
    int height() const override { return static_cast<int>(stageHeight); }
    double density() const override { return 1; }
    void draw(double share) override { drawDisplays(share); }
    PixelBitmap snapshot() override { return PixelBitmap(width(), height(), 0, 255); }
};

// X11 counts in pixels. How much larger than usual all else is drawn there, its server's resources say; where they
// don't, a screen that has room for twice the size counts as a dense one.
double scaleOfX11() {
    constexpr double usual = 96, most = 4 * usual;  // dots per inch
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(0, &room);
    double dots = room.w >= 2 * usualWidth && room.h >= 2 * usualHeight ? 2 * usual : usual;
    void* library = SDL_LoadObject("libX11.so.6");
    const auto open = reinterpret_cast<void* (*)(const char*)>(SDL_LoadFunction(library, "XOpenDisplay"));
    const auto read =
        reinterpret_cast<char* (*)(void*, const char*, const char*)>(SDL_LoadFunction(library, "XGetDefault"));
    const auto close = reinterpret_cast<int (*)(void*)>(SDL_LoadFunction(library, "XCloseDisplay"));
    if (void* server = open && read && close ? open(nullptr) : nullptr) {
        if (const char* told = read(server, "Xft", "dpi")) dots = toInt(told);
        close(server);
    }
    return std::clamp(dots, usual, most) / usual;
}

class SdlWindow final : public Window {
  public:
    explicit SdlWindow(Options options) {
        // SDL2 over SDL3 would count in pixels on Wayland, too. It sets this by itself, so the usual priority won't do.
        SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        const char* name = SDL_GetCurrentVideoDriver();
        const std::string_view driver = name ? name : "";
        offscreen_ = driver == "offscreen";
        const bool usual = options.width == 0;
        if (usual) {
            const double scale = driver == "x11" ? scaleOfX11() : 1;
            options.width = static_cast<int>(usualWidth * scale);
            options.height = static_cast<int>(usualHeight * scale);
        }
        for (int samples : {offscreen_ ? 0 : options.samples, 0}) {
            if (create(options, samples, usual)) break;
        }
        if (!context_) return;
        SDL_GL_SetSwapInterval(options.vsync && !offscreen_ ? 1 : 0);
        SDL_SetWindowMinimumSize(window_, std::min(options.leastWidth, options.width),
                                 std::min(options.leastHeight, options.height));
        if (!options.icon.empty()) setIcon(options.icon);
        if (!offscreen_ && !options.fullScreen) fitIntoScreen(usual);
    }
    ~SdlWindow() override {
        if (context_) SDL_GL_DeleteContext(context_);
        if (window_) SDL_DestroyWindow(window_);
    }
    bool works() const { return context_ != nullptr; }
    void makeCurrent() {
        if (SDL_GL_GetCurrentWindow() != window_) {
            // It may be gone, and a new one out of sight when another window was drawn after that.
            if (SDL_GL_MakeCurrent(window_, context_) != 0) context_ = SDL_GL_CreateContext(window_);
        } else {
            context_ = SDL_GL_GetCurrentContext();  // the system may have made another
        }
    }

    int width() const override { return size().first; }
    int height() const override { return size().second; }
    double density() const override {
        int units = 0;
        SDL_GetWindowSize(window_, &units, nullptr);
        return units > 0 ? static_cast<double>(width()) / units : 1;
    }

    bool hidden() const override { return SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN); }
    double refreshSeconds() const override {
        SDL_DisplayMode mode{};
        SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode);
        return mode.refresh_rate > 0 ? 1.0 / mode.refresh_rate : Window::refreshSeconds();
    }

    void draw(double share) override {
        paint(share);
        // Without a screen to wait for, the software renderer would pile up frames that are never drawn.
        if (offscreen_) glFinish();
        SDL_GL_SwapWindow(window_);
        if (std::exchange(isToFill_, false)) SDL_MaximizeWindow(window_);  // KDE forgets it before the first picture
    }
    PixelBitmap snapshot() override {
        paint(1);
        return Renderer::instance().read(nullptr);
    }
    void fitDisplays() {
        Renderer& renderer = Renderer::instance();
        const auto [width, height] = size();
        if (width == renderer.windowWidth && height == renderer.windowHeight) return;
        renderer.windowWidth = width;
        renderer.windowHeight = height;
        for (Display* display : {&Display::game(), &Display::native()}) display->resize(width, height);
    }

  private:
    bool create(const Options& options, int samples, bool usual) {
        if (window_) SDL_DestroyWindow(window_);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 1);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples > 1 ? samples : 0);
        SDL_GL_LoadLibrary(nullptr);  // for good: graphics drivers don't like to be unloaded
        const unsigned kind = options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : SDL_WINDOW_RESIZABLE;
        window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                   options.height, SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | kind);
        // Where no frame is told, as on Wayland, before the first picture gets a size from the context: KDE goes back
        // to that one from a maximised window. On X11 it is too early, and GNOME would cover the whole screen.
        const bool isToFit = window_ && !offscreen_ && !options.fullScreen;
        if (isToFit && SDL_GetWindowBordersSize(window_, nullptr, nullptr, nullptr, nullptr) != 0) fitIntoScreen(usual);
        context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
        return works();
    }
    // Between the system's bars, with its own frame and title, which it may get a moment later.
    void fitIntoScreen(bool usual) {
        constexpr int widestFrame = 80, mostWaits = 20;
        SDL_Rect room{};
        if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &room) != 0) return;
        int top = 0, left = 0, bottom = 0, right = 0, width = 0, height = 0;
        SDL_GetWindowSize(window_, &width, &height);
        if (width + widestFrame <= room.w && height + widestFrame <= room.h) return;
        const bool told = SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right) == 0;
        if (!told && usual) top = widestFrame;
        for (int waits = 0; told && waits < mostWaits && top == 0; ++waits) {
            SDL_Delay(10);
            SDL_PumpEvents();
            SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right);
        }
        if (SDL_GetWindowFlags(window_) & SDL_WINDOW_MAXIMIZED) return;  // GNOME does so by itself with large ones
        const double share = std::min(double(room.w - left - right) / width, double(room.h - top - bottom) / height);
        if (share >= 1 || share <= 0) return;
        width = static_cast<int>(width * share);
        height = static_cast<int>(height * share);
        SDL_SetWindowSize(window_, width, height);
        SDL_SetWindowPosition(window_, room.x + (room.w - width + left - right) / 2,
                              room.y + (room.h - height + top - bottom) / 2);
        isToFill_ = !told;  // Wayland knows the room between its bars, but doesn't tell
    }
    void setIcon(PixelBitmap icon) {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.data(), icon.width(), icon.height(), 32,
                                                                  icon.width() * 4, SDL_PIXELFORMAT_RGBA32);
        if (surface) SDL_SetWindowIcon(window_, surface);
        SDL_FreeSurface(surface);
    }
    std::pair<int, int> size() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window_, &width, &height);
        return {width, height};
    }
    void paint(double share) {
        fitDisplays();
        drawDisplays(share);
    }

    SDL_Window* window_ = nullptr;
    SDL_GLContext context_ = nullptr;
    bool offscreen_ = false, isToFill_ = false;
};

}  // namespace

std::unique_ptr<Window> Window::makeDefault() { return std::make_unique<NoWindow>(); }

bool Window::open(const Options& options) {
    prepareMemory();
    auto window = std::make_unique<SdlWindow>(options);
    if (!window->works()) {
        logLine(LogLevel::error, "window", std::string("no window with OpenGL ES 2: ") + SDL_GetError());
        return false;
    }
    SdlWindow& opened = Client::current().use<Window>(std::move(window));
    Client::current().use<Renderer>(makeGlesRenderer([&opened] { opened.makeCurrent(); }));
    opened.fitDisplays();
    return true;
}

}  // namespace solvane
