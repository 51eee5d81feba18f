/*
 * Joins the current client's window, displays and input to its frame loop, then drives that loop.
 * launch() comes first, since it registers the handlers which the passes of runUntil() set off.
 * Positions in the window go through the three functions at the end, which ask the native display
 * before the game's, so that a native node hides the game beneath it from finger, wheel and
 * pointer.
 */
#include "platform/native/runtime.h"

#include <chrono>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/kit/frameclip.h"
#include "platform/kit/scrollbox.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/sdl_input.h"
#include "platform/native/webview.h"

namespace solvane {

bool launch(const Launch& options) {
    if (options.attended) prepareSystemInput();
    Window::Options window = options.window;
    if (options.attended && !NativeApp::instance().isDesktop()) window.fullScreen = true;
    if (options.visible && !Window::open(window)) return false;
    FrameLoop& loop = FrameLoop::instance();
    loop.nativeFrame.add(&Display::native(), &Display::frame);
    loop.displayFrame.add(&Display::game(), &Display::frame);
    if (options.attended) {
        loop.draw.add(&Display::native(), [](double share) {
            if (!Window::instance().hidden()) Window::instance().draw(share);
        });
        joinSystemInput();
    }
    // Posted, not called: the caller can still make its first screen before the activation and the
    // arguments are heard.
    loop.post([arguments = options.arguments] {
        NativeApp& app = NativeApp::instance();
        app.activate();
        if (!arguments.empty()) app.invoke(arguments);
    });
    return true;
}

void runUntilExit() {
    runUntil([] { return false; });
}

void runUntil(const std::function<bool()>& done) {
    using namespace std::chrono;
    FrameLoop& loop = FrameLoop::instance();
    for (;;) {
        const auto start = steady_clock::now();
        // `done` is asked only after a pass, so at least one pass runs even if it holds from the
        // start.
        if (!loop.pass() || done()) return;
        // A little less than a refresh: where drawing does wait for the screen, the screen sets the pace.
        const Window& window = Window::instance();
        // At 60 pictures a second the pace is 15 ms of the 16.7; after a pass of 4 ms the loop
        // waits for 11 ms at most.
        const double pace = window.hidden() ? frameSeconds : 0.9 * window.refreshSeconds();
        const double took = duration<double>(steady_clock::now() - start).count();
        if (took < pace) loop.waitForPost(pace - took);
    }
}

void touchDisplays(int id, TouchPhase phase, double windowX, double windowY) {
    if (!Display::native().touch(id, phase, windowX, windowY)) Display::game().touch(id, phase, windowX, windowY);
}

void wheelDisplays(double windowX, double windowY, double notches) {
    constexpr double step = 60;  // points
    Node* under = Display::native().hover(windowX, windowY);
    for (Node* node = under ? under : Display::game().hover(windowX, windowY); node; node = node->parent()) {
        if (auto* page = dynamic_cast<WebView*>(node)) return page->wheel({windowX, windowY}, notches * step);
        auto* box = dynamic_cast<ScrollBox*>(node);
        // A box with nothing to scroll is passed over, so that the wheel reaches a scrollable one
        // around it.
        if (!box || box->end() == Point{}) continue;
        // Down goes before sideways: two notches move a box that can scroll both ways by 120
        // points downwards.
        const Point to = box->position() + (box->end().y > 0 ? Point{0, notches * step} : Point{notches * step, 0});
        return box->scrollTo(to.x, to.y);
    }
}

bool hoverDisplays(double windowX, double windowY) {
    constexpr double outside = -1e6;
    Node* under = Display::native().hover(windowX, windowY);
    // The game's display is told of the pointer even when a native node covers it, but far
    // outside, so that nothing there counts as hovered.
    Node* below = under ? Display::game().hover(outside, outside) : Display::game().hover(windowX, windowY);
    for (Node* node = under ? under : below; node; node = node->parent()) {
        // The innermost clip decides alone; a clip around it isn't asked, even when this one wants
        // no hand.
        if (auto* clip = dynamic_cast<FrameClip*>(node)) return clip->handCursor;
    }
    return false;
}

}  // namespace solvane
