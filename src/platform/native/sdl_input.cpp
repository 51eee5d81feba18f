/*
 * Turns SDL's events into touches, wheel steps, key presses and typed text for the current client.
 * Each poll takes events until none is left, or until a release turns up in the same frame as its
 * press; that one is kept, and all behind it wait in SDL's queue. Mouse and fingers are remembered
 * between events, and losing the focus or going to the background forgets them.
 * prepareSystemInput() has to run before the window opens, joinSystemInput() after it, to install
 * the keyboard and start the polling.
 */
#include "platform/native/sdl_input.h"

#include <SDL.h>
#ifdef __linux__
#include <sys/time.h>
#endif

#include <atomic>
#include <csignal>
#include <map>
#include <optional>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/renderer.h"
#include "platform/kit/keyboard.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/runtime.h"

namespace solvane {
namespace {

// On Wayland SDL2 gives the program that holds the clipboard 14 ms to answer: too little for many, and who answers
// later may end of it. But a signal has SDL begin its wait anew.
void lengthenWaits([[maybe_unused]] int times) {
#ifdef __linux__
    // A signal handler can't capture anything, so the count is static; it is atomic because the
    // signal may come in the middle of other code.
    static std::atomic<int> left;
    left = times;
    const auto again = [](int) {
        // The first pair is zero, so the timer fires once and each signal arms the next. With
        // `times` 60 that makes 60 waits of 5 ms; with 0 the call below stops a timer that is
        // still running.
        const itimerval soon{{}, {0, left-- > 0 ? 5000 : 0}};  // microseconds; 0: never
        setitimer(ITIMER_REAL, &soon, nullptr);
    };
    // The handler must stand before the timer is armed, since an unhandled SIGALRM ends the
    // process.
    std::signal(SIGALRM, again);
    again(0);
#endif
}

class SdlKeyboard : public Keyboard {
  public:
    void open(const Rect& window) override {
        double density = Window::instance().density();
        // SDL wants the field's place in its own window units: at density 2, a field at pixel 600
        // lies at 300.
        SDL_Rect place{static_cast<int>(window.x / density), static_cast<int>(window.y / density),
                       static_cast<int>(window.width / density), static_cast<int>(window.height / density)};
        SDL_SetTextInputRect(&place);
        if (!SDL_IsTextInputActive()) SDL_StartTextInput();
    }
    void close() override { SDL_StopTextInput(); }
    std::string clipboard() override {
        lengthenWaits(60);  // 0.3 s in all
        char* text = SDL_GetClipboardText();
        lengthenWaits(0);
        // SDL owns the text until SDL_free(), so it is copied first; a null pointer becomes an
        // empty string, as std::string can't be made from null.
        std::string copy = text ? text : "";
        SDL_free(text);
        return copy;
    }
};

// Gives a letter the code of its capital: 'v' (118) becomes 'V' (86), which edit() looks for when
// pasting. Keys without a code here give 0.
int codeOf(SDL_Keycode key) {
    static const std::map<SDL_Keycode, int> special = {
        {SDLK_BACKSPACE, KeyPress::backspace}, {SDLK_TAB, KeyPress::tab},       {SDLK_RETURN, KeyPress::enter},
        {SDLK_KP_ENTER, KeyPress::enter},      {SDLK_ESCAPE, KeyPress::escape}, {SDLK_END, KeyPress::end},
        {SDLK_HOME, KeyPress::home},           {SDLK_LEFT, KeyPress::left},     {SDLK_UP, KeyPress::up},
        {SDLK_RIGHT, KeyPress::right},         {SDLK_DOWN, KeyPress::down},     {SDLK_DELETE, KeyPress::del},
        {SDLK_AC_BACK, KeyPress::back}};
    if (auto at = special.find(key); at != special.end()) return at->second;
    if (key >= 'a' && key <= 'z') return key - 'a' + 'A';
    return key >= '0' && key <= '9' ? key : 0;  // a full stop's would be that of "delete"
}

// Does what a key means to a text field. Characters don't pass here, they arrive as SDL_TEXTINPUT;
// called only while text input is active.
void edit(const KeyPress& key) {
    static const std::map<int, EditKey> keys = {
        {KeyPress::backspace, EditKey::backspace}, {KeyPress::del, EditKey::remove}, {KeyPress::left, EditKey::left},
        {KeyPress::right, EditKey::right},         {KeyPress::up, EditKey::up},      {KeyPress::down, EditKey::down},
        {KeyPress::home, EditKey::home},           {KeyPress::end, EditKey::end},    {KeyPress::enter, EditKey::enter}};
    Keyboard& keyboard = Keyboard::instance();
    if (key.control && key.code == 'V') {
        if (std::string text = keyboard.clipboard(); !text.empty()) keyboard.typed.dispatch(text);
    } else if (auto at = keys.find(key.code); at != keys.end()) {
        keyboard.pressed.dispatch(at->second);
    }
}

class SystemInput : public Owner {
  public:
    // SDL may start with text input switched on. Until SdlKeyboard::open() asks for it, keys shall
    // not edit anything.
    SystemInput() { SDL_StopTextInput(); }
    ~SystemInput() override {
        if (hand_) SDL_FreeCursor(hand_);
    }

