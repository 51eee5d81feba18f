// Brings the current client to life: its window, displays, keys and fingers, joined to the frame loop.
//
//     Client client;
//     Client::Scope here(client);
//     if (!launch({.arguments = {argv + 1, argv + argc}})) return 1;
//     …make the first screen…
//     runUntilExit();
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/display/events.h"
#include "platform/display/window.h"

namespace solvane {

struct Launch {
    Window::Options window;
    std::vector<std::string> arguments;  // heard as NativeApp::invoked after the first activation
    // Off: nobody sits at this client but code, which touches, types, activates and looks at the window when it likes.
    bool attended = true;
    bool visible = true;  // off: there is no window, and nothing is drawn
};

// False, logged, when there is no window to be had.
bool launch(const Launch& options);

// Passes of the frame loop until NativeApp::exit(); the system's own wish to quit ends there too.
// They come as often as the screen shows a new picture, also where drawing doesn't wait for it.
void runUntilExit();
void runUntil(const std::function<bool()>& done);  // the same, or until `done` after a pass

// A finger or the mouse, in window pixels: the native display has the first say, the game's what it leaves.
void touchDisplays(int id, TouchPhase phase, double windowX, double windowY);
// The same for a mouse without pressed button. Returns whether it should look like a hand.
bool hoverDisplays(double windowX, double windowY);
// The mouse's wheel, in notches towards the player: moves what can be scrolled under the pointer.
void wheelDisplays(double windowX, double windowY, double notches);

}  // namespace solvane
