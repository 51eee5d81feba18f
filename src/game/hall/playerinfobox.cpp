/*
 * Shows the own player's head, name, level and two currencies, and opens the profile on a tap. The
 * constructor lays out the view, fills it once and then ties update and showHead to the signals of
 * the data, so later changes redraw the box by themselves. The profile dialog is kept between taps
 * and reused for as long as it isn't disposed.
 */
#include "game/hall/playerinfobox.h"

#include "game/battle/figures.h"
#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/personnalinfodlg.h"
#include "game/ui/dimming.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"

namespace solvane {

PlayerInfoBox::PlayerInfoBox() {
    name = "playerInfo";
    buildLayout("publicComponent", "playerInfo");
    // Buttons by their look only: these never seem to move.
    if (auto* gold = part<Button>("goldCoin")) gold->setUp(gold->down());
    if (auto* coin = part<Button>("kestuCoin")) coin->setDown(coin->up());
    stepAsideForDialogs(*this);
    showHead();
    PlayerData& self = selfData();
    setText("playerName", self.babyName);
    update();
    AccountData::instance().updateSignal.add(this, &PlayerInfoBox::update);
    self.updateSignal.add(this, &PlayerInfoBox::update);
    GoodsList::instance().changed.add(this, &PlayerInfoBox::showHead);  // it may wear another hat
    on(Event::tap).add(this, "open", [this](Event& event) {
        if (event.target == this) openProfile();
    });
}

void PlayerInfoBox::dispose() {
    // The profile was added to the stage, not to this box, so it has to be disposed by hand.
    if (profile_) profile_->dispose();
    profile_ = nullptr;
    UIExportSprite::dispose();
}

void PlayerInfoBox::showHead() {
    Node* place = part("headPos");
    if (!place) return;
    // Runs again at each change of the goods, so the former head must go first or both would be
    // seen.
    if (head_) head_->dispose();
    head_ = headOf(selfData(), *place);
    head_->name = "head";
    content().insertBelow(head_.get(), place);
}

void PlayerInfoBox::update() {
    const AccountData& account = AccountData::instance();
    setText("level", std::to_string(selfData().level()));
    setText("goldText", std::to_string(account.gameGold()));
    setText("kestuText", std::to_string(account.kestuCoin()));
}

void PlayerInfoBox::openProfile() {
    Ref<PlayerData> self = PlayerDataList::instance().list().front();
    // A disposed dialog is replaced by a new one; a living one just takes the player's data again.
    if (profile_ && !profile_->disposed()) {
        profile_->showPlayerInfoByPlayerData(self);
    } else {
        profile_ = make<PersonnalInfoDlg>(self, true);
    }
    Display::game().stage().add(profile_);
    endWithScreen(*profile_);
}

}  // namespace solvane