    // A tap lasts a frame at least: what moves while it is held, as a fight's arrows, would notice no shorter one.
    void poll() {
        SDL_Event event;
        while (takeEvent(event)) {
            // The next poll meets the kept event again. If no frame has passed by then, its press
            // still counts as this frame's and it is kept once more.
            if (endsInItsFirstFrame(event)) {
                later_ = event;
                heldBack_ = FrameLoop::instance().frames();
                return;
            }
            FrameLoop::instance().run([&] { hear(event); });
        }
    }
    // Nor does it last for all frames of a pass that has many.
    void beforeFrame() {
        // A release kept in frame 100 is still left alone when the count is 101, and let go from
        // 102 on, without waiting for the next pass.
        if (later_ && FrameLoop::instance().frames() > heldBack_ + 1) poll();
    }

  private:
    struct Finger {
        int id = 0;
        std::int64_t began = -1;  // in which frame
    };

    bool takeEvent(SDL_Event& event) {
        // The kept event goes before SDL's queue, or else a later press could overtake the release
        // before it.
        if (later_) {
            event = *std::exchange(later_, std::nullopt);
            return true;
        }
        const bool isThere = SDL_PollEvent(&event) != 0;  // Android holds an app in there while it is in the background
        Renderer::instance().checkContext();
        return isThere;
    }

    bool endsInItsFirstFrame(const SDL_Event& event) const {
        if (Display::native().touchCount() + Display::game().touchCount() == 0) return false;  // unheard
        const std::int64_t now = FrameLoop::instance().frames();
        if (event.type == SDL_MOUSEBUTTONUP) return mouseDown_ && mouseBegan_ == now;
        // For other kinds of event the search ends at end(), so they are never kept back for
        // themselves.
        const auto finger = event.type == SDL_FINGERUP ? fingers_.find(event.tfinger.fingerId) : fingers_.end();
        return finger != fingers_.end() && finger->second.began == now;
    }

    void hear(const SDL_Event& event) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) mouse(event.button.x, event.button.y, event.type);
                break;
            case SDL_MOUSEMOTION:
                mouse(event.motion.x, event.motion.y, event.type);
                break;
            case SDL_MOUSEWHEEL:
                // SDL counts turns away from the player as positive, wheelDisplays() those towards
                // him, hence the minus: -1 from SDL scrolls 60 points on. The place is that of the
                // last mouse event.
                if (!mouseDown_) wheelDisplays(pointer_.x, pointer_.y, -event.wheel.y);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERUP:
            case SDL_FINGERMOTION:
                finger(event.tfinger);
                break;
            case SDL_KEYDOWN:
                key(event.key.keysym);
                break;
            case SDL_TEXTINPUT:
                Keyboard::instance().typed.dispatch(event.text.text);
                break;
            case SDL_TEXTEDITING:
                Keyboard::instance().composing.dispatch(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:
                Keyboard::instance().composing.dispatch(event.editExt.text);
                // The text of the extended event is allocated by SDL and is the receiver's to
                // free, after the listeners have had it; the plain event carries its text within
                // itself.
                SDL_free(event.editExt.text);
                break;
            case SDL_WINDOWEVENT:
                window(event.window.event);
                break;
            case SDL_APP_DIDENTERBACKGROUND:
                leave();
                if (!NativeApp::instance().isIos()) Renderer::instance().leave();  // there it keeps its context
                break;
            case SDL_APP_DIDENTERFOREGROUND:
            case SDL_RENDER_DEVICE_RESET:  // comes last, and alone when the app wasn't told that it leaves
                // The renderer comes first, so that whoever hears of the activation finds it back.
                Renderer::instance().comeBack();
                NativeApp::instance().activate();
                break;
            case SDL_QUIT:
                NativeApp::instance().exit();
                break;
        }
    }

