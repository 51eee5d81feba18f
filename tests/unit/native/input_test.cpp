// The system's events, from SDL's queue to the game.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <gtest/gtest.h>

#include "harness/context.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/painttexture.h"
#include "platform/kit/button.h"
#include "platform/kit/keyboard.h"
#include "platform/kit/textinput.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/runtime.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

// The members are built in the order they stand in: the scope makes the client current before the
// clock is put into it and the app is asked for. The log gathers what the app and the button tell,
// word by word, so one string shows both what happened and in which order.
struct SystemInput : testing::Test, Owner {
    Client client;
    Client::Scope scope{client};
    // Time stands still until a test moves it, so a test decides how many frames a pass has to
    // make up for.
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    NativeApp& app = NativeApp::instance();
    Button* button = nullptr;
    std::string log;

    void SetUp() override {
        app.activated.add(this, [this] { log += "on "; });
        app.deactivated.add(this, [this] { log += "off "; });
        app.invoked.add(this, [this](const std::vector<std::string>& words) { log += words[0] + " "; });
        // Half the size of the stage, with bars of 58.75 pixels at the sides.
        ASSERT_TRUE(launch({.window = {.width = 800, .height = 384}, .arguments = {"link"}}));
        // Has to come after the launch, which opens the window, and before a pass could take the
        // window's own events for those of a test.
        forgetOpening();
        Display::game().start();
        // At half size and behind the left bar, the 100 by 100 button covers x from 58.75 to
        // 108.75 and y from 0 to 50 of the window.
        button = Display::game().stage().add(make<Button>(Texture::fromBitmap(PixelBitmap(100, 100))));
        button->on(Event::tap).add(this, [this] { log += "tap "; });
        FrameLoop::instance().pass();
    }
    // What a window says of its own opening, such as its focus.
    static void forgetOpening() {
        // What the system still holds is first pulled into SDL's queue, since flushing only
        // empties the queue and the rest would turn up in the middle of a test.
        SDL_PumpEvents();
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    }
    // One event, one frame of time, one pass: whatever the event causes has happened on return.
    // The result is that of the pass, which is false once the program is to end.
    bool send(SDL_Event event) {
        SDL_PushEvent(&event);
        time.now += frameSeconds;
        return FrameLoop::instance().pass();
    }
    void mouse(Uint32 type, int x, int y) {
        send({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
    }
    // SDL gives fingers as fractions of the window and the mouse in pixels. The division lets
    // tests name both in pixels: 400, 192 becomes 0.5, 0.5.
    void finger(Uint32 type, int id, float x, float y) {
        send({.tfinger = {.type = type, .fingerId = id, .x = x / 800, .y = y / 384}});
    }
    void window(Uint8 what) { send({.window = {.type = SDL_WINDOWEVENT, .event = what}}); }
    void key(SDL_Keycode code) { send({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}}); }
};

// The launch has already told "on ", so the first focus event adds nothing. Losing the focus
// releases the button without a tap, and the mouse button that comes up afterwards finds nothing
// pressed.
TEST_F(SystemInput, TheLaunchActivatesOnceAndALostFocusLetsGo) {
    window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(log, "on link ");
    mouse(SDL_MOUSEBUTTONDOWN, 100, 40);
    EXPECT_TRUE(button->pressed());
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_FALSE(button->pressed());
    mouse(SDL_MOUSEBUTTONUP, 100, 40);
    EXPECT_EQ(log, "on link off ");
    mouse(SDL_MOUSEBUTTONDOWN, 100, 40);  // brings the window back, which the system tells later
    mouse(SDL_MOUSEBUTTONUP, 100, 40);
    window(SDL_WINDOWEVENT_FOCUS_GAINED);
    // The "on " stands before the tap although the focus event was sent last: the press itself
    // activates the app, and the late event isn't told a second time.
    EXPECT_EQ(log, "on link off on tap ");
    EXPECT_FALSE(send({.type = SDL_QUIT}));
}

// The new context is there before the app hears that it is back, and only then that the old one was lost.
TEST_F(SystemInput, APhoneMayTakeTheContextAndTheGameGoesOn) {
    Quad dot(30, 20, 0x00FF00);
    auto canvas = make<PaintTexture>(50, 50);
    Stage& stage = Display::game().stage();
    stage.add(make<TextBox>(200, 40, "words", 28))->setPosition(200, 200);
    stage.add(make<Picture>(canvas->texture()))->setPosition(400, 200);
    Ref<PaintTexture> ownOfTheGame = make<PaintTexture>(50, 50);
    // Paints anew at every return, as a game would. This runs before the reset event is sent, so
    // the handling of that event must not throw away what was painted here into the new context.
    app.activated.add(this, "paint", [&] {
        ownOfTheGame = make<PaintTexture>(50, 50);
        ownOfTheGame->draw(dot);
    });
    // Two losses in a row show that what was restored can be restored again; the last round comes
    // back with the context still there.
    for (const bool isLost : {true, true, false}) {
        send({.type = SDL_APP_DIDENTERBACKGROUND});
        // The dot moves each round, so a canvas restored from an older state would differ from the
        // picture taken before.
        dot.setX(dot.x() + 10);
        canvas->draw(dot);  // there are still frames until the system holds the app
        const PixelBitmap before = Window::instance().snapshot();
        if (isLost) loseContext();
        send({.type = SDL_APP_DIDENTERFOREGROUND});
        if (isLost) send({.type = SDL_RENDER_DEVICE_RESET});
        const PixelBitmap after = Window::instance().snapshot();
        // Four bytes for each of the 800 by 384 pixels, so the whole window has to look the same.
        EXPECT_TRUE(std::equal(before.data(), before.data() + 4 * 800 * 384, after.data()));
        // The green byte of pixel 35 in the top row. The dot is 30 wide and starts at 10, 20 and
        // 30 in the three rounds, so it covers that pixel in each.
        EXPECT_EQ(ownOfTheGame->read().data()[4 * 35 + 1], 255);
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    }
    // Without a word before, and with another client's window drawn meanwhile, only what was painted is gone.
    canvas->clear();
    const PixelBitmap before = Window::instance().snapshot();
    loseContext();
    Client other;
    {
        // The scope ends before the event is sent, so the reset is handled by the first client
        // although the other one's window was opened last.
        Client::Scope there(other);
        ASSERT_TRUE(Window::open({}));
    }
    forgetOpening();  // a phone has no other window that could tell
    send({.type = SDL_RENDER_DEVICE_RESET});
    const PixelBitmap after = Window::instance().snapshot();
    EXPECT_TRUE(std::equal(before.data(), before.data() + 4 * 800 * 384, after.data()));
}

// Each call taps once with the mouse and once with a finger, so "tap tap " means that both reached
// the button and an empty log that neither did.
TEST_F(SystemInput, MouseAndFingersReachWhatLiesUnderThemTheNativeDisplayFirst) {
    auto taps = [this](int x, int y) {
        log.clear();
        for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) mouse(type, x, y);
        // Finger 8 comes and goes while finger 7 is down. Were the two mixed up, the release at
        // 700, 300 would end the press of finger 7 and its tap would be lost.
        finger(SDL_FINGERDOWN, 7, x, y);
        finger(SDL_FINGERDOWN, 8, 700, 300);  // another one comes and goes elsewhere
        finger(SDL_FINGERUP, 8, 700, 300);
        finger(SDL_FINGERUP, 7, x, y);
        return log;
    };
    // The edges in numbers: (108 - 58.75) * 2 = 98.5 is still inside the button's 100, (109 -
    // 58.75) * 2 = 100.5 is outside, and 58 lies in the bar.
    EXPECT_EQ(taps(108, 49), "tap tap ");
    EXPECT_EQ(taps(109, 49), "");
    EXPECT_EQ(taps(58, 10), "");
    // This quad is measured in pixels of the window, from its left edge. It hides the button at
    // 70, while 90 is past its 80 and reaches the button behind it.
    Display::native().stage().add(make<Quad>(80, 80));
    EXPECT_EQ(taps(70, 10), "");
    EXPECT_EQ(taps(90, 10), "tap tap ");
}

