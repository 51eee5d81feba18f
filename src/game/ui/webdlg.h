// The base of dialogs that are a web page in the middle of the stage, in a frame, with a button at its corner and a dim
// band around it by which the player leaves. The setting "browser" names the program that shows it, where that isn't a
// usual one on PATH.
#pragma once
#include <string>

#include "game/ui/views.h"

namespace solvane {

class Button;
class WebView;

class WebDlg : public GuideSprite {
  public:
    ~WebDlg() override;
    void dispose() override;

  protected:
    // `margin` is the band's share of what is seen of the stage, on each side, `question` the key of what a touch there
    // asks.
    WebDlg(double margin, std::string question);

    // Once, on the stage. None when there is no browser. When the browser dies the player is told, then pageLost().
    WebView* showPage(const std::string& address);
    virtual void pageLost() { close(); }
    void askToClose();  // a developer's build doesn't ask
    virtual void close() { dispose(); }

    void onStageChanged(bool on) override;

  private:
    Rect page() const;      // on the stage
    Rect viewPort() const;  // in the window
    void place();
    void endPage();

    Ref<WebView> view_;
    Ref<Group> frame_;
    Ref<Button> close_;  // on the native display, as the page is
    double margin_;
    std::string question_;
    bool asking_ = false;
};

}  // namespace solvane