    void mouse(int x, int y, unsigned type) {
        double density = Window::instance().density();
        TouchPhase phase = type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began
                           : type == SDL_MOUSEBUTTONUP ? TouchPhase::ended
                                                       : TouchPhase::moved;
        pointer_ = {x * density, y * density};
        if (phase == TouchPhase::began) {
            mouseBegan_ = FrameLoop::instance().frames();
            NativeApp::instance().activate();  // news of the focus comes later
        }
        // Reads mouseDown_ before the next line changes it, so the release still reaches the
        // displays. A release whose press was cancelled by leave() isn't passed on.
        if (mouseDown_ || phase == TouchPhase::began) touchDisplays(1, phase, x * density, y * density);
        if (phase != TouchPhase::moved) mouseDown_ = phase == TouchPhase::began;
        if (!mouseDown_) showHand(hoverDisplays(x * density, y * density));
    }

    void showHand(bool on) {
        if (on == handShown_) return;
        handShown_ = on;
        // Made on first need and kept. If the system has no such cursor, the default one stays.
        if (!hand_) hand_ = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
        SDL_SetCursor(on && hand_ ? hand_ : SDL_GetDefaultCursor());
    }

    void finger(const SDL_TouchFingerEvent& touch) {
        Finger& finger = fingers_[touch.fingerId];
        // An id of 0 marks an entry that the map has just made. Fingers count up from 2, since 1
        // is the mouse, and a number isn't used again when SDL reuses its own.
        if (finger.id == 0) finger = {++lastFinger_, FrameLoop::instance().frames()};
        // Copied, because erasing the entry below leaves the reference `finger` dangling.
        const int number = finger.id;
        TouchPhase phase = touch.type == SDL_FINGERDOWN ? TouchPhase::began
                           : touch.type == SDL_FINGERUP ? TouchPhase::ended
                                                        : TouchPhase::moved;
        if (phase == TouchPhase::ended) fingers_.erase(touch.fingerId);
        // SDL gives fingers as shares of the window: 0.25 in a window 1200 pixels wide is pixel
        // 300.
        touchDisplays(number, phase, touch.x * Window::instance().width(), touch.y * Window::instance().height());
    }

    void key(const SDL_Keysym& pressed) {
        // The Command key counts as control too, so that pasting works with either.
        KeyPress key{.code = codeOf(pressed.sym), .control = (pressed.mod & (KMOD_CTRL | KMOD_GUI)) != 0};
        // The app's listeners go first; a key they take neither edits text nor leads back.
        if (NativeApp::instance().press(key)) return;
        if (SDL_IsTextInputActive()) edit(key);
#ifdef __ANDROID__
        // The hint in prepareSystemInput() keeps the back button from the system, so a press that
        // nobody took is handed back to it here.
        if (key.code == KeyPress::back) SDL_AndroidBackButton();
#endif
    }

    void window(int what) {
        if (what == SDL_WINDOWEVENT_FOCUS_LOST) leave();
        if (what == SDL_WINDOWEVENT_FOCUS_GAINED) NativeApp::instance().activate();
    }

    // The releases may never arrive once the window is left, so all touches are cancelled now;
    // otherwise buttons would stay pressed.
    void leave() {
        Display::native().cancelTouches();
        Display::game().cancelTouches();
        fingers_.clear();
        mouseDown_ = false;
        NativeApp::instance().deactivate();
    }

    std::optional<SDL_Event> later_;
    std::int64_t heldBack_ = 0;  // since which frame
    std::map<SDL_FingerID, Finger> fingers_;
    Point pointer_;       // window pixels
    int lastFinger_ = 1;  // the mouse
    std::int64_t mouseBegan_ = -1;
    bool mouseDown_ = false, handShown_ = false;
    SDL_Cursor* hand_ = nullptr;
};

}  // namespace

void prepareSystemInput() {
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or else long sentences come in pieces
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // Without these two SDL would also report a finger as a mouse and a mouse as a finger, and one
    // tap would be heard twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that also brings the window to the front
}

void joinSystemInput() {
    Client::current().use<Keyboard>(std::make_unique<SdlKeyboard>());
    SystemInput& input = Client::of<SystemInput>();
    FrameLoop::instance().pollSystem.add(&input, &SystemInput::poll);
    FrameLoop::instance().shellFrame.add(&input, &SystemInput::beforeFrame);
}

}  // namespace solvane
