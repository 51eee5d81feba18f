/*
 * Shows a browser's page as a node of the native display and hands it the player's touches, wheel
 * and keys. open() ties page and view together and has the page polled along with the system; its
 * news comes back through the Browser::Viewer methods, which change the picture or the location or
 * dispatch a signal. The keyboard is taken at the first touch, and dispose() returns it and closes
 * the page.
 */
#include "platform/native/webview.h"

#include "platform/display/display.h"
#include "platform/kit/keyboard.h"
#include "platform/loop.h"
#include "platform/native/alert.h"
#include "platform/native/app.h"

namespace solvane {

Ref<WebView> WebView::open(const Rect& viewPort, const std::string& program) {
    auto view = make<WebView>();
    view->page_ = Client::of<Browser>().open(*view, program);
    // Has to come before setViewPort(), which resizes the page and so needs one.
    if (!view->page_) return nullptr;
    view->setViewPort(viewPort);
    FrameLoop::instance().pollSystem.add(view.get(), [raw = view.get()] {
        const Ref<WebView> alive(raw);  // whoever hears of the page may end the view
        raw->page_->poll();
    });
    Display::native().stage().add(view);
    return view;
}

WebView::WebView()
    : blank_(add(make<Quad>(1, 1, 0xFFFFFF))),
      placeholder_(add(make<TextBox>(1, 1, "", 28, 0x808080))),
      picture_(add(make<Picture>(nullptr))) {
    name = "webView";
    picture_->name = "page";
    picture_->setVisible(false);
    picture_->setTouchable(false);
    onTouch().add(this, &WebView::touched);
}

void WebView::dispose() {
    if (page_) page_->close();
    // Only a view that took the keyboard closes it, and only once, even if it is disposed again.
    if (std::exchange(hasKeyboard_, false)) Keyboard::instance().close();
    Group::dispose();
}

void WebView::load(const std::string& address) { page_->load(address); }

// Rounds to whole pixels, since the page's size is given in integers: a width of 1200.6 makes view
// and page 1201 wide.
void WebView::setViewPort(const Rect& viewPort) {
    const double width = std::round(viewPort.width), height = std::round(viewPort.height);
    setPosition(std::round(viewPort.x), std::round(viewPort.y));
    jump();
    blank_->setSize(width, height);
    placeholder_->setWidth(width);
    placeholder_->setHeight(height);
    page_->resize(static_cast<int>(width), static_cast<int>(height));
}

void WebView::setPlaceholder(const std::string& text, Colour ink, Colour paper) {
    placeholder_->setText(text);
    placeholder_->setColour(ink);
    blank_->setColour(paper);
}

bool WebView::mayGoTo(const std::string& address) {
    LocationChange change{address};
    FrameLoop::instance().isAsked = true;  // a finger has followed a link
    // The listeners run within dispatch(), so their cancel() is known by the next line; with no
    // listener the page may go.
    locationChanging.dispatch(change);
    return !change.cancelled;
}

void WebView::show(PixelBitmap picture) {
    if (picture.empty()) return;
    picture_->setTexture(Texture::fromBitmap(std::move(picture)));
    // Takes the view's size, not the bitmap's: a picture drawn before a resize is stretched until
    // the next one comes.
    picture_->setWidth(blank_->width());
    picture_->setHeight(blank_->height());
    picture_->jump();
    picture_->setVisible(true);
}

// ---- the player's hands

void WebView::touched(TouchEvent& event) {
    // Follows one finger at a time; -1 means none. A second finger is ignored until the first has
    // ended.
    if (const Touch* began = event.find(*this, TouchPhase::began); began && finger_ < 0) finger_ = began->id;
    const Touch* touch = event.finger(finger_);
    if (!touch) return;
    if (touch->phase == TouchPhase::ended) finger_ = -1;
    takeKeyboard();
    constexpr Point nowhere{-1, -1};
    // A cancelled touch ends outside the page, so that it doesn't count as a click on what lay
    // under the finger.
    page_->touch(touch->phase, touch->cancelled ? nowhere : touch->in(*this));
}

void WebView::wheel(Point window, double pixels) { page_->wheel(pointFrom(nullptr, window), pixels); }

void WebView::takeKeyboard() {
    // The listeners are added once, however often the view is touched; a second set would type
    // each letter twice. While an alert is up, the keys are kept from the page.
    if (std::exchange(hasKeyboard_, true)) return;
    Keyboard& keyboard = Keyboard::instance();
    keyboard.open(bounds(nullptr));
    keyboard.typed.add(this, [this](const std::string& text) {
        if (!alertIsUp()) page_->type(text);
    });
    NativeApp::instance().keyDown.add(this, [this](KeyPress& key) {
        if (!alertIsUp()) page_->press(key.code);
    });
}

}  // namespace solvane
