// A client without a window: time that stands still, fingers that a test moves.
#pragma once
#include <gtest/gtest.h>

#include "harness/frames.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/kit/keyboard.h"
#include "platform/loop.h"

namespace solvane {

// Remembers only whether it is up; the rectangle it is asked to serve is ignored.
struct TestKeyboard : Keyboard {
    void open(const Rect&) override { isOpen = true; }
    void close() override { isOpen = false; }
    bool isOpen = false;
};

class ScreenTest : public testing::Test, public Owner {
  protected:
    // Members are built in the order they are declared, so client_ and scope_ already stand when
    // this body reaches display(). Keep them ahead of anything that needs a current client.
    ScreenTest() {
        client_.use<TimeSource>(std::unique_ptr<ManualTime>(time_ = new ManualTime));
        client_.use<Keyboard>(std::unique_ptr<TestKeyboard>(keyboard_ = new TestKeyboard));
        display().resize(1365, 768);
        display().start();
    }

    Display& display() { return Display::game(); }
    Stage& stage() { return display().stage(); }
    void frames(int n) {
        for (int i = 0; i < n; ++i) passFrame();
    }

    // Fingers, in stage points. Each step is an event of its own, followed by a frame.
    void touch(int id, TouchPhase phase, double x, double y) {
        // The touch runs as an event of the loop and not as a bare call; the frame after it lets
        // the display react before the next finger step.
        FrameLoop::instance().run([&] { display().touch(id, phase, x, y); });
        frames(1);
    }
    void press(double x, double y, int id = 1) { touch(id, TouchPhase::began, x, y); }
    void move(double x, double y, int id = 1) { touch(id, TouchPhase::moved, x, y); }
    void lift(double x, double y, int id = 1) { touch(id, TouchPhase::ended, x, y); }
    // Takes two frames, one for the press and one for the lift.
    void tap(double x, double y) {
        press(x, y);
        lift(x, y);
    }

    static Ref<Texture> picture(int width, int height) { return Texture::fromBitmap(PixelBitmap(width, height)); }

    Client client_;
    Client::Scope scope_{client_};
    // Both pointers are borrowed: the client owns the objects and frees them, so nothing here may
    // delete them.
    ManualTime* time_;
    TestKeyboard* keyboard_;
};

}  // namespace solvane
