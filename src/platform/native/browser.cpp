/*
 * Plays a browser without fetching or drawing anything. ScriptedBrowser and its page share their
 * state: the page registers itself in page_, and poll() takes what load(), follow() and crash()
 * have left behind and turns it into calls to the viewer. An asked address therefore arrives at
 * the next poll().
 */
#include "platform/native/browser.h"

#include <utility>

namespace solvane {

class ScriptedBrowser::ScriptedPage : public Page {
  public:
    ScriptedPage(ScriptedBrowser& browser, Viewer& viewer) : browser_(browser), viewer_(viewer) {
        browser_.page_ = this;
    }
    ~ScriptedPage() override { ScriptedPage::close(); }

    void close() override {
        // A page that a newer one has replaced is no longer in page_, so closing it leaves the
        // newer one registered.
        if (isOpen()) browser_.page_ = nullptr;
    }
    void poll() override {
        if (!isOpen()) return;
        // Emptied before the viewer hears of it, so a load() made from inside arrivedAt() waits
        // for the next poll().
        if (!loading_.empty()) arrive(std::exchange(loading_, {}));
        for (const std::string& link : std::exchange(browser_.links_, {})) {
            if (isOpen() && viewer_.mayGoTo(link)) arrive(link);
        }
        if (!std::exchange(browser_.crashes_, false)) return;
        close();
        viewer_.lost();
    }
    void load(const std::string& address) override { loading_ = address; }
    void resize(int, int) override {}
    void touch(TouchPhase, Point) override {}
    void wheel(Point, double) override {}
    void type(const std::string&) override {}
    void press(int) override {}

  private:
    bool isOpen() const { return browser_.page_ == this; }
    void arrive(const std::string& address) {
        browser_.visited.push_back(address);
        viewer_.arrivedAt(address);
    }

    ScriptedBrowser& browser_;
    Viewer& viewer_;
    std::string loading_;
};

std::unique_ptr<Browser::Page> ScriptedBrowser::open(Viewer& viewer, const std::string&) {
    if (!installed) return nullptr;
    return std::make_unique<ScriptedPage>(*this, viewer);
}

}  // namespace solvane
