/*
 * Builds a fight's scene, controls and local ant, and runs its frames. init() must come first, as
 * buildWorld() adds the controls it makes; addSelfToWorld() needs both. Signals from the
 * controller, the controls and the event centre then bring turns, landings, passes and skills to
 * the handlers here. A relive throws away ant and controller and goes through addSelfToWorld()
 * again, while scene and controls stay.
 */
#include "game/battle/gameworld.h"

#include "game/battle/autofight.h"
#include "game/battle/battleviews.h"
#include "game/battle/sounds.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/followwindow.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/text/textbox.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {
constexpr int angerOfTurn = 10, promotion = 4;
}

GameWorld::GameWorld() = default;
GameWorld::~GameWorld() = default;

// ---- start

void GameWorld::init() {
    hudView_ = BattleViews::instance().makeUILayer();
    // A second pointer to the object that hudView_ owns. What makeUILayer() returns must also be
    // an IBtUILayer, since the result is used at once.
    hud_ = dynamic_cast<IBtUILayer*>(hudView_.get());
    hud_->setGameWorld(this);
    after(5, this, [] { FightReports::instance().apkPromo(promotion); });
    selfData().setInFight(true);
}

void GameWorld::buildWorld(int mapId) {
    scene_ = std::make_unique<BattleScene>(*this, mapId);
    scene_->dropped.add(this, "dropped", [this](ICharacterCtrl& ctrl) {
        // Compared by controller, so the falls of other combatants send nothing.
        if (self_.get() == &ctrl) self_->sendMoveToServer();
    });
    add(hudView_);
    buildInfo();
    // Nothing in this class shows the controls again; that is left to others.
    hud_->setDisable(true);
    onFrame().add(this, &GameWorld::frame);
    if (GameServer::instance().isConnect()) GameServer::instance().getAutoFightTimes();
}

void GameWorld::buildInfo() {
    constexpr double height = 44;
    infoSprite_ = make<Group>();
    infoSprite_->name = "monstersLeft";
    infoPlate_ = infoSprite_->add(make<NineSlice>(Assets::sAsset().texture("pill"), Rect{20, 0, 24, height}));
    infoText_ = make<TextBox>(300, height, "", 16);
    infoText_->setFit(TextBox::Fit::shrink);
    infoText_->setBold(true);
    infoSprite_->add(infoText_);
    infoSprite_->setTouchable(false);
    infoSprite_->setVisible(false);
    hudView_->add(infoSprite_);
    followWindow(*infoSprite_, [info = infoSprite_.get()] {
        constexpr double fromEdge = 5, below = 107;
        const Point corner = Assets::rightTop();
        info->setPosition(corner.x - fromEdge, corner.y + below);
    });
}

void GameWorld::showInfo(std::string_view text) {
    constexpr double margin = 14;
    infoSprite_->setVisible(!text.empty());
    infoText_->setText(text);
    const Rect letters = infoText_->textBounds();
    infoPlate_->setWidth(letters.width + 2 * margin);
    // The plate grows leftwards from the group's origin, which sits near the window's right edge.
    // Letters 100 wide give a plate from -128 to 0, and they begin at -114; subtracting letters.x
    // removes their own offset within the box.
    infoPlate_->setX(-infoPlate_->width());
    infoText_->setX(infoPlate_->x() + margin - letters.x);
}

void GameWorld::addSelfToWorld(Point at, int health) {
    // Only the first ant sets the start. In a relive self_ still holds the old controller, so the
    // place to return to is kept.
    if (!self_) start_ = at;
    PlayerData& player = selfData();
    auto ant = CharacterFactory::checkOutCharacter(player.babySex);
    ant->initData(player.getPropData());
    ant->moveTo(at);
    const int seat = player.siteID;
    if (health <= 0) health = player.HP();
    self_ = make<SelfCharacterCtrl>(*this, ant, seat, health, player.babyName);
    scene_->charatersLayer().add(ant);
    self_->downStart();
    // These signals belong to the controller, so each new one must be connected again.
    self_->slottingCompleteSignal.add(this, "landing",
                                      [this](int from, Landing& landing) { slottingSignalHandle(from, landing); });
    self_->ctrlStartSignal.add(this, "turn", [this](bool started) { myCtrlStartInit(started); });
    scene_->camera().setTarget(ant.get());
    scene_->updateCamera();  // or the first frame would show a corner of the map
    hud_->addChar(seat, player.team, *ant, health);
    hud_->onPassBtnSignal.add(this, "pass", [this] { onPassBtnHandle(); });
    hud_->bombSignal.add(this, "bomb", [this] { self_->useAnger(); });
    EventCenter::GameEvent().add(GameEvent::USE_SKILL, this, "skill", [this](const Notice& notice) {
        if (const auto* wish = notice.as<SkillWish>()) onUseSkill(*wish);
    });
    // Last, so that an override finds the controller connected and its box in the controls.
    selfAdded(*self_);
}

