// A web page over the game: a rectangle of the native display, in window pixels.
//
//     view_ = WebView::open({60, 40, 1200, 680});
//     if (!view_) return tellThePlayer();
//     view_->locationChanging.add(this, &PageDlg::follow);
//     view_->load("https://example.org/");
//
// Touches, wheel and keys go to the page. dispose() ends it, and the browser with it.
#pragma once
#include <memory>
#include <string>

#include "platform/display/node.h"
#include "platform/native/browser.h"
#include "platform/text/textbox.h"

namespace solvane {

struct LocationChange {
    std::string location;                // where the page wants to go
    void cancel() { cancelled = true; }  // it stays as it is
    bool cancelled = false;
};

class WebView : public Group, private Browser::Viewer {
  public:
    // On top of the native display. `program` is a browser's name or path; "" takes the first that this device has.
    // None when there is no browser.
    static Ref<WebView> open(const Rect& viewPort, const std::string& program = "");
    WebView();

    void load(const std::string& address);
    const std::string& location() const { return location_; }  // of the page that is shown; "" before the first
    void setViewPort(const Rect& viewPort);
    void setPlaceholder(const std::string& text, Colour ink, Colour paper);  // until the page is seen

    // The page itself, not a frame in it, is about to be left: by a link, a script or a redirection.
    Signal<LocationChange&> locationChanging;
    Signal<> died;  // the browser has, or found no page; the view shows its last picture until it is disposed

    void wheel(Point window, double pixels);  // towards the page's end
    void dispose() override;

  private:
    bool mayGoTo(const std::string& address) override;
    void arrivedAt(const std::string& address) override { location_ = address; }
    void show(PixelBitmap picture) override;
    void lost() override { died.dispatch(); }
    void touched(TouchEvent& event);
    void takeKeyboard();

    std::unique_ptr<Browser::Page> page_;
    Ref<Quad> blank_;
    Ref<TextBox> placeholder_;
    Ref<Picture> picture_;
    std::string location_;
    int finger_ = -1;
    bool hasKeyboard_ = false;
};

}  // namespace solvane
