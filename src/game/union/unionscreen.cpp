#include "game/union/unionscreen.h"

#include "game/shell/assets.h"
#include "game/union/hall/unionmaindlg.h"
#include "game/union/join/unionlistdlg.h"

namespace solvane {

void UnionScreen::initialize() {
    UnionManager& unions = UnionManager::getInstance();
    unions.joinedOrLeft.add(this, &UnionScreen::askMembership);
    unions.refreshed.add(this, &UnionScreen::onRefresh);
    unions.goneToTown.add(this, &UnionScreen::leave);
    loadView({this, &UnionScreen::askMembership});
}

// The screen fetches the pictures of its view itself: without them it has no way out, and goes back to the town.
void UnionScreen::loadView(Callback<> ready) {
    const bool isMember = UnionManager::getInstance().isHave;
    files_.release();  // of the other view
    files_.loadForScreen({.atlases = {"Union/unionBg", isMember ? "Union/UnionMain" : "Union/unionApply"}}, ready);
}

// Meanwhile the empty nest is seen.
void UnionScreen::askMembership() {
    shown_.reset();
    disposeChildren();
    add(Assets::picture("unionBg"));
    membership_.askMembership({.done = {this,
                                        [this] {
                                            loadView({this, &UnionScreen::showView});
                                        }},
                               .failed = {this, &UnionScreen::leave}});
}

static int ownUnion() { return UnionManager::getInstance().isHave ? myUnion().cid : 0; }

void UnionScreen::showView() {
    shown_ = ownUnion();
    if (*shown_ != 0) {
        add(make<UnionMainDlg>());
        MainMenu::instance().show(*this, *this);
    } else {
        add(make<UnionListDlg>());
    }
}

// The player may have been expelled while standing in the hall, or been accepted while looking through the list; or
// both since the last news.
void UnionScreen::onRefresh() {
    if (shown_ && *shown_ != ownUnion()) askMembership();
}

}  // namespace solvane
