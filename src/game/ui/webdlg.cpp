/*
 * Shows a web page within the game's window: a browser view, a frame for it on the stage and a
 * close button on the native display. showPage() makes all three, place() lays them out, and
 * endPage() takes them down together when the dialog is disposed of, leaves the stage or loses its
 * browser. The dim band and the button both lead to askToClose().
 */
#include "game/ui/webdlg.h"

#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "game/ui/texttip.h"
#include "game/ui/tipframe.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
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
    if (!view_) return;
    // Each member is emptied before its object is disposed of, so a call that comes back here
    // meanwhile finds no view and returns.
    std::exchange(view_, nullptr)->dispose();
    std::exchange(close_, nullptr)->dispose();
    std::exchange(frame_, nullptr)->dispose();
}

WebView* WebDlg::showPage(const std::string& address) {
    constexpr Colour ink = 0x442405, paper = 0xFDD598;
    view_ = WebView::open(viewPort(), Settings::instance().text("browser"));
    if (!view_) return nullptr;
    view_->setPlaceholder(LangManager::t("dataIsLoading"), ink, paper);
    frame_ = make<Group>();
    frame_->setTouchable(false);
    add(frame_);
    AssetManager& assets = Assets::sAsset();
    close_ = make<Button>(assets.texture("close"), assets.texture("close1"));
    close_->name = "closePage";
    close_->on(Event::tap).add(this, &WebDlg::askToClose);
    Display::native().stage().add(close_);
    followWindow(*view_, [this] { place(); });
    view_->died.add(this, [this] {
        // The page goes first, so that pageLost() starts without a view, whether it closes the
        // dialog or is overridden.
        endPage();
        TextTip::instance().showByLang("pageLost");
        pageLost();
    });
    view_->load(address);
    return view_.get();
}

Rect WebDlg::page() const {
    const Rect seen = Assets::visible();
    // With a margin of 0.1 and 1000 × 600 seen, the page is 800 × 480 and begins 100 right of the
    // seen left edge.
    const double inner = 1 - 2 * margin_;
    return {seen.x + margin_ * seen.width, margin_ * seen.height, inner * seen.width, inner * seen.height};
}

Rect WebDlg::viewPort() const {
    const Viewport& view = Display::game().viewport();
    const Rect box = page();
    // From the stage to the window: at scale 2 and with the viewport's x at 50, a box at x 100
    // lands at 250.
    return {view.x + box.x * view.scale, view.y + box.y * view.scale, box.width * view.scale, box.height * view.scale};
}

void WebDlg::place() {
    constexpr double border = 30;                // the page, which lies above all, keeps clear of the corners' leaves
    constexpr double inside = 46, outside = 30;  // the button lies on the page's corner
    const Rect box = page();
    const Rect around{box.x - border, box.y - border, box.width + 2 * border, box.height + 2 * border};
    // This can run more than once, so the old leaves and corners go before new ones are made for
    // the present size.
    frame_->disposeChildren();
    auto* leaves = frame_->add(make<NineSlice>(Assets::sAsset().texture("tip_dlg_image"), Rect{25, 25, 123, 113}));
    setBox(*leaves, around);
    pinCorners(*frame_, around);

    view_->setViewPort(viewPort());
    const Viewport& view = Display::game().viewport();
    // The button isn't on the game's stage, so the stage's scale and offset are applied to it
    // here.
    close_->setScale(view.scale);
    close_->setPosition(view.x + (box.right() - inside) * view.scale, view.y + (box.y - outside) * view.scale);
}

void WebDlg::askToClose() {
    if (Constants::debug()) return close();
    // Set while the question is open, so that further touches don't ask it twice. Only "no" clears
    // it, as "yes" closes the dialog.
    if (std::exchange(asking_, true)) return;
    Application::systemAlert(LangManager::t("systemTip"), LangManager::t(question_),
                             {LangManager::t("yes"), LangManager::t("no")},
                             {{this, [this] { close(); }}, {this, [this] { asking_ = false; }}});
}

}  // namespace solvane
