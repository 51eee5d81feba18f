/*
 * Runs the layer of buttons, gauge, clock and portraits over a fight. It is built from the layout
 * when it first reaches the stage; a part the layout lacks is left out, which is why users of
 * parts test for null. Taps become signals for the fight or act on the local controller, and
 * setDisable() shows or hides the controls with the turn. Portrait boxes are found by seat:
 * freeBox() picks one, and health, selection and speech look for the box that holds that seat.
 */
#include "game/battlefield/hud.h"

#include "game/battle/autofight.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/autofightfee.h"
#include "game/battlefield/picker.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/roomline.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/settings.h"
#include "platform/display/display.h"

namespace solvane {
namespace {

constexpr int angerOfCard = 50;
constexpr std::pair<const char*, Side> buttons[] = {{"reliveBtn", Side::right},    {"setButton", Side::right},
                                                    {"skillBtn", Side::right},     {"passBtn", Side::left},
                                                    {"autoFightBtn", Side::right}, {"emotionIcon", Side::left}};

// Whether a finger has pressed it and lifts. It may have slid off, as long as no other has touched.
bool hasLifted(const TouchEvent& event, Node& pressed) {
    const Touch* touch = event.find(pressed, TouchPhase::ended);
    // A lone finger may lift anywhere; once another has touched, the finger must still be over the
    // node, so that a second hand on the screen doesn't set off a button by chance.
    return touch && !touch->cancelled && (touch->alone || touch->reaches(pressed));
}

}  // namespace

BtUILayer::BtUILayer() : Parts(make<Group>()) { add(&content()); }

BtUILayer* BtUILayer::of(IGameWorld& world) { return dynamic_cast<BtUILayer*>(&world.UILayer()); }

void BtUILayer::onStageChanged(bool on) {
    Group::onStageChanged(on);
    // The flag is tested only when the layer comes on, and is set before build() runs, because
    // showControls() at the end of build() does nothing without it. Leaving the stage and coming
    // back builds nothing anew.
    if (on && !std::exchange(built_, true)) build();
}

// ---- parts

void BtUILayer::build() {
    LayoutUitl("BattlefieldUI").buildLayout("BattlefieldUI", content());
    for (int i = 0; i < 4; ++i) {
        if (auto* box = part<Group>("char" + std::to_string(i))) boxes_[i] = make<NewCharBox>(Ref<Group>(box), i >= 2);
    }
    if (auto* bar = part<Group>("control"); bar && world_) power_ = make<BtControlBar>(Ref<Group>(bar), *world_);
    if (auto* pad = part<Group>("directionLayout")) pad_ = make<NewDirectionControl>(Ref<Group>(pad));
    buildButtons();
    // Only one of the two clocks is made, and the other pointer stays null. restartMinute()
    // therefore does nothing in a fight without this limit, and showTopInfo() and lock() have no
    // timer to hide in a fight with it.
    if (copyTimeLimit) {
        minute_ = make<TimerMinute>();
        add(minute_);
        if (const Node* place = part("copyTimerPos")) SmallCodeTools::setDisplayObjectInSame(*place, *minute_);
    } else {
        timer_ = make<TimerView>();
        add(timer_);
        if (const Node* place = part("btTimerPos")) SmallCodeTools::setDisplayObjectInSame(*place, *timer_);
    }
    buildGauge();
    AutoFightManager::instance().setBTUILLayer(this);
    // setDisable() before the build only stores its state, as there are no controls yet; here that
    // state reaches them.
    showControls(!IBtUILayer::disable());
}

void BtUILayer::buildButtons() {
    for (const auto& [name, side] : buttons) {
        if (Node* button = part(name)) SmallCodeTools::setDisplayObjectInWidthScreen(side, *button);
    }
    onTap("passBtn", this, [this] { onPassBtnSignal.dispatch(); });
    onTap("setButton", this, &BtUILayer::openSettings);
    onTap("skillBtn", this, &BtUILayer::openPicker);
    onTap("autoFightBtn", this, &BtUILayer::askAutoFight);
    onTap("reliveBtn", this, [this] { reliveSignal.dispatch(); });
    showPart("reliveBtn", false);
    showPart("emotionIcon", world_ && world_->isVersus());
    if (world_ && world_->isVersus()) {
        buildTalk();
    }
}

void BtUILayer::buildTalk() {
    if (Node* icon = part("emotionIcon")) {
        faces_ = make<Emoticon>(*icon);
        faces_->setPosition(icon->x() + icon->width(), icon->y());
        icon->on(Event::tap).add(faces_.get(), &Emoticon::toggle);
    }
    const auto heard = [this](const fromBattle::Chat& push) {
        const auto line = RoomLine::read(push.chat);
        const auto player = PlayerDataList::instance().getDataByUID(push.uid);
        // Words of somebody no longer in the list, lines that can't be read and private ones get
        // no bubble.
        if (player && line && !line->isPrivate) say(player->siteID, line->text);
    };
    BattleServer::instance().onChatMsg({this, heard});
}

void BtUILayer::buildGauge() {
    bomb_ = make<Bomb>();
    bomb_->name = "bomb";
    add(bomb_);
    if (const Node* place = part("angerPos")) SmallCodeTools::setDisplayObjectInSame(*place, *bomb_);
    SmallCodeTools::setDisplayObjectInWidthScreen(Side::right, *bomb_);
    bomb_->setValue(bombValue());
    bomb_->onTouch().add(this, "fire", [this](TouchEvent& event) {
        if (!hasLifted(event, *bomb_) || disable()) return;
        if (bombValue() >= fullGauge) return fireBomb();
        if (!self() || !self()->isUseAnger()) toastByLang("angerNotFull");  // else it has just been fired
    });
    // buildTalk() has made the faces but not added them. They are added after the gauge so that
    // they are drawn over it.
    if (faces_) add(faces_);
    EventCenter::GameEvent().add(GameEvent::USE_SKILL_COMPLETE, this, "anger", [this](const Notice& notice) {
        const auto* used = notice.as<SkillUsed>();
        if (used && used->id == moreAnger) addBombValue(angerOfCard);
    });
}

void BtUILayer::dispose() {
    if (disposed()) return;
    AutoFightManager::instance().stop();
    // The manager is stopped first and then loses its pointer to this layer, which it must not use
    // once the layer is gone.
    AutoFightManager::instance().setBTUILLayer(nullptr);
    // The dialog opens itself and is no child of this layer, so Group::dispose() would leave it
    // open.
    if (settings_) settings_->dispose();
    bombSignal.removeAll();
    onPassBtnSignal.removeAll();
    Group::dispose();
}

// ---- controls

SelfCharacterCtrl* BtUILayer::self() const { return world_ ? world_->localController() : nullptr; }

void BtUILayer::setDisable(bool disable) {
    // Without a change nothing runs, so a repeated call neither ends a tap in progress nor touches
    // the picker.
    if (disable == IBtUILayer::disable()) return;
    IBtUILayer::setDisable(disable);
    showControls(!disable);
    if (disable && picker_) picker_->dispose();  // skills are for the own turn
}

void BtUILayer::showControls(bool visible) {
    if (!built_) return;
    if (visible) Display::endTap();  // who drums until his turn begins means them
    showPart("skillBtn", visible);
    showPart("passBtn", visible);
    if (power_) power_->setVisible(visible);
    if (pad_) pad_->content().setVisible(visible);
    if (bomb_) bomb_->setVisible(visible);
    showPart("autoFightBtn", visible && offersAutoFight());
}

void BtUILayer::openPicker() {
    SelfCharacterCtrl* ctrl = self();
    // The reference outlives the closed picker, so disposed() tells whether one is still open; a
    // second tap then opens no other.
    if (!ctrl || (picker_ && !picker_->disposed())) return;
    picker_ = make<BtSkillAndWeaponDlg>(world_->isTutorial() ? 1000 : ctrl->actionPoint());
    add(picker_);
}

void BtUILayer::openSettings() {
    if (settings_ && settings_->stage()) return;
    auto dialog = make<GameConfigDlg>(true);
    dialog->open();
    settings_ = dialog;
}

// ---- the gauge

void BtUILayer::setBombValue(double value) {
    IBtUILayer::setBombValue(value);
    // Reads the value back from the base instead of using the argument, so the gauge shows what
    // the tap on it will be judged by.
    if (bomb_) bomb_->setValue(bombValue());
}

// ---- boxes

void BtUILayer::useTeamBoxes() {
    constexpr double scale = 0.55, pitch = 56;
    const Node* second = part("char1");
    // The order of the tests counts: without "char1" the flag stays off, and freeBox() goes on
    // with the places for two sides.
    if (!second || std::exchange(isTeam_, true)) return;
    for (std::size_t i = 1; i < boxes_.size(); ++i) {
        const Ref<Group> view = LayoutUitl("BattlefieldUI").createSprite("BattlefieldUI_char1");
        if (!view) continue;
        view->name = "mate" + std::to_string(i);
        view->setScale(scale);
        // Mates are placed below one another from the second box on: box 1 at its height, box 2 56
        // lower, box 3 112 lower.
        view->setPosition(second->x(), second->y() + pitch * static_cast<double>(i - 1));
        content().add(view);
        boxes_[i] = make<NewCharBox>(view, false);
    }
    for (const auto& box : boxes_) {
        if (!box) continue;
        box->content().setTouchable(true);
        box->content().onTouch().add(this, [this, tapped = box.get()](TouchEvent& event) {
            // The seat is read at the tap, not when the listener is added, since a box may be
            // given to another fighter in between.
            if (hasLifted(event, tapped->content())) aboutMeSignal.dispatch(tapped->siteID());
        });
    }
}

NewCharBox* BtUILayer::freeBox(int seat, int team) const {
    if (isTeam_) {  // in the order of their coming; who relives has his box again
        const auto fits = [seat](const auto& box) { return box && (box->siteID() == seat || !box->isHaveData()); };
        const auto found = std::find_if(boxes_.begin(), boxes_.end(), fits);
        return found == boxes_.end() ? nullptr : found->get();
    }
    const PlayerData& player = selfData();
    const int own = player.siteID;
    // The own ant has place 0 and its mate 1; the other side takes 2 while that is empty, else 3.
    // With own seat 3 in team 1, seat 5 of team 1 goes to 1 and the first of team 2 to 2. The
    // place may hold no box, so callers test the result.
    const int place = team == player.team ? (seat == own ? 0 : 1) : (boxes_[2] && boxes_[2]->isHaveData() ? 3 : 2);
    return boxes_[place].get();
}

void BtUILayer::addChar(int seat, int team, Character& ant, int allHp) {
    if (NewCharBox* box = freeBox(seat, team)) box->setData(seat, ant, allHp);
}

void BtUILayer::addMonsterHead(int seat, int allHp, int frame) {
    // Outside team boxes, a team that differs from the own one sends the monster's head to place 2
    // or 3, among the opponents.
    constexpr int nobodysTeam = 2;
    if (NewCharBox* box = freeBox(seat, nobodysTeam)) box->setMonsterData(seat, allHp, frame);
}

void BtUILayer::clearCharBySiteID(int seat) {
    for (const auto& box : boxes_) {
        if (box && box->siteID() == seat) box->showBox(false);
    }
}

void BtUILayer::updateCharHP(int seat, int hp) {
    for (const auto& box : boxes_) {
        if (box && box->siteID() == seat) box->updateHp(hp);
    }
}

void BtUILayer::updateRound(int seat) {
    for (const auto& box : boxes_) {
        if (box) box->setSelect(box->siteID() == seat);
    }
}

void BtUILayer::restartMinute() {
    if (minute_) minute_->play();
}

void BtUILayer::showTopInfo(bool visible) {
    if (timer_) timer_->setVisible(visible);
    if (boxes_[0]) boxes_[0]->showBox(visible);
    showPart("vsFlag", visible);
}

void BtUILayer::hideVersus() { showPart("vsFlag", false); }

void BtUILayer::showReliveBtn(bool visible) { showPart("reliveBtn", visible); }

void BtUILayer::lock() {
    if (timer_) timer_->setVisible(false);
    hideVersus();
}

// ---- words

void BtUILayer::say(int seat, const std::string& text) {
    constexpr double top = 120, headWidth = 80;
    const Rect seen = Assets::visible();
    for (std::size_t i = 0; i < boxes_.size(); ++i) {
        const Node* head = boxes_[i] && boxes_[i]->siteID() == seat ? boxes_[i]->part("btnHead") : nullptr;
        if (!head) continue;
        if (!bubbles_[i]) bubbles_[i] = make<BtChatBox>();
        content().add(bubbles_[i]);  // over what others have said before
        // The text has to be set before the width is read below, as the position depends on it.
        bubbles_[i]->setText(text);
        // Whose mate has his portrait below leaves room for that one's words.
        const bool hasMateBelow = i % 2 == 0 && boxes_[i + 1] && boxes_[i + 1]->isHaveData();
        const double aside = hasMateBelow ? BtChatBox::MAX_WIDTH : 0, width = bubbles_[i]->width();
        const double x = head->bounds(&content()).x;
        // On the right half the bubble starts at the head and is pulled left to stay in sight. On
        // the left half it ends where the head ends: a head at 20 and a bubble 200 wide give 20 +
        // 80 - 200 = -100, which is raised to the visible edge. Room for a mate is added after
        // that.
        bubbles_[i]->setPosition(x > stageWidth / 2 ? std::min(x, seen.right() - width) - aside
                                                    : std::max(x + headWidth - width, seen.x) + aside,
                                 top);
    }
}

// ---- automatic fight

bool BtUILayer::offersAutoFight() const { return world_ && world_->allowsAutoFight(); }

void BtUILayer::askAutoFight() {
    if (AutoFightManager::instance().isRunning) {
        Notifier::instance().question(LangManager::t("isCloseAutoFight"),
                                      {this, [] { AutoFightManager::instance().stop(); }});
        return;
    }
    AutoFightFee& fee = AutoFightFee::instance();
    // wasFree is copied when the question is put, and compared with the state at the answer. If
    // the free fight has run out in between, the question is asked again with its new words.
    auto yes = [this, &fee, wasFree = fee.isFree()] {
        if (wasFree && !fee.isFree()) return askAutoFight();  // he has agreed to no ticket
        fee.pay({this, &BtUILayer::beginAutoFight});
    };
    Notifier::instance().question(fee.question(), {this, yes});
}

void BtUILayer::beginAutoFight() {
    AutoFightManager::instance().isRunning = true;
    // The flag is set even when there is no own controller; only the immediate shot needs one.
    if (SelfCharacterCtrl* ctrl = self()) AutoFightManager::instance().startShoot(*ctrl);
}

}  // namespace solvane