// Where frames are long, or the tap is that of a touchpad. Fast screens poll more often than there are frames.
TEST_F(SystemInput, NoTapIsShorterThanAFrame) {
    int frames = 0;
    // Adds one for each frame in which the button is seen pressed, which is what the player would
    // see.
    button->onFrame().add(this, [&] { frames += button->pressed(); });
    for (const auto& [down, up] : {std::pair{SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}, {SDL_FINGERDOWN, SDL_FINGERUP}}) {
        for (Uint32 type : {down, up}) {
            SDL_Event event{.tfinger = {.type = type, .fingerId = 7, .x = 100 / 800.0F, .y = 40 / 384.0F}};
            if (type == SDL_MOUSEBUTTONDOWN || type == SDL_MOUSEBUTTONUP)
                event = {.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = 100, .y = 40}};
            // The clock isn't moved here, so the press and the release are both polled before
            // another frame is due.
            SDL_PushEvent(&event);
            FrameLoop::instance().pass();
        }
        // The keys only bring time, one frame each: the first frame still has to show the button
        // pressed, the second shows it released. That makes one frame for the mouse and one for
        // the finger.
        key(SDLK_a);
        key(SDLK_a);
    }
    EXPECT_EQ(frames, 2);
    EXPECT_EQ(log, "on link tap tap ");

    for (Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
        SDL_Event event{.tfinger = {.type = type, .fingerId = 7, .x = 100 / 800.0F, .y = 40 / 384.0F}};
        SDL_PushEvent(&event);
    }
    // Press and release wait in the queue together and six frames are due in one pass, yet the
    // count goes from 2 to 3 only.
    time.now += 6 * frameSeconds;
    FrameLoop::instance().pass();
    EXPECT_EQ(frames, 3) << "nor longer, when many are made up for at once";
}

