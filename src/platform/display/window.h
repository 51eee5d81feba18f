// The window in which the client is seen. Without one, the default, everything runs but nothing is drawn.
#pragma once
#include <memory>
#include <string>

#include "platform/client.h"
#include "platform/display/bitmap.h"

namespace solvane {

class Window {
  public:
    struct Options {
        std::string title = "Solvane";
        int width = 0, height = 0;                // of the screen's own units; 0: usual there. Ignored with fullScreen
        int leastWidth = 640, leastHeight = 480;  // to which a person can drag it, unless it opens smaller
        PixelBitmap icon;                         // empty: the system's
        bool fullScreen = false;
        bool vsync = true;
        int samples = 2;  // a pixel, against jagged edges, where the graphics card offers it
    };

    // Opens a window for the current client and has its displays drawn there. Textures made before keep no pixels, so
    // this comes first. False, logged, when the system gives no window with OpenGL ES 2.
    static bool open(const Options& options);
    static Window& instance() { return Client::of<Window>(); }
    static std::unique_ptr<Window> makeDefault();
    virtual ~Window() = default;

    virtual int width() const = 0;       // pixels
    virtual int height() const = 0;      // pixels
    virtual double density() const = 0;  // pixels for one of the system's units, in which it reports the mouse

    virtual bool hidden() const { return false; }               // minimised: nobody sees what is drawn
    virtual double refreshSeconds() const { return 1.0 / 60; }  // between two pictures of its screen

    // Draws the game's display and the native one above it, at this share of the way between the last two frames, and
    // shows them. Waits for the screen's refresh with vsync.
    virtual void draw(double share) = 0;
    // What there is to see now, with all ways gone to their end.
    virtual PixelBitmap snapshot() = 0;

    Colour background = 0;  // where nothing is drawn
};

}  // namespace solvane
