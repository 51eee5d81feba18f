/*
 * Lists the members above the player's level and keeps three counts, which showCounts() puts on
 * the dialog. loadAssetDone() asks for members and counts through separate requests, so neither
 * answer needs the other. After a success worship() and collect() change the counts themselves;
 * their cleared callback asks the server for them again. The rows read isBtnGray_ through a
 * pointer, so one flag of the dialog greys their buttons at the next redraw.
 */
#include "game/union/worship/unionworshipdlg.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/battle/character.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/common/unionrow.h"
#include "game/union/unionbooks.h"

namespace solvane {

namespace {

class UnionWorshipItemRender : public UnionRow<Ref<PlayerData>> {
  public:
    UnionWorshipItemRender(const bool* isBtnGray, const Callback<const Ref<PlayerData>&>& worship)
        : UnionRow("UnionWorship", "UnionWorshipItemLayOut"), isBtnGray_(isBtnGray) {
        auto* button = part<Button>("btnS_UnionWorshipItemBtn");
        if (!button) return;
        button_ = make<FashionButton>(*button);
        tellWhenGray(button, [] { return LangManager::t("TodayWorshiped"); });
        // item() is read at the tap, so the call is about the member whom the row shows then.
        button_->setTriggerFunction(this, [this, worship] { worship(item()); });
    }

  private:
    void show(const Ref<PlayerData>& elder) override {
        constexpr double antHeight = 196;  // leaves room for the tallest hats
        // show() runs again at a redraw; without this the earlier figure would stay in the row.
        if (avatar_) avatar_->dispose();
        avatar_ = add(CharacterFactory::checkOutCharacter(elder->babySex));
        avatar_->initData({});
        for (const auto& worn : elder->getPropData()) avatar_->wearById(worn->typeID, worn->frameID);
        avatar_->setHeight(antHeight);
        // Takes over the vertical scale after setHeight(), so that the figure keeps its
        // proportions; the order of the two matters.
        avatar_->setScaleX(avatar_->scaleY());
        avatar_->setPosition(130, 230);
        avatar_->setTouchable(false);
        setText("nameTF", oneLine(elder->babyName));
        setText("levelTF", std::to_string(elder->level()));
        setText("fightTF", std::to_string(elder->totalAblility()));
        if (button_) button_->setGray(*isBtnGray_);
    }

    const bool* isBtnGray_;
    Ref<FashionButton> button_;
    Character* avatar_ = nullptr;
};

}  // namespace

void UnionWorshipDlg::loadAssetDone() {
    list_ =
        PlacedList::at<UnionWorshipItemRender>("listPos", content(), ListLayout::row(80), "txt_nothing", &isBtnGray_,
                                               Callback<const Ref<PlayerData>&>(this, &UnionWorshipDlg::worship));
    showHelpOn("btnS_UnionWorshipInfoBtn", LangManager::t("unionWorldShipHelp"));
    if (auto* button = part<Button>("btnS_UnionWorshipRewardBtn")) rewardBtn_ = make<FashionButton>(*button);
    tellWhenGray(part("btnS_UnionWorshipRewardBtn"), [] { return LangManager::t("unionNoWorshiped"); });
    onTap("btnS_UnionWorshipRewardBtn", this, &UnionWorshipDlg::collect);

    request_.ask({.done = {this, &UnionWorshipDlg::onMembers}}, &GameTable::getUnionMember);
    askInfo();
}

void UnionWorshipDlg::askInfo() {
    info_.ask({.done = {this, &UnionWorshipDlg::onInfo}, .otherwise = {0, UnionRequest::serverWords}},
              &GameTable::getWorshipInfo);
}

void UnionWorshipDlg::onMembers(const Value& reply) {
    const int ownLevel = selfData().level();
    std::vector<Ref<PlayerData>> elders = playersIn(member(reply, "list"));
    // At level 30 only members from 31 on stay.
    std::erase_if(elders, [&](const auto& other) { return other->level() <= ownLevel; });
    list_->show(elders);
}

void UnionWorshipDlg::onInfo(const Value& reply) {
    const Value& received = member(reply, "worshiped");
    vipWorship_ = std::max(0, asInt(member(reply, "extratimes")));
    // oddtimes is taken as the total and extratimes as the VIP's part of it: 5 and 2 give 3
    // ordinary and 2 VIP. Where the part is larger than the total, the ordinary count is 0, not
    // negative.
    worshipTime_ = std::max(vipWorship_, asInt(member(reply, "oddtimes"))) - vipWorship_;
    // Anything but an array or object, such as null, counts as 0.
    worshiped_ = received.is_structured() ? static_cast<int>(received.size()) : 0;
    showCounts();
}

void UnionWorshipDlg::worship(const Ref<PlayerData>& elder) {
    constexpr int levelsAbove = 5;
    if (worshipTime_ <= 0) return TextTip::instance().showByLang("TodayWorshiped");
    auto done = [this] {
        // From 3 ordinary and 2 VIP the pairs go 3 and 1, 3 and 0, 2 and 0.
        --(vipWorship_ > 0 ? vipWorship_ : worshipTime_);
        showCounts();
    };
    request_.perform({.book = bookWorship,
                      .done = {this, done},
                      .otherwise = {0, "unionworshipLevel", levelsAbove},
                      .cleared = {this, &UnionWorshipDlg::askInfo}},
                     &GameTable::worship, elder->uid);
}

// With nothing to collect, a tap ends in a tip and sends nothing.
void UnionWorshipDlg::collect() {
    if (worshiped_ == 0) return TextTip::instance().showByLang("unionNoWorshiped");
    auto done = [this] {
        worshiped_ = 0;
        showCounts();
    };
    request_.perform({.book = bookWorship,
                      .done = {this, done},
                      .otherwise = {0, UnionRequest::serverWords},
                      .cleared = {this, &UnionWorshipDlg::askInfo}},
                     &GameTable::getWorshipReward);
}

void UnionWorshipDlg::showCounts() {
    setText("leftTF", LangManager::t("UnionWorshipLeftNum", {worshipTime_}));
    setText("vipTimeTF", LangManager::t("UnionWorshipVipLeft", {vipWorship_}));
    setText("numTF", LangManager::t("UnionWorshipNum", {worshiped_}));
    if (rewardBtn_) rewardBtn_->setGray(worshiped_ == 0);
    const bool spent = worshipTime_ <= 0;
    // Stores the new flag first, because the rows read it while they are redrawn, and compares the
    // old one: from 2 left to 1 nothing is redrawn, from 1 to 0 the rows turn gray.
    if (std::exchange(isBtnGray_, spent) != spent) list_->redrawRows();
}

}  // namespace solvane