// What the first tap opens takes its time, and the second waits for the end of it.
TEST_F(SystemInput, ADoubleTapIsOneAlsoBeforeALongFrame) {
    auto opened = make<Button>(Texture::fromBitmap(PixelBitmap(100, 100)));
    opened->on(Event::tap).add(this, [this] { log += "opened "; });
    // The new button lies over the old one at the same place, so a second tap taken by itself
    // would log "opened ".
    button->on(Event::tap).add(this, "opens", [&] { Display::game().stage().add(opened); });
    for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) mouse(type, 100, 40);
    for (Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
        SDL_Event event{.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = 100, .y = 40}};
        SDL_PushEvent(&event);
    }
    // Half a second passes with the second tap already queued. It must be judged as part of a
    // double tap and not by the time at which it is finally read. The second pass would bring out
    // a tap that was merely put off.
    time.now += 0.5;
    for (int passes = 0; passes < 2; ++passes) FrameLoop::instance().pass();
    EXPECT_EQ(log, "on link tap ");
}

TEST_F(SystemInput, KeysGoToTheAppFirstAndThenToTheInput) {
    std::vector<int> codes;
    app.keyDown.add(this, [&](KeyPress& pressed) {
        codes.push_back(pressed.code);
        // The left key is kept from the input, so the caret stays at the end and backspace takes
        // the last sign. Had it moved, "蚁" would be left instead of "蚂".
        if (pressed.code == KeyPress::left) pressed.preventDefault();
    });
    auto* input = Display::game().stage().add(make<TextInput>(200, 40));
    input->focus();
    SDL_version sdl;
    SDL_GetVersion(&sdl);
    if (sdl.patch < 50) {
        // The sentence has 13 signs of three bytes each, 39 in all, more than the 32 bytes of
        // SDL's plain editing event. The text is allocated by SDL because the receiver of this
        // event frees it with SDL_free.
        send({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup("今天晚上八点我们一起打女王")}});
        EXPECT_EQ(input->box().text(), "今天晚上八点我们一起打女王");
        send({.text = {SDL_TEXTINPUT, 0, 0, "蚂蚁"}});
    } else {  // SDL2 as a layer over SDL3, which crashes when a program itself sends such an event
        Keyboard::instance().typed.dispatch("蚂蚁");
    }
    for (SDL_Keycode code : {SDLK_AC_BACK, SDLK_a, SDLK_LEFT, SDLK_BACKSPACE}) key(code);
    // Letters arrive as their capitals. The left key is in the list too: the app hears a key
    // before it can hold it back.
    EXPECT_EQ(codes, (std::vector<int>{16777238, 'A', KeyPress::left, KeyPress::backspace}));
    EXPECT_EQ(input->text(), "蚂");
}

TEST_F(SystemInput, SignsThatAreTypedAmongLettersMoveAndDeleteNothing) {
    auto* input = Display::game().stage().add(make<TextInput>(200, 40));
    input->focus();
    input->setText("ab");
    // SDL's codes for quote and period are 39 and 46, which stand for right and delete among the
    // usual virtual key codes. Home comes first, so that a mistaken delete would have the "a" to
    // remove.
    for (SDL_Keycode code : {SDLK_HOME, SDLK_QUOTE, SDLK_PERIOD}) key(code);
    EXPECT_EQ(input->text(), "ab");
}

TEST_F(SystemInput, ControlVPastesWhatTheSystemHolds) {
    auto* input = Display::game().stage().add(make<TextInput>(200, 40));
    input->focus();
    SDL_SetClipboardText("蚂蚁");
    // Without control the key pastes nothing, and it types no "v" either, since letters come by
    // text events. The clipboard is therefore found once in the input, not twice.
    for (const Uint16 held : {KMOD_NONE, KMOD_LCTRL})
        send({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = held}}});
    EXPECT_EQ(input->text(), "蚂蚁");
}

TEST(Launch, FillsTheScreenOfADeviceOnly) {
    for (const std::string maker : {"Linux", "Android"}) {
        Client client;
        Client::Scope here(client);
        // Set before the launch, which chooses the kind of window by the maker.
        client.use<NativeSystem>(std::make_unique<ScriptedSystem>()).makerText = maker;
        ASSERT_TRUE(launch({}));
        // SDL's desktop fullscreen flag contains this bit as well, so either kind of full screen
        // counts.
        const bool full = SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & SDL_WINDOW_FULLSCREEN;
        EXPECT_EQ(full, maker == "Android");
    }
}

}  // namespace
}  // namespace solvane
