// The base of dialogs that are a web page in the middle of the window, with a dim band around it by which the player
// leaves. The setting "browser" names the program that shows it, where that isn't a usual one on PATH.
#pragma once
#include <string>

#include "game/ui/views.h"

namespace solvane {

class WebView;

class WebDlg : public GuideSprite {
  public:
    ~WebDlg() override;
    void dispose() override;

  protected:
    // `margin` is the band's share of the window on each side, `question` the key of what a touch there asks.
    WebDlg(double margin, std::string question);

    // Once, on the stage. None when there is no browser. When the browser dies the player is told, then pageLost().
    WebView* showPage(const std::string& address);
    virtual void pageLost() { close(); }
    void askToClose();  // a developer's build doesn't ask
    virtual void close() { dispose(); }

    void onStageChanged(bool on) override;

  private:
    Rect viewPort() const;
    void endPage();

    Ref<WebView> view_;
    double margin_;
    std::string question_;
    bool asking_ = false;
};

}  // namespace solvane
