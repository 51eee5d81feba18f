#include "game/ui/webdlg.h"

#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/native/webview.h"

namespace solvane {

WebDlg::WebDlg(double margin, std::string question) : margin_(margin), question_(std::move(question)) {
    add(make<DlgMark>())->setTouchHandle(this, &WebDlg::askToClose);
}

WebDlg::~WebDlg() = default;

void WebDlg::dispose() {
    endPage();
    GuideSprite::dispose();
}

// The page lies above the whole game, and would cover the login too.
void WebDlg::onStageChanged(bool on) {
    GuideSprite::onStageChanged(on);
    if (!on) endPage();
}

void WebDlg::endPage() {
    if (view_) std::exchange(view_, nullptr)->dispose();
}

Rect WebDlg::viewPort() const {
    const Stage& window = Display::native().stage();
    const double width = window.stageWidth, height = window.stageHeight, inner = 1 - 2 * margin_;
    return {margin_ * width, margin_ * height, inner * width, inner * height};
}

WebView* WebDlg::showPage(const std::string& address) {
    view_ = WebView::open(viewPort(), Settings::instance().text("browser"));
    if (!view_) return nullptr;
    view_->setPlaceholder(LangManager::t("dataIsLoading"));
    followWindow(*view_, [this] { view_->setViewPort(viewPort()); });
    view_->died.add(this, [this] {
        endPage();
        TextTip::instance().showByLang("pageLost");
        pageLost();
    });
    view_->load(address);
    return view_.get();
}

void WebDlg::askToClose() {
    if (Constants::debug()) return close();
    if (std::exchange(asking_, true)) return;
    Application::systemAlert(LangManager::t("systemTip"), LangManager::t(question_),
                             {LangManager::t("yes"), LangManager::t("no")},
                             {{this, [this] { close(); }}, {this, [this] { asking_ = false; }}});
}

}  // namespace solvane
