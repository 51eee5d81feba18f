/*
 * Draws a day of the sign-in as a calendar cell and as the dialog that shows the prize. Both set
 * the reward's picture into a part of their layout through addPicture. A cell is filled again
 * whenever its data changes, so commitData has to undo what the former day left behind: picture,
 * visible parts, fading and pulse. The dialog is filled once, grows in, and removes itself after
 * shrinking.
 */
#include "game/progress/signin/signviews.h"

#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/tools.h"
#include "platform/base/text.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

// In the place of a part, at its depth. None when there is no such picture.
Ref<Picture> addPicture(const DayReward& reward, Node* place) {
    if (!place) return nullptr;
    ResAssetManager& assets = Assets::sAsset();
    const Rect box = boxOf(place);
    Ref<Picture> picture;
    if (reward.reward_type == DayReward::item) {
        picture = assets.getGoodsImageByRect(reward.pcate, reward.pframe, box);
    } else {
        picture = make<Picture>(assets.texture(reward.reward_type == DayReward::gold ? "goldCoin" : "kestu_coin"));
        setBox(*picture, box);
    }
    // The lookup for goods may find no picture; then the layout stays as it was and the caller
    // gets null.
    if (picture) place->parent()->insertBelow(picture.get(), place);
    return picture;
}

std::string countOf(const DayReward& reward) { return "X" + std::to_string(reward.count); }

std::string nameOf(const DayReward& reward) {
    if (reward.reward_type == DayReward::item)
        return ShopDataList::instance().getSingleData(reward.pcate, reward.pframe)->name;
    return std::string(trim(LangManager::t(reward.reward_type == DayReward::gold ? "gold" : "coinName")));
}

}  // namespace

// ---- SignInDayItemRender

void SignInDayItemRender::initialize() {
    buildLayoutByName("signIn", "DayItemLayout");
    setBackground("itemBg", "canSignState");
}

void SignInDayItemRender::commitData() {
    const auto* day = data().get<SignDay>();
    if (!day) return;
    name = "day" + std::to_string(day->reward.days);
    // The old picture was added beside the layout's own parts and would stay visible together with
    // the new one.
    if (picture_) picture_->dispose();
    picture_ = addPicture(day->reward, part("pos_picture"));
    setText("txt_num", countOf(day->reward));
    setText("txt_vip", "VIP" + std::to_string(day->vipLevel) + "\n" + LangManager::t("signDouble"));

    const bool isDue = day->state == SignDay::due, isSigned = day->state == SignDay::signedAlready;
    for (const char* ofVip : {"vip_symbol", "txt_vip"}) showPart(ofVip, day->vipLevel > 0);
    for (const char* ofDue : {"canSignState", "ani"}) showPart(ofDue, isDue);
    for (const char* ofSigned : {"signedState", "img_signed"}) showPart(ofSigned, isSigned);
    for (Node* faded : {part("vip_symbol"), part("txt_vip"), part("txt_num"), static_cast<Node*>(picture_.get())}) {
        if (!faded) continue;
        // Both values are written every time, so a cell that showed a signed day gets its colour
        // back for an unsigned one.
        faded->setSaturation(isSigned ? -1 : 0);
        faded->setAlpha(isSigned ? 0.8 : 1);
    }
    // Without this the former day's pulse would go on, and a second one would run beside it on a
    // day that is due.
    if (Node* ani = part("ani")) tweens().removeAll(ani);
    if (isDue) pulse(0.9);
}

void SignInDayItemRender::pulse(double scale) {
    Node* ani = part("ani");
    if (!ani) return;
    // Each end starts the next second with the other scale: 0.9, 0.8, 0.9 and so on. The exact
    // comparison holds because the values passed come from the same literals.
    tween(ani, 1).to(Prop::scale, scale).onComplete(this, [this, scale] { pulse(scale == 0.9 ? 0.8 : 0.9); });
}

// ---- RewardsDlg

RewardsDlg::RewardsDlg(const DayReward& row, int vipLevel) {
    name = "signReward";
    // The shade belongs to the dialog itself, below everything else. The tweens scale only
    // content(), so it covers the stage throughout.
    addAt(make<Quad>(stageWidth, stageHeight, 0x1C0A14), 0)->setAlpha(0.5);
    buildLayout("signIn", vipLevel > 0 ? "SignVipFrame" : "SignFrame");
    // Both places are tried with either frame; addPicture passes over one that the layout lacks.
    for (const char* place : {"item0", "item1"}) addPicture(row, part(place));
    for (const char* text : {"txt_num", "txt_num1"}) setText(text, countOf(row));
    for (const char* text : {"txt_name", "txt_name1"}) setText(text, nameOf(row));
    setText("txt_vipTip", "VIP" + std::to_string(vipLevel) + LangManager::t("signVipGift"));
    addCloseButtonEvent("btn_sure");

    // The pivot moves to the centre first, so the content grows around the point set below and not
    // out of a corner.
    content().centrePivot();
    content().setPosition(682, 384);
    content().setScale(0);
    tween(&content(), 0.4, ease::out).to(Prop::scale, 1);
}

void RewardsDlg::onCloseHandle() {
    // Touch goes off first, so a second press during the 0.3 seconds can't start the closing
    // again.
    content().setTouchable(false);
    tween(&content(), 0.3, ease::in).to(Prop::scale, 0).onComplete(this, &RewardsDlg::removeSelf);
}

}  // namespace solvane
