/*
 * Runs the first lesson as a list of steps laid over a monster fight. startGame sets up the
 * player, the arrow and the tip and asks for the lesson's weapons; arm follows the answer and
 * takes the first step. nextStep then writes each step into the shared FreshGuideVlaue and
 * announces it; the finished-step event, the first box and the start of an own turn call it again.
 * Turns pass through switchCtrl, which isDragonNext_ steers. The dragon loses fixed amounts by
 * round, and endShown raises "complete" after the card, or at once after a defeat.
 */
#include "game/progress/tutorial/freshgameworld.h"

#include <algorithm>

#include "game/battle/sounds.h"
#include "game/battlefield/loadout.h"
#include "game/battlefield/pokerview.h"
#include "game/data/localdata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/progress/tutorial/lessonpacks.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/shell/missionreport.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"

namespace solvane {

namespace {

using Steps = FreshGuideVlaue;
// The boxes, the bag and the script all use these ids, so they must stay in step with one another.
constexpr int weaponType = 11, firstWeapon = 1091, secondWeapon = 1082;
constexpr int oneMoreShot = 1, halfAgainAsStrong = 3;
constexpr int dragonSeat = 1, dragonBlood = 600, dragonBite = 9;
// With one hit in each round and two in round 2 the sum is 71 + 2 * 110 + 114 + 200 = 605, just
// past the 600 of dragonBlood. Change one with the other in mind.
constexpr int hpArr[] = {71, 110, 114, 200};  // of a hit, by round; the last for all further ones

// clang-format off
constexpr FreshStep script[] = {
    {Steps::GET_WEAPON1}, {Steps::TURN_LEFT}, {Steps::OPEN_SKILLBOX}, {Steps::USE_PLANE, planeFlight, true},
    {Steps::CHANGE_ANGLE, 135}, {Steps::SHOOT, 26},
    // round 1
    {Steps::TURN_RIGHT}, {Steps::CHANGE_ANGLE, 25}, {Steps::SHOOT, 35},
    // round 2
    {Steps::OPEN_SKILLBOX}, {Steps::USE_SKILL, oneMoreShot}, {Steps::USE_SKILL, halfAgainAsStrong, true},
    {Steps::SHOOT, 35},
    // round 3
    {Steps::OPEN_SKILLBOX}, {Steps::CHANGE_TAB}, {Steps::CHANGE_WEAPON, secondWeapon, true},
    {Steps::CHANGE_ANGLE, 30}, {Steps::SHOOT, 30},
    // round 4
    {Steps::USE_POWER}, {Steps::SHOOT, 30}};
// clang-format on

struct Tip {
    std::string_view step;
    int text;  // the number in its key
    double y = 94;
};
constexpr double overPicker = 30;
constexpr Tip tips[] = {{Steps::GET_WEAPON1, 0},
                        {Steps::TURN_LEFT, 1},
                        {Steps::OPEN_SKILLBOX, 2},
                        {Steps::USE_PLANE, 3, overPicker},
                        {Steps::CHANGE_ANGLE, 4},
                        {Steps::SHOOT, 5},
                        {Steps::CHANGE_WEAPON, 7, overPicker},
                        {Steps::CHANGE_TAB, 8, overPicker},
                        {Steps::TURN_POKER, 9, 540},
                        {Steps::USE_POWER, 10},
                        {Steps::USE_SKILL, 11, overPicker},
                        {Steps::TURN_RIGHT, 12}};

// A reference into the shared singleton: assigning to it changes the step for everyone who reads
// it there. A step with an empty name means that nothing is asked of the player.
FreshStep& currentStep() { return Steps::instance().currentStepData; }

MonsterData dragonData() {
    CopyMonsterRole role;
    role.spiece_type = Species::dragon;
    role.remake = "Dragon";
    role.blood = dragonBlood;
    role.influ_through = 1;
    role.max_move = 20;
    role.attr = {150, 10, 10, 10, 10, 10};
    return MonsterData(role);
}

}  // namespace

// ---- start and end

void FreshGameWorld::initialize() {
    // The two numbers are the skills that the script's USE_SKILL steps ask for in round 2.
    LocalData::setData("skill", "1|3");
    Constants::setFresh(true);
    GuideTipManager::instance().stopGuide();
    // FreshControls raises this event when the player has used the control, which closes the
    // circle from one step to the next.
    EventCenter::GameEvent().add(GameEvent::FRESH_GUIDE_COMPLETE, this, &FreshGameWorld::nextStep);
    load({.files = {.atlases = {}, .skeletons = {"COPYCHAR/dragon"}, .pictures = {}, .map = 2}, .music = "Music 9"});
}

void FreshGameWorld::startGame() {
    HallGuide::instance().stop();
    Steps::instance().inFreshGame = true;
    addSelfToWorld({550, 400});
    refill();
    // Once the player's control ends, no step is open until ownTurnBegun takes the next one.
    // Without this the old tip would stay up through the dragon's turn.
    localController()->ctrlCompeleteSignal.add(this, "step", [this] {
        currentStep() = {};
        showTip({});
    });
    controls()->lock();
    // Needs both the controls and the local controller, so it comes after addSelfToWorld.
    arrows_ = std::make_unique<FreshControls>(*controls(), *localController());
    infoTip_ = make<InfoTipBase>();
    infoTip_->setScale(1.25);
    infoTip_->onFrame().add(this, [this] {
        // Adding it again in each frame puts it back on top of the stage.
        if (GuideTipManager::instance().isRunning()) stage()->add(infoTip_);  // over the arrow's mask
    });
    MissionReport::instance().report(MissionReport::tutorialStarted);
    scene().cameraFocusCtrlByTouch(false);
    layBox(firstWeapon, {760, 500});
    // The answer and its loss both lead to arm, so the lesson also starts without the gateway.
    takeLessonWeapons(weapons_.begin<bool>({this, &FreshGameWorld::arm}, {this, &FreshGameWorld::arm}));
}

void FreshGameWorld::dispose() {
    if (disposed()) return;
    Steps::instance() = {};
    Constants::setFresh(false);
    LocalData::setData("skill", "");
    // Ended before the world goes, so that a late answer can't call arm on it.
    weapons_.dispose();
    // It refers to the HUD and the controller, so it must go before the base class takes those
    // down.
    arrows_.reset();
    GuideTipManager::instance().stopGuide();
    MissionReport::instance().getMissionState();  // no server has heard of the boxes
    // The tip hangs on the stage, not in the world, so the base class wouldn't take it along. It
    // is null if the world ends before startGame.
    if (infoTip_) infoTip_->remove();
    MonsterWorld::dispose();
}

void FreshGameWorld::arm() {
    // Only the first call passes; a second one would take another step from the script.
    if (std::exchange(isArmed_, true)) return;
    GoodsList& bag = GoodsList::instance();
    if (const GoodsList::Item weapon = bag.getGoodsById(weaponType, firstWeapon)) {
        auto answered = [](const fromGame::WearGoods& reply) {
            if (reply.result != 0) PendingChanges::instance().markStale(Holding::goods);  // of an earlier try, expired
        };
        // The client wears the weapon at once, without waiting for the server. The reply belongs
        // to the Application, so a refusal still marks the goods stale when the world is already
        // gone.
        bag.wearGoodsById("weapon", weaponType, firstWeapon);
        GameServer::instance().setMemBody("weapon", true, weapon->onlyID, {&Application::instance(), answered});
    }
    // Reads the player's data after the weapon has been put on, and before control starts.
    localController()->character()->initData(selfData().getPropData());
    localController()->ctrlStart(true);
    UseSkillManager::instance().addSkillById(planeFlight);  // lent for this turn: others pay for it
    nextStep();
}

void FreshGameWorld::endShown(bool win) {
    if (!win) return raise(Event::complete);
    constexpr int packType = 25, packFrame = 1011;
    auto* cards = add(make<PokerView>(PokerView::ONE_LINE_CARD_NUM, 1));
    cards->timeView()->setVisible(false);
    // Only the first card counts. The prize is looked up at the moment of the click; if the bag
    // doesn't hold it, the card turns without one.
    cards->clickPokerSignal.addOnce(this, [this, cards](int card) {
        CardPrize prize;
        prize.goods = GoodsList::instance().getGoodsById(packType, packFrame);
        prize.drawer = selfData().babyName;
        cards->setTouchable(false);
        cards->overturnPoker(card, prize.goods ? &prize : nullptr,
                             {this, [this] { after(2, this, [this] { raise(Event::complete); }); }});
    });
    cards->play(0);
    showTip(Steps::TURN_POKER);
    // The pack is opened as soon as the cards are out, so the player has it whichever card is
    // turned, or none.
    openLessonPack();
}

// ---- the script

// When it is used up and the dragon lives, the player goes on alone.
void FreshGameWorld::nextStep() {
    // Past the last step this yields an empty one, which blanks the tip and lets onPassBtnHandle
    // through.
    currentStep() = stepsTaken_ < std::size(script) ? script[stepsTaken_++] : FreshStep();
    const FreshStep step = currentStep();
    // The step after this one asks for the second weapon, so it has to be in the pack by now.
    if (step.name == Steps::CHANGE_TAB) packSecondWeapon();  // also for those who haven't reached it
    EventCenter::GameEvent().dispatch(GameEvent::FRESH_GAME, step);
    showTip(step.name);
}

void FreshGameWorld::showTip(std::string_view step) {
    // SHOOT, for example, finds text 5 and shows "freshWorld_guide5" at height 94, while
    // CHANGE_WEAPON shows "freshWorld_guide7" at 30. A step without an entry, such as the empty
    // one, clears the text.
    const Tip* tip = std::ranges::find(tips, step, &Tip::step);
    if (tip == std::end(tips)) return infoTip_->update("");
    infoTip_->update(LangManager::t("freshWorld_guide" + std::to_string(tip->text)));
    // Centred only after the new text is in, because the width depends on it.
    infoTip_->setPosition(half(stageWidth - infoTip_->width()), tip->y);
    infoTip_->jump();
    stage()->add(infoTip_);
}

void FreshGameWorld::layBox(int frameID, Point at) {
    weaponBox_ = make<CreateWeaponBox>(weaponType, frameID);
    weaponBox_->setPosition(at.x, at.y);
    scene().ctrlInfoLayer().add(weaponBox_);
}

void FreshGameWorld::update(double seconds) {
    constexpr double reach = 40;
    MonsterWorld::update(seconds);
    const Rect ant = localController()->character()->bitmapRectangle();
    // A box counts as reached when a circle of 40 around its hit point touches the ant's
    // rectangle. pickUp clears weaponBox_, so each box is taken once.
    if (weaponBox_ && MathHelper::check_circleAndRectangle(weaponBox_->hitPoint(), reach, ant)) pickUp();
}

void FreshGameWorld::pickUp() {
    constexpr double handsOver = 50;  // the feet
    const Point ant = localController()->character()->position();
    std::exchange(weaponBox_, nullptr)->flyTo({ant.x, ant.y - handsOver});
    MissionReport::instance().report(MissionReport::skillUsed, 0, planeFlight);
    localController()->setActionPoint(0);  // it turns, but walks no more
    // The open step tells the boxes apart: the first is taken during GET_WEAPON1, the second at
    // any later step. Only the first moves the script on.
    if (currentStep().name != Steps::GET_WEAPON1) return packSecondWeapon();
    if (const GoodsList::Item weapon = GoodsList::instance().getGoodsById(weaponType, firstWeapon))
        localController()->changeWeapon(weapon);
    layBox(secondWeapon, {350, 300});
    nextStep();
}

void FreshGameWorld::packSecondWeapon() {
    // Still set only when nextStep calls; pickUp has already let go of the box and sent it flying.
    if (weaponBox_) std::exchange(weaponBox_, nullptr)->dispose();
    const GoodsList::Item weapon = GoodsList::instance().getGoodsById(weaponType, secondWeapon);
    // The order matters: hasSecondWeapon_ is set only if the bag has the weapon, so a call that
    // finds none leaves a later one free to try. After a success, further calls do nothing.
    if (!weapon || std::exchange(hasSecondWeapon_, true)) return;
    WeaponChangeManager::instance().pack(weapon, {this, [] { WeaponChangeManager::instance().initWeapon(); }});
}

// ---- turns

void FreshGameWorld::refill() { localController()->setActionPoint(selfData().ability().actionPoints); }

void FreshGameWorld::switchCtrl() {
    // The flag is false at first and arm leaves it so, which is why the first shot, the flight, is
    // followed by the player again and not by the dragon.
    switchIn(1, {this, isDragonNext_ ? &FreshGameWorld::dragonTurn : &FreshGameWorld::playerTurn});
}

void FreshGameWorld::playerTurn() {
    constexpr int angerOfRound = 40;
    addDragon();  // also when no plane has flown
    beginOwnTurn();
    scene().mapCtrlByTouch = false;
    // By round 4, whose script has USE_POWER, these calls have added 4 * 40 = 160.
    UILayer().addBombValue(angerOfRound);
    // In round 1 this leaves the action points alone; from round 2 on the player can walk again
    // after pickUp took them away.
    if (++round_ >= 2) refill();
}

void FreshGameWorld::ownTurnBegun() {
    isDragonNext_ = true;
    after(0, this, &FreshGameWorld::nextStep);  // once the controls are there
}

void FreshGameWorld::onPassBtnHandle() {
    // While a step is open, passing would end the turn and leave the script behind the fight. Only
    // after the last step may the player pass.
    if (!isMyCtrl() || !currentStep().name.empty()) return;
    MonsterWorld::onPassBtnHandle();
    switchCtrl();
}

void FreshGameWorld::actionCompleteHandle(int) {
    scene().cameraFocusCtrlByTouch(true);
    switchCtrl();
}

void FreshGameWorld::dragonTurn() {
    // Cleared before the attack, since the callback below calls switchCtrl and must find the
    // player next.
    isDragonNext_ = false;
    monsters().setAttackTarget(localController()->character());
    monsters().beginTurn({this, [this] {
                              SelfCharacterCtrl& ant = *localController();
                              // The loss is the same whatever the attack did, and is left out at 9
                              // hp or less, so the dragon can't kill the player.
                              if (ant.hp() > dragonBite) hurt().dropHpByChar(ant, dragonBite);
                              switchCtrl();
                          }});
    monsterCtrl_->attackAction();
}

void FreshGameWorld::addDragon() {
    // Both the first landing that isn't a blast and each turn of the player come here, so a second
    // call must change nothing.
    if (monsterCtrl_) return;
    playCloud({1100, 200});
    monsterCtrl_ = monsters().spawn(dragonData(), dragonSeat, {1080, 400});
    // Without a dragon there is nothing to fight, so the lesson ends here.
    if (!monsterCtrl_) return raise(Event::complete);
    MonsterBass& body = monsterCtrl_->monster();
    body.setWidth(300);
    body.setHeight(180);
    body.setStatus(IMonsterCtrl::MOVE);
    battleSound("dragon_shock");
    controls()->addMonsterHead(dragonSeat, dragonBlood, 1);
}

void FreshGameWorld::slottingCompleteSignalHandle(int, Landing& landing) {
    if (landing.kind != Landing::blast) return addDragon();
    // Shells of one shot may still land after the one that killed the dragon; they must not end
    // the game twice.
    if (!monsterCtrl_ || isOver()) return;
    for (const HitRow& hit : landing.hits) {
        if (hit.victim != dragonSeat) continue;
        // Round 2 gives index 1 and 110, round 7 is held at 4 and gives 200. The lower bound
        // covers round 0, before playerTurn has counted. Each row that names the dragon costs this
        // much.
        const int loss = hpArr[std::clamp<int>(round_, 1, std::size(hpArr)) - 1];
        hurt().dropHpByChar(*monsterCtrl_, loss, localController()->isUseAnger());
        UILayer().updateCharHP(dragonSeat, monsterCtrl_->hp());
    }
    if (monsterCtrl_->hp() > 0) return;
    after(beforeClip, this, [] { battleSound("sound 27"); });
    gameOver(true);
}

// Only a fall off the map could bring that about.
void FreshGameWorld::dieSignalHandle(int, const std::string&) { gameOver(false); }

}  // namespace solvane
