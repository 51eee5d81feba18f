/*
 * Shows the activity page in a web view and carries out the commands it gives by navigating. Each
 * location change goes to follow(), which cancels commands, checks the page they come from and
 * passes readable ones to run(). That picks the action by method name and number of arguments.
 */
#include "game/progress/activity/activitywebdlg.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/hall/mainmenu.h"
#include "game/progress/activity/pagecommand.h"
#include "game/shell/application.h"
#include "game/shell/backkey.h"
#include "game/ui/doors.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/native/webview.h"

namespace solvane {

constexpr double pageMargin = 0.05;

// The screens that need nothing but to be shown. Fights, rooms and teams are entered through a server.
constexpr std::string_view openToPages[] = {"HALL",       "SHOP",         "FORGE",     "SHOW_BT_HALL",
                                            "RANK",       "COPYGAME",     "SKYCITY",   "SPIDERCITY",
                                            "SPRITECITY", "ENDLESSTOWER", "SHOW_UINON"};

ActivityWebDlg::ActivityWebDlg() : WebDlg(pageMargin, "activityQuit") { name = "activity"; }

void ActivityWebDlg::open() {
    Display::game().stage().add(this);
    WebView* view = showPage(activityPageAddress());
    if (!view) {
        TextTip::instance().showByLang("noBrowser");
        return close();
    }
    // The location of the view itself is passed along, not the one being gone to: it tells which
    // page gives the command.
    view->locationChanging.add(this, [this, view](LocationChange& change) { follow(change, view->location()); });
    BackKey::instance().taker = {view, [this] { close(); }};
}

void ActivityWebDlg::follow(LocationChange& change, const std::string& from) {
    // Ordinary links end here and load as usual.
    if (!PageCommand::isIn(change.location)) return;
    // Before the checks, so a command that is refused or unreadable isn't loaded as an address
    // either.
    change.cancel();
    if (!isActivityHost(from)) return Application::error("ActivityWebDlg", "a command from a foreign page");
    const std::optional<PageCommand> command = PageCommand::in(change.location);
    if (!command || !run(*command)) Application::error("ActivityWebDlg", "a command that makes no sense");
}

bool ActivityWebDlg::run(const PageCommand& command) {
    const auto& [method, arguments] = command;
    if (method == "close" && arguments.empty()) {
        close();
        return true;
    }
    // "close" is the one method without arguments; the rest take exactly one, so arguments[0]
    // exists below.
    if (arguments.size() != 1) return false;
    if (method == "gotoScreen") return gotoScreen(arguments[0]);
    if (method == "openMenu") return openMenu(arguments[0]);
    return method == "updateRole" && updateRole(arguments[0]);
}

bool ActivityWebDlg::gotoScreen(const std::string& screenId) {
    // Looked up before close(), so an unlisted screen leaves the page open. Names must match
    // exactly, including case.
    if (std::ranges::find(openToPages, screenId) == std::end(openToPages)) return false;
    close();
    // screenId is still valid after close(): it belongs to the command that follow() holds.
    openScreen(screenId);
    return true;
}

bool ActivityWebDlg::openMenu(const std::string& menu) {
    close();
    MainMenu& bar = MainMenu::instance();
    if (menu == "Recharge") bar.onRechargeBtn();
    if (menu == "Mission") bar.onMissionBtn();
    if (menu == "Package") bar.onPackageBtn();
    if (menu == "Friends") bar.onFriendsBtn();
    if (menu == "Message") bar.onMessageBtn();
    if (menu == "Logout") SessionControl::instance().logout();
    return true;
}

bool ActivityWebDlg::updateRole(const std::string& data) {
    // The argument is Base64 of its own inside the command's Base64, and has to hold a JSON array.
    // Both are tested before a model is touched.
    const std::optional<Value> told = jsonInBase64(data);
    if (!told || !told->is_array()) return false;
    const auto gains = readValue<Gains>(*told);
    // Role and account are changed only where the page sent them; goods are handed on in any case.
    if (gains.role) selfData().addOtherInfo(*gains.role);
    if (gains.account) AccountData::instance().updateAccount(*gains.account);
    GoodsList::instance().addGoodsByAry(gains.goods);
    return true;
}

}  // namespace solvane
