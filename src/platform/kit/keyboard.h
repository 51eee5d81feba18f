// The system's keyboard as text inputs use it. The window's back end provides it; the default has no keys, and tests
// type by raising its signals.
#pragma once
#include <string>

#include "platform/base/signal.h"
#include "platform/client.h"
#include "platform/display/geometry.h"

namespace solvane {

enum class EditKey { backspace, remove, left, right, up, down, home, end, enter };

class Keyboard {
  public:
    static Keyboard& instance() { return Client::of<Keyboard>(); }
    virtual ~Keyboard() = default;

    // An input has the focus: text is wanted from now on, and a keyboard on the screen where there is one. `window` is
    // where the text stands, in window pixels, so that suggestions can lie beside it. Again for another place.
    virtual void open(const Rect& /*window*/) {}
    virtual void close() {}
    virtual std::string clipboard() { return {}; }

    // Raised by the back end, as events of the main loop.
    Signal<const std::string&> typed;      // finished text, also pasted
    Signal<const std::string&> composing;  // text that isn't finished yet, "" when it was given up
    Signal<EditKey> pressed;               // also repeated
};

}  // namespace solvane
