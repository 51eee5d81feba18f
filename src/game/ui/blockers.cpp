/*
 * Holds back touches with sheets that can't be seen, over one control's place or the whole stage,
 * and with a loading overlay. The overlay is shared by the requests under way: show() counts up
 * and hands out the number of the current round, hide() counts down if that number still holds,
 * and the last one ends the round through reset().
 */
#include "game/ui/blockers.h"

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/timepiece.h"
#include "platform/display/display.h"
#include "platform/native/app.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
Ref<Quad> transparentSheet(double width, double height) {
    auto sheet = make<Quad>(width, height, 0);
    sheet->setAlpha(0);
    return sheet;
}
}  // namespace

void showOneOf(const std::vector<Node*>& onOneSpot, Node* shown) {
    constexpr double doubleClick = 0.5;
    bool hasChanged = false;
    for (Node* control : onOneSpot) {
        if (!control || control == shown) continue;
        hasChanged = hasChanged || control->visible();
        control->setVisible(false);
    }
    if (!shown) return;
    shown->setVisible(true);
    // Only if a visible control gave way, and only with a parent, since ignoreTouches() lays its
    // sheet there without a check.
    if (hasChanged && shown->parent()) ignoreTouches(*shown, doubleClick);
}

Node* ignoreTouches(const Node& on, double seconds) {
    const Rect place = on.bounds(on.parent());
    auto* sheet = on.parent()->add(transparentSheet(place.width, place.height));
    sheet->setPosition(place.x, place.y);
    after(seconds, sheet, [sheet] { sheet->dispose(); });
    return sheet;
}

// ---- DisableAll

DisableAll::DisableAll() : blocker_(transparentSheet(stageWidth, stageHeight)) {}

void DisableAll::setEnabled(bool enabled) {
    if (enabled == this->enabled()) return;
    if (enabled) {
        Display::game().stage().add(blocker_);
    } else {
        blocker_->removeFromParent();
    }
}

// ---- LoadData

namespace {
struct Loading {
    static Loading& instance() { return Client::of<Loading>(); }
    Ref<LoadData> overlay;
    int count = 0, resets = 0;
};
}  // namespace

LoadData::LoadData() {
    markBg().setAlpha(0.01);
    onTouch().removeAll();  // whoever has tapped here may tap what comes below at once
    auto back = make<NineSlice>(Assets::sAsset().texture("toast"), Rect{40, 40, 112, 16});
    back->setWidth(260);
    back->setHeight(80);
    auto text = make<TextBox>(200, 40, LangManager::t("dataIsLoading"), 30);
    text->setFit(TextBox::Fit::shrink);
    text->setPosition(30, 20);
    content().add(back);
    content().add(text);
    // Most answers come sooner than this; a plate that flashes up at every sale would only disturb.
    content().setAlpha(0);
    tween(&content(), 0.15).delay(0.3).to(Prop::alpha, 1);
    setDisplayObjectInMiddle();
}

int LoadData::show() {
    Loading& loading = Loading::instance();
    if (!loading.overlay) loading.overlay = make<LoadData>();
    Display::game().stage().add(loading.overlay);
    ++loading.count;
    return loading.resets;
}

void LoadData::hide(int shown) {
    Loading& loading = Loading::instance();
    // The number is compared first, so a stale call doesn't lower the count. After show() returned
    // 0 and a reset() made resets 1, hide(0) leaves the count of the new round alone.
    if (shown == loading.resets && --loading.count == 0) reset();
}

void LoadData::showForKit() {
    constexpr unsigned toCome = 8000;  // ms
    const int shown = show();
    LoadData* overlay = Loading::instance().overlay.get();
    // Whichever comes first ends the wait: once activation has reset the round, this late hide()
    // would carry an old number and do nothing.
    Timepiece::instance().addDelayCall(toCome, overlay, [shown] { hide(shown); });
    NativeApp::instance().activated.add(overlay, [] { reset(); });  // he is back from it
}

void LoadData::reset() {
    Loading& loading = Loading::instance();
    loading.count = 0;
    ++loading.resets;
    // The shared pointer is emptied before the dialog closes, so a show() from a listener of the
    // closing builds a new overlay rather than reusing the ending one.
    if (Ref<LoadData> overlay = std::exchange(loading.overlay, nullptr)) overlay->deActiveDone();
}

bool LoadData::isUp() { return Loading::instance().overlay.get() != nullptr; }

}  // namespace solvane