void GameWorld::dispose() {
    if (disposed()) return;
    selfData().setInFight(false);
    // The members are tested because a world may be disposed before its scene or ant was made.
    if (self_) self_->dispose();
    if (hudView_) hudView_->dispose();
    Screen::dispose();
    if (scene_) scene_->dispose();
}

// ---- frame

void GameWorld::frame(double seconds) {
    scene_->updateCamera();
    update(seconds);
    // update() may dispose this world, so that is asked again before the scene is touched.
    if (!disposed() && downStart) scene_->dropAll();
}

// ---- the local player

void GameWorld::addHp(int seat, int amount) {
    if (!self_ || self_->siteID() != seat) return;
    self_->setHp(self_->hp() + amount);
    // Reads the health back because setHp() cuts it at the most: 480 + 50 with a most of 500 shows
    // 500.
    hud_->updateCharHP(seat, self_->hp());
}

void GameWorld::myCtrlStartInit(bool started) {
    if (!started) return;
    if (!isTutorial()) {
        self_->setActionPoint(cutToInt(self_->roleAttr()[7]));
        hud_->addBombValue(angerOfTurn);
    }
    // Counted in the tutorial too. HurtRules measures bad states by this number through
    // totalCDCount(), so an override that leaves it out keeps them from ending.
    ++turns_;
}

void GameWorld::onPassBtnHandle() {
    if (!isMyCtrl() || !self_) return;
    // Comes on top of the anger given when the turn began: a gauge of 30 goes to 40, and to 50 by
    // passing.
    hud_->addBombValue(angerOfTurn);
    self_->ctrlStart(false);
}

void GameWorld::onUseSkill(const SkillWish& wish) {
    if (!self_->character()) return;
    if (!self_->canUseProp()) {
        // The state's name makes the key: "palsy" asks for "palsyInfo".
        Notifier::instance().toast(LangManager::t(self_->character()->badState + "Info"));
    } else {
        self_->useSkillById(wish.skillId);
    }
}

void GameWorld::slottingSignalHandle(int, Landing& landing) {
    if (landing.kind == Landing::blast) scene_->blasted();
}

void GameWorld::reliveSelfPlayer(int health) {
    if (!self_ || !self_->character()) return;
    const Point at = self_->character()->position();
    // y grows downwards: on a map 600 high, an ant at 600 or more has fallen out and comes back at
    // start_.
    reliveSelfPlayer(at.y >= scene_->terrain().height() ? start_ : at, health);
}

void GameWorld::reliveSelfPlayer(Point at, int health) {
    if (!self_ || !self_->character()) return;
    hud_->restartMinute();
    hud_->clearCharBySiteID(self_->siteID());
    // Held here because a disposed controller no longer gives its ant, which has to be disposed
    // after it. The seat is likewise read before.
    const Ref<Character> old(self_->character());
    self_->dispose();
    old->dispose();
    addSelfToWorld(at, health);
    ++playerReliveCount;
}

// ---- shows

void GameWorld::playMyGo(Callback<> done) {
    if (go_) go_->dispose();
    go_ = Assets::picture("go");
    go_->setTouchable(false);
    // 50 points above the middle: a stage of 600 and a picture of 100 give 200 instead of 250.
    go_->setPosition(Assets::rightCenter().x, half(stageHeight - go_->height() - 100));
    add(go_);
    battleSound("sound 26");
    tween(go_.get(), 1.5, ease::outIn).to(Prop::x, Assets::leftTop().x - go_->width()).onComplete(this, [this, done] {
        go_->dispose();
        done();
        // done() may have ended the fight, so the world is checked before the automatic shot.
        if (self_ && !disposed()) AutoFightManager::instance().startShoot(*self_);
    });
}

void GameWorld::stopMyGo() {
    if (go_) go_->dispose();
}

void GameWorld::gameOverAnimation(bool win, Callback<> done) {
    // Without a local ant the camera is left alone and only the end is played.
    if (self_ && self_->character()) scene_->lookAtWinner(*self_->character());
    BattleViews::instance().playEnd(*this, win, std::move(done));
}

}  // namespace solvane
