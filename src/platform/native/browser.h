// What draws and runs the pages of a WebView. Client::use<Browser>(…) puts another one in its place.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/display/bitmap.h"
#include "platform/display/events.h"

namespace solvane {

class Browser {
  public:
    // Hears of a page, only ever during its poll().
    class Viewer {
      public:
        virtual bool mayGoTo(const std::string& address) = 0;
        virtual void arrivedAt(const std::string& address) = 0;
        virtual void show(PixelBitmap picture) = 0;
        virtual void lost() = 0;  // the page is closed, though nobody asked for that

      protected:
        ~Viewer() = default;
    };

    // Places are window pixels from the page's upper left corner.
    class Page {
      public:
        virtual ~Page() = default;  // closes it
        virtual void close() = 0;   // from now on calls do nothing; also from inside the viewer
        virtual void poll() = 0;
        virtual void load(const std::string& address) = 0;
        virtual void resize(int width, int height) = 0;
        virtual void touch(TouchPhase phase, Point at) = 0;
        virtual void wheel(Point at, double pixels) = 0;
        virtual void type(const std::string& text) = 0;
        virtual void press(int code) = 0;  // of a KeyPress; keys that type something count for nothing here
    };

    virtual ~Browser() = default;
    virtual std::unique_ptr<Page> open(Viewer& viewer, const std::string& program) = 0;  // none without a browser
    static std::unique_ptr<Browser> makeDefault();                                       // chromium.cpp
};

// A browser that a test plays. It fetches and draws nothing; an address that is loaded is there at once.
class ScriptedBrowser : public Browser {
  public:
    std::unique_ptr<Page> open(Viewer& viewer, const std::string& program) override;

    bool isOpen() const { return page_ != nullptr; }
    // What the open page does, heard in the next pass of the loop.
    void follow(const std::string& address) { links_.push_back(address); }
    void crash() { crashes_ = true; }

    bool installed = true;
    std::vector<std::string> visited;  // what was loaded or followed, and not cancelled

  private:
    class ScriptedPage;
    const Page* page_ = nullptr;
    std::vector<std::string> links_;
    bool crashes_ = false;
};

}  // namespace solvane
